/// <summary>Ids of harvest points.</summary>
public static class HarvestPointDefDefines
{
    /// <summary>
    /// This id, QUESTTREASURE (962) and TREASURECHEST (561) are three separate harvest points, so a
    /// check for one doesn't cover the others.
    /// </summary>
    [NotYetDefined] public const string DIGSPOT_DIGGINGFORTREASURE = "583";
    /// <summary>
    /// The forest names count from 000 to 017, but the ids don't follow that count: 000 is 6278 and
    /// 001 is 6274. Take an id from its constant and don't compute it from the number in the name.
    /// </summary>
    [NotYetDefined] public const string FOREST_FSTHP000_SHIMMERGRASS = "6278";
    [NotYetDefined] public const string FOREST_FSTHP001_LUCIDINFECTION = "6274";
    [NotYetDefined] public const string FOREST_FSTHP002_VENUSDANDY = "6283";
    [NotYetDefined] public const string FOREST_FSTHP003_SPORECOCOON = "6282";
    [NotYetDefined] public const string FOREST_FSTHP004_SILKBUNNY = "6281";
    [NotYetDefined] public const string FOREST_FSTHP005_NETTLEBANE = "6276";
    [NotYetDefined] public const string FOREST_FSTHP006_NETTLEFISH = "6273";
    [NotYetDefined] public const string FOREST_FSTHP007_NETCHWEED = "6275";
    [NotYetDefined] public const string FOREST_FSTHP008_RADIENTCORE = "6277";
    [NotYetDefined] public const string FOREST_FSTHP009_AQUARION = "6272";
    /// <summary>
    /// Thirteen forest ids fill 6272 to 6284 without a gap, from AQUARION up to this one.
    /// </summary>
    [NotYetDefined] public const string FOREST_FSTHP010_VOIDBEETLE = "6284";
    /// <summary>
    /// This id and those of 012, 014, 015 and 016 lie outside the block 6272 to 6284, so a range
    /// check on the number would miss these five forest points.
    /// </summary>
    [NotYetDefined] public const string FOREST_FSTHP011_ULMORAFLY = "934";
    [NotYetDefined] public const string FOREST_FSTHP012_WATERSTRIDER = "938";
    [NotYetDefined] public const string FOREST_FSTHP013_RUBYFISH = "6279";
    [NotYetDefined] public const string FOREST_FSTHP014_CINDERFISH = "1408";
    [NotYetDefined] public const string FOREST_FSTHP015_CINDERFISHEGG = "936";
    [NotYetDefined] public const string FOREST_FSTHP016_GLOWINGCONCH = "1104";
    [NotYetDefined] public const string FOREST_FSTHP017_RUINCLAM = "6280";
    [NotYetDefined] public const string QUESTTREASURE = "962";
    [NotYetDefined] public const string REUSE = "1541";
    /// <summary>
    /// The swamp names count from 000 to 018, with ids between 2434 and 5620 in no order. Forest
    /// ids lie on both sides of that range, such as 934 and 6272, so the number alone doesn't tell
    /// the region.
    /// </summary>
    [NotYetDefined] public const string SWAMP_SWPHP000_PURELIGHTFLOWER = "2460";
    [NotYetDefined] public const string SWAMP_SWPHP001_LEERINGMANGROVE = "3429";
    [NotYetDefined] public const string SWAMP_SWPHP002_RUINICVOID = "2434";
    [NotYetDefined] public const string SWAMP_SWPHP003_HANGINGBELLS = "3430";
    /// <summary>
    /// The dormant and the active runic stone have an id each, 2488 and 3428, so code that means
    /// both has to test for both.
    /// </summary>
    [NotYetDefined] public const string SWAMP_SWPHP004_DORMANTRUNICSTONE = "2488";
    [NotYetDefined] public const string SWAMP_SWPHP005_ACTIVERUNICSTONE = "3428";
    [NotYetDefined] public const string SWAMP_SWPHP006_SHELLCAP = "3431";
    [NotYetDefined] public const string SWAMP_SWPHP007_SKULLBLOOM = "5620";
    [NotYetDefined] public const string SWAMP_SWPHP008_QUEENSTONE = "3432";
    [NotYetDefined] public const string SWAMP_SWPHP009_MUSHROOMSPORES = "5619";
    [NotYetDefined] public const string SWAMP_SWPHP010_OCTOVENOM = "3433";
    [NotYetDefined] public const string SWAMP_SWPHP011_PONDILILY = "2496";
    [NotYetDefined] public const string SWAMP_SWPHP012_SWAMPBAT = "5618";
    [NotYetDefined] public const string SWAMP_SWPHP013_RUSHLOCUST = "5617";
    [NotYetDefined] public const string SWAMP_SWPHP014_CRYSTALBACKBEETLE = "2685";
    [NotYetDefined] public const string SWAMP_SWPHP015_LANTERNBERRYBUG = "5616";
    [NotYetDefined] public const string SWAMP_SWPHP016_EYELESSSPLENDORFISH = "2495";
    [NotYetDefined] public const string SWAMP_SWPHP017_SWAMPANEMONE = "3443";
    [NotYetDefined] public const string SWAMP_SWPHP018_SEASLUG = "4194";
    [NotYetDefined] public const string TESTABOVEWATER = "842";
    [NotYetDefined] public const string TESTBEETLE = "855";
    /// <summary>
    /// This is a harvest point and not what a chest holds; LootDefDefines has ids of its own for
    /// that, such as 30583 for Fernhollow's bronze chest.
    /// </summary>
    [NotYetDefined] public const string TREASURECHEST = "561";
}
