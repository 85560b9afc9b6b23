/// <summary>The game's text: it can take its words from the id of a text def once the game has loaded.</summary>
public class KxTextLabel : Label
{
    private const string NoText = "-1";

    /// <summary>Marked where texts without an id are looked for.</summary>
    public bool showUnlocalized = true;
    [ChartDef("Localization")] public string localizationDefID = "";

    /// <summary>For texts that are needed before the definitions are there.</summary>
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

    /// <summary>Lets go of what it shares with others, so that it can be unloaded.</summary>
    public void ClearAssetReferences()
    {
        Font = null;
        GradientPreset = null;
    }
}

/// <summary>The same for plain texts, all of which need an id.</summary>
public class KxText : KxTextLabel
{
    protected override bool NeedsLocalization => true;
}
