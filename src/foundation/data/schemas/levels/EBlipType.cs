public partial class MinimapManager
{
    /// <summary>The kinds of marks on all maps.</summary>
    public enum EBlipType
    {
        /// <summary>
        /// As the value 0, this is what a WorldMapInfo's worldBlipType holds until it is set.
        /// </summary>
        None = 0,
        CityUlmora = 1,
        Clothing = 2,
        Dye = 3,
        Expanse = 4,
        HarvestPoint = 5,
        MainQuest = 6,
        CasualGame = 7,
        Player = 8,
        Friend = 9,
        NetworkPlayer = 10,
        Portal = 11,
        SideQuest = 12,
        SpecificLocation = 13,
        TradingPost = 14,
        TreasureChest = 15,
        UnitOfCinder = 16,
        Npc = 17,
        Area = 18,
        BlackMarket = 19,
        Lounge = 20,
        DrownedGrove = 21,
        Uncrafting = 22,
        Furniture = 23,
        ParlorGame = 24,
        QuestGiver = 25,
        DailyQuest = 26,
        DailyQuestGiver = 27,
        SpawnPoint = 28,
        QuestHarvestPoint = 29,
        SkyMerchant = 30,
        /// <summary>
        /// One above the last kind, so the kinds stay below it. It doesn't move by itself: a new
        /// kind would take 31, and this would have to become 32.
        /// </summary>
        Max = 31,
    }
}
