/*
 * Plays a chain of errands in the port by handing out steps one after another, with the keyboard
 * helpers doing the choosing and pressing. Steps fixes the order, because later errands live on
 * what earlier ones leave in the bag: the hat must be there to be dyed, and dyed before it is
 * taken apart, and both sketches must be taken before Combine. The bag is the shared state; Find
 * reads it, and most waits compare it with a value noted shortly before. Opening shops and
 * choosing wares is left to ShopsTour, walking to LandsTour and VisitorLegs.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// Uses only the keyboard: dyes a hat, gathers shells, takes the hat apart, makes a dye, and solves a riddle with two sketches that lie in
/// the port.
/// </summary>
internal sealed class ShopsByKeysTour : Tour
{
    /// <summary>
    /// These are definition names. They must match defName in the item chart, since Find looks them
    /// up there and the rows of the lists are compared with them as text.
    /// </summary>
    private const string Hat = "Clothing_StrawHat", KettleHat = "Clothing_KettleHat", Dye = "Dye_Coral", Shell = "Ingredient_Shell";

    /// <summary>This tour comes after that of the shops, where the player buys the hat.</summary>
    internal override int Order => 106;

    /// <summary>
    /// This is an iterator, so its conditions are evaluated only once the steps before them have
    /// been handed out. A check such as the one for the hat would otherwise look at the bag too
    /// early.
    /// </summary>
    internal override IEnumerable<Step> Steps()
    {
        // After the tour of the shops the player is already in the port, so the journey and the
        // walk up to the market are needed only when starting elsewhere.
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            foreach (var step in LandsTour.ToThePort().Concat(LandsTour.Run("the market", "0.4 8  0.8 -0.4")))
                yield return step;
        }
        // The way reads as pairs of x and z. It ends at (-4.8, -4), less than 1 away from (-5.3,
        // -4.7), where the clothes shop is opened.
        foreach (var step in LandsTour.Run("the clothes", "-1.5 -0.5  -3.2 -1.2  -4.2 -2.8  -4.8 -4"))
            yield return step;
        // The hat is normally in the bag from the earlier tour. It is bought here only if it is
        // missing, because dyeing and taking apart both begin by choosing its row in a list.
        if (Find(Hat) is null)
        {
            foreach (var step in ShopsTour.Open<UI_Window_Shop_Clothing>("the clothes", new(-5.3f, 0, -4.7f))
                .Concat(ShopsTour.ChooseByKeys(Hat)).Concat(Make<UI_Window_Shop_Clothing>(Hat))
                .Concat(VisitorKeys.Leave<UI_Window_Shop_Clothing>()))
                yield return step;
        }
        // Keep this order: the colour is changed while the hat still exists, and Combine waits for
        // two sketches, so both calls of TakeSketch must come before it. The ways in between join
        // up, each starting near where the last errand ended.
        foreach (var step in DyeHat().Concat(GatherShells()).Concat(TakeSketch("Sketch_Hat", "-4.2 -2.8  -3.8 -1.2", new(-4.4f, 0, -1.5f)))
            .Concat(LandsTour.Run("the machine", "-1.5 -0.4  2 0.4")).Concat(TakeHatApart())
            .Concat(LandsTour.Run("the kettle", "3.4 0.4  4 -3  6 -4.4"))
            .Concat(MakeDye()).Concat(TakeSketch("Sketch_Steam", "8 -4  9.4 -3", new(10.7f, 0, -2.2f))).Concat(Combine()))
            yield return step;

        // The reward for the riddle is in the second tab.
        foreach (var step in LandsTour.Run("the clothes", "8 -4  6 -4.4  4 -3  1.8 -0.8  -1.5 -0.5  -3.2 -1.2  -4.2 -2.8")
            .Concat(ShopsTour.Open<UI_Window_Shop_Clothing>("the clothes", new(-5.3f, 0, -4.7f)))
            .Concat(VisitorKeys.Press("RiddlesTab")).Concat(ShopsTour.ChooseByKeys(KettleHat))
            .Concat(VisitorKeys.Leave<UI_Window_Shop_Clothing>())
            .Concat(LandsTour.Run("the fountain", "-4.2 -2.8  -3.2 -1.2  -1.5 -0.5  2.2 -0.8")))
            yield return step;
    }

    /// <summary>Makes or buys what is chosen, and closes the news about it.</summary>
    private static IEnumerable<Step> Make<T>(string thing) where T : UI_Window =>
    [
        .. VisitorKeys.Press("MakeButton"),
        new(thing, () => Find(thing) is not null && CoreWindowManager.GetFocusedWindow() is not T),
        Step.Frames(30),
        Step.Picture($"keys-{thing}"),
        VisitorKeys.BackTo<T>(),
        Step.Frames(20),
    ];

    /// <summary>
    /// Walks to the shells, notes how many are in the bag, takes some and waits for the number to
    /// rise.
    /// </summary>
    private static IEnumerable<Step> GatherShells()
    {
        // Only x and z count here. The height is dropped in the comparison below, so an offer 2
        // above this point still has distance 0.
        var place = new Vector3(-10.6f, 0, -14.2f);
        // Shared by the two lambdas below: the first fills it when its step is played, the second
        // compares with it.
        int before = 0;
        // Some other offer may come up on the way, so the walk ends only at one less than 1 from
        // the place. With no offer at all the pattern fails and the walk goes on.
        yield return VisitorLegs.WalkUntil("the shells", place, () => InteractionManager.instance!.PrimaryInteractable.OrNull() is { } offer
            && ((offer.Transform.Position - place) with { Y = 0 }).Length() < 1);
        yield return Step.Do("a look into the bag", () => before = Count());
        // Any rise will do, as the number of shells in one find is not assumed: 3 before and 5
        // after ends the step just as 4 would.
        yield return VisitorLegs.Use("shells", () => Count() > before);
        yield return Step.Frames(20);
        yield return Step.Picture("keys-shells");

        static int Count() => UserManager.Me!.Inventory.GetItemCount(CraftableItemChartData.GetDefWithDefName(Shell)!.defID);
    }

    /// <summary>
    /// Goes from the bag to the item editor to the question, and waits for each window to be open
    /// before pressing anything in it. It ends with the bag closed, so that the next walk starts in
    /// the world.
    /// </summary>
    private static IEnumerable<Step> DyeHat()
    {
        yield return VisitorLegs.KeysOfTheWorld;
        yield return VisitorLegs.Tap(Key.I);
        yield return new("the bag", static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        foreach (var step in VisitorKeys.Press("TabClothing").Concat(ChooseItem(Hat)).Concat(VisitorKeys.Press("DyeButton")))
            yield return step;
        yield return new("the item editor", static () => CoreWindowManager.GetWindow<UI_Window_EditItem>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        // Noted in a step of its own once the editor is open, and before a dye is applied, so that
        // the wait for the new colour has something to compare with.
        string? before = null;
        yield return Step.Do("a look at the hat", () => before = ColorsOfHat);
        foreach (var step in VisitorKeys.Press("DyeCell").Concat(VisitorKeys.Press("ApplyButton")))
            yield return step;
        yield return new("the question", static () => CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>().OrNull() is { IsOpen: true });
        foreach (var step in VisitorKeys.Press("YesButton"))
            yield return step;
        // Both halves matter: the colours must differ from those noted, and the editor must be
        // gone, because the keys are to reach the bag again when it is left.
        yield return new("the new colour", () => ColorsOfHat != before && !CoreWindowManager.GetWindow<UI_Window_EditItem>().Exists());
        yield return Step.Frames(60);
        yield return Step.Picture("keys-dyed");
        foreach (var step in VisitorKeys.Leave<UI_Window_Inventory>())
            yield return step;
    }

    /// <summary>
    /// The component is written out as text, so two readings compare by content even if the object
    /// stays the same. It is null when there is no hat in the bag or the hat has no such component.
    /// </summary>
    private static string? ColorsOfHat => Find(Hat)?.GetComponent<ColorableItemComponent>() is { } colors ? FieldJson.Write(colors).ToString() : null;

    private static IEnumerable<Step> ChooseItem(string name) =>
        VisitorKeys.Choose<UI_LazyListItem_ItemInventory>(name, row => row.Data?.Def?.defName == name);

    /// <summary>
    /// Goes from name to definition to the item in the bag, and gives null if there is none. A user
    /// must be logged in and the name must be in the chart, or this throws.
    /// </summary>
    internal static Item? Find(string name) => UserManager.Me!.Inventory.GetItemByDefId(CraftableItemChartData.GetDefWithDefName(name)!.defID);

    /// <summary>
    /// Takes the hat apart and checks the gain in likes. The hat must be in the bag.
    /// </summary>
    private static IEnumerable<Step> TakeHatApart()
    {
        foreach (var step in ShopsTour.Open<UI_Window_Shop_Uncrafting>("the machine", new(4.2f, 0, 2)))
            yield return step;
        foreach (var step in ChooseItem(Hat))
            yield return step;
        yield return Step.Frames(60);
        yield return Step.Picture("machine-hat");
        // Read just before the button is pressed, so that likes earned earlier do not count.
        int likes = 0;
        yield return Step.Do("a look into the purse", () => likes = UserManager.Me!.Likes);
        foreach (var step in VisitorKeys.Press("TakeApartButton"))
            yield return step;
        yield return Step.Frames(90);
        yield return Step.Picture("machine-works");
        // The gain must be exactly 54: with 100 likes before, the step ends at 154 and not at 153
        // or 155.
        yield return new("the likes", () => UserManager.Me!.Likes == likes + 54);
        yield return new("the news", static () => CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("machine-gives");
        yield return VisitorKeys.BackTo<UI_Window_Shop_Uncrafting>();
        yield return Step.Frames(20);
        foreach (var step in VisitorKeys.Leave<UI_Window_Shop_Uncrafting>())
            yield return step;
    }

    /// <summary>
    /// Follows the way, goes to the place, and takes the sketch that lies nearest to it. The name
    /// serves for the picture and for the check in the bag; the position alone picks the object.
    /// </summary>
    internal static IEnumerable<Step> TakeSketch(string sketch, string way, Vector3 place)
    {
        foreach (var step in LandsTour.Run(sketch, way))
            yield return step;
        yield return VisitorLegs.WalkTo(sketch, place);
        // Runs only after the steps of the walk were handed out. Nearness is measured from the
        // given place and not from the player, so a sketch 0.5 from it wins over one 6 away. There
        // must be at least one in the land.
        var spot = Objects.All<Inspiration>().MinBy(spot => Vector3.Distance(spot.Transform.Position, place))!;
        yield return VisitorLegs.WalkUntil("the offer to take it", spot.Transform.Position, static () =>
            InteractionManager.instance!.PrimaryInteractable.OrNull()?.Get<Inspiration>() is not null);
        yield return Step.Frames(20);
        yield return Step.Picture(sketch);
        // The offer above may be for any sketch. This check by name proves that the right one was
        // taken.
        yield return VisitorLegs.Use(sketch, () => Find(sketch) is not null);
        yield return Step.Frames(40);
    }

    /// <summary>
    /// Starts the kettle, takes a picture of it at work, then skips the rest of the wait. The skip
    /// button is pressed only after the start, and the popup with the dye ends the work.
    /// </summary>
    private static IEnumerable<Step> MakeDye()
    {
        foreach (var step in ShopsTour.Open<UI_Window_Shop_Dye>("the kettle", new(6.9f, 0, -4.6f))
            .Concat(ShopsTour.ChooseByKeys(Dye)).Concat(VisitorKeys.Press("MakeButton")))
            yield return step;
        yield return Step.Frames(70);
        yield return Step.Picture("kettle-works");
        foreach (var step in VisitorKeys.Press("SkipButton"))
            yield return step;
        yield return new("the dye", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        yield return VisitorKeys.BackTo<UI_Window_Shop_Dye>();
        yield return Step.Frames(20);
        foreach (var step in VisitorKeys.Leave<UI_Window_Shop_Dye>())
            yield return step;
    }

    private static IEnumerable<Step> Combine()
    {
        yield return VisitorLegs.KeysOfTheWorld;
        yield return VisitorLegs.Tap(Key.K);
        yield return new("the sketches", static () => CoreWindowManager.GetWindow<UI_Window_Inspirations>().OrNull() is { IsOpen: true });
        // A local function and not a stored list, so that each call sees the rows as they are at
        // that moment.
        List<UI_LazyListItem_Inspiration> Rows() => CoreWindowManager.GetWindow<UI_Window_Inspirations>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_Inspiration>();
        // The window can be open before its rows are there. Exactly two rows must appear, so the
        // bag may hold no further sketches when this runs.
        yield return new("two of them", () => Rows().Count == 2);
        yield return Step.Frames(30);
        yield return Step.Picture("sketches");
        // Both sketches must be chosen before the combine button is pressed. Rows without data are
        // passed over, since the comparison with null fails.
        foreach (string sketch in new[] { "Sketch_Hat", "Sketch_Steam" })
        {
            foreach (var step in VisitorKeys.Choose<UI_LazyListItem_Inspiration>(sketch, row => row.Data?.item.Def?.defName == sketch))
                yield return step;
            yield return Step.Frames(20);
        }
        yield return Step.Picture("sketches-bubble");
        foreach (var step in VisitorKeys.Press("CombineButton"))
            yield return step;
        yield return new("the answer", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("riddle-solved");
        yield return VisitorKeys.BackTo<UI_Window_Inspirations>();
        yield return Step.Frames(20);
        yield return Step.Picture("sketches-after");
        foreach (var step in VisitorKeys.Leave<UI_Window_Inspirations>())
            yield return step;
    }
}
