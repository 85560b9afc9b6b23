/// <summary>
/// A camera that developers fly with keys and mouse, to record films. It is a cutscene without a story: it ends when they press Escape.
/// </summary>
public partial class RuntimeCreatedCutscene : Cutscene
{
    private const string Settings = "FreeCameraSettings";

    [Authored] private SceneObject _freeLookCameraHUD, _freeLookCameraParametersDisplay;

    /// <summary>The last values, the oldest first. Their averages make the movement smooth.</summary>
    private readonly List<Vector3> _previousTranslations = [];
    private readonly List<Vector2> _previousMousePositions = [];
    private readonly List<float> _previousScrollWheelValues = [];

    private bool _isCutsceneSystemActive, _isDisplayingPlayer, _isDisplayingHUD, _isDisplayingParameters;
    private string _lastSettingsJSON = "";
    private SerializedSettings _serializedSettings = new();
    private Vector2 _cameraEulerRotation;

    /// <summary>Whether somebody has started the game to record films. Players can't fly the camera.</summary>
    public static bool IsAllowed { get; set; }

    public override bool IsPlayable => IsAllowed;
    public override bool CanBeNamed => false;

    private Transform View => Camera!.Transform;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsAllowed && Keyboard.WasPressed(Key.F8))
            CinematicManager.instance.OrFail().TryPlayCutscene(this);
    }

    protected override void PrePlay()
    {
        base.PrePlay();
        _serializedSettings = new SerializedSettings();
        ResetStates();
        _lastSettingsJSON = LocalSaveManager.instance.GetString(Settings);
        if (_lastSettingsJSON.Length > 0)
            _serializedSettings = Read(_lastSettingsJSON) ?? _serializedSettings;
        _isCutsceneSystemActive = true;
        UI_Version.instance.OrNull()?.SceneObject.SetActive(false);
        SetCursorEnabled(true);
    }

    /// <summary>Returns null for a text that is no JSON. Players can edit the file with the settings.</summary>
    private static SerializedSettings? Read(string json)
    {
        try
        {
            return FieldJson.Read<SerializedSettings>(json);
        }
        catch (Exception problem) when (problem is System.Text.Json.JsonException or FormatException)
        {
            Dbg.LogWarning($"The settings of the free camera can't be read, so they begin anew: {problem.Message}");
            return null;
        }
    }

    protected override IEnumerator Play()
    {
        while (_isCutsceneSystemActive && !IsFinishCutsceneRequested)
        {
            UpdateControlSettings();
            UpdateParametersDisplay();
            SetFieldOfView(_serializedSettings.fieldOfView);
            View.Move(GetCameraTranslationVector() * _previousScrollWheelValues.Average());
            View.Angles = GetCameraRotationVector();
            string json = FieldJson.Write(_serializedSettings);
            if (json != _lastSettingsJSON)
                LocalSaveManager.instance.SetString(Settings, _lastSettingsJSON = json);
            yield return null;
        }
    }

    protected override void PostPlay()
    {
        base.PostPlay();
        SetHUDVisibility(false);
        SetParametersVisibility(false);
        _isCutsceneSystemActive = false;
        UI_Version.instance.OrNull()?.SceneObject.SetActive(true);
        Cursor.IsLocked = false;
        SetCursorEnabled(true);
    }

    /// <summary>Puts the camera and all settings back to the start.</summary>
    public void ResetStates()
    {
        (View.Position, View.Rotation) = (OriginalMainCameraPosition, OriginalMainCameraRotation);
        _serializedSettings = new SerializedSettings { fieldOfView = OriginalMainCameraFieldOfView };
        _previousTranslations.Clear();
        _previousMousePositions.Clear();
        _previousScrollWheelValues.Clear();
        _cameraEulerRotation = new Vector2(View.Angles.X, View.Angles.Y);
        SetHUDVisibility(true);
        SetPlayerVisibility(true);
        SetParametersVisibility(false);
        SaveLocalData();
    }

    public void ToggleHUDVisibility() => SetHUDVisibility(!_isDisplayingHUD);
    public void ToggleParametersVisibility() => SetParametersVisibility(!_isDisplayingParameters);
    public void TogglePlayerVisibility() => SetPlayerVisibility(!_isDisplayingPlayer);

    public void SetHUDVisibility(bool isVisible)
    {
        _isDisplayingHUD = isVisible;
        _freeLookCameraHUD.SetActive(isVisible);
        SetCursorEnabled(isVisible);
    }

    public void SetParametersVisibility(bool isVisible)
    {
        _isDisplayingParameters = isVisible;
        _freeLookCameraParametersDisplay.SetActive(isVisible);
    }

    public void SetPlayerVisibility(bool isVisible)
    {
        _isDisplayingPlayer = isVisible;
        Player.OrNull()?.OffsetTransform.OrNull()?.SetActive(isVisible);
    }

    /// <summary>How the camera moves. The names of the fields are those of the stored text.</summary>
    [Authored]
    public class SerializedSettings
    {
        public float speedMultiplier = 0.25f, cameraTranslationSpeed = 50, cameraRotationSpeed = 100, scrollWheelSensitivity = 0.02f;
        public float smoothingFramesCount = 15, fieldOfView = 60;
    }
}
