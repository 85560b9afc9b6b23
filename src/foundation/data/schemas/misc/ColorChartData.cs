/// <summary>A colour that players can choose for their creature, with the matching second colours of body and eyes.</summary>
public class ColorDef : BaseDef
{
    public string primaryRGB = "";
    public string bodySecondaryRGB = "";
    public string eyeSecondaryRGB = "";

    /// <summary>
    /// Null means not parsed yet. Each getter parses its text on first use and keeps the colour, so
    /// changing the text after that has no effect.
    /// </summary>
    private Color? _primaryColor, _bodySecondaryColor, _eyeSecondaryColor;

    public Color primaryColor => _primaryColor ??= LoadColorAsString(primaryRGB);
    public Color bodySecondaryColor => _bodySecondaryColor ??= LoadColorAsString(bodySecondaryRGB);
    public Color eyeSecondaryColor => _eyeSecondaryColor ??= LoadColorAsString(eyeSecondaryRGB);

    public override void LoadEntry()
    {
        base.LoadEntry();
        primaryRGB = LoadString("PrimaryRGB");
        bodySecondaryRGB = LoadString("BodySecondaryRGB");
        eyeSecondaryRGB = LoadString("EyeSecondaryRGB");
    }
}

[ChartColumn("PrimaryRGB"), ChartColumn("BodySecondaryRGB"), ChartColumn("EyeSecondaryRGB")]
public class ColorChartData : ChartDataObject<ColorDef, ColorChartData>
{
    /// <summary>
    /// Each list is built on first use, and callers get the cached list itself: whoever changes it
    /// changes it for later callers too.
    /// </summary>
    private List<ColorDef>? _avatarBodyColorList, _avatarPatternColorList, _avatarEyeColorList;

    public List<ColorDef> AvatarBodyColorList => _avatarBodyColorList ??= Colors(ListDefDefines.AVATARCOLORS_BODY);
    public List<ColorDef> AvatarPatternColorList => _avatarPatternColorList ??= Colors(ListDefDefines.AVATARCOLORS_PATTERN);
    public List<ColorDef> AvatarEyeColorList => _avatarEyeColorList ??= Colors(ListDefDefines.AVATARCOLORS_EYE);

    /// <summary>
    /// Turns the ids of a list def into colours of this chart, in the list's order. An id without a
    /// colour is logged and left out. A missing list gives an empty result, which the caller then
    /// caches.
    /// </summary>
    private static List<ColorDef> Colors([ChartDef("List")] string listDefID) =>
        ListChartData.GetGenericListWithDefID(static id => GetDefWithDefID(id, true), listDefID);
}

[ChartComponent("Color")]
public class ColorDefComponent : DefComponent
{
    [ChartHSV] public HSVColor color;
}
