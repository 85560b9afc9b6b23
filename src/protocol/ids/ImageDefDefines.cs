/// <summary>Ids of pictures that code shows.</summary>
public static class ImageDefDefines
{
    /// <summary>
    /// The ids in this class carry no NotYetDefined mark, so code may expect their definitions to
    /// exist. An id added before its content needs the mark.
    /// </summary>
    public const string DIALOG_NOPORTRAIT = "178";
    /// <summary>
    /// One declaration makes three constants, so an attribute put on it would mark all three.
    /// </summary>
    public const string QUESTLAND_FOREST = "16700", QUESTLAND_COAST = "16701", QUESTLAND_SWAMP = "16702";
    public const string FOUNDALL_PICKPICTURE = "15670";
    public const string FOUNDALL_CHESTPICTURE = "23854", FOUNDALL_DIGPICTURE = "23855", FOUNDALL_ACORNPICTURE = "23856";
    /// <summary>
    /// The ids of two to five run in step with the number, 28204 to 28207. There is no entry for
    /// one, and the next id, 28208, is already ICON_SPREADWINGS.
    /// </summary>
    public const string UPDRAFT_TWO = "28204";
    public const string UPDRAFT_THREE = "28205";
    public const string UPDRAFT_FOUR = "28206";
    public const string UPDRAFT_FIVE = "28207";
    public const string ICON_THROW = "23056";
    public const string MAP_BLACKMARKET = "6051";
    public const string MAP_CLOTHING = "6052";
    public const string MAP_DYE = "6053";
    public const string MAP_FURNITURE = "6054";
    public const string MAP_LOUNGE = "6055";
    public const string MAP_PORTAL = "6056";
    public const string MAP_TRADINGPOST = "6057";
    public const string MAP_HARVESTPOINT = "8979";
    public const string MAP_UNCRAFTING = "9000";
    public const string MAP_CASUALGAME = "11404";
    public const string MAP_MAINQUEST = "28594";
    public const string MAP_DAILYQUEST = "28595";
    public const string CHALLENGE_DOVUDIBANNER = "3804";
    public const string CHALLENGE_DAZUZODBANNER = "3805";
    /// <summary>
    /// The icons are in the opposite order to the banners, so an icon can't be found by adding 50
    /// to its banner: 3804 is Dovudi's banner, but 3854 is Dazuzod's icon.
    /// </summary>
    public const string CHALLENGE_DAZUZODICON = "3854";
    public const string CHALLENGE_DOVUDIICON = "3855";
    public const string ICON_JUMP = "3437";
    public const string ICON_SPREADWINGS = "28208";
    public const string ICON_FOLDWINGS = "28209";
    public const string SEASONPASS_LOCKED = "17283";
}
