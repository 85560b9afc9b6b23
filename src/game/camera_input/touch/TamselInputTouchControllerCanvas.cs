using Kx.Debug;

/// <summary>The controls on the screen of phones and tablets.</summary>
public class TamselInputTouchControllerCanvas : BehaviourBase
{
    // Players can interact with things in two ways: with a button, or by touching them.
    public SceneObject? controlModeContainer_ButtonToInteract, controlModeContainer_TouchToInteract;

    [Authored] private SceneObject? _jumpButtonGroup, _interactButtonGroup, _glideButtonGroup;
    [Authored] private KxImage? _actionIcon;
    [Authored] private TwoFingerCameraPan? _cameraPan;

    /// <summary>Windows that hide the HUD and show the controls instead. The last one has them.</summary>
    private readonly List<SceneObject> _hosts = [];

    private SceneObject? _home;
    private Canvas? _controllerCanvas;
    [DebugField("Disable Requests", "Controls", inReadonly: true)] private int _disableRequests;
    private string _lastJumpImageDefId = "";

    public static TamselInputTouchControllerCanvas? instance { get; private set; }

    public Canvas? ControllerCanvas => _controllerCanvas.Exists() ? _controllerCanvas : _controllerCanvas = GetInChildren<Canvas>(inactive: true);

    protected override void OnCreate()
    {
        instance = this;
        this.Listen<SetControlsEnabledCommand>(OnSetControlsEnabled);
        this.Listen<Message>(CoreEventID.LevelLoading, GoHome);
        this.AddDebugButtons();
        if (!CorePlatformManager.IsMobilePlatform())
            ControllerCanvas.OrNull()?.SceneObject.SetActive(false);
        _glideButtonGroup.OrNull()?.SetActive(false);
    }

    protected override void OnDestroy()
    {
        this.RemoveDebugButtons();
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    /// <summary>
    /// Shows the controls at the end of the frame. Otherwise they would flicker if one feature stops hiding them and another one starts
    /// in the same frame.
    /// </summary>
    protected override void OnLateUpdate()
    {
        bool isWanted = _disableRequests == 0 && CorePlatformManager.IsMobilePlatform();
        if (ControllerCanvas.OrNull() is not { } canvas)
            return;
        if (isWanted && !canvas.SceneObject.ActiveSelf)
            canvas.SceneObject.SetActive(true);
        else if (!CorePlatformManager.IsMobilePlatform() && canvas.SceneObject.ActiveSelf)
            canvas.SceneObject.SetActive(false);
    }

    [DebugButton("Enable Canvas", "Controls")]
    public void EnableCanvas() => _disableRequests = Math.Max(0, _disableRequests - 1);

    [DebugButton("Disable Canvas", "Controls")]
    public void DisableCanvas()
    {
        if (_disableRequests++ == 0)
            ControllerCanvas.OrNull()?.SceneObject.SetActive(false);
    }

    private void OnSetControlsEnabled(SetControlsEnabledCommand command)
    {
        if (command.isEnabled)
            _disableRequests = 0;
        else
            DisableCanvas();
    }

    /// <summary>Moves the controls behind the other content of a window, because the HUD is hidden.</summary>
    public void MoveInto(SceneObject window)
    {
        if (_hosts.Count == 0)
            _home = SceneObject.Parent;
        if (_hosts.AddIfAbsent(window))
            Settle();
    }

    /// <summary>Moves the controls back to where they were before the window had them.</summary>
    public void MoveOutOf(SceneObject window)
    {
        if (_hosts.Remove(window))
            Settle();
    }

    /// <summary>Leaves the windows of a level before they close together with it.</summary>
    private void GoHome(Message message)
    {
        if (_hosts.Count == 0)
            return;
        _hosts.Clear();
        Settle();
        SetSelfieMode(false);
        SetTobogganMode(false);
    }

    private void Settle()
    {
        _hosts.RemoveAll(static host => !host.Exists());
        if ((_hosts.Count > 0 ? _hosts[^1] : _home).OrNull() is not { } parent)
        {
            // The HUD has closed meanwhile. The next one has controls of its own.
            SceneObject.Destroy();
            return;
        }
        SceneObject.SetParent(parent, keepWorld: false);
        SceneObject.MoveFirst();
        ((Rect)Transform).Fill();
    }

    /// <summary>In the photo mode, two fingers move the view, and there is nothing to interact with.</summary>
    public void SetSelfieMode(bool isOn)
    {
        _cameraPan.OrNull()?.Enabled = isOn;
        _interactButtonGroup.OrNull()?.SetActive(!isOn);
    }

    public void SetTobogganMode(bool isOn)
    {
        _jumpButtonGroup.OrNull()?.SetActive(!isOn);
        _interactButtonGroup.OrNull()?.SetActive(!isOn);
    }

    [DebugButton("Toggle Controls", "Controls")]
    public void ToggleTouchContolMode()
    {
        Toggle(controlModeContainer_ButtonToInteract);
        Toggle(controlModeContainer_TouchToInteract);

        static void Toggle(SceneObject? group) => group.OrNull()?.SetActive(!group!.ActiveSelf);
    }

    /// <summary>Changes the icon of the jump button, which shows what the button does next.</summary>
    public void SetJumpIcon(string inImageDefId)
    {
        if (!CorePlatformManager.IsMobilePlatform())
            return;
        if (GlidingManager.instance.OrNull() is not { IsGlidingEnabled: true })
            inImageDefId = ImageDefDefines.ICON_JUMP;
        if (inImageDefId == _lastJumpImageDefId)
            return;
        _lastJumpImageDefId = inImageDefId;
        GCR.instance.OrFail().StartRoutine(LoadJumpIcon(inImageDefId));
    }

    private IEnumerator LoadJumpIcon(string imageDefId)
    {
        if (ImageChartData.GetDefComponentWithDefID<BundleIDDefComponent>(imageDefId)?.BundleID is not { Length: > 0 } path)
            yield break;
        yield return SceneObject.LoadBundledAssetAndWait<Sprite>(path, sprite =>
        {
            // Another icon may have been set while this one was loading.
            if (imageDefId == _lastJumpImageDefId && _actionIcon.Exists())
                _actionIcon.Sprite = sprite;
        });
    }
}
