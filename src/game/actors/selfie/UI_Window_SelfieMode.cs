/// <summary>The photo mode: a viewfinder, and tools to change the view. The player can walk, gesture and chat meanwhile.</summary>
public class UI_Window_SelfieMode : UI_Window
{
    private static readonly string[] _staysVisible = [nameof(UI_Window_Chat)];

    [Authored] private SceneObject _namebarsOff;
    [Authored] private SceneObject _viewfinderLandscape;
    [Authored] private SceneObject _viewfinderPortrait;

    /// <summary>Gives the wide frame the shape of the photo.</summary>
    [Authored] private AspectFitter _viewFinderFitter;
    [Authored] private SceneObject _helpPopup;
    [Authored] private Button _recordVideoButton;
    [Authored] private Slider _fovSlider;

    /// <summary>The angle that the camera sees at both ends of the slider.</summary>
    [Authored] private Vector2 _fovMinMax = new(75, 22);

    private bool _hasRequestedHideNamebars, _isPortrait, _isFirstPersonView;
    private KeySelection? _tools;
    private float _defaultFovSliderValue;
    private PlayerCameraMode _previousPlayerCameraMode;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SelfieMode>();
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SelfieMode>();

    private static PlayerCamera? View => PlayerCamera.instance;

    public bool IsFirstPersonView
    {
        get => _isFirstPersonView;
        set
        {
            if (_isFirstPersonView == value)
                return;
            _isFirstPersonView = value;
            // The photo mode shows the cursor. Players who always look through the creature's eyes don't want to see it afterwards.
            TamselCamera.FirstPersonCursorMode = false;
            GameSettingsManager.instance.OrFail().OverrideControlMode =
                value ? GameSettingsManager.ControlSetting.FirstPerson : GameSettingsManager.ControlSetting.Standard;
            View.OrNull()?.Mode = value ? _previousPlayerCameraMode : PlayerCameraMode.Selfie;
        }
    }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<WindowOpenedMessage>(OnWindowOpened);
        // Nobody sees the tools, the gestures and the chat during a film, so the keys go back to walking.
        this.Listen<PhotoFilmMessage>(film =>
        {
            if (!film.IsRunning)
                return;
            _tools?.End();
            UI_Window_AvatarActionWheel.CloseWindow();
            Focus.Select(null);
        });
        this.Listen<InteractablePointMessage>(message =>
        {
            // The game also sends this message when another player has used something. That must not end the photo mode.
            if (message.doInteract)
                Close();
        });
        // The next land begins with the HUD and the usual view.
        this.Listen<Message>(CoreEventID.OnLoadingStart, _ => Close(false, false));
    }

    public override void OnOpen()
    {
        base.OnOpen();
        // Right after the mirror or a shop, the camera may still be on a stage that is about to go.
        _previousPlayerCameraMode =
            View.OrNull()?.Mode is PlayerCameraMode.WorldInterior or PlayerCameraMode.SanctuaryInterior or PlayerCameraMode.Expanse
            ? View!.Mode : PlayerCameraMode.WorldExterior;
        _isFirstPersonView = false;
        _defaultFovSliderValue = Maths.InverseLerp(_fovMinMax.X, _fovMinMax.Y, View.OrNull()?.CachedCamera.OrNull()?.FieldOfView ?? _fovMinMax.X);
        _fovSlider.Value = _defaultFovSliderValue;
        SliderValueChanged_Fov(_defaultFovSliderValue);
        if (TamselInputTouchControllerCanvas.instance.OrNull() is { } controls)
        {
            controls.MoveInto(SceneObject);
            controls.SetSelfieMode(true);
        }
        View.OrNull()?.EnableSelfieMode();
        // Places that have a view of their own hear this too, and let go of the camera.
        CoreMessageManager.SendMessage(new PlayerCameraMessage(PlayerCameraMode.Selfie));
        CoreMessageManager.SendMessage(new HideHUDCommand(true, _staysVisible));
        TamselInputManager.instance.OrFail().RegisterAction(InputMapConsts.SelfieChat, BtnClicked_ToggleChat);
        // The stick walks, so a gamepad can't select the button.
        TamselInputManager.instance.OrFail().RegisterAction(InputMapConsts.OpenNotifications, BtnClicked_TakePicture);
        _recordVideoButton.SceneObject.SetActive(GlobalChartData.GetBoolWithDefID(GlobalDefDefines.ENABLEVIDEORECORDING));
        _namebarsOff.SetActive(HideNamebarsCommand.Hidden);
        ShowFrame();
        ShowFace();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // The keys walk, until players press the one for the buttons of the HUD.
        if (IsOpen && !VideoRecorderManager.instance.OrFail().HidesWindows && TamselInputManager.InputPlayer.WasPressed(InputMapConsts.SelectHud))
            (_tools ??= new KeySelection(this)).Begin();
        else
            _tools?.Update();
        // Usually an action of the world takes the photo, but those are off while the player chooses a tool.
        if (_tools is { IsOn: true } && TamselInputManager.WasPadPressed(InputMapConsts.OpenNotifications))
            BtnClicked_TakePicture();
        // Films would show the cursor.
        bool isRecording = VideoRecorderManager.instance.OrFail().IsRecording;
        TamselCamera.DragsInFirstPerson = IsOpenOrOpening && !isRecording;
        _recordVideoButton.Interactable = !isRecording;
        // The player may change the window's size.
        if (View.OrNull()?.CachedCamera.OrNull() is { } camera)
            _viewFinderFitter.Aspect = camera.Aspect;
    }

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        _tools?.End();
    }

    public override void OnClose(bool inAnimate)
    {
        _tools?.End();
        base.OnClose(inAnimate);
        IsFirstPersonView = TamselCamera.DragsInFirstPerson = false;
        View.OrNull()?.DisableSelfieMode();
        CoreMessageManager.SendMessage(new PlayerCameraMessage(_previousPlayerCameraMode));
        TamselCamera.ForceSnapRecenter();
        CoreMessageManager.SendMessage(new HideHUDCommand(false, _staysVisible));
        TamselInputManager.instance.OrFail().UnregisterAction(InputMapConsts.SelfieChat, BtnClicked_ToggleChat);
        TamselInputManager.instance.OrFail().UnregisterAction(InputMapConsts.OpenNotifications, BtnClicked_TakePicture);
        if (_hasRequestedHideNamebars)
            ToggleBtnClicked_Namebars(true);
        VideoRecorderManager.instance.OrNull()?.LeavePhotoMode();
        if (TamselInputTouchControllerCanvas.instance.OrNull() is { } controls)
        {
            controls.MoveOutOf(SceneObject);
            controls.SetSelfieMode(false);
        }
    }

    /// <summary>The photo mode makes room for other windows, except for news and for those that people use in photos.</summary>
    private void OnWindowOpened(WindowOpenedMessage message)
    {
        if (message.Window is not (UI_Window_SelfieMode or UI_Window_Chat or UI_Window_AvatarActionWheel or UI_Window_YesNoDontAskAgain
            or UI_Window_VideoRecording or UI_Window_Minimap or UI_Window_ExpandedMinimap or UI_Window_GameplayNotifications
            or UI_Window_SystemNotifications))
            Close();
    }

    [Callable] public void SliderValueChanged_Fov(float inValue) => View.OrNull()?.SetSelfieModeFov(Maths.Lerp(_fovMinMax.X, _fovMinMax.Y, inValue));

    /// <summary>Records a film without names and windows. The player can walk and look around meanwhile.</summary>
    [Callable]
    public void BtnClicked_StartRecording()
    {
        var recorder = VideoRecorderManager.instance.OrFail();
        if (recorder.IsRecording)
            return;
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(true, excludePlayerControl: true));
        recorder.StartRecording(static () =>
        {
            CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
            CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(false, excludePlayerControl: true));
        });
    }

    [Callable] public void BtnClicked_TakePicture() => VideoRecorderManager.instance.OrFail().TakeScreenshot(isHidingUI: true);

    [Callable]
    public void ToggleFirstPersonView()
    {
        // The player may have moved the picture away from the creature.
        View.OrNull()?.ResetSeflieTargetPosition();
        IsFirstPersonView = !IsFirstPersonView;
        if (!IsFirstPersonView)
            ShowFace();
    }

    /// <summary>Turns the camera to the creature's face. The photo mode's view takes effect in the next frame.</summary>
    private void ShowFace() => this.DoNextFrame(TamselCamera.ForceSnapRecenter);

    [Callable]
    public void BtnClicked_ResetCamera()
    {
        TamselCamera.ForceSnapRecenter();
        _fovSlider.Value = _defaultFovSliderValue;
        View.OrNull()?.ResetSeflieTargetPosition();
    }

    [Callable] public void BtnClicked_Namebars() => ToggleBtnClicked_Namebars(HideNamebarsCommand.Hidden);

    public void ToggleBtnClicked_Namebars(bool inIsOn)
    {
        // Something else may hide the names. Its request must not be taken back here.
        if (_hasRequestedHideNamebars != inIsOn)
            return;
        CoreMessageManager.SendMessage(new HideNamebarsCommand(!inIsOn));
        _hasRequestedHideNamebars = !inIsOn;
        _namebarsOff.SetActive(HideNamebarsCommand.Hidden);
    }

    [Callable]
    public void BtnClicked_FlipCamera()
    {
        _isPortrait = !_isPortrait;
        ShowFrame();
    }

    private void ShowFrame()
    {
        _viewfinderLandscape.SetActive(!_isPortrait);
        _viewfinderPortrait.SetActive(_isPortrait);
    }

    [Callable]
    public void BtnClicked_ToggleChat()
    {
        // A film hides the chat, which would take the keys unseen.
        if (!UI_Window_Chat.isChatting && !VideoRecorderManager.instance.OrFail().HidesWindows)
            CoreWindowManager.ToggleWindow<UI_Window_Chat>();
    }

    /// <summary>Opens the wheel of gestures and dances, or closes it.</summary>
    [Callable] public void BtnClicked_Poses() => CoreWindowManager.ToggleWindow<UI_Window_AvatarActionWheel>();

    /// <summary>Puts the help away if it is open, else the chat, else the camera.</summary>
    public override void OnBackButton()
    {
        if (_helpPopup.Active)
            BtnClicked_CloseHelp();
        else if (CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true } chat)
            chat.Close();
        else if (IsOpen)
            OnClose(true);
    }

    [Callable] public void BtnClicked_Help() => _helpPopup.SetActive(true);
    [Callable] public void BtnClicked_CloseHelp() => _helpPopup.SetActive(false);

    /// <summary>Shows the folder with the photos.</summary>
    [Callable]
    public void BtnClicked_Gallery()
    {
        Directory.CreateDirectory(ScreenShotHandler.Folder);
        Folders.Show(ScreenShotHandler.Folder);
        ScreenShotHandler.TellFolder();
    }
}
