/// <summary>
/// The game's standard label. It can take its text from a text def, given by id. That happens as soon as the game has loaded.
/// </summary>
public class KxTextLabel : Label
{
    private const string NoText = "-1";

    /// <summary>Whether the label shows "UNLOCALIZED" if it has no id and the setting for finding such labels is on.</summary>
    public bool showUnlocalized = true;
    [ChartDef("Localization")] public string localizationDefID = "";

    /// <summary>
    /// Used instead of <see cref="localizationDefID"/> if <see cref="useSystemLocalization"/> is true. For texts of the
    /// program's start.
    /// </summary>
    [ChartDef("SystemLocalization")] public string systemLocalizationDefID = "";
    public bool useSystemLocalization;

    private bool _hasBeenLocalized;

    protected virtual bool NeedsLocalization => localizationDefID is not ("" or NoText) || systemLocalizationDefID is not ("" or NoText);

    protected override void OnCreate()
    {
        if (NeedsLocalization)
            GCR.instance.OrNull()?.StartRoutine(LocalizeOnLoad());
    }

    public IEnumerator LocalizeOnLoad()
    {
        while (!Core.Loaded)
            yield return null;
        if (_hasBeenLocalized || !this.Exists())
            yield break;
        string id = useSystemLocalization ? systemLocalizationDefID : localizationDefID;
        if (id.Length > 0)
        {
            Text = useSystemLocalization ? SystemLocalizationChartData.GetString(id) : LocalizationChartData.GetString(id);
            _hasBeenLocalized = true;
        }
        else if (showUnlocalized && CoreGlobalSettingsManager.coreInstance.OrNull() is { showUnlocalizedLabels: true })
        {
            // Numbers need no translation.
            _hasBeenLocalized = Text is [>= '0' and <= '9', ..];
            if (!_hasBeenLocalized)
                Text = "UNLOCALIZED: P";
        }
    }

    /// <summary>Drops the references to shared assets, so that they can be unloaded.</summary>
    public void ClearAssetReferences()
    {
        Font = null;
        GradientPreset = null;
    }
}
