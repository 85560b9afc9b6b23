/// <summary>The root of the interface, with a canvas for each layer of windows and the camera that draws them.</summary>
[ManagedBehaviourManager("WindowManager")]
public class UI_CanvasRoot : SingletonManagedBehaviour<UI_CanvasRoot>
{
    /// <summary>The distance between the rearmost canvas and the end of the camera's range.</summary>
    private const float DepthBehind = 10;

    [Authored] private Camera _uiCamera;
    [Authored] private Canvas _windowCanvas;
    [Authored] private Canvas _overlayCanvas;
    [Authored] private Canvas _popupCanvas;
    [Authored] private Canvas? _recordingCanvas;

    /// <summary>A canvas in front of everything. While it is enabled, it catches all clicks.</summary>
    [Authored] private Canvas _inputBlocker;
    [Authored] private float _windowDepth = 500;
    [Authored] private TamselAudioInfo _closeSound;

    /// <summary>Templates of the windows that exist as long as the program runs.</summary>
    [Authored] private List<UI_Window> _globalWindows = [];

    private readonly Dictionary<Type, Canvas> _attachCanvasOverrides = [];

    public Camera UICamera => _uiCamera;
    public Canvas WindowCanvas => _windowCanvas;
    public Canvas OverlayCanvas => _overlayCanvas;
    public Canvas PopupCanvas => _popupCanvas;
    public Canvas? RecordingCanvas => _recordingCanvas.OrNull();

    protected override void OnCreate()
    {
        base.OnCreate();
        FitCamera();
        Screen.Resized += FitCamera;
    }

    protected override void MAwake()
    {
        base.MAwake();
        SceneObject.KeepAcrossScenes();
        foreach (var template in _globalWindows)
            AttachWindow<UI_Window>(template.SceneObject.Copy(Vector3.Zero, Quaternion.Identity).Get<UI_Window>());
        BlockInput(false);
    }

    protected override void OnDestroy()
    {
        Screen.Resized -= FitCamera;
        base.OnDestroy();
    }

    /// <summary>
    /// Sets up the camera so that one unit in its world is one point on the screen, starting at the lower left corner.
    /// </summary>
    private void FitCamera()
    {
        _uiCamera.OrthographicSize = Screen.Height / 2;
        _uiCamera.Transform.Position = new Vector3(Screen.Size / 2, _uiCamera.Transform.Position.Z);
    }

    public void PlayCloseSound() => _closeSound.Play(SceneObject);

    public void BlockInput(bool block) => _inputBlocker.Enabled = block;

    /// <summary>Puts all windows of a class on another canvas from now on.</summary>
    public void AddAttachWindowOverride(Type windowClass, Canvas canvas) => _attachCanvasOverrides[windowClass] = canvas;

    /// <summary>Ends the override, unless another canvas has been set since.</summary>
    public void RemoveAttachWindowOverride(Type windowClass, Canvas? canvas)
    {
        if (_attachCanvasOverrides.TryGetValue(windowClass, out var current) && ReferenceEquals(current, canvas))
            _attachCanvasOverrides.Remove(windowClass);
    }

    public Canvas GetCanvas<T>(CoreWindowManager.UILayer layer) where T : UI_Window
    {
        if (typeof(T) != typeof(UI_Window) && _attachCanvasOverrides.TryGetValue(typeof(T), out var own))
        {
            if (own.Exists())
                return own;
            _attachCanvasOverrides.Remove(typeof(T));
        }
        return layer switch
        {
            CoreWindowManager.UILayer.Overlay => _overlayCanvas,
            CoreWindowManager.UILayer.Popup => _popupCanvas,
            CoreWindowManager.UILayer.Recording => _recordingCanvas.OrNull() ?? _popupCanvas,
            _ => _windowCanvas,
        };
    }

    /// <summary>Puts a window on its canvas, in front of the others. The window is inactive afterwards.</summary>
    public void AttachWindow<T>(UI_Window? window) where T : UI_Window
    {
        if (!window.Exists())
            return;
        window.SceneObject.SetActive(false);
        var parent = GetCanvas<T>(window.UILayer).SceneObject;
        if (ReferenceEquals(window.SceneObject.Parent, parent))
            MoveWindowToFront(window);
        else
            window.SceneObject.SetParent(parent, keepWorld: false);
        window.Rect.Fill();
        UpdateDepthPositions();
    }

    public void MoveWindowToFront(UI_Window? window)
    {
        if (!window.Exists())
            return;
        window.SceneObject.MoveLast();
        UpdateDepthPositions();
    }

    /// <summary>Arranges canvases and windows by depth: the later ones are closer to the camera.</summary>
    public void UpdateDepthPositions()
    {
        float depth = _uiCamera.Far - DepthBehind;
        Place(_windowCanvas, ref depth);
        Place(_overlayCanvas, ref depth);
        Place(_popupCanvas, ref depth);
        if (_recordingCanvas.Exists())
            Place(_recordingCanvas, ref depth);
    }

    private void Place(Canvas canvas, ref float depth)
    {
        canvas.PlaneDistance = depth;
        var windows = canvas.SceneObject.Children;
        for (int i = 0; i < windows.Count; i++)
            windows[i].Transform.LocalPosition = windows[i].Transform.LocalPosition with { Z = -_windowDepth * i };
        depth -= _windowDepth * windows.Count * canvas.Transform.LocalScale.Z;
    }

    /// <summary>The frontmost window.</summary>
    [NotYetUsed("For code that must know what lies in front.")]
    public UI_Window? GetForwardMostWindow(UI_Window? inWindowToIgnore = null) =>
        FrontOf(_recordingCanvas, inWindowToIgnore).OrNull() ?? FrontOf(_popupCanvas, inWindowToIgnore).OrNull()
        ?? FrontOf(_overlayCanvas, inWindowToIgnore).OrNull() ?? FrontOf(_windowCanvas, inWindowToIgnore);

    private static UI_Window? FrontOf(Canvas? canvas, UI_Window? ignored)
    {
        if (!canvas.Exists())
            return null;
        var windows = canvas.SceneObject.Children;
        for (int i = windows.Count - 1; i >= 0; i--)
        {
            if (windows[i].Active && windows[i].Get<UI_Window>() is { } window && !ReferenceEquals(window, ignored))
                return window;
        }
        return null;
    }
}
