/// <summary>Ids of ingredients.</summary>
public static class IngredientDefDefines
{
    /// <summary>
    /// The four pants take the ids 249 to 252, but not in the order of the lines: this first one
    /// has the highest.
    /// </summary>
    [NotYetDefined] public const string CLOTHING_AWESOMEPANTS = "252";
    [NotYetDefined] public const string CLOTHING_BETTERTHANNAKEDPANTS = "249";
    [NotYetDefined] public const string CLOTHING_HANDYDANDYPANTS = "250";
    [NotYetDefined] public const string CLOTHING_NONRIPPEDPANTS = "251";
    [NotYetDefined] public const string CLOTHING_TESTMASK = "232";
    [NotYetDefined] public const string DYE_TESTGLIMMERINGGOLD = "225";
    /// <summary>
    /// The TEST_ ids aren't one block: they run from 156 to 272, and the ids of the clothing and
    /// the dye lie in between.
    /// </summary>
    [NotYetDefined] public const string TEST_BREAD = "168";
    [NotYetDefined] public const string TEST_CHEESE = "166";
    [NotYetDefined] public const string TEST_GLOWWORM = "272";
    [NotYetDefined] public const string TEST_HAM = "167";
    [NotYetDefined] public const string TEST_PIZZA = "156";
    [NotYetDefined] public const string TEST_STONE = "234";
    [NotYetDefined] public const string TEST_WORM = "271";
}
