using System.Globalization;

/// <summary>Takes pictures of the screen, with or without the interface, and saves them where the player keeps pictures.</summary>
public class ScreenShotHandler : BehaviourBase
{
    private const string Album = "Tamsel";
    private const int JpegQuality = 75;

    /// <summary>Whether the player has been told where the photos are.</summary>
    [CoreResetTarget] private static bool _hasToldFolder;

    private bool _isTaking;

    /// <summary>The folder with the photos of the game. Made when it is needed.</summary>
    public static string Folder => System.IO.Path.Combine(Folders.Pictures, Album);

    /// <param name="isHidingUI">Whether the interface is left out.</param>
    /// <param name="callback">Gets the picture, which is destroyed afterwards.</param>
    public void TakeScreenShot(bool isHidingUI, Action<Texture> callback)
    {
        if (!_isTaking)
            StartRoutine(Take(isHidingUI, callback));
    }

    private IEnumerator Take(bool isHidingUI, Action<Texture> callback)
    {
        _isTaking = true;
        // Drawn twice as wide and high, edges become smooth, and the dots of what fades near the camera blend. For a photo, one slow frame
        // doesn't matter.
        var scale = DrawQuality.WorldScale;
        if (CorePlatformManager.DeviceQuality >= DeviceQualityLevel.Medium)
            DrawQuality.WorldScale = 2 * scale;
        var hidden = isHidingUI ? Interface.Where(static part => part.Enabled).ToArray() : [];
        try
        {
            foreach (var part in hidden)
                part.Enabled = false;
            // The next frame is drawn without the interface. It is complete one frame later.
            yield return null;
            yield return null;
            var picture = Capture.Window();
            DrawQuality.WorldScale = scale;
            Show(hidden);
            Save(picture).FireAndForget();
            callback(picture);
            picture.Destroy();
        }
        finally
        {
            DrawQuality.WorldScale = scale;
            Show(hidden);
            _isTaking = false;
        }
    }

    /// <summary>
    /// Everything that is drawn over the world: windows, notes, tooltips, and tools of developers. Names and speech bubbles stay, because the
    /// photo mode has a button of its own for them.
    /// </summary>
    private static IEnumerable<Canvas> Interface =>
        Objects.All<Canvas>().Where(static canvas => canvas.IsOutermost && canvas.Get<UI_ScreenSpaceTransformCanvas>() is null);

    private static void Show(Canvas[] hidden)
    {
        foreach (var part in hidden.Where(static part => part.Exists()))
            part.Enabled = true;
    }

    private static async Task Save(Texture picture)
    {
        byte[] pixels = picture.Pixels.ToArray();
        var (width, height) = (picture.Width, picture.Height);
        string file = System.IO.Path.Combine(Folder, GetScreenShotFileName() + ".jpg");
        try
        {
            await Task.Run(() => Write(file, Pictures.ToJpeg(pixels, width, height, JpegQuality)));
            Dbg.ReleaseLog($"The photo is in {file}");
            if (!_hasToldFolder)
                TellFolder();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Dbg.LogWarning($"The photo could not be saved: {problem.Message}");
            UI_Window_OkPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.SELFIE_FAILED),
                LocalizationChartData.GetString(LocalizationDefDefines.SELFIE_FAILEDTEXT));
        }
    }

    /// <summary>Tells the player where the photos are. Not every system has a program that shows the folder.</summary>
    internal static void TellFolder()
    {
        _hasToldFolder = true;
        NotificationManager.instance.OrFail().AddGameplayNotification(
            new Notification(LocalizationChartData.Format(LocalizationDefDefines.SELFIE_KEPT, Folder), null));
    }

    private static void Write(string file, byte[] picture)
    {
        Directory.CreateDirectory(Folder);
        try
        {
            File.WriteAllBytes(file, picture);
        }
        catch (IOException)
        {
            // On a full disk, only a part of the photo was written.
            File.Delete(file);
            throw;
        }
    }

    /// <summary>The place and the time, for example "Fernhollow_2026-05-04_15-04-05-120".</summary>
    public static string GetScreenShotFileName()
    {
        string place = MinimapManager.instance.OrNull()?.sceneName is { Length: > 0 } name ? name : Album;
        char[] forbidden = [' ', .. System.IO.Path.GetInvalidFileNameChars()];
        return string.Concat(place.Where(letter => !forbidden.Contains(letter)))
            + TimeProvider.System.GetLocalNow().ToString("_yyyy-MM-dd_HH-mm-ss-fff", CultureInfo.InvariantCulture);
    }
}
