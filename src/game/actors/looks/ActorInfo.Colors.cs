// The colours of a look. Changing one updates all creatures with this look.
public partial class ActorInfo
{
    /// <summary>The colour of wings that have never been chosen. Many characters have it.</summary>
    private static readonly HSVColor _unchosen = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// The event carries no colour, so a listener has to read the properties again to learn the new
    /// values.
    /// </summary>
    public event Action? OnBodyColorChanged;
    public event Action? OnEyeColorChanged;
    public event Action? OnSparkColorChanged;
    public event Action? OnHornColorChanged;
    public event Action? OnWingColorChanged;

    /// <summary>
    /// The four body colours share one dirty type, so a change to one marks them together and
    /// nobody can tell from the type which one changed.
    /// </summary>
    public HSVColor BodyColor1HSV { get => _bodyColor1HSV; set => Set(ref _bodyColor1HSV, value, ActorInfoDirtyType.BodyMaterialColors); }
    public HSVColor BodyColor2HSV { get => _bodyColor2HSV; set => Set(ref _bodyColor2HSV, value, ActorInfoDirtyType.BodyMaterialColors); }
    public HSVColor BodyColor3HSV { get => _bodyColor3HSV; set => Set(ref _bodyColor3HSV, value, ActorInfoDirtyType.BodyMaterialColors); }
    public HSVColor BodyColor4HSV { get => _bodyColor4HSV; set => Set(ref _bodyColor4HSV, value, ActorInfoDirtyType.BodyMaterialColors); }

    /// <summary>
    /// The eye's shape and pupil have separate dirty types, but NotifyColorListeners sends both to
    /// OnEyeColorChanged.
    /// </summary>
    public HSVColor EyeShapeColorHSV { get => _eyeShapeColorHSV; set => Set(ref _eyeShapeColorHSV, value, ActorInfoDirtyType.EyeShapeColor); }
    public HSVColor EyePupilColorHSV { get => _eyePupilColorHSV; set => Set(ref _eyePupilColorHSV, value, ActorInfoDirtyType.EyePupilColor); }
    public HSVColor SparkColor1HSV { get => _sparkColor1HSV; set => Set(ref _sparkColor1HSV, value, ActorInfoDirtyType.SparkMaterialColors); }

    public HSVColor HornColor1HSV { get => _hornColor1HSV; set => Set(ref _hornColor1HSV, value, ActorInfoDirtyType.HornMaterialColors); }
    public HSVColor HornColor2HSV { get => _hornColor2HSV; set => Set(ref _hornColor2HSV, value, ActorInfoDirtyType.HornMaterialColors); }
    public HSVColor HornColor3HSV { get => _hornColor3HSV; set => Set(ref _hornColor3HSV, value, ActorInfoDirtyType.HornMaterialColors); }
    public HSVColor HornColor4HSV { get => _hornColor4HSV; set => Set(ref _hornColor4HSV, value, ActorInfoDirtyType.HornMaterialColors); }

    public HSVColor WingColor1HSV { get => _wingColor1HSV; set => Set(ref _wingColor1HSV, value, ActorInfoDirtyType.WingMaterialColors); }
    public HSVColor WingColor2HSV { get => _wingColor2HSV; set => Set(ref _wingColor2HSV, value, ActorInfoDirtyType.WingMaterialColors); }
    public HSVColor WingColor3HSV { get => _wingColor3HSV; set => Set(ref _wingColor3HSV, value, ActorInfoDirtyType.WingMaterialColors); }
    public HSVColor WingColor4HSV { get => _wingColor4HSV; set => Set(ref _wingColor4HSV, value, ActorInfoDirtyType.WingMaterialColors); }

    private HSVColor[] WingColors => [WingColor1HSV, WingColor2HSV, WingColor3HSV, WingColor4HSV];

    /// <summary>
    /// The colours that wings have on this creature. Those with usual colours, such as lanterns, keep them until the player chooses others.
    /// </summary>
    public HSVColor[] GetWingColors(ActorBodyPartDefComponent? wings)
    {
        // WingColors builds a new array on each read, so replacing entries below changes only what
        // the caller gets. The look itself keeps its stored colours.
        var colors = WingColors;
        if (wings?.GetComponent<DefaultColorsDefComponent>() is not { } usual)
            return colors;
        // The wing colours of the look that the class starts with. This is null if the class or
        // its look is missing; then only _unchosen counts as a colour that wasn't chosen.
        var first = ClassDefComponent?.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo.WingColors;
        // A definition may list fewer than four colours. With two, entries 0 and 1 can be
        // replaced, while 2 and 3 keep the colours of the look.
        for (int i = 0; i < Math.Min(colors.Length, usual.defaultColors.Count); i++)
        {
            // Each entry is judged alone, so chosen and usual colours can mix. An entry of (0.5,
            // 0.5, 0.5) gets the usual colour, and so does one equal to the class's colour at the
            // same index; any other stays.
            if (colors[i] == _unchosen || colors[i] == first?[i])
                colors[i] = usual.defaultColors[i];
        }
        return colors;
    }

    /// <summary>
    /// Takes the field by reference so that one method can serve all colour properties. Writing an
    /// equal colour marks nothing dirty, which spares creatures a needless update. The field is
    /// assigned before SetDirty, so code that reacts to the mark reads the new colour.
    /// </summary>
    private void Set(ref HSVColor color, HSVColor value, ActorInfoDirtyType type)
    {
        if (color == value)
            return;
        color = value;
        SetDirty(type, true);
    }

    private void NotifyColorListeners(ActorInfoDirtyType type)
    {
        // The result is null for a type that isn't a colour and also for an event without
        // listeners, hence the null check in the call.
        var changed = type switch
        {
            ActorInfoDirtyType.BodyMaterialColors => OnBodyColorChanged,
            ActorInfoDirtyType.EyeShapeColor or ActorInfoDirtyType.EyePupilColor => OnEyeColorChanged,
            ActorInfoDirtyType.HornMaterialColors => OnHornColorChanged,
            ActorInfoDirtyType.WingMaterialColors => OnWingColorChanged,
            ActorInfoDirtyType.SparkMaterialColors => OnSparkColorChanged,
            _ => null,
        };
        changed?.Invoke();
    }
}
