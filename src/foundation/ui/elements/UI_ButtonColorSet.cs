/// <summary>The colours of a button in each state, and its animation when it is highlighted.</summary>
public class UI_ButtonColorSet : Asset
{
    /// <summary>
    /// The "on" fields apply while the button's IsOn is true. The two icon colours go to Color1 and
    /// Color2 of each UI_ColorizedIcon.
    /// </summary>
    public Color onNormalBGColor = Color.White;
    public Color onNormalIconColor1 = Color.White;
    public Color onNormalIconColor2 = Color.White;
    public Color onNormalTextColor = Color.White;
    /// <summary>
    /// Used for pressed and selected buttons too, not just for those under the pointer.
    /// </summary>
    public Color onHighlightedBGColor = Color.White;
    public Color onHighlightedIconColor1 = Color.White;
    public Color onHighlightedIconColor2 = Color.White;
    public Color onHighlightedTextColor = Color.White;
    public Color onDisabledBGColor = Color.White;
    public Color onDisabledIconColor1 = Color.White;
    public Color onDisabledIconColor2 = Color.White;
    public Color onDisabledTextColor = Color.White;
    /// <summary>
    /// The "off" fields apply while IsOn is false, so a button that is never switched on shows only
    /// these.
    /// </summary>
    public Color offNormalBGColor = Color.White;
    public Color offNormalIconColor1 = Color.White;
    public Color offNormalIconColor2 = Color.White;
    public Color offNormalTextColor = Color.White;
    public Color offHighlightedBGColor = Color.White;
    public Color offHighlightedIconColor1 = Color.White;
    public Color offHighlightedIconColor2 = Color.White;
    public Color offHighlightedTextColor = Color.White;
    public Color offDisabledBGColor = Color.White;
    public Color offDisabledIconColor1 = Color.White;
    public Color offDisabledIconColor2 = Color.White;
    public Color offDisabledTextColor = Color.White;

    /// <summary>The size of a highlighted button, relative to its usual size.</summary>
    public float scale = 0.95f;

    /// <summary>The rotation of a highlighted button, in degrees.</summary>
    public float rotationOffset = 5;
    /// <summary>
    /// Seconds for the colours, the rotation and the fades of toggle groups. At 0 or less, colours
    /// and fades change at once.
    /// </summary>
    public float animationDuration = 0.25f;

    /// <summary>
    /// All four values have the same type, so the compiler won't notice if two of them change
    /// places. Keep this order in each arm of Of.
    /// </summary>
    internal readonly record struct Colors(Color Background, Color Icon1, Color Icon2, Color Text);

    /// <summary>
    /// The first matching arm counts, so disabled comes before highlighted: (true, true, false)
    /// gives the offDisabled colours. The arms for normal must stay last, as they match whatever is
    /// left.
    /// </summary>
    internal Colors Of(bool isDisabled, bool isHighlighted, bool isOn) => (isDisabled, isHighlighted, isOn) switch
    {
        (true, _, true) => new(onDisabledBGColor, onDisabledIconColor1, onDisabledIconColor2, onDisabledTextColor),
        (true, _, false) => new(offDisabledBGColor, offDisabledIconColor1, offDisabledIconColor2, offDisabledTextColor),
        (_, true, true) => new(onHighlightedBGColor, onHighlightedIconColor1, onHighlightedIconColor2, onHighlightedTextColor),
        (_, true, false) => new(offHighlightedBGColor, offHighlightedIconColor1, offHighlightedIconColor2, offHighlightedTextColor),
        (_, _, true) => new(onNormalBGColor, onNormalIconColor1, onNormalIconColor2, onNormalTextColor),
        _ => new(offNormalBGColor, offNormalIconColor1, offNormalIconColor2, offNormalTextColor),
    };
}
