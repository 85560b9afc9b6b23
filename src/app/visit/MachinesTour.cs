/*
 * Takes the player round the port's shops and machines to try out taking apart, dyeing and
 * combining sketches. Steps strings the stations together along walkable paths: the hat is bought
 * if it is missing, a sketch is picked up, the hat is taken apart, a dye is made, a second sketch
 * is picked up, and both are combined. Combining comes last because it needs the two sketches, and
 * the clothes shop is visited again for the riddle's reward. Most stations open a window, act in
 * it and leave it before the next walk begins. Find looks into the inventory and decides whether
 * something is owned.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Takes an old hat apart, makes a dye, and solves a riddle with two sketches that lie in the port.</summary>
internal sealed class MachinesTour : Tour
{
    /// <summary>
    /// These are definition names. Find and the rows of the lists compare against them, so they
    /// must match the chart of items exactly.
    /// </summary>
    private const string Hat = "Clothing_StrawHat", KettleHat = "Clothing_KettleHat", Dye = "Dye_Coral";

    /// <summary>This tour comes after that of the shops, where the player buys the hat.</summary>
    internal override int Order => 106;

    internal override IEnumerable<Step> Steps()
    {
        // Comes here from outside only when needed. The path to the market is part of this branch,
        // so a player who is already in the port goes straight to the clothes.
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            foreach (var step in LandsTour.ToThePort().Concat(LandsTour.Run("the market", "0.4 8  0.8 -0.4")))
                yield return step;
        }
        foreach (var step in LandsTour.Run("the clothes", "-1.5 -0.5  -3.2 -1.2  -4.2 -2.8  -4.8 -4"))
            yield return step;
        // Looks into the inventory only after the walk to the shop. The hat has to be there in any
        // case, because TakeHatApart waits for its row in the machine's list.
        if (Find(Hat) is null)
        {
            foreach (var step in ShopsTour.Open<UI_Window_Shop_Clothing>("the clothes", new(-5.3f, 0, -4.7f))
                .Concat(ShopsTour.Choose<UI_Window_Shop_Clothing>(Hat)).Concat(ShopsTour.Buy(Hat, 1))
                .Concat(ShopsTour.Leave<UI_Window_Shop_Clothing>()))
                yield return step;
        }
        // TakeSketch, TakeHatApart, MakeDye and Combine are iterators, so their bodies start only
        // when the chain gets to them. Whatever they look up directly is therefore looked up at
        // the right station and not here.
        foreach (var step in TakeSketch("Sketch_Hat", "-4.2 -2.8  -3.8 -1.2", new(-4.9f, 0, -0.7f))
            .Concat(LandsTour.Run("the machine", "-1.5 -0.4  2 0.4")).Concat(TakeHatApart())
            .Concat(LandsTour.Run("the kettle", "3.4 0.4  4 -3  6 -4.4"))
            .Concat(MakeDye()).Concat(TakeSketch("Sketch_Steam", "8 -4  9.4 -3", new(10.7f, 0, -2.2f))).Concat(Combine()))
            yield return step;

        // The reward for the riddle is in the second tab.
        foreach (var step in LandsTour.Run("the clothes", "8 -4  6 -4.4  4 -3  1.8 -0.8  -1.5 -0.5  -3.2 -1.2  -4.2 -2.8")
            .Concat(ShopsTour.Open<UI_Window_Shop_Clothing>("the clothes", new(-5.3f, 0, -4.7f))))
            yield return step;
        // The tab has to be open before the kettle hat is chosen below, because the shop doesn't
        // show it in the first one.
        yield return Step.Press("RiddlesTab");
        foreach (var step in ShopsTour.Choose<UI_Window_Shop_Clothing>(KettleHat).Concat(ShopsTour.Leave<UI_Window_Shop_Clothing>())
            .Concat(LandsTour.Run("the fountain", "-4.2 -2.8  -3.2 -1.2  -1.5 -0.5  2.2 -0.8")))
            yield return step;
    }

    /// <summary>
    /// Turns a definition name into its id and asks the player's inventory for it. Null means that
    /// the player has none. The name must exist in the chart and the player must be known, since
    /// neither is checked.
    /// </summary>
    internal static Item? Find(string name) => UserManager.Me!.Inventory.GetItemByDefId(CraftableItemChartData.GetDefWithDefName(name)!.defID);

    private static IEnumerable<Step> TakeHatApart()
    {
        foreach (var step in ShopsTour.Open<UI_Window_Shop_Uncrafting>("the machine", new(4.2f, 0, 2)))
            yield return step;
        // Searches the open window anew on each call instead of keeping a row, so the wait can go
        // on until the list is filled, and the click gets the row that is there at that moment.
        // Rows without data are passed over.
        UI_LazyListItem_ItemInventory? Row() => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_ItemInventory>().Find(static row => row.Data?.Def?.defName == Hat);
        // The click in the next step uses the row without a check, so the row has to exist first.
        yield return new("the hat in the list", () => Row().Exists());
        yield return Step.Do("the hat", () => Row()!.Button!.Click());
        yield return Step.Frames(60);
        yield return Step.Picture("machine-hat");
        // Shared by two lambdas: one step stores the likes here, and a later one compares with
        // them.
        int likes = 0;
        // Has to run before the button is pressed, or the gain would already be part of the
        // starting value.
        yield return Step.Do("a look into the purse", () => likes = UserManager.Me!.Likes);
        yield return Step.Press("TakeApartButton");
        yield return Step.Frames(90);
        yield return Step.Picture("machine-works");
        // Waits for a gain of exactly 54, so 200 likes before must become 254. Any other change to
        // the likes in the meantime would keep this step waiting.
        yield return new("the likes", () => UserManager.Me!.Likes == likes + 54);
        yield return new("the news", static () => CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("machine-gives");
        yield return Step.Do("the popup closed", UI_Window_MultiItemPopup.CloseWindow);
        // Waits until the popup is really gone and not just told to close, because the machine's
        // window has to be left next.
        yield return new("the machine again", static () => !CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().Exists());
        yield return Step.Frames(20);
        foreach (var step in ShopsTour.Leave<UI_Window_Shop_Uncrafting>())
            yield return step;
    }

    /// <summary>
    /// The sketch's name serves three times: as the name of the steps, as the name of the picture,
    /// and as the definition name that Find looks for. The way is given in the format of
    /// LandsTour.Run.
    /// </summary>
    internal static IEnumerable<Step> TakeSketch(string sketch, string way, Vector3 place)
    {
        foreach (var step in LandsTour.Run(sketch, way))
            yield return step;
        yield return VisitorLegs.WalkTo(sketch, place);
        // Runs after the walk, once the next step is asked for, and picks the sketch spot nearest
        // to the given place. The place may thus be a little off, as long as no other spot is
        // nearer. There has to be at least one spot.
        var spot = Objects.All<SketchSpot>().MinBy(spot => Vector3.Distance(spot.Transform.Position, place))!;
        // Walks towards the spot itself until the interaction on offer belongs to a sketch spot.
        // Something else nearby that can be used doesn't end the walk.
        yield return VisitorLegs.WalkUntil("the offer to take it", spot.Transform.Position, static () =>
            InteractionManager.instance!.PrimaryInteractable.OrNull()?.Get<SketchSpot>() is not null);
        yield return Step.Frames(20);
        yield return Step.Picture(sketch);
        // Success is judged by the inventory: the step is done when the sketch is owned, not when
        // the key was pressed.
        yield return VisitorLegs.Use(sketch, () => Find(sketch) is not null);
        yield return Step.Frames(40);
    }

    /// <summary>
    /// Opens the kettle, chooses the dye and starts it, then skips the rest of the waiting time
    /// after a picture. The popup with the dye has to be closed before the shop can be left.
    /// </summary>
    private static IEnumerable<Step> MakeDye()
    {
        foreach (var step in ShopsTour.Open<UI_Window_Shop_Dye>("the kettle", new(6.9f, 0, -4.6f))
            .Concat(ShopsTour.Choose<UI_Window_Shop_Dye>(Dye)))
            yield return step;
        yield return Step.Press("MakeButton");
        yield return Step.Frames(90);
        yield return Step.Picture("kettle-works");
        yield return Step.Press("SkipButton");
        yield return new("the dye", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Do("the popup closed", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.BtnClicked_A());
        yield return new("the shop again", static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        yield return Step.Frames(20);
        foreach (var step in ShopsTour.Leave<UI_Window_Shop_Dye>())
            yield return step;
    }

    /// <summary>
    /// Expects an inventory with exactly the two sketches taken on this tour. Both are clicked,
    /// combined, and the answer's popup is closed before the window is left.
    /// </summary>
    private static IEnumerable<Step> Combine()
    {
        yield return Step.Press("SketchesButton");
        yield return new("the sketches", static () => CoreWindowManager.GetWindow<UI_Window_Inspirations>().OrNull() is { IsOpen: true });
        // Collects the rows of the open window on each call, so it must not be called before the
        // window exists.
        List<UI_LazyListItem_Inspiration> Rows() => CoreWindowManager.GetWindow<UI_Window_Inspirations>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_Inspiration>();
        // Waits for exactly two rows, since the loop below clicks rows 0 and 1. A player with a
        // third sketch would not get past this step.
        yield return new("two of them", () => Rows().Count == 2);
        yield return Step.Frames(30);
        yield return Step.Picture("sketches");
        for (int i = 0; i < 2; i++)
        {
            // A lambda captures the variable of a for loop itself, not its value. The copy ties
            // each click to its own row, even if the step runs after i has moved on: with i at 2,
            // Rows()[i] would be out of range.
            int row = i;
            yield return Step.Do($"sketch {i + 1}", () => Rows()[row].Button!.Click());
            yield return Step.Frames(40);
        }
        yield return Step.Picture("sketches-bubble");
        yield return Step.Press("CombineButton");
        yield return new("the answer", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("riddle-solved");
        yield return Step.Do("the popup closed", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.BtnClicked_A());
        // The picture after this shows the sketches once more, so the popup has to be gone first.
        yield return new("the sketches again", static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        yield return Step.Frames(20);
        yield return Step.Picture("sketches-after");
        foreach (var step in ShopsTour.Leave<UI_Window_Inspirations>())
            yield return step;
    }
}
