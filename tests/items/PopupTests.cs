/*
 * Opens popups that show items, checks their words, buttons and icons, and measures whether long
 * names fit on the screen. Queued popups appear one at a time: the next one opens after the
 * current one has been closed, so a test has to fetch the window again through Opened. Callbacks
 * write into local counters and lists, which show afterwards which of them ran.
 */
namespace Tamsel.Items.Tests;

public class PopupTests : ItemsTest
{
    /// <summary>
    /// The id must be in the chart. The "!" merely silences the compiler, so an unknown id comes
    /// back as null.
    /// </summary>
    private static BaseDef Thing(string id) => CraftableItemChartData.GetDefWithDefID(id)!;

    /// <summary>
    /// Waits for the popup that is open now. A popup fetched earlier may have been closed in the
    /// meantime.
    /// </summary>
    private UI_Window_ItemPopup Opened()
    {
        Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
        return CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!;
    }

    private static List<string> Words(SceneObject of) => [.. of.GetAllInChildren<KxTextLabel>().Select(label => label.Text)];

    [Fact]
    public void Queued_items_come_one_after_the_other()
    {
        EnterMain();
        int answers = 0;
        // The callbacks add 1 and 10, so the sum tells which of them ran: 11 means both, once
        // each.
        UI_Window_ItemPopup.QueueWindow("First", "Fine", Thing("42157"), 2, () => answers++);
        UI_Window_ItemPopup.QueueWindow("Second", "Good", Thing("42155"), 1, null, "More", () => answers += 10);
        var popup = Opened();
        Assert.Contains("First", Words(popup.SceneObject));
        Assert.Contains(Words(popup.SceneObject), text => text.Contains("Dusk crystal") && text.EndsWith(" x2"));
        Assert.DoesNotContain("More", Words(popup.SceneObject));
        // With a single button, going back counts as pressing it, which adds the 1.
        popup.BackButtonPressed();
        Until(() => !popup.Exists());
        popup = Opened();
        // A single thing shows its bare name, without " x1".
        Assert.Contains("Dotted mushroom", Words(popup.SceneObject));
        popup.BackButtonPressed();
        // With two buttons, going back doesn't decide for the player. The popup stays open until
        // one is pressed.
        Assert.True(popup.IsOpen);
        Press("ButtonB");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        Assert.Equal(11, answers);

        // Without an item no window may open; an error in the log is all that happens.
        UI_Window_ItemPopup.OpenWindow("Nothing", "Oh", null);
        Run(2);
        ExpectError("Can't open an Item Popup with no item!!!");
        Assert.False(CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
    }

    [Fact]
    public void Long_names_fit_in_every_language()
    {
        EnterMain();
        var faults = new List<string>();
        foreach (var language in new[] { Language.English, Language.French, Language.German, Language.Spanish, Language.Portuguese })
        {
            // Has to be set before the names are compared, since their lengths depend on the
            // language.
            CoreGlobalSettingsManager.coreInstance!.language = language;
            var things = Longest(static def => def.GetComponent<ItemDefComponent>() is { itemType: ItemType.Clothing or ItemType.Furniture });
            UI_Window_MultiItemPopup.OpenWindow([.. things.Take(4).Select(static thing => (thing, 1250))]);
            Look(nameof(UI_Window_MultiItemPopup));
            UI_Window_TutorialPopup.OpenWindow(Longest(static def => def.HasComponent<TutorialPopUpDefComponent>()).First());
            Look(nameof(UI_Window_TutorialPopup));
        }
        // Faults are collected over all languages and reported together, so that one run shows
        // them all.
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // Waits for the window, gives it 0.3 seconds to settle, checks it against the whole screen
        // and closes it. It must be gone before the next round, or that round would find the old
        // window.
        void Look(string name)
        {
            Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true }, what: name);
            Run(0.3f);
            var window = CoreWindowManager.GetWindow(name)!;
            faults.AddRange(Looks.Faults(window.SceneObject, new Area(default, Screen.Size)));
            window.Close(true, false);
            Until(() => !CoreWindowManager.GetWindow(name).Exists());
        }

        // Things without a name have no length and come last, because null sorts below any number.
        static IEnumerable<BaseDef> Longest(Func<BaseDef, bool> isMeant) => CraftableItemChartData.AllDefs.Where(isMeant)
            .OrderByDescending(static def => def.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled.Length);
    }

    [Fact]
    public void An_icon_shows_what_was_set_last()
    {
        EnterMain();
        UI_Window_MultiItemPopup.OpenWindow([(Thing("2327"), 50)]);
        Until(() => CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().OrNull() is { IsOpen: true });
        var image = CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>()!.SceneObject.GetAllInChildren<UI_ItemImage>().Single();
        var assigned = new List<string>();
        image.Setup(Thing("42151"), aAssigned: () => assigned.Add("dye"));
        Run(0.1f);
        // Comes 0.1 seconds after the dye, so the first icon may still be loading. Its callback
        // must not run any more.
        image.Setup(Thing("42155"), aAssigned: () => assigned.Add("mushroom"));
        Until(() => image.iconImage.Enabled);
        Assert.Equal(["mushroom"], assigned);
        Assert.True(image.iconImage.Texture.Exists());

        // The image is switched off before the icon has arrived, so "late" must never be added.
        image.Setup(Thing("42151"), aAssigned: () => assigned.Add("late"));
        image.SceneObject.SetActive(false);
        Run(1);
        Assert.Equal(["mushroom"], assigned);
    }
}
