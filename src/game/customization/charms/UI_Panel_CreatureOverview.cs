/// <summary>
/// The page with the creature's charms. Callouts show where it carries them. Charms come and go as they like: they are luck, not things, so
/// neither the player's bag nor the server knows them.
/// </summary>
public class UI_Panel_CreatureOverview : UI_Panel
{
    private const float FadeSeconds = 0.25f;
    private const int FewestCharms = 2, MostCharms = 5;

    /// <summary>The joints to which the callouts point, in their order.</summary>
    private static readonly string[] _joints = ["Body_Camera_Look", "Head_Camera_Look", "Leg_Camera_Look", "Neck_Camera_Look", "Tail_Camera_Look"];

    /// <summary>In degrees, from the right.</summary>
    private static readonly float[] _presetAngles = [0, 45, 90, 135, 180, -135, -90, -45];

    [Authored] private UI_AvatarPositioner _avatarPositioner;

    /// <summary>Shows and hides the callouts. It is only there while this page is.</summary>
    [Authored] private SceneObject _visibilityToggle;

    /// <summary>Says what the chosen charm does.</summary>
    [Authored] private Rect _textBox;
    [Authored] private KxTextLabel _charmText;

    /// <summary>What charms do, for each list. Empty places and special charms have a text of their own.</summary>
    [Authored, ChartDef("Localization")] private List<string> _charmTexts = [];
    [Authored, ChartDef("Localization")] private string _emptySlotText = "";
    [Authored, ChartDef("Localization")] private string _specialCharmText = "";

    [Authored] private AlphaGroup _charmLocations;

    /// <summary>Whether the callouts spread around their own middle instead of that of the rectangle.</summary>
    [Authored] private bool _useAvgForCalloutAngles;

    /// <summary>Whether each callout takes another one of eight directions. Callouts never overlap then.</summary>
    [Authored] private bool _usePresetAngles;
    [Authored] private List<UI_CharmSlotCallout> _charmSlotCallouts = [];
    [Authored] private KxSmoothLayout _smoothLayout;
    [Authored] private List<UI_CharmList> _charmLists = [];
    [Authored] private TamselAudioInfo _charmClickedSound = new();
    [Authored] private TamselAudioInfo _charmSlotClickedSound = new();

    private readonly List<float> _freeAngles = [];
    private UI_Stage_Avatar? _avatarStage;
    private Camera? _uiCamera;
    private Vector2[] _points = [];

    public Rect CharmLocationsRectTransform => _charmLocations.Rect;

    /// <summary>The stage with the creature. Setting it points the callouts at the creature.</summary>
    public UI_Stage_Avatar? AvatarStage
    {
        get => _avatarStage.OrNull();
        set
        {
            _avatarStage = value;
            if (value.Exists())
                SetupCharmSlotCallouts();
        }
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        foreach (var list in _charmLists)
        {
            list.DeselectAllCharms();
            list.Setup(this, Rng.Range(FewestCharms, MostCharms + 1));
        }
        // The text may be about a charm that has gone since the page was last open.
        _smoothLayout.SetChildActive(_textBox, false, false);
        _uiCamera = _charmLocations.SceneObject.GetInParents<Canvas>(inactive: true).OrNull()?.Outermost.Camera;
        AvatarStage = UI_Stage_Avatar.instance;
        _avatarPositioner.SetPanEnabled(false);
        _avatarPositioner.SetSpinEnabled(false, setRotationToDefault: true);
        _avatarPositioner.SetZoomEnabled(false);
        _visibilityToggle.SetActive(true);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _visibilityToggle.OrNull()?.SetActive(false);
    }

    /// <summary>Points the callouts at the creature. A callout is hidden if the creature lacks its part of the body.</summary>
    public void SetupCharmSlotCallouts()
    {
        var creature = _avatarStage.OrNull()?.CurrentLook?.actor.OrNull();
        for (int i = 0; i < _charmSlotCallouts.Count; i++)
        {
            var joint = i < _joints.Length ? creature.OrNull()?.GetSkeletonJointTransform(_joints[i]).OrNull() : null;
            _charmSlotCallouts[i].SceneObject.SetActive(joint.Exists() && Camera.Main.Exists());
            if (joint.Exists() && Camera.Main.OrNull() is { } camera)
                _charmSlotCallouts[i].SetTarget(joint, camera);
        }
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        UpdateCharmSlotCallouts();
    }

    /// <summary>Spreads the callouts around the creature, so that each is near its part of the body.</summary>
    public void UpdateCharmSlotCallouts()
    {
        if (Camera.Main.OrNull() is not { } camera || _charmSlotCallouts.Count == 0)
            return;
        Array.Resize(ref _points, _charmSlotCallouts.Count);
        var middle = Vector2.Zero;
        for (int i = 0; i < _points.Length; i++)
        {
            _points[i] = _charmSlotCallouts[i].Target.OrNull() is { } target
                ? CoreSharedUtils.WorldToElementPosition(CharmLocationsRectTransform, camera, target.Position, _uiCamera)
                : Vector2.Zero;
            middle += _points[i] / _points.Length;
        }
        _freeAngles.Clear();
        _freeAngles.AddRange(_presetAngles);
        for (int i = 0; i < _points.Length; i++)
        {
            var direction = (_useAvgForCalloutAngles ? _points[i] - middle : _points[i]).Normalized();
            _charmSlotCallouts[i].SetTargetDirection(_usePresetAngles && _freeAngles.Count > 0 ? TakePreset(direction) : direction);
        }
    }

    /// <summary>Uses up the preset angle that is nearest to a direction.</summary>
    private Vector2 TakePreset(Vector2 direction)
    {
        float angle = MathF.Atan2(direction.Y, direction.X) * Maths.ToDegrees;
        int best = 0;
        for (int i = 1; i < _freeAngles.Count; i++)
        {
            if (MathF.Abs(_freeAngles[i] - angle) <= MathF.Abs(_freeAngles[best] - angle))
                best = i;
        }
        var (sin, cos) = MathF.SinCos(_freeAngles[best] * Maths.ToRadians);
        _freeAngles.RemoveAt(best);
        return new Vector2(cos, sin);
    }

    [Callable]
    public void BtnClicked_ViewCharmLocationsToggle(bool inOn)
    {
        Tweens.Kill(_charmLocations);
        if (inOn)
            _charmLocations.TweenAlpha(1, FadeSeconds).OnComplete(() => _charmLocations.BlocksPointer = true);
        else
        {
            _charmLocations.BlocksPointer = false;
            _charmLocations.TweenAlpha(0, FadeSeconds);
        }
    }

    /// <summary>Shows what a charm does, below its list.</summary>
    public void CharmClicked(UI_CharmList inList, UI_CharmItem inCharm)
    {
        _smoothLayout.SetChildActive(_textBox, false, false);
        if (inCharm.Button.IsOn)
        {
            foreach (var other in _charmLists)
            {
                if (!ReferenceEquals(other, inList))
                    other.DeselectAllCharms();
            }
            int place = _charmLists.IndexOf(inList);
            string text = inCharm.IsSpecial || place >= _charmTexts.Count ? _specialCharmText : _charmTexts[place];
            _charmText.Text = LocalizationChartData.GetString(inCharm.IsEquipped ? text : _emptySlotText);
            _smoothLayout.SetSiblingIndex(_textBox, place + 1);
            _smoothLayout.SetChildActive(_textBox, true, true);
        }
        (inCharm.IsEquipped ? _charmClickedSound : _charmSlotClickedSound).Play(SceneObject);
    }
}
