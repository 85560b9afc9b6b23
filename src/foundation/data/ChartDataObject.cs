/// <summary>The client's handle of one definition table.</summary>
public abstract class ChartDataObject : BehaviourBase
{
    /// <summary>Names the table.</summary>
    public virtual string ChartName => "";

    public virtual BaseDef? GetDef(string? inDefID, bool inShowErrors = false) => null;

    public virtual List<BaseDef> GetDefs(List<string>? inDefIDs, bool inShowErrors = false) => [];

    public virtual bool RequireEncryption => true;

    /// <summary>Names the file that the table lies in, with others.</summary>
    public virtual string DatabaseName => "charts_shared";

    /// <summary>There is one database for each language.</summary>
    public virtual bool Localized => false;

    public virtual bool PlatformSpecific => false;

    /// <summary>Authoring tools sort the rows by name.</summary>
    public virtual bool SortInEditor => false;

    /// <summary>Every id with the name of its template, which may be empty.</summary>
    public virtual List<(string DefID, string Template)> GetAllDefIDs() => [];

    // --- Files --------------------------------------------------------------------------------------------------

    public string DatabaseFilenameNoExtension => DatabaseName
        + (Localized ? "_" + LocalizationChartData.GetCurrentLanguageAbbreviation() : "")
        + (PlatformSpecific ? "_" + CorePlatformManager.GetSimplePlatformFromRunTime().ToString().ToLowerInvariant() : "");

    public string DatabaseFilename => DatabaseFilenameNoExtension + ".db";
    public string DatabaseHashFilename => DatabaseFilenameNoExtension + "_hash.txt";

    // --- For the chart manager ----------------------------------------------------------------------------------

    /// <summary>Where its rows lie; none before it is live. It keeps its own when a new manager begins to download.</summary>
    internal CoreChartDataManager.DBEntry? DBEntry { get; set; }

    /// <summary>The names of the columns are known. Setting it false forgets everything that was read.</summary>
    public abstract bool isReloaded { get; set; }

    /// <summary>Forgets the defs: the next look-up of each makes a new one.</summary>
    public abstract void ClearParsedDefs();

    /// <summary>Makes this the object that the static look-ups of its class use.</summary>
    public abstract void SetInstance();

    public abstract void UnsetInstance();
}
