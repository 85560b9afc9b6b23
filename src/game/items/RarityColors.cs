/// <summary>Finds the colour in which an item's name is written. Content names a colour for each rarity.</summary>
public static class RarityColors
{
    /// <returns>Null for rarities that have no colour of their own.</returns>
    public static Color? Find(Rarity rarity, string commonDefId, string uncommonDefId, string rareDefId, string epicDefId) => rarity switch
    {
        Rarity.Common => Find(commonDefId, new Color(1, 1, 1)),
        Rarity.Uncommon => Find(uncommonDefId, new Color(0, 1, 1)),
        Rarity.Rare => Find(rareDefId, new Color(1, 0, 1)),
        Rarity.Epic => Find(epicDefId, new Color(1, 1, 0)),
        _ => null,
    };

    public static Color Find(string defId, Color otherwise) => ColorChartData.GetDefWithDefID(defId)?.primaryColor ?? otherwise;
}
