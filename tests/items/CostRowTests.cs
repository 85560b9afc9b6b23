/*
 * Takes a cost row out of the sample shop and compares its amount text and its marks with what the
 * player owns. CostRow loads the shop and waits for the row; the test then calls Setup with a cost
 * and Refresh with a quantity before it reads the labels. Reflection switches the same row to its
 * uncrafting mode at the end.
 */
using System.Reflection;

namespace Tamsel.Items.Tests;

public class CostRowTests : ItemsTest
{
    private const string Mushroom = "42155";

    /// <summary>A row of the sample shop. The real shops have the same.</summary>
    private UI_ItemCraftRequirement CostRow()
    {
        // The callback may run after the call has returned, so the row is captured here and
        // awaited below.
        UI_ItemCraftRequirement? row = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("ui/gallery/ShopSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true,
            shop => row = shop.GetInChildren<UI_ItemCraftRequirement>());
        Until(() => row.Exists());
        return row!;
    }

    [Fact]
    public void A_cost_says_how_much_the_player_has_and_whether_it_is_enough()
    {
        EnterMain();
        var row = CostRow();
        // With exactly 5 owned, 3 × 1 is covered and 3 × 2 = 6 is not.
        Me.Inventory.GetItemByDefId(Mushroom)!.GetComponent<QuantityItemComponent>()!.value = 5;

        (string Item, int Count, int Quantity, string Amount, bool IsEnough)[] cases =
        [
            (Mushroom, 3, 1, "5/3", true),
            (Mushroom, 3, 2, "5/6", false),
            ("42157", 1, 1, "0/1", false),
            (CraftableItemDefDefines.CURRENCY_LIKE, Me.Likes, 1, $"{Me.Likes}", true),
            (CraftableItemDefDefines.CURRENCY_LIKE, Me.Likes + 1, 1, $"{Me.Likes + 1}", false),
        ];
        // Likes are counted from Me.Likes and shown without the "have/need" form. Needing exactly
        // what the player has is enough; one more is not.
        foreach (var (item, count, quantity, amount, isEnough) in cases)
        {
            // The player starts with this item, so it has to go before the row can show "0/1".
            if (item == "42157")
                Me.Inventory.Remove(Me.Inventory.GetItemByDefId(item)!.Id);
            row.Setup(new PurchaseableDefComponent.CostEntry { itemDefID = item, count = count }, 1);
            row.Refresh(quantity);
            Assert.Equal((amount, isEnough), (TextOf(row, "Amount"), row.HasRequirement));
            Assert.Equal(isEnough, row.SceneObject.FindBelow("Enough")!.Active);
            Assert.Equal(!isEnough, row.SceneObject.FindBelow("Missing")!.Active);
        }
        Assert.Equal("Likes", TextOf(row, "Name"));

        // The same row can show what the player gets back for taking something apart.
        typeof(UI_ItemCraftRequirement).GetField("_uncraftingMode", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(row, true);
        // Here a plus sign replaces the comparison, and the requirement counts as met although 5
        // mushrooms are fewer than the 10 in the entry. Setup alone must fill the label, as no
        // Refresh follows.
        row.Setup(new PurchaseableDefComponent.CostEntry { itemDefID = Mushroom, count = 10 }, 2);
        Assert.Equal(("+ 6", true), (TextOf(row, "Amount"), row.HasRequirement));
        Assert.False(row.SceneObject.FindBelow("Missing")!.Active);
    }

    private static string TextOf(UI_ItemCraftRequirement row, string name) => row.SceneObject.FindBelow(name)!.Get<KxTextLabel>()!.Text;
}
