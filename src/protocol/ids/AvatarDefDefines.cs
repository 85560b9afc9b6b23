/// <summary>Ids of creatures.</summary>
public static class AvatarDefDefines
{
    [NotYetDefined] public const string CLASS00_REDFOXDEMO = "365";
    [NotYetDefined] public const string CLASS00_FOX = "270";
    [NotYetDefined] public const string BIPED = "243";
    [NotYetDefined] public const string FAMILIAR00 = "163";
    /// <summary>
    /// The id of the creature. CraftableItemDefDefines has an item of the same name, with the id
    /// 1929.
    /// </summary>
    [NotYetDefined] public const string CLASS00_REDFOX = "121";
}
