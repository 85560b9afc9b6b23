/// <summary>Base of all charts. A chart is one table of definitions ("defs") in a database.</summary>
public abstract class ChartDataObject : BehaviourBase
{
    /// <summary>The name of the table.</summary>
    public virtual string ChartName => "";

    public virtual BaseDef? GetDef(string? inDefID, bool inShowErrors = false) => null;

    [NotYetUsed("Belongs to CoreChartDataManager.GenericGetDefsWithDefIDs.")]
    public virtual List<BaseDef> GetDefs(List<string>? inDefIDs, bool inShowErrors = false) => [];

    public virtual bool RequireEncryption => true;

    /// <summary>The database that holds the table. Several charts share one.</summary>
    public virtual string DatabaseName => "charts_shared";

    /// <summary>Whether there is one database per language.</summary>
    public virtual bool Localized => false;

    /// <summary>Whether there is one database per platform.</summary>
    public virtual bool PlatformSpecific => false;

    /// <summary>Whether authoring tools sort the rows by name.</summary>
    public virtual bool SortInEditor => false;

    /// <summary>The id and the template's name of every def. Some have no template: an empty text.</summary>
    public virtual List<(string DefID, string Template)> GetAllDefIDs() => [];

    public string DatabaseFilenameNoExtension => DatabaseName
        + (Localized ? "_" + LocalizationChartData.GetCurrentLanguageAbbreviation() : "")
        + (PlatformSpecific ? "_" + CorePlatformManager.GetSimplePlatformFromRunTime().ToString().ToLowerInvariant() : "");

    public string DatabaseFilename => DatabaseFilenameNoExtension + ".db";
    public string DatabaseHashFilename => DatabaseFilenameNoExtension + "_hash.txt";

    /// <summary>
    /// The open database of this chart; null until the chart is in use. A chart keeps its database while a new manager
    /// downloads the next version.
    /// </summary>
    internal CoreChartDataManager.DBEntry? DBEntry { get; set; }

    /// <summary>Whether the column names are loaded. Setting it to false drops everything that was read.</summary>
    public abstract bool isReloaded { get; set; }

    /// <summary>Empties the cache of defs. The next look-up of a def reads it again.</summary>
    public abstract void ClearParsedDefs();

    /// <summary>Makes this the chart that the static look-ups of its class ask.</summary>
    public abstract void SetInstance();

    public abstract void UnsetInstance();
}
