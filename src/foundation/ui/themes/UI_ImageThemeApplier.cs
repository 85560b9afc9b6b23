/// <summary>Applies a style of the current theme to an image.</summary>
public class UI_ImageThemeApplier : UI_ThemeApplier
{
    [Authored] private KxImage? _imageTarget;
    /// <summary>
    /// If true, ApplyTheme leaves the fill amount alone, so an image that shows progress keeps its
    /// value.
    /// </summary>
    [Authored] private bool _ignoreFillAmount = true;

    public KxImage? ImageTarget => Target(ref _imageTarget);
    public bool IgnoreFillAmount => _ignoreFillAmount;

    public override List<StringTuple> GetDataOptions() => UI_Themer.instance.OrNull()?.GetImageDataOptions() ?? [];

    public override bool AddThemeDataFromTarget(string inName) =>
        ImageTarget.Exists() && UI_Themer.instance.OrNull()?.AddImageThemeDataFromSrc(inName, ImageTarget) == true;

    /// <summary>
    /// Uses the themer's instance, not the Themer property, so it also works in edit mode. False if
    /// there is no image or no themer.
    /// </summary>
    public override bool UpdateThemeDataFromTarget(string inId, string inName) =>
        ImageTarget.Exists() && UI_Themer.instance.OrNull()?.UpdateImageThemeDataFromSrc(inId, inName, ImageTarget) == true;

    /// <summary>
    /// Changes nothing in edit mode, without a style, or if the theme doesn't know the id.
    /// </summary>
    public override void ApplyTheme()
    {
        if (Themer.OrNull()?.GetImageThemeData(_dataId) is { } style && ImageTarget.Exists())
            style.ApplyTo(ImageTarget, _ignoreFillAmount);
    }

    public override void DereferenceAssets()
    {
        if (ImageTarget.Exists())
            ImageTarget.Sprite = null;
    }
}
