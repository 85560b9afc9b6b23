/*
 * Builds small definitions from JSON and checks what their components say about costs, the
 * contents of packs and fixed loot. Define supplies a definition with one component, and Enter
 * supplies the player whose purse the price check reads and the content in which item ids are
 * looked up.
 */
namespace Tamsel.Items.Tests;

/// <summary>What definitions say about prices, packs and loot.</summary>
public class PriceTests : ItemsTest
{
    /// <summary>
    /// The name of the type serves as the component's class in the JSON, so T alone decides what is
    /// read. The id "7" and the name "Odd" come back in the error texts below as "7 Odd".
    /// </summary>
    private static T Define<T>(string json) where T : DefComponent
    {
        var def = new BaseDef { defID = "7", defName = "Odd" };
        DefJson.Read($$"""{"components":[{"componentClass":"{{typeof(T).Name}}","componentJSON":{{json}}}]}""", def);
        return def.GetComponent<T>()!;
    }

    /// <summary>
    /// The player holds 500 likes and 10 lock picks, so the pairs test both sides of the limit: 500
    /// is enough and 501 is not.
    /// </summary>
    [Theory]
    [InlineData("2327", 500, true)]
    [InlineData("2327", 501, false)]
    [InlineData("8372", 10, true)]
    [InlineData("8372", 11, false)]
    [InlineData("42159", 1, false)]
    public void Players_can_pay_what_they_hold(string item, int count, bool enough)
    {
        Enter();
        var price = Define<PurchaseableDefComponent>($$"""{"_cost":[{"itemDefID":"{{item}}","count":{{count}}}]}""");
        Assert.Equal(enough, price.UserHasCraftingRequirements());
        // Something without a cost is always affordable.
        Assert.True(Define<PurchaseableDefComponent>("{}").UserHasCraftingRequirements());
        // Without a player nothing can be paid, not even the price that was affordable a moment
        // ago.
        UserManager.Me = null;
        Assert.False(price.UserHasCraftingRequirements());
    }

    [Fact]
    public void A_pack_shows_its_rarest_things_first()
    {
        Enter();
        var pack = Define<BundlePackDefComponent>("""
            {"_craftableItems":[{"itemDefID":"2327"},{"itemDefID":"42151","count":3},{"itemDefID":"5"},{"itemDefID":"42161"}]}
            """);
        Assert.Null(pack.GetOnlyItem());
        // The unknown id "5" is left out and the rest is sorted by rarity. A missing count stays
        // null and doesn't become 1.
        Assert.Equal([("42161", null), ("42151", 3), ("2327", (int?)null)],
            pack.GenerateItemList().Select(item => (item.defID!, item.GetComponent<QuantityItemComponent>()?.value)));
    }

    /// <summary>
    /// Only a fixed count of a known thing gives a result. A range from 1 to 2, the id "-1" and the
    /// unknown id "5" give no definition, a count of 0 and an error.
    /// </summary>
    [Theory]
    [InlineData("""{"itemDefID":"2327","minCount":2,"maxCount":2}""", 2, null)]
    [InlineData("""{"itemDefID":"2327","minCount":1,"maxCount":2}""", 0, "more than just one choice! 7 Odd")]
    [InlineData("""{"itemDefID":"-1","minCount":2,"maxCount":2}""", 0, "more than just one choice! 7 Odd")]
    [InlineData("""{"itemDefID":"5","minCount":2,"maxCount":2}""", 0, "invalid defId! 7 Odd badId = 5")]
    public void Loot_that_is_always_the_same_can_be_shown(string choice, int count, string? error)
    {
        Enter();
        var (def, found) = Define<LootDefComponent>($$"""{"choices":[{{choice}}]}""").GetOnlyLootChoice();
        Assert.Equal((count, count > 0 ? "2327" : null), (found, def?.defID));
        if (error is not null)
            ExpectError(error);
    }
}
