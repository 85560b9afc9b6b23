/// <summary>Ids of items that the code refers to.</summary>
public static class CraftableItemDefDefines
{
    /// <summary>
    /// The item for the creature, not its look slot, which is LOOKSLOT_REDFOX. CLASS01_CAT and
    /// LOOKSLOT_CAT are separate in the same way.
    /// </summary>
    public const string CLASS00_REDFOX = "1929";
    public const string DECAL_EYE = "2263";
    [NotYetDefined] public const string EYEPUPIL_STANDARD = "2272";
    public const string CURRENCY_LIKE = "2327";
    public const string CLASS01_CAT = "2757";
    public const string COST_TIME = "8193";
    public const string CURRENCY_LOCKPICK = "8372";
    public const string AVAILABILITYBYPASS = "11573";
    public const string EXTERIOR_DEFAULT = "12553";
    public const string INTERIOR_WARM = "12555";
    /// <summary>
    /// The currency itself. The pack that the store page gives is
    /// BundlePackDefDefines.PACK_STARFRAGMENTS, 53540.
    /// </summary>
    public const string CURRENCY_STARFRAGMENT = "14500";
    /// <summary>
    /// The item, 30197. The pack in the star shop is BundlePackDefDefines.PACK_LOOKSLOT, 30198, so
    /// a slip by one still gives an id that exists.
    /// </summary>
    public const string EXTRALOOKSLOT = "30197";
    public const string ASTRALSHOP_FEATURED = "30487";
    [NotYetDefined] public const string CLASS_WINGED = "25954";
    [NotYetDefined] public const string MISC_FIRST = "28488";
    [NotYetDefined] public const string MISC_SECOND = "28489";
    [NotYetDefined] public const string MISC_THIRD = "28490";
    public const string CLOSEDBETAGIFT = "32243";
    /// <summary>A gesture that a creature makes when something has caught it.</summary>
    public const string GESTURE_SCARED = "9116";
    public const string GESTURE_WAVE = "43540";
    /// <summary>
    /// Belongs by number to the ingredients further down, which run from 42155 to 42157.
    /// </summary>
    public const string INGREDIENT_BERRIES = "42158";
    public const string COST_WORKER = "52200";

    /// <summary>What is dyed with it shines, see ColorChannels.</summary>
    public const string DYE_GLOW = "50002";

    /// <summary>The landmarks that a player has found. Only the server changes it.</summary>
    public const string LANDMARKSFOUND = "58200";

    // Help cards for new players.
    public const string HELP_WELCOME = "9375";
    /// <summary>
    /// The cards aren't in the order of their ids, and 9374 and 9377 are missing between 9370 and
    /// 9383. Three later cards lie far outside, such as HELP_CLOTHES with 68110. To tell whether an
    /// item is a help card, compare with each constant, not with a range.
    /// </summary>
    public const string HELP_CREATURE = "9370";
    public const string HELP_HOME = "9376";
    public const string HELP_DECORATING = "9373";
    public const string HELP_ROOMS = "9371";
    public const string HELP_ROOMSOFF = "9372";
    public const string HELP_CHEST = "9380";
    public const string HELP_OTHERS = "9379";
    public const string HELP_SKETCH = "9381";
    public const string HELP_RIDDLE = "9382";
    public const string HELP_SKETCHES = "9378";
    public const string HELP_SHOPS = "9383";
    public const string HELP_CLOTHES = "68110";
    public const string HELP_UPDRAFT = "30166";
    public const string HELP_STRONGUPDRAFT = "30191";

    // Seeds for the greenhouse.
    public const string SEED_MOONBERRY = "19537";
    public const string SEED_FERN = "19538";
    public const string SEED_BELL = "19544";
    public const string SEED_LAMP = "19549";
    /// <summary>
    /// No seed, although it stands below them: a currency, numbered just before
    /// CURRENCY_STARFRAGMENT.
    /// </summary>
    public const string CURRENCY_AURAPOINT = "14499";

    // Variables that the server reads.
    public const string PRIVACY_SANCTUARY = "40309";
    /// <summary>
    /// Each privacy setting is an item of its own, so a change to one leaves the other two as they
    /// are.
    /// </summary>
    public const string PRIVACY_TRADING = "40310";
    public const string PRIVACY_GOTOPLAYER = "40311";
    public const string TOBOGGAN_BESTTIME = "57901";

    // What the server gives to players.
    public const string DYE_CORAL = "42151";
    public const string DYE_SKY = "42152";
    public const string DYE_LEAF = "42153";
    public const string DYE_LILAC = "42154";
    public const string INGREDIENT_MUSHROOM = "42155";
    public const string INGREDIENT_FEATHER = "42156";
    public const string INGREDIENT_CRYSTAL = "42157";
    /// <summary>
    /// Outside the row of the other ingredients, 42155 to 42158, so a test by range would miss it.
    /// </summary>
    public const string INGREDIENT_LAMPOIL = "50430";
    public const string CLOTHING_SCARF = "42159";
    public const string CLOTHING_STRAWHAT = "42160";
    public const string CLOTHING_GLASSES = "42161";
    /// <summary>
    /// Not next to the other clothes: 42162 to 42165 are furniture, so 42159 to 42169 is no range
    /// of clothing.
    /// </summary>
    public const string CLOTHING_SOCKS = "42169";
    public const string FURNITURE_ARMCHAIR = "42162";
    public const string FURNITURE_LANTERN = "42163";
    public const string FURNITURE_FERN = "42164";
    public const string FURNITURE_RUG = "42165";
    public const string FURNITURE_LITTLELIGHTHOUSE = "53200";
    public const string UNLOCK_WINGS = "47081";
    public const string LOOKSLOT_REDFOX = "47082";
    public const string LOOKSLOT_CAT = "47083";

    // The store page gives them. Its list of products uses these names.
    public const string CLOTHING_THANKYOUHAT = "53542";
    /// <summary>
    /// The product list finds it by the constant's name, so a new name has to be changed there too.
    /// </summary>
    public const string FURNITURE_THANKYOULAMP = "52761";

    /// <summary>
    /// The workers begin one above COST_WORKER, 52200, which is a cost and no worker. A loop over
    /// workers has to start here.
    /// </summary>
    public const string WORKER_HOB = "52201";
    public const string WORKER_NIB = "52202";
    public const string WORKER_TACK = "52203";
}
