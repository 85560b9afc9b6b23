/// <summary>Ids of levels.</summary>
public static class LevelDefDefines
{
    /// <summary>
    /// Marked and unmarked levels are mixed in this list. Before code goes to a marked one, such as
    /// TERRAIN_TEST, it must allow for a missing definition.
    /// </summary>
    public const string MAIN_MENU = "58";
    [NotYetDefined] public const string TERRAIN_TEST = "69";
    public const string UI_AVATARSTAGE = "226";
    public const string CITYULMORA = "820";
    public const string SANCTUARY = "1689";
    /// <summary>
    /// This is not the same level as UI_CLOTHINGSHOPSTAGE, 68000: that one is defined, while this
    /// one still has the mark. The dye shop has such a pair too, 1717 and 50101.
    /// </summary>
    [NotYetDefined] public const string CU_CLOTHINGSTORE = "1716";
    [NotYetDefined] public const string CU_DYESHOP = "1717";
    [NotYetDefined] public const string CU_LOUNGE = "1718";
    public const string MARKETPORT = "1825";
    public const string UI_3DITEMSTAGE = "1933";
    public const string EMBERCOAST = "2364";
    [NotYetDefined] public const string TP_FURNITURESTORE = "2619";
    /// <summary>
    /// The games' ids aren't neighbours: 57400 here, 58900 for BUILDERSFOLLY and 8192 for MATCH3.
    /// </summary>
    public const string CASUALGAME_RUNES = "57400";
    [NotYetDefined] public const string DROWNEDGROVE = "3273";
    public const string UI_LOGINANDREGISTRATIONSTAGE = "3466";
    public const string CASUALGAME_BUILDERSFOLLY = "58900";
    public const string UI_WORLDMAPSTAGE = "4653";
    [NotYetDefined] public const string ST_UNCRAFTINGINTERIOR = "7790";
    public const string CASUALGAME_MATCH3 = "8192";
    public const string UI_UNCRAFTINGSHOPSTAGE = "7958";
    public const string UI_SANCTUARYEXPANSIONSSHOPSTAGE = "8259";
    public const string UI_HOUSESTAGE = "9046";
    public const string FERNHOLLOW = "9687";
    [NotYetDefined] public const string CUTSCENE_S01E01 = "22726";
    /// <summary>
    /// The tutorial city is a level of its own, so a comparison with CITYULMORA, 820, is false
    /// here. Code that means either city has to test both.
    /// </summary>
    public const string TUTORIALCITYULMORA = "25280";
    public const string UI_FIRSTCREATURESTAGE = "41190";
    public const string UI_FIRSTAVATARSTAGE = "41191";
    public const string UI_DYESHOPSTAGE = "50101";
    public const string TOBOGGANRUN = "57900";
    /// <summary>
    /// The ids 68000 to 68003 cover four shop stages only; those for dyes, uncrafting and sanctuary
    /// expansions lie elsewhere, at 50101, 7958 and 8259.
    /// </summary>
    public const string UI_CLOTHINGSHOPSTAGE = "68000";
    public const string UI_FURNITURESHOPSTAGE = "68001";
    public const string UI_INGREDIENTSHOPSTAGE = "68002";
    public const string UI_BLACKMARKETSHOPSTAGE = "68003";
}
