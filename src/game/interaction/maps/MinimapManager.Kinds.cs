// What each kind of mark looks like: a definition that names the bundle of its data. Kinds without one are not drawn.
public partial class MinimapManager
{
    /// <summary>
    /// Each of these fields holds the id of one bundle definition and starts empty, so a kind that
    /// nobody has filled in gives the same result as a kind that DataIdOf doesn't know. A new kind
    /// needs two things: a field here and an arm in DataIdOf. With the field alone, its id is never
    /// returned, and the kind falls through to the empty default.
    /// </summary>
    [Authored, ChartDef("BundleID")] private string _blipCityUlmora = "";
    [Authored, ChartDef("BundleID")] private string _blipClothing = "";
    [Authored, ChartDef("BundleID")] private string _blipDye = "";
    [Authored, ChartDef("BundleID")] private string _blipExpanse = "";
    [Authored, ChartDef("BundleID")] private string _blipHarvestPoint = "";
    [Authored, ChartDef("BundleID")] private string _blipMainQuest = "";
    [Authored, ChartDef("BundleID")] private string _blipCasualGame = "";
    [Authored, ChartDef("BundleID")] private string _blipPlayer = "";
    [Authored, ChartDef("BundleID")] private string _blipFriend = "";
    /// <summary>
    /// Friends and other network players are separate kinds with separate definitions. The type
    /// passed to DataIdOf alone decides which is used, so filling in one does nothing for the
    /// other.
    /// </summary>
    [Authored, ChartDef("BundleID")] private string _blipNetworkPlayer = "";
    [Authored, ChartDef("BundleID")] private string _blipPortal = "";
    [Authored, ChartDef("BundleID")] private string _blipSideQuest = "";
    [Authored, ChartDef("BundleID")] private string _blipSpecificLocation = "";
    [Authored, ChartDef("BundleID")] private string _blipTradingPost = "";
    [Authored, ChartDef("BundleID")] private string _blipTreasureChest = "";
    [Authored, ChartDef("BundleID")] private string _blipUnitOfCinder = "";
    [Authored, ChartDef("BundleID")] private string _blipNpc = "";
    [Authored, ChartDef("BundleID")] private string _blipArea = "";
    [Authored, ChartDef("BundleID")] private string _blipBlackMarket = "";
    [Authored, ChartDef("BundleID")] private string _blipLounge = "";
    [Authored, ChartDef("BundleID")] private string _blipDrownedGrove = "";
    [Authored, ChartDef("BundleID")] private string _blipUncrafting = "";
    [Authored, ChartDef("BundleID")] private string _blipFurniture = "";
    [Authored, ChartDef("BundleID")] private string _blipParlorGame = "";
    [Authored, ChartDef("BundleID")] private string _blipQuestGiver = "";
    [Authored, ChartDef("BundleID")] private string _blipDailyQuest = "";
    [Authored, ChartDef("BundleID")] private string _blipDailyQuestGiver = "";
    /// <summary>
    /// No kind falls back on a similar one. If this is empty, a QuestHarvestPoint gets an empty id,
    /// even when _blipHarvestPoint is set.
    /// </summary>
    [Authored, ChartDef("BundleID")] private string _blipQuestHarvestPoint = "";
    [Authored, ChartDef("BundleID")] private string _blipSkyMerchant = "";

    /// <summary>
    /// Picks the field by the kind and reads it anew on each call, with nothing cached. For
    /// example, EBlipType.Dye gives whatever _blipDye holds. A value without an arm gives an empty
    /// string instead of an exception, so callers must be ready for an empty id, and can't tell
    /// from it whether the arm is missing or the field was left blank.
    /// </summary>
    private string DataIdOf(EBlipType type) => type switch
    {
        EBlipType.CityUlmora => _blipCityUlmora,
        EBlipType.Clothing => _blipClothing,
        EBlipType.Dye => _blipDye,
        EBlipType.Expanse => _blipExpanse,
        EBlipType.HarvestPoint => _blipHarvestPoint,
        EBlipType.MainQuest => _blipMainQuest,
        EBlipType.CasualGame => _blipCasualGame,
        EBlipType.Player => _blipPlayer,
        EBlipType.Friend => _blipFriend,
        EBlipType.NetworkPlayer => _blipNetworkPlayer,
        EBlipType.Portal => _blipPortal,
        EBlipType.SideQuest => _blipSideQuest,
        EBlipType.SpecificLocation => _blipSpecificLocation,
        EBlipType.TradingPost => _blipTradingPost,
        EBlipType.TreasureChest => _blipTreasureChest,
        EBlipType.UnitOfCinder => _blipUnitOfCinder,
        EBlipType.Npc => _blipNpc,
        EBlipType.Area => _blipArea,
        EBlipType.BlackMarket => _blipBlackMarket,
        EBlipType.Lounge => _blipLounge,
        EBlipType.DrownedGrove => _blipDrownedGrove,
        EBlipType.Uncrafting => _blipUncrafting,
        EBlipType.Furniture => _blipFurniture,
        EBlipType.ParlorGame => _blipParlorGame,
        EBlipType.QuestGiver => _blipQuestGiver,
        EBlipType.DailyQuest => _blipDailyQuest,
        EBlipType.DailyQuestGiver => _blipDailyQuestGiver,
        EBlipType.QuestHarvestPoint => _blipQuestHarvestPoint,
        EBlipType.SkyMerchant => _blipSkyMerchant,
        _ => "",
    };
}
