/// <summary>
/// Loads two kinds of chart rows: typed test values, and builds with a version and a chart folder.
/// Each LoadEntry copies the columns into fields after the base class has loaded its part. The
/// static getters never touch the loaded rows, so their results do not depend on whether the chart
/// is loaded.
/// </summary>
public class DebugDef : BaseDef
{
    public int intValue;
    public float floatValue;
    public string stringValue = "";
    public bool boolValue;

    public override void LoadEntry()
    {
        base.LoadEntry();
        intValue = LoadInt("Int");
        floatValue = LoadFloat("Float");
        stringValue = LoadString("String");
        boolValue = LoadBool("Bool");
    }
}

/// <summary>Values for experiments during development. The getters ignore them and return the value for releases.</summary>
[ChartColumn("Int"), ChartColumn("Float"), ChartColumn("String"), ChartColumn("Bool")]
public class DebugChartData : ChartDataObject<DebugDef, DebugChartData>
{
    /// <summary>
    /// An unknown id makes no difference: any id with the value 5 gives 5.
    /// </summary>
    [NotYetUsed("For values that only developers change.")]
    public static int GetIntWithDefID(string defID, int valueInReleaseMode) => valueInReleaseMode;

    [NotYetUsed("For values that only developers change.")]
    public static float GetFloatWithDefID(string defID, float valueInReleaseMode) => valueInReleaseMode;

    [NotYetUsed("For values that only developers change.")]
    public static string GetStringWithDefID(string defID, string valueInReleaseMode) => valueInReleaseMode;

    [NotYetUsed("For values that only developers change.")]
    public static bool GetBoolWithDefID(string defID, bool valueInReleaseMode) => valueInReleaseMode;
}

public class BuildDef : BaseDef
{
    public string version = "";
    public string chartFolder = "";

    public override void LoadEntry()
    {
        base.LoadEntry();
        version = LoadString("Version");
        chartFolder = LoadString("ChartFolder");
    }
}

/// <summary>
/// BuildDef.LoadEntry reads these columns by the same texts, so rename a column in both places.
/// </summary>
[ChartColumn("Version"), ChartColumn("ChartFolder")]
public class BuildChartData : ChartDataObject<BuildDef, BuildChartData>;
