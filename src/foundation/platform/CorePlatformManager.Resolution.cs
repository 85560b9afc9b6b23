using System.Globalization;
using Kx.Debug;

// Lets developers try how the game looks and runs if the world is drawn in a smaller size.
public partial class CorePlatformManager
{
    private const float LeastScale = 0.1f, ScaleStep = 0.05f;
    private const string ResolutionFormat =
        "Scale: {0:F3}x{1:F3} Resolution: {2}x{3} ScaleFactor: {4:F3}x{5:F3} GPU: {6:F3} CPU: {7:F3}";

    private float _widthScale = 1, _heightScale = 1;

    /// <summary>The sizes and times of the last frame. The times are measured as soon as one of the two buttons is used.</summary>
    [DebugField("DRes Info", "Quality", inReadonly: true, inPersistent: true)]
    public static string DynamicResolutionText { get; private set; } = "";

    [DebugButton("DRes+", "Quality", inPersistent: true)]
    public static void IncreaseDynamicResolutionScale() => ChangeScale(ScaleStep);

    [DebugButton("DRes-", "Quality", inPersistent: true)]
    public static void DecreaseDynamicResolutionScale() => ChangeScale(-ScaleStep);

    private static void ChangeScale(float by)
    {
        if (coreInstance.OrNull() is not { } manager)
            return;
        manager._widthScale = Math.Clamp(manager._widthScale + by, LeastScale, 1);
        manager._heightScale = Math.Clamp(manager._heightScale + by, LeastScale, 1);
        DrawStats.TimesGraphics = true;
    }

    public void UpdateDynamicResolution()
    {
        var scale = DrawQuality.WorldScale = new Vector2(_widthScale, _heightScale);
        DynamicResolutionText = string.Format(CultureInfo.InvariantCulture, ResolutionFormat, _widthScale, _heightScale,
            (int)MathF.Ceiling(Screen.PixelWidth * scale.X), (int)MathF.Ceiling(Screen.PixelHeight * scale.Y), scale.X, scale.Y,
            DrawStats.GraphicsMilliseconds, FramePace.BusyMilliseconds);
    }
}
