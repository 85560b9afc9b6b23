/// <summary>The part of a creature whose colours a control changes.</summary>
public enum CreatureColorCategory { Body = 1, EyeShape = 5, EyePupil = 6, Eye = 7, Horns = 10, Clothing = 15, Spark = 20, Wings = 25 }

/// <summary>Changes the colours of one part of a creature. Each colour has a tab; the sliders show the selected one.</summary>
public class UI_Control_CreatureColor : UI_CustomizationControl
{
    private const int MostChannels = 4;

    [Authored] private CreatureColorCategory _creatureColorCategory = CreatureColorCategory.Body;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private UI_Control_HSVSliders _hsvSliders;
    [Authored] private UI_TabGroup _tabGroup;

    /// <summary>Show the current colours, one for each tab.</summary>
    [Authored] private Graphic[] _colorPreviewGraphics = [];

    /// <summary>Objects that are visible only if the part has colours to choose.</summary>
    [Authored] private List<SceneObject> _tabRelatedObjects = [];

    /// <summary>
    /// The place in this array is the number of the tab.
    /// </summary>
    private ColorTarget[] _colorTargets = [];
    /// <summary>
    /// The look that got the handler. It is kept so that OnDisable takes the handler off the same
    /// look, even if ActorInfo has changed since.
    /// </summary>
    private ActorInfo? _observedLook;

    /// <summary>One colour that the player can change.</summary>
    public class ColorTarget
    {
        private readonly Graphic? _colorPreviewGraphic;
        private readonly Action<HSVColor> _setColorAction;
        private HSVColor _color;

        public ColorTarget(HSVColor inColor, Action<HSVColor> inSetColorAction, Graphic? inColorPreviewGraphic)
        {
            (_setColorAction, _colorPreviewGraphic) = (inSetColorAction, inColorPreviewGraphic);
            // Goes through the property, not the field, so the preview gets its colour at once.
            // This also calls the set action with the colour that was just read, so the action
            // must already be stored, and every set action must cope with a call that changes
            // nothing.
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

        /// <summary>
        /// The sliders start with this colour and report changes to the property, which passes them
        /// on to the preview and the creature.
        /// </summary>
        public void SetAsSelected(UI_Control_HSVSliders inSliders) => inSliders.Setup(_color, color => Color = color);
    }

    protected override void OnEnable()
    {
        _observedLook = ActorInfo;
        // A new horn or wing part can have another number of colours, so the tabs must be built
        // again when a part is set.
        if (_creatureColorCategory is CreatureColorCategory.Horns or CreatureColorCategory.Wings)
            _observedLook?.OnBodyPartSet += OnBodyPartSet;
        if (_creatureColorCategory == CreatureColorCategory.Clothing && UI_Window_CreatureCustomization.Current.OrNull() is { } window)
            window.OnDesignerEditClothingTargetChanged += OnDesignerEditClothingTargetChanged;
        Setup();
    }

    protected override void OnDisable()
    {
        // Removing a handler that was never added does nothing, so the category needs no check
        // here or below.
        _observedLook?.OnBodyPartSet -= OnBodyPartSet;
        _observedLook = null;
        if (UI_Window_CreatureCustomization.Current.OrNull() is { } window)
            window.OnDesignerEditClothingTargetChanged -= OnDesignerEditClothingTargetChanged;
    }

    public void OnBodyPartSet(ActorInfoBodyPart inBodyPart) => Setup();
    public void OnDesignerEditClothingTargetChanged(ActorInfoClothingItem? inItem) => Setup();

    public void Setup()
    {
        // Null and an empty array differ: null leaves the old tabs and colours in place, while an
        // empty array goes on and hides them.
        if (ActorInfo is not { } look || FindTargets(look) is not { } targets)
            return;
        _colorTargets = targets;
        foreach (var related in _tabRelatedObjects)
            related.OrNull()?.SetActive(targets.Length > 0);
        // With two colours, tabs 0 and 1 are visible and the others are hidden.
        for (int i = 0; i < _tabGroup.Tabs.Count; i++)
            _tabGroup.Tabs[i].button.SceneObject.SetActive(i < targets.Length);
        // Starts again at the first tab. OnColorTabSelected reads _colorTargets, so the new array
        // has to be stored before this call.
        if (targets.Length > 0)
            _tabGroup.Setup(0, OnColorTabSelected);
    }

    public void OnColorTabSelected(int inTab)
    {
        // A tab without a colour leaves the sliders with the colour that they had.
        if (inTab >= 0 && inTab < _colorTargets.Length)
            _colorTargets[inTab].SetAsSelected(_hsvSliders);
    }

    /// <returns>The colours of the part. Null leaves the control as it is.</returns>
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
                // Both eye colours in one control: tab 0 is the shape, tab 1 the pupil.
                return [At(0, look.EyeShapeColorHSV, c => look.EyeShapeColorHSV = c), At(1, look.EyePupilColorHSV, c => look.EyePupilColorHSV = c)];
            case CreatureColorCategory.Spark:
                return [At(0, look.SparkColor1HSV, c => look.SparkColor1HSV = c)];
            case CreatureColorCategory.Horns:
                // No horn part gives null and leaves the control as it is. A part with 0 colour
                // channels gives an empty array, which hides the tabs.
                return CountColors(look, ActorBodyPartNodeDefDefines.HORNS) is not { } horns ? null : First(horns,
                    i => i switch { 0 => look.HornColor1HSV, 1 => look.HornColor2HSV, 2 => look.HornColor3HSV, _ => look.HornColor4HSV },
                    c => look.HornColor1HSV = c, c => look.HornColor2HSV = c, c => look.HornColor3HSV = c, c => look.HornColor4HSV = c);
            case CreatureColorCategory.Wings:
                // The colours that the wings show now. The set actions below compare with them and
                // also keep them up to date.
                var shown = look.GetWingColors(look.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.WINGS)?.BodyPartDefComponent);
                // Without a wing part the count is 0, so shown is never read and the tabs are
                // hidden.
                return First(CountColors(look, ActorBodyPartNodeDefDefines.WINGS) ?? 0, i => shown[i],
                    Change(0, c => look.WingColor1HSV = c), Change(1, c => look.WingColor2HSV = c),
                    Change(2, c => look.WingColor3HSV = c), Change(3, c => look.WingColor4HSV = c));

                // If the usual colours of these wings were stored, the creature would keep them with other wings.
                Action<HSVColor> Change(int channel, Action<HSVColor> set) => color =>
                {
                    // A new ColorTarget passes back the very colour that it got from shown, so
                    // nothing is stored then. When the player picks another one, it goes into both
                    // shown and the look, and the next change is compared with that one.
                    if (shown[channel] != color)
                        set(shown[channel] = color);
                };
            case CreatureColorCategory.Clothing:
                // Without a piece to edit, the control stays as it is. With one, it offers all
                // four colours, whatever the piece is.
                return UI_Window_CreatureCustomization.Current.OrNull()?.DesignerEditClothingTarget is not { } worn ? null : First(MostChannels,
                    i => i switch
                    {
                        0 => worn.ClothingColor1HSV,
                        1 => worn.ClothingColor2HSV,
                        2 => worn.ClothingColor3HSV,
                        _ => worn.ClothingColor4HSV,
                    },
                    Dye(c => worn.ClothingColor1HSV = c), Dye(c => worn.ClothingColor2HSV = c),
                    Dye(c => worn.ClothingColor3HSV = c), Dye(c => worn.ClothingColor4HSV = c));
            // Reached only by a number that the enum doesn't name. The control then hides its
            // tabs.
            default:
                return [];
        }

        // The colour is stored in the worn piece, so the look is told separately that its clothing
        // colours have changed. This also happens once for each colour while the targets are
        // built.
        Action<HSVColor> Dye(Action<HSVColor> set) => color =>
        {
            set(color);
            look.SetDirty(ActorInfoDirtyType.ClothingItemsMaterialColors, true);
        };
    }

    /// <summary>
    /// A tab beyond the preview graphics still works, only without a preview.
    /// </summary>
    private ColorTarget At(int tab, HSVColor color, Action<HSVColor> set) =>
        new(color, set, tab < _colorPreviewGraphics.Length ? _colorPreviewGraphics[tab] : null);

    /// <summary>
    /// Pairs each set action with its tab and stops after count. With a count of 2 and four
    /// actions, only tabs 0 and 1 are made, and get is called only for 0 and 1. A count above the
    /// number of actions gives one target for each action.
    /// </summary>
    private ColorTarget[] First(int count, Func<int, HSVColor> get, params Action<HSVColor>[] set) =>
        [.. set.Take(count).Select((one, i) => At(i, get(i), one))];

    /// <summary>Counts the colours of the part on a node. Also disables the control if there is no visible part.</summary>
    /// <returns>Null if the creature has no horns at all.</returns>
    private int? CountColors(ActorInfo look, string node)
    {
        var part = look.GetAttachedBodyPartForNode(node)?.BodyPartDefComponent;
        // Returns before the next step, so a creature without horns keeps the control's last
        // state, enabled or not.
        if (part is null && node == ActorBodyPartNodeDefDefines.HORNS)
            return null;
        // The pattern fails for a missing part as well as for a blank one. A blank part still
        // returns its number of channels, so its tabs can be visible but not usable.
        _canvasGroup.Interactable = part is { blank: false };
        return part?.availableColorChannels;
    }

    /// <summary>
    /// Design mode needs only a look. Otherwise horns and wings need a part that is not blank, and
    /// the other categories are always valid.
    /// </summary>
    public override bool CheckIsValid() => ActorInfo is { } look && (DesignMode || _creatureColorCategory switch
    {
        CreatureColorCategory.Horns => HasPart(look, ActorBodyPartNodeDefDefines.HORNS),
        CreatureColorCategory.Wings => HasPart(look, ActorBodyPartNodeDefDefines.WINGS),
        _ => true,
    });

    /// <summary>
    /// A blank part fills the node but shows nothing, so it counts as no part.
    /// </summary>
    internal static bool HasPart(ActorInfo look, string node) => look.GetAttachedBodyPartForNode(node)?.BodyPartDefComponent is { blank: false };
}
