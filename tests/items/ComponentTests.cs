/*
 * Reads items from JSON, writes them back, merges them and keeps them in inventories, and checks
 * what survives each step. The first two tests build bare items and look only at their components.
 * The last two call Enter first, because they use the player's own inventory through Me. Tests
 * that provoke an error log name the expected text through ExpectError or ExpectErrors.
 */
using System.Text.Json.Nodes;

namespace Tamsel.Items.Tests;

/// <summary>The text forms in which items are sent and stored.</summary>
public class ComponentTests : ItemsTest
{
    /// <summary>
    /// A case holds the component's key, its JSON and the dotted paths to compare, parted by
    /// spaces. Members that are not listed go unchecked, such as themeDefId in House.
    /// </summary>
    [Theory]
    [InlineData("AvatarLook", """{"info":{"actorClassDefID":"1929"},"gender":2}""", "gender")]
    [InlineData("Colorable", """{"color1HSV":{"_hsv":"1000,2000,3000"}}""", "color1HSV._hsv")]
    [InlineData("House",
        """{"themeDefId":"7","stage":3,"enlargedAreas":[1,4]"""
            + ""","roomData":["{\"roomIndex\":2,\"brightness\":1.5,\"color\":\"12553\",\"rotation\":0,\"roomName\":\"Den 50%\"}"]}""",
        "stage enlargedAreas roomData")]
    [InlineData("SanctuaryLook",
        """{"info":{"houseDefID":"1","houseDefId":"2","placementInfo":{"maxes":{"102":5}"""
            + ""","items":[{"id":"a","type":102,"components":{"Placed":{"xPos":1.5}},"defId":"9"}]}}}""",
        "info.houseDefID info.houseDefId info.placementInfo.maxes info.placementInfo.items.0.id")]
    [InlineData("Vazozor", """{"endWorkTime":1700000000000,"workType":1,"workParams":{"classItemInvId":"c","stage":2}}""",
        "endWorkTime workType workParams")]
    [InlineData("UserVar", """{"values":{"7":9000000000}}""", "values")]
    [InlineData("Timestamp", """{"ts":1700000000123}""", "ts")]
    [InlineData("Name", """{"name":"Rusty"}""", "name")]
    [InlineData("Quest", """{"open":false,"best":{"summaryTallies":{"cinders":{"current":3,"targetMax":4}}},"completions":2}""",
        "open completions best.summaryTallies.cinders")]
    [InlineData("DailyQuestInteractable", """{"dailyQuests":{"q":{"lastCompletionTime":5}}}""", "dailyQuests")]
    [InlineData("Gift", """{"giftItemType":100,"giftItemDefId":"4","fromType":2,"count":3}""", "giftItemType giftItemDefId fromType count")]
    public void A_component_is_written_as_it_was_read(string key, string json, string members)
    {
        // With two dollar signs only doubled braces insert a value, so single ones stay JSON. The
        // defId is a number here and must be read as the string "7".
        var item = new Item(JsonNode.Parse($$"""{"id":"x","type":5,"components":{"{{key}}":{{json}}},"defId":7}"""));
        var merged = new Item(JsonNode.Parse("""{"id":"x","type":5}"""));
        // The target starts without components, so whatever it writes later came through
        // UpdateFromServer. That call does not carry over the defId, which stays null.
        merged.UpdateFromServer(item);
        Assert.Equal(("7", null), (item.defID, merged.defID));
        foreach (string member in members.Split(' '))
        {
            // In a list the name is parsed as an index, so "items.0.id" takes the id of the first
            // entry. A step missing midway throws; a missing last member gives null and fails the
            // comparison.
            JsonNode? At(JsonNode? node) => member.Split('.').Aggregate(node, (at, name) => at is JsonArray list ? list[int.Parse(name)] : at![name]);
            var expected = At(JsonNode.Parse(json));
            Assert.True(JsonNode.DeepEquals(expected, At(item.ToJson()["components"]![key])), $"{member}: {item.ToJson()}");
            Assert.True(JsonNode.DeepEquals(expected, At(merged.ToJson()["components"]![key])), $"{member}, merged: {merged.ToJson()}");
        }
    }

    /// <summary>
    /// The cases are a JSON null, the text "null", text that is broken JSON, and an object with a
    /// key that is no number. In the last one the good pair 1:2 is dropped too, since the result
    /// must be empty.
    /// </summary>
    [Theory]
    [InlineData("null")]
    [InlineData("\"null\"")]
    [InlineData("\"{\"")]
    [InlineData("""{"1":2,"two":3}""")]
    public void Damaged_numbers_do_not_cost_the_item(string values)
    {
        // The three closing braces end UserVar, components and the item, in that order.
        var item = new Item(JsonNode.Parse("""{"id":"x","type":303,"components":{"UserVar":{"values":""" + values + "}}}"));
        Assert.Empty(item.GetComponent<UserVarItemComponent>()!.values);
        ExpectError("UserVar itemComponent has a null values field");
    }

    [Fact]
    public void An_item_without_a_def_says_so_once_and_can_be_removed()
    {
        Enter();
        var inventory = new Inventory();
        var item =
            inventory.AddFromServer(new Item(JsonNode.Parse("""{"id":"x","type":104,"defId":"999999","components":{"Quantity":{"quantity":4}}}""")));
        Assert.Null(item.Def);
        Assert.Null(item.GetDefComponent<ItemDefComponent>());
        // Both lookups above miss the def, yet a single message is expected.
        ExpectErrors("Def not found for item defId='999999' itemType=Currency itemId=x");
        var reference = new ItemRef("x", ItemType.Currency);
        // The reference searches Me.Inventory, so it finds nothing while the item lies only in the
        // local inventory.
        Assert.Null(reference.Ref);
        Me.Inventory.AddFromServer(item);
        Assert.Same(item, reference.Ref);

        // The quantity goes from 4 to 9 after the item was added. A total that remembered 4 and
        // then took off 9 would end at -5 instead of 0.
        item.GetComponent<QuantityItemComponent>()!.value = 9;
        Assert.Same(item, inventory.Remove("x"));
        Assert.Equal(0, inventory.GetItemCount(ItemType.Currency));
        Assert.Empty(inventory.GetItemsByDefId("999999"));
        Assert.Equal("{}", inventory.ToJson().ToJsonString());
    }

    [Fact]
    public void An_item_made_here_has_what_its_def_gives()
    {
        Enter();
        var item = Me.Inventory.AddClientOnlyItem(ItemType.Currency, CraftableItemChartData.GetDefWithDefID("2327"));
        // The new id is as long as a GUID written with hyphens.
        Assert.Equal(36, item.Id.Length);
        Assert.Equal(0, item.GetComponent<QuantityItemComponent>()!.value);
        Assert.InRange(item.GetComponent<TimestampItemComponent>()!.Timestamp, CoreDateUtils.Now.AddMinutes(-1), CoreDateUtils.Now);
    }
}
