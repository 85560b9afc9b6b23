/// <summary>Ids of harvest points.</summary>
public static class HarvestPointDefDefines
{
    public const string DIGSPOT_DIGGINGFORTREASURE = "583";
    /// <summary>
    /// The number in the name doesn't give the order of the ids: FSTHP000 is 6278, but FSTHP001 is
    /// 6274. An id can't be worked out from it.
    /// </summary>
    public const string FOREST_FSTHP000_SHIMMERGRASS = "6278";
    public const string FOREST_FSTHP001_LUCIDINFECTION = "6274";
    public const string FOREST_FSTHP002_VENUSDANDY = "6283";
    public const string FOREST_FSTHP003_SPORECOCOON = "6282";
    public const string FOREST_FSTHP004_SILKBUNNY = "6281";
    public const string FOREST_FSTHP005_NETTLEBANE = "6276";
    public const string FOREST_FSTHP006_NETTLEFISH = "6273";
    public const string FOREST_FSTHP007_NETCHWEED = "6275";
    public const string FOREST_FSTHP008_RADIENTCORE = "6277";
    public const string FOREST_FSTHP009_AQUARION = "6272";
    public const string FOREST_FSTHP010_VOIDBEETLE = "6284";
    /// <summary>
    /// This point, 012 and 014 to 016 have ids from 934 to 1408, while the other forest points fill
    /// 6272 to 6284. A test for forest points by range would miss these five.
    /// </summary>
    public const string FOREST_FSTHP011_ULMORAFLY = "934";
    public const string FOREST_FSTHP012_WATERSTRIDER = "938";
    public const string FOREST_FSTHP013_RUBYFISH = "6279";
    public const string FOREST_FSTHP014_CINDERFISH = "1408";
    public const string FOREST_FSTHP015_CINDERFISHEGG = "936";
    public const string FOREST_FSTHP016_GLOWINGCONCH = "1104";
    public const string FOREST_FSTHP017_RUINCLAM = "6280";
    public const string QUESTTREASURE = "962";
    /// <summary>
    /// CalendarDefDefines has a REUSE too, with the id 5129. Both are plain strings, so the
    /// compiler accepts one where the other is meant.
    /// </summary>
    public const string REUSE = "1541";
    public const string SWAMP_SWPHP000_PURELIGHTFLOWER = "2460";
    public const string SWAMP_SWPHP001_LEERINGMANGROVE = "3429";
    public const string SWAMP_SWPHP002_RUINICVOID = "2434";
    public const string SWAMP_SWPHP003_HANGINGBELLS = "3430";
    /// <summary>
    /// The dormant and the active stone have separate ids, 2488 and 3428, so code that looks for
    /// the stone in either state has to compare with both.
    /// </summary>
    public const string SWAMP_SWPHP004_DORMANTRUNICSTONE = "2488";
    public const string SWAMP_SWPHP005_ACTIVERUNICSTONE = "3428";
    public const string SWAMP_SWPHP006_SHELLCAP = "3431";
    public const string SWAMP_SWPHP007_SKULLBLOOM = "5620";
    public const string SWAMP_SWPHP008_QUEENSTONE = "3432";
    public const string SWAMP_SWPHP009_MUSHROOMSPORES = "5619";
    public const string SWAMP_SWPHP010_OCTOVENOM = "3433";
    public const string SWAMP_SWPHP011_PONDILILY = "2496";
    public const string SWAMP_SWPHP012_SWAMPBAT = "5618";
    public const string SWAMP_SWPHP013_RUSHLOCUST = "5617";
    public const string SWAMP_SWPHP014_CRYSTALBACKBEETLE = "2685";
    public const string SWAMP_SWPHP015_LANTERNBERRYBUG = "5616";
    public const string SWAMP_SWPHP016_EYELESSSPLENDORFISH = "2495";
    public const string SWAMP_SWPHP017_SWAMPANEMONE = "3443";
    public const string SWAMP_SWPHP018_SEASLUG = "4194";
    /// <summary>
    /// The ids of the test points, 842 and 855, lie between those of other points, such as 583 and
    /// 934, so only the names set them apart.
    /// </summary>
    public const string TESTABOVEWATER = "842";
    public const string TESTBEETLE = "855";
    public const string TREASURECHEST = "561";
}
