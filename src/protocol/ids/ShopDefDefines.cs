/// <summary>Ids of shops.</summary>
public static class ShopDefDefines
{
    [NotYetDefined] public const string DEBUGCLOTHIER = "663";
    [NotYetDefined] public const string DEBUGDYE = "667";
    [NotYetDefined] public const string DEBUGFURNITURE = "865";
    [NotYetDefined] public const string DEBUGPATTERN = "866";
    /// <summary>
    /// A different shop from CLOTHIER, 11599, which is defined while this one is not.
    /// </summary>
    [NotYetDefined] public const string ULMORA_CLOTHIER = "4688";
    public const string BLACKMARKET = "4957";
    public const string BASICINGREDIENTSHOP = "6707";
    /// <summary>
    /// Unlike the other debug shops this one has no mark, whereas SANCTUARY, 11603, does.
    /// </summary>
    public const string DEBUGSANCTUARY = "8696";
    public const string UNCRAFTING = "10525";
    public const string CLOTHIER = "11599";
    public const string DYE = "11600";
    public const string FURNITURE = "11601";
    [NotYetDefined] public const string PATTERN = "11602";
    [NotYetDefined] public const string SANCTUARY = "11603";
    public const string ASTRALSHOP = "14873";
    public const string CURIOUSCURIOS = "18918";
    public const string SKYMERCHANT_DYE = "28741";
    public const string SKYMERCHANT_CLOTHING = "28745";
    public const string SKYMERCHANT_FURNITURE = "28746";
    /// <summary>
    /// A second definition beside ASTRALSHOP, 14873. Neither is marked, so a check for one id
    /// doesn't recognise the other.
    /// </summary>
    public const string ASTRALSHOP_V2 = "30550";
    public const string MISCPURCHASES = "30755";
}
