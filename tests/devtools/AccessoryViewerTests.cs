/*
 * Checks the accessory viewer, which shows one creature for each look of a class and dresses them
 * all alike. The first test drives the open window through its handlers and reads the results from
 * the actors in the preview tiles, waiting wherever creatures or clothing take time to appear. The
 * others check the looks and the screenshot's name without opening the window.
 */
namespace Tamsel.Devtools.Tests;

public class AccessoryViewerTests : ItemsTest
{
    private static UI_Window_AvatarAccessoryViewer? Viewer => CoreWindowManager.GetWindow<UI_Window_AvatarAccessoryViewer>();

    /// <summary>
    /// Tiles without an actor are left out, so the count reaches the number of looks only when
    /// every creature is there.
    /// </summary>
    private static List<ActorBase> Creatures =>
        [.. Viewer!.SceneObject.GetAllInChildren<UI_ListItem_AAVPreview>().Select(static tile => tile.Actor).OfType<ActorBase>()];

    /// <summary>
    /// Repeats are kept, so counting one ID tells how many creatures wear that piece.
    /// </summary>
    private static IEnumerable<string> Worn =>
        Creatures.SelectMany(static creature => creature.Info!.clothingItems).Select(static worn => worn.clothingItemDefID);

    [Fact]
    public void All_creatures_wear_the_chosen_clothing()
    {
        EnterMain();
        UI_Window_AvatarAccessoryViewer.OpenWindow();
        Until(() => Viewer.OrNull() is { IsOpen: true }, what: "the viewer");
        var fox = BaseDef.GetDefComponent<ActorClassDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true)!;
        Viewer!.OnClassChosen(fox);
        int count = UI_Window_AvatarAccessoryViewer.LooksOf(fox).Count;
        // With a single look the test couldn't show that all creatures change together.
        Assert.True(count > 1);
        Until(() => Creatures.Count == count, what: "the creatures");

        // Takes pieces that share one attach group, at least two of them, so that one can replace
        // another. They are sorted by descending IdOf to match the order in which the row steps
        // through them.
        var clothing = CraftableItemChartData.GetDefsWithComponent<ActorClothingDefComponent>().GroupBy(static piece => piece.attachNodeGroupDefID)
            .First(static pieces => pieces.Count() > 1).OrderByDescending(UI_Window_ClothingPicker.IdOf).ToList();
        Viewer.OnClothingChosen(clothing[0]);
        Until(() => Worn.Count(id => id == clothing[0].defID) == count, what: "the first piece");

        var row = Viewer.SceneObject.GetAllInChildren<UI_ListItem_AAVClothingChoice>().Single();
        // Stepping back from the first piece wraps round to the last.
        row.BtnClicked_Prev();
        Assert.Equal(clothing[^1].defID, row.ClothingDef!.defID);
        // The new piece must be on every creature and the old one gone, or pieces of one group
        // would pile up.
        Until(() => Worn.Count(id => id == clothing[^1].defID) == count && !Worn.Contains(clothing[0].defID), what: "the last piece");

        Viewer.BtnClicked_ClearClothing();
        // Nothing is awaited here: the clothing must be gone as soon as the handler returns.
        Assert.Empty(Worn);
    }

    [Fact]
    public void Every_body_part_is_in_one_of_the_looks()
    {
        EnterMain();
        var fox = BaseDef.GetDefComponent<ActorClassDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true)!;
        var shown = UI_Window_AvatarAccessoryViewer.LooksOf(fox)
            .SelectMany(static look => look.AttachedBodyParts).Select(static part => part.bodyPartDefID);
        string[] places = [ActorBodyPartNodeDefDefines.HEAD, ActorBodyPartNodeDefDefines.EARS, ActorBodyPartNodeDefDefines.WINGS];
        // Only parts of this class that aren't blank and sit on the head, ears or wings are
        // required. Except leaves those that no look shows; further parts in the looks do no harm.
        var parts = CraftableItemChartData.GetDefsWithComponent<ActorBodyPartDefComponent>()
            .Where(part => part.actorClassDef.DefID == fox.defID && places.Contains(part.bodyPartNodeDefID) && !part.blank);
        Assert.Empty(parts.Select(static part => part.defID).Except(shown));
    }

    /// <summary>
    /// The slash becomes an underscore, and the clothing names follow one another without a
    /// separator.
    /// </summary>
    [Fact]
    public void A_screenshot_is_called_after_the_class_and_the_clothing() => Assert.Equal("Creatures_Fox_hat01_Top Hatboot02_Boots.png",
        UI_Window_AvatarAccessoryViewer.ScreenshotName("Creatures/Fox", ["hat01_Top Hat", "boot02_Boots"]));
}
