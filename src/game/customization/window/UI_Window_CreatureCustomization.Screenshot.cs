/*
 * Renders the creature through a temporary camera that copies the position and field of view of
 * the stage's active one, then writes the picture as a PNG. Rendering and reading the pixels
 * happen within one step of the routine; encoding and writing run on a worker thread while the
 * routine waits frame by frame.
 */
using System.Globalization;

// Large pictures of creatures, for designers.
public partial class UI_Window_CreatureCustomization
{
    private const int ScreenshotSide = 4096;

    [Callable]
    public void BtnClicked_TakeScreenshot() => StartRoutine(TakeScreenshot());

    /// <summary>Saves a picture of the creature alone, in the middle and without its stage.</summary>
    public IEnumerator TakeScreenshot()
    {
        if (_avatarStage.OrNull() is not { } stage)
            yield break;
        var view = stage.ActiveCameraSetting.VirtualCamera;
        var target = RenderTarget.Take(ScreenshotSide, ScreenshotSide);
        // Stays disabled, so it draws only when RenderWhole is called. The layer mask and the
        // clear background leave out the stage.
        var camera = new SceneObject("Screenshot").Add<Camera>(made =>
        {
            (made.Enabled, made.Target, made.FieldOfView) = (false, target, view.FieldOfView);
            (made.Near, made.Far) = (0.01f, 200);
            (made.Clear, made.Background, made.Layers) = (ClearMode.Color, Color.Clear, Layers.Mask("Actor"));
        });
        camera.Transform.Position = view.Transform.Position;
        camera.Transform.LookAt((view.LookAt.OrNull() ?? stage.SpinTarget).Position);
        TamselCamera.RenderWhole(camera);
        var picture = target.Read();
        // The worker needs the pixels after the picture is destroyed, so it gets its own array.
        var pixels = picture.Pixels.ToArray();
        picture.Destroy();
        target.Return();
        camera.SceneObject.Destroy();
        // A time of 12.3456 gives "12.346.png". The invariant culture keeps the point in every
        // language.
        string name = Clock.Time.ToString("0.###", CultureInfo.InvariantCulture) + ".png";
        string folder = System.IO.Path.GetFullPath(System.IO.Path.Combine(Folders.Data, "..", "ScreenShots"));
        var save = Task.Run(() =>
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes(System.IO.Path.Combine(folder, name), Pictures.ToPng(pixels, ScreenshotSide, ScreenshotSide));
        });
        while (!save.IsCompleted)
            yield return null;
        // The task holds any exception from the worker, so a failed save ends in a warning here.
        if (save.IsFaulted)
            Dbg.LogWarning($"The picture could not be saved: {save.Exception.InnerException?.Message}");
        else
            Dbg.ReleaseLog($"The picture is in {System.IO.Path.Combine(folder, name)}");
    }
}
