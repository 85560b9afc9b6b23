/// <summary>Ids of the definitions that say what players find in chests.</summary>
public static class LootDefDefines
{
    public const string FERNHOLLOW_BRONZECHEST = "30583";
    public const string FERNHOLLOW_SILVERCHEST = "30584";
    [NotYetDefined] public const string FERNHOLLOW_GOLDCHEST = "30585";
    [NotYetDefined] public const string EMBERCOAST_BRONZECHEST = "30586";
    [NotYetDefined] public const string EMBERCOAST_SILVERCHEST = "30587";
    public const string EMBERCOAST_GOLDCHEST = "30588";
}
