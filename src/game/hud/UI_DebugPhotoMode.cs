/*
 * Flips one flag, by the debug button or Escape, and sets the canvases of the console and the HUD
 * to match it.
 */
using Kx.Debug;

/// <summary>For developers who take pictures: hides the HUD and the console with its figures. Escape brings them back.</summary>
public class UI_DebugPhotoMode : BehaviourBase
{
    private bool _isPhotoMode;
    private Canvas? _debugConsoleWindowCanvas, _hudCanvas;

    /// <summary>
    /// Looked up again when the kept canvas no longer exists, so it survives a window that is
    /// destroyed and made anew. Null without a window.
    /// </summary>
    public Canvas? DebugConsoleWindowCanvas => _debugConsoleWindowCanvas.Exists()
        ? _debugConsoleWindowCanvas : _debugConsoleWindowCanvas = DebugConsoleWindow.instance.OrNull()?.Get<Canvas>();

    public Canvas? HUDCanvas => _hudCanvas.Exists() ? _hudCanvas : _hudCanvas = CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.canvas;

    protected override void OnStart() => this.AddDebugButtons();

    protected override void OnDestroy() => this.RemoveDebugButtons();

    [DebugButton("Photo Mode", "UI", inCloseOnClick: true)]
    public void TogglePhotoMode()
    {
        _isPhotoMode = !_isPhotoMode;
        DebugConsoleWindowCanvas.OrNull()?.Enabled = !_isPhotoMode;
        HUDCanvas.OrNull()?.Enabled = !_isPhotoMode;
    }

    protected override void OnUpdate()
    {
        // Escape can only leave the mode, because it counts only while the flag is set.
        if (_isPhotoMode && Keyboard.WasPressed(Key.Escape))
            TogglePhotoMode();
    }
}
