/*
 * Walks from stall to stall in the port and trades at each with the mouse. Its helpers are meant
 * to be called in the order Open, Choose, Buy, Leave for one type of window: Open leaves it open,
 * Choose and Buy work inside it, and Leave closes it so that the next walk can begin. Buy judges
 * success by the count in the bag, not by what the window shows. Other tours use the same helpers,
 * so a change here reaches them too.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// Buys wool, makes a scarf of it, buys a hat, looks at furniture, and fills an order. Uses the mouse; see <see cref="ShopsByKeysTour"/>.
/// </summary>
internal sealed class ShopsTour : Tour
{
    /// <summary>
    /// Definition names from the item chart. The order is an entry in a shop list like the wares,
    /// so Choose can pick it in the same way.
    /// </summary>
    private const string Wool = "Ingredient_Wool", Scarf = "Clothing_Scarf", Hat = "Clothing_StrawHat", FirstOrder = "Order_First";

    // This tour comes after the one that walks to the port, and before those of the other lands.
    internal override int Order => 105;

    /// <summary>
    /// Names of the interactions that Open accepts as counters. A stall whose name is not in this
    /// list cannot be found by Open, however near it is.
    /// </summary>
    private static readonly string[] _counters = ["Clothier", "Ingredients", "Dyes", "Furniture", "Orders", "Uncrafting"];

    internal override IEnumerable<Step> Steps()
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            foreach (var step in LandsTour.ToThePort())
                yield return step;
        }
        // Only a visitor who is alone makes this extra call on the way; the rest of the tour is
        // the same for all.
        if (IsAlone)
        {
            foreach (var step in QuinceVisit.Steps())
                yield return step;
        }
        foreach (var step in LandsTour.Run("the market", "0.4 8  0.8 -0.4  -1.5 -0.5  -3.2 -1.2  -4.2 -2.8  -4.5 -5.8  -4 -7.4"))
            yield return step;

        foreach (var step in Open<UI_Window_Shop_Ingredient>("the ingredients", new(-4.9f, 0, -8.3f)))
            yield return step;
        foreach (var step in Choose<UI_Window_Shop_Ingredient>(Wool))
            yield return step;
        yield return Step.Press("MoreButton");
        // The amount goes straight into the detail panel, which must already show the wool. It has
        // to agree with the 10 given to Buy below, which waits for just that many more.
        yield return Step.Do("ten of it", static () => CoreWindowManager.GetWindow<UI_Window_Shop_Ingredient>()!.SceneObject
            .GetInChildren<UI_LazyListItemDetailPanel_CraftableItem_Shop>()!.InputEnded_ChosenQuantity("10"));
        foreach (var step in Buy(Wool, 10).Concat(Leave<UI_Window_Shop_Ingredient>()))
            yield return step;

        foreach (var step in Open<UI_Window_Shop_Clothing>("the clothes", new(-5.3f, 0, -4.7f)))
            yield return step;
        // One visit serves both purchases, because Buy returns only when its popups are gone and
        // the list can be used again.
        foreach (string thing in new[] { Scarf, Hat })
        {
            foreach (var step in Choose<UI_Window_Shop_Clothing>(thing).Concat(Buy(thing, 1)))
                yield return step;
        }
        foreach (var step in Leave<UI_Window_Shop_Clothing>())
            yield return step;

        foreach (var step in LandsTour.Run("the carpenter", "-4.2 -2.8  -1.5 -0.5")
            .Concat(Open<UI_Window_Shop_Furniture>("the furniture", new(-1.3f, 0, 0.4f))))
            yield return step;
        // These are only looked at: Choose shows the details and takes a picture, and no Buy
        // follows.
        foreach (string thing in new[] { "Furniture_Toadstool", "Furniture_Armchair" })
        {
            foreach (var step in Choose<UI_Window_Shop_Furniture>(thing))
                yield return step;
        }
        foreach (var step in Leave<UI_Window_Shop_Furniture>())
            yield return step;

        foreach (var step in LandsTour.Run("the fountain", "2.2 -0.8"))
            yield return step;
        // The orders open the same type of window as the ingredients. It is the place that leads
        // to the other counter.
        foreach (var step in Open<UI_Window_Shop_Ingredient>("the orders", new(4, 0, -1.4f)))
            yield return step;
        // Filling an order brings likes and not the chosen entry itself, so Buy watches those: 30
        // before must become 42.
        foreach (var step in Choose<UI_Window_Shop_Ingredient>(FirstOrder).Concat(Buy("Currency_Like", 12)))
            yield return step;
        foreach (var step in Leave<UI_Window_Shop_Ingredient>())
            yield return step;
    }

    /// <summary>
    /// Walks to the stall, finds its counter, and comes back to it if need be, then opens the shop.
    /// It ends once a window of the given type is open, so type and place must belong together.
    /// </summary>
    internal static IEnumerable<Step> Open<T>(string what, Vector3 place) where T : UI_Window
    {
        yield return VisitorLegs.WalkTo(what, place);
        // The sign and its keeper open the same shop. The next stall and its keeper are close.
        var counter = Objects.All<Interaction>().Where(static offer => _counters.Contains(offer.Name))
            .MinBy(offer => Vector3.Distance(offer.Transform.Position, place))!;
        yield return ToCounter();
        // Gives the creature time to come to rest, as it may slide past the counter after the
        // offer first appears.
        yield return Step.Frames(20);
        // The creature may have slid on to the next stall, behind a sign that stands in the way back.
        for (int tries = 0; tries < 5 && !IsOffered(); tries++)
        {
            // Returns to the starting place first, so that the new approach does not begin behind
            // a sign. This happens at most five times.
            yield return VisitorLegs.WalkTo(what, place);
            yield return ToCounter();
            yield return Step.Frames(20);
        }
        // The last word names the picture: "the clothes" gives "stall-clothes".
        yield return Step.Picture($"stall-{what.Split(' ')[^1]}");
        yield return VisitorLegs.Use("the shop", static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);

        Step ToCounter() => VisitorLegs.WalkUntil("the offer to look", counter.Transform.Position, IsOffered);
        // The sign and the keeper are two interactions with one behaviour tree owner. Comparing
        // the owners accepts either of them, but not the neighbouring stall.
        bool IsOffered() => InteractionManager.instance!.PrimaryInteractable is Interaction offer
            && ReferenceEquals(offer.behaviourTreeOwner, counter.behaviourTreeOwner);
    }

    /// <summary>Chooses a thing in the shop's list by keys.</summary>
    internal static IEnumerable<Step> ChooseByKeys(string name) =>
    [
        .. VisitorKeys.Choose<UI_LazyListItem_CraftableItem_Shop>(name, row => row.Data?.defName == name),
        Step.Frames(40),
        Step.Picture($"shop-{name}"),
    ];

    /// <summary>Chooses a thing in the shop's list.</summary>
    internal static IEnumerable<Step> Choose<T>(string name) where T : UI_Window
    {
        // Looks through the rows that exist now, and gives null if the thing is not among them.
        UI_LazyListItem_CraftableItem_Shop? Find() => CoreWindowManager.GetWindow<T>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_CraftableItem_Shop>().Find(row => row.Data?.defName == name);
        // The condition also does the scrolling. ScrollOn gives false, so the row is looked for
        // again at the next check, after the list has moved.
        yield return new($"{name} in the list", () => Find().Exists() || ScrollOn());
        // The row is looked up again instead of being kept from the wait, since rows depend on the
        // scroll position.
        yield return Step.Do(name, () => Find()!.Button!.Click());
        yield return Step.Frames(60);
        yield return Step.Picture($"shop-{name}");

        // Only the visible part of the list has rows.
        static bool ScrollOn()
        {
            // Moves by 0.02 at a time: 1, 0.98, 0.96 and so on, which takes about fifty checks to
            // reach 0. From there it jumps back to 1, so things above the first position are found
            // too.
            if (CoreWindowManager.GetWindow<T>()!.SceneObject.GetInChildren<UI_LazyItemList_CraftableItemShop>()?.ScrollRect.OrNull() is { } view)
                view.VerticalPosition = view.VerticalPosition <= 0 ? 1 : view.VerticalPosition - 0.02f;
            return false;
        }
    }

    /// <summary>Buys what is chosen, and waits for what it brings.</summary>
    internal static IEnumerable<Step> Buy(string thing, int count)
    {
        int Count() => UserManager.Me!.Inventory.GetItemCount(CraftableItemChartData.GetDefWithDefName(thing)!.defID);
        int before = 0;
        // The count must be taken while the step is played. A caller may put all these steps into
        // a list beforehand, and a count taken then would be out of date.
        yield return Step.Do("a look into the bag", () => before = Count());
        yield return Step.Press("MakeButton");
        yield return new($"{count} of {thing}", () => Count() == before + count);
        // Sometimes the player also finds a rare item, which opens one more popup.
        yield return new("the news", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }
            || CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture($"bought-{thing}");
        yield return Step.Do("the popup closed", static () =>
        {
            // Either popup may be there, or both, so each is closed only if it exists. The next
            // step waits until both are gone.
            CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull()?.BtnClicked_A();
            CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>().OrNull()?.BtnClicked_Ok();
        });
        yield return new("the shop again", static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>().Exists());
        yield return Step.Frames(20);
    }

    /// <summary>
    /// Presses the close button under the window's own name, for example
    /// UI_Window_Shop_Clothing/CloseButton, so that another open window's button is not meant. The
    /// object must therefore be named like its type.
    /// </summary>
    internal static IEnumerable<Step> Leave<T>() where T : UI_Window
    {
        yield return Step.Press($"{typeof(T).Name}/CloseButton");
        yield return new("the port again", static () => !CoreWindowManager.GetWindow<T>().Exists());
        yield return Step.Frames(20);
    }
}
