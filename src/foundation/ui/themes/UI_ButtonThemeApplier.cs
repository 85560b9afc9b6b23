/// <summary>Applies a style of the current theme to a button.</summary>
public class UI_ButtonThemeApplier : UI_ThemeApplier
{
    [Authored] private KxButton? _buttonTarget;

    /// <summary>Whether this is the button for what most players want to do next.</summary>
    public bool IsPrimary => _dataId == "primary";

    public KxButton? ButtonTarget => Target(ref _buttonTarget);

    public override List<StringTuple> GetDataOptions() => UI_Themer.instance.OrNull()?.GetButtonDataOptions() ?? [];

    public override bool AddThemeDataFromTarget(string inName) =>
        ButtonTarget.Exists() && UI_Themer.instance.OrNull()?.AddButtonThemeDataFromSrc(inName, ButtonTarget) == true;

    public override bool UpdateThemeDataFromTarget(string inId, string inName) =>
        ButtonTarget.Exists() && UI_Themer.instance.OrNull()?.UpdateButtonThemeDataFromSrc(inId, inName, ButtonTarget) == true;

    public override void ApplyTheme()
    {
        if (Themer.OrNull()?.GetButtonThemeData(_dataId) is { } style && ButtonTarget.Exists())
            style.ApplyTo(ButtonTarget);
    }

    public override void DereferenceAssets() => ButtonTarget.OrNull()?.ClearAssetReferences();
}
