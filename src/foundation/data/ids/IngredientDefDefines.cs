/// <summary>Ids of ingredients.</summary>
public static class IngredientDefDefines
{
    /// <summary>
    /// Sorted by name, not by id: the four pants use 249 to 252, and the first line has the
    /// highest.
    /// </summary>
    public const string CLOTHING_AWESOMEPANTS = "252";
    public const string CLOTHING_BETTERTHANNAKEDPANTS = "249";
    public const string CLOTHING_HANDYDANDYPANTS = "250";
    public const string CLOTHING_NONRIPPEDPANTS = "251";
    public const string CLOTHING_TESTMASK = "232";
    /// <summary>
    /// TEST isn't always the prefix: here and in CLOTHING_TESTMASK it follows the kind.
    /// </summary>
    public const string DYE_TESTGLIMMERINGGOLD = "225";
    public const string TEST_BREAD = "168";
    public const string TEST_CHEESE = "166";
    public const string TEST_GLOWWORM = "272";
    public const string TEST_HAM = "167";
    public const string TEST_PIZZA = "156";
    public const string TEST_STONE = "234";
    public const string TEST_WORM = "271";
}
