/// <summary>Ids of colours.</summary>
public static class ColorDefDefines
{
    /// <summary>
    /// The rarities rise from 1851 to 1855. UI_NOTENOUGH comes right after them but is no rarity.
    /// </summary>
    public const string RARITY_COMMON = "1851";
    public const string RARITY_UNCOMMON = "1852";
    public const string RARITY_RARE = "1853";
    public const string RARITY_EPIC = "1854";
    public const string RARITY_LEGENDARY = "1855";
    public const string UI_NOTENOUGH = "1856";
}
