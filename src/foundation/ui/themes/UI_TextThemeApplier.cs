/// <summary>Applies a style of the current theme to a label.</summary>
public class UI_TextThemeApplier : UI_ThemeApplier
{
    [Authored] private KxTextLabel? _textTarget;
    /// <summary>
    /// Works in both directions: ApplyTheme then keeps the label's sizes, and
    /// UpdateThemeDataFromTarget keeps the style's.
    /// </summary>
    [Authored] private bool _ignoreSizeSettings = true;

    /// <summary>
    /// Looked up on first use and then stored. It is searched for again only when the stored label
    /// no longer exists.
    /// </summary>
    public KxTextLabel? TextTarget => Target(ref _textTarget);

    public override List<StringTuple> GetDataOptions() => UI_Themer.instance.OrNull()?.GetTextDataOptions() ?? [];

    public override bool AddThemeDataFromTarget(string inName) =>
        TextTarget.Exists() && UI_Themer.instance.OrNull()?.AddTextThemeDataFromSrc(inName, TextTarget) == true;

    public override bool UpdateThemeDataFromTarget(string inId, string inName) =>
        TextTarget.Exists() && UI_Themer.instance.OrNull()?.UpdateTextThemeDataFromSrc(inId, inName, TextTarget, _ignoreSizeSettings) == true;

    /// <summary>
    /// Without a matching style or a label, the label keeps its present look.
    /// </summary>
    public override void ApplyTheme()
    {
        if (Themer.OrNull()?.GetTextThemeData(_dataId) is { } style && TextTarget.Exists())
            style.ApplyTo(TextTarget, _ignoreSizeSettings);
    }

    public override void DereferenceAssets() => TextTarget.OrNull()?.ClearAssetReferences();
}
