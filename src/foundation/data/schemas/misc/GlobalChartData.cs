/// <summary>
/// Settings of the whole game that can be tuned without a new version. Look-ups return the given default if a def is missing.
/// </summary>
[ChartEntry("Value", typeof(GlobalDefComponent), "GlobalTemplate")]
public class GlobalChartData : ChartDataObject<BaseDef, GlobalChartData>
{
    /// <summary>
    /// The default applies only when no component is found. A stored 0 counts as an answer: with a
    /// default of 10 it still returns 0.
    /// </summary>
    public static int GetIntWithDefID(string inDefID, int inDefaultValueIfDefNotFound = 0, bool inShowErrors = false) =>
        Get(inDefID)?.intValue ?? inDefaultValueIfDefNotFound;

    /// <summary>
    /// Reads floatValue without converting. A setting that only has its intValue filled in gives 0
    /// here, not the default.
    /// </summary>
    public static float GetFloatWithDefID(string inDefID, float inDefaultValueIfDefNotFound = 0) =>
        Get(inDefID)?.floatValue ?? inDefaultValueIfDefNotFound;

    /// <summary>
    /// A stored false wins over a default of true, since only a null component leads to the
    /// default.
    /// </summary>
    public static bool GetBoolWithDefID(string inDefID, bool inDefaultValueIfDefNotFound = false) =>
        Get(inDefID)?.boolValue ?? inDefaultValueIfDefNotFound;

    public static string GetStringWithDefID(string inDefID, string inDefaultValueIfDefNotFound = "") =>
        Get(inDefID)?.stringValue ?? inDefaultValueIfDefNotFound;

    public static int GetIntWithDefName(string inDefName, int inDefaultValueIfDefNotFound = 0) =>
        Named(inDefName)?.intValue ?? inDefaultValueIfDefNotFound;

    [NotYetUsed("The game asks for these values by their id.")]
    public static float GetFloatWithDefName(string inDefName, float inDefaultValueIfDefNotFound = 0) =>
        Named(inDefName)?.floatValue ?? inDefaultValueIfDefNotFound;

    public static bool GetBoolWithDefName(string inDefName, bool inDefaultValueIfDefNotFound = false, bool inShowErrors = false) =>
        Named(inDefName)?.boolValue ?? inDefaultValueIfDefNotFound;

    [NotYetUsed("The game asks for these values by their id.")]
    public static string GetStringWithDefName(string inDefName, string inDefaultValueIfDefNotFound = "") =>
        Named(inDefName)?.stringValue ?? inDefaultValueIfDefNotFound;

    /// <summary>
    /// Shared by the getters that take an id. Null from here is what makes them fall back to their
    /// default.
    /// </summary>
    private static GlobalDefComponent? Get(string id) => GetDefComponentWithDefID<GlobalDefComponent>(id, true);
    /// <summary>
    /// The counterpart for the getters that take a def's name, with the same meaning of null.
    /// </summary>
    private static GlobalDefComponent? Named(string name) => GetDefComponentWithDefName<GlobalDefComponent>(name);
}

/// <summary>One setting of the game. It uses the field that matches its type.</summary>
public class GlobalDefComponent : DefComponent
{
    [ChartInt] public int intValue;
    [ChartFloat] public float floatValue;
    /// <summary>
    /// Starts empty rather than null, so a setting that is found but left at this value returns an
    /// empty text instead of the caller's default.
    /// </summary>
    [ChartString] public string stringValue = "";
    [ChartBool] public bool boolValue;
}
