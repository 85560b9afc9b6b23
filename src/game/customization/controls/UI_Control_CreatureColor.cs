/// <summary>What of a creature a colour control dyes.</summary>
public enum CreatureColorCategory { Body = 1, EyeShape = 5, EyePupil = 6, Eye = 7, Horns = 10, Clothing = 15, Spark = 20, Wings = 25 }

/// <summary>The colours of one part of a creature: a tab for each, and sliders for the chosen one.</summary>
public class UI_Control_CreatureColor : UI_CustomizationControl
{
    private const int MostChannels = 4;

    [Authored] private CreatureColorCategory _creatureColorCategory = CreatureColorCategory.Body;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private UI_Control_HSVSliders _hsvSliders;
    [Authored] private UI_TabGroup _tabGroup;

    /// <summary>One for each tab, in its colour.</summary>
    [Authored] private Graphic[] _colorPreviewGraphics = [];

    /// <summary>Seen while there is a colour to choose.</summary>
    [Authored] private List<SceneObject> _tabRelatedObjects = [];

    private ColorTarget[] _colorTargets = [];
    private ActorInfo? _heard;

    /// <summary>One colour that can be set.</summary>
    public class ColorTarget
    {
        private readonly Graphic? _colorPreviewGraphic;
        private readonly Action<HSVColor> _setColorAction;
        private HSVColor _color;

        public ColorTarget(HSVColor inColor, Action<HSVColor> inSetColorAction, Graphic? inColorPreviewGraphic)
        {
            (_setColorAction, _colorPreviewGraphic) = (inSetColorAction, inColorPreviewGraphic);
            Color = inColor;
        }

        public HSVColor Color
        {
            get => _color;
            set
            {
                _color = value;
                _colorPreviewGraphic.OrNull()?.Color = value.Color;
                _setColorAction(value);
            }
        }

        public void SetAsSelected(UI_Control_HSVSliders inSliders) => inSliders.Setup(_color, color => Color = color);
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void OnEnable()
    {
        _heard = ActorInfo;
        if (_creatureColorCategory is CreatureColorCategory.Horns or CreatureColorCategory.Wings)
            _heard?.OnBodyPartSet += OnBodyPartSet;
        if (_creatureColorCategory == CreatureColorCategory.Clothing && UI_Window_CreatureCustomization.Current.OrNull() is { } window)
            window.OnDesignerEditClothingTargetChanged += OnDesignerEditClothingTargetChanged;
        Setup();
    }

    protected override void OnDisable()
    {
        _heard?.OnBodyPartSet -= OnBodyPartSet;
        _heard = null;
        if (UI_Window_CreatureCustomization.Current.OrNull() is { } window)
            window.OnDesignerEditClothingTargetChanged -= OnDesignerEditClothingTargetChanged;
    }

    public void OnBodyPartSet(ActorInfoBodyPart inBodyPart) => Setup();
    public void OnDesignerEditClothingTargetChanged(ActorInfoClothingItem? inItem) => Setup();

    // --- The colours --------------------------------------------------------------------------------------------

    public void Setup()
    {
        if (ActorInfo is not { } look || FindTargets(look) is not { } targets)
            return;
        _colorTargets = targets;
        foreach (var related in _tabRelatedObjects)
            related.OrNull()?.SetActive(targets.Length > 0);
        for (int i = 0; i < _tabGroup.Tabs.Count; i++)
            _tabGroup.Tabs[i].button.SceneObject.SetActive(i < targets.Length);
        if (targets.Length > 0)
            _tabGroup.Setup(0, OnColorTabSelected);
    }

    public void OnColorTabSelected(int inTab)
    {
        if (inTab >= 0 && inTab < _colorTargets.Length)
            _colorTargets[inTab].SetAsSelected(_hsvSliders);
    }

    /// <returns>None leaves everything as it is.</returns>
    private ColorTarget[]? FindTargets(ActorInfo look)
    {
        switch (_creatureColorCategory)
        {
            case CreatureColorCategory.Body:
                return [At(0, look.BodyColor1HSV, c => look.BodyColor1HSV = c), At(1, look.BodyColor2HSV, c => look.BodyColor2HSV = c),
                    At(2, look.BodyColor3HSV, c => look.BodyColor3HSV = c), At(3, look.BodyColor4HSV, c => look.BodyColor4HSV = c)];
            case CreatureColorCategory.EyeShape:
                return [At(0, look.EyeShapeColorHSV, c => look.EyeShapeColorHSV = c)];
            case CreatureColorCategory.EyePupil:
                return [At(0, look.EyePupilColorHSV, c => look.EyePupilColorHSV = c)];
            case CreatureColorCategory.Eye:
                return [At(0, look.EyeShapeColorHSV, c => look.EyeShapeColorHSV = c), At(1, look.EyePupilColorHSV, c => look.EyePupilColorHSV = c)];
            case CreatureColorCategory.Spark:
                return [At(0, look.SparkColor1HSV, c => look.SparkColor1HSV = c)];
            case CreatureColorCategory.Horns:
                return CountChannels(look, ActorBodyPartNodeDefDefines.HORNS) is not { } horns ? null : First(horns,
                    i => i switch { 0 => look.HornColor1HSV, 1 => look.HornColor2HSV, 2 => look.HornColor3HSV, _ => look.HornColor4HSV },
                    c => look.HornColor1HSV = c, c => look.HornColor2HSV = c, c => look.HornColor3HSV = c, c => look.HornColor4HSV = c);
            case CreatureColorCategory.Wings:
                return First(CountChannels(look, ActorBodyPartNodeDefDefines.WINGS) ?? 0,
                    i => i switch { 0 => look.WingColor1HSV, 1 => look.WingColor2HSV, 2 => look.WingColor3HSV, _ => look.WingColor4HSV },
                    c => look.WingColor1HSV = c, c => look.WingColor2HSV = c, c => look.WingColor3HSV = c, c => look.WingColor4HSV = c);
            case CreatureColorCategory.Clothing:
                return UI_Window_CreatureCustomization.Current.OrNull()?.DesignerEditClothingTarget is not { } worn ? null : First(MostChannels,
                    i => i switch { 0 => worn.ClothingColor1HSV, 1 => worn.ClothingColor2HSV, 2 => worn.ClothingColor3HSV, _ => worn.ClothingColor4HSV },
                    Dye(c => worn.ClothingColor1HSV = c), Dye(c => worn.ClothingColor2HSV = c), Dye(c => worn.ClothingColor3HSV = c), Dye(c => worn.ClothingColor4HSV = c));
            default:
                return [];
        }

        Action<HSVColor> Dye(Action<HSVColor> set) => color =>
        {
            set(color);
            look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
        };
    }

    private ColorTarget At(int tab, HSVColor color, Action<HSVColor> set) => new(color, set, tab < _colorPreviewGraphics.Length ? _colorPreviewGraphics[tab] : null);

    private ColorTarget[] First(int count, Func<int, HSVColor> get, params Action<HSVColor>[] set) =>
        [.. set.Take(count).Select((one, i) => At(i, get(i), one))];

    /// <summary>What the part on a node can be dyed in. One that is not there cannot be.</summary>
    private int? CountChannels(ActorInfo look, string node)
    {
        var part = look.GetAttachedBodyPartForNode(node)?.BodyPartDefComponent;
        if (part is null && node == ActorBodyPartNodeDefDefines.HORNS)
            return null;
        _canvasGroup.Interactable = part is { blank: false };
        return part?.availableColorChannels;
    }

    public override bool CheckIsValid() => ActorInfo is { } look && (DesignMode || _creatureColorCategory switch
    {
        CreatureColorCategory.Horns => HasPart(look, ActorBodyPartNodeDefDefines.HORNS),
        CreatureColorCategory.Wings => HasPart(look, ActorBodyPartNodeDefDefines.WINGS),
        _ => true,
    });

    internal static bool HasPart(ActorInfo look, string node) => look.GetAttachedBodyPartForNode(node)?.BodyPartDefComponent is { blank: false };
}
