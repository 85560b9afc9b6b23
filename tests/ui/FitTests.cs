/*
 * Measures texts in windows, item cells and map signs, and collects what doesn't fit in _faults,
 * so that one run reports every problem and not just the first. The window test goes through Look,
 * which tries each screen size, and LookOnce, which waits for the layout and asks Looks for
 * faults. The cell and map tests measure single labels themselves. The last test feeds LookOnce
 * texts that are wrong on purpose, to prove that it finds them.
 */
namespace Tamsel.Ui.Tests;

/// <summary>Texts are longer in some languages. Every window must have room for them.</summary>
public class FitTests : UiTest
{
    /// <summary>The narrowest and the widest screen on which people play, and the usual one.</summary>
    private static readonly (int Width, int Height)[] _sizes = [(1024, 768), (2560, 1080), (1280, 720)];

    /// <summary>
    /// xUnit creates a new instance for each test case, so faults of one language don't show up
    /// under another.
    /// </summary>
    private readonly List<string> _faults = [];

    [Theory]
    [InlineData(Language.English)]
    [InlineData(Language.French)]
    [InlineData(Language.German)]
    [InlineData(Language.Spanish)]
    [InlineData(Language.Portuguese)]
    public void Every_window_has_room_for_its_texts(Language language)
    {
        StartGame();
        CoreGlobalSettingsManager.coreInstance!.language = language;
        // The windows come from the type registry, so a new window type with a bundle is checked
        // without a change here.
        string[] windows = [.. TypeRegistry.All.Where(type => type.IsAssignableTo(typeof(UI_Window)) && CoreWindowManager.HasBundle(type.Name))
            .Select(type => type.Name)];
        // An empty or very short list would let the test pass without checking much.
        Assert.True(windows.Length > 10);
        var canvas = MakeCanvas();
        foreach (string name in windows)
        {
            SceneObject? template = null;
            canvas.LoadBundledAsset<SceneObject>(CoreWindowManager.WindowBundles + name, loaded => template = loaded);
            Until(() => template.Exists(), what: name);
            // The copy stays inactive until its window component is gone, so that code doesn't
            // start when the copy is switched on.
            var window = template!.Copy(canvas, active: false);
            // Shows the window as authored. Its code would fill it with data, or close it.
            window.Get<UI_Window>()!.DestroyNow();
            window.Get<AlphaGroup>()?.Alpha = 1;
            window.SetActive(true);
            Look(window, name);
            foreach (var tabs in window.GetAllInChildren<UI_TabGroup>())
            {
                for (int i = 0; i < tabs.Tabs.Count; i++)
                {
                    // Each tab is opened in turn, so that its own content gets checked as well.
                    // The fault message counts tabs from 1.
                    tabs.Setup(i);
                    Look(window, $"{name}, tab {i + 1}");
                }
            }
            // Removed before the next window comes, or the texts of both would share the canvas.
            window.DestroyNow();
        }
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    /// <summary>
    /// Leaves the screen at the last entry of _sizes, 1280 × 720.
    /// </summary>
    private void Look(SceneObject window, string what)
    {
        foreach (var (width, height) in _sizes)
        {
            Screen.SetSize(width, height, fullScreen: false);
            LookOnce(window, $"{what} at {width} × {height}");
        }
    }

    private void LookOnce(SceneObject window, string what)
    {
        // Gives the layout time to follow the new size or tab before it is measured.
        Frames(3);
        _faults.AddRange(Looks.Faults(window, new Area(default, Screen.Size)).Select(fault => $"{what}: {fault}"));
    }

    /// <summary>German names are the longest, and the cells of a trade are the narrowest.</summary>
    [Fact]
    public void No_cell_breaks_a_word_in_the_name_of_a_thing()
    {
        StartGame();
        var change = GlobalSettingsManager.SetLanguage(Language.German);
        // A null change counts as finished too.
        Until(() => change is not { IsRunning: true }, what: "the German names");
        var names = CraftableItemChartData.AllDefs.Where(static def => def.GetComponent<ItemDefComponent>() is not null)
            .Select(static def => def.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled).OfType<string>().ToHashSet();
        // Proves that the German names are in place. Names in another language could pass and hide
        // a fault.
        Assert.Contains("Mondbeeren", names);
        var canvas = MakeCanvas();
        foreach (var (template, width) in new[] { ("items/inventory/ItemCell", 158), ("items/popups/ReadonlyCell", 121) })
        {
            // The cell stays off, so its code doesn't miss the thing.
            var cell = Assets.Load<SceneObject>(template)!.Copy(canvas, active: false);
            ((Rect)cell.Transform).Size = new(width, 150);
            var label = cell.FindBelow("Name")!.Get<Label>()!;
            foreach (string name in names)
            {
                label.Text = name;
                if (BreaksWord(label.Info))
                    _faults.Add($"{template}: {name}");
            }
        }
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));

        // Compares each character with the one before it. A new line between two letters, as in
        // "Mondbee" and "ren", breaks a word, but one after a space or hyphen doesn't. The text
        // needs at least one character, because Enumerable.Range throws on a negative count.
        static bool BreaksWord(TextInfo text) => Enumerable.Range(1, text.CharacterCount - 1).Any(i =>
            text.Characters[i].Line != text.Characters[i - 1].Line
            && char.IsLetter((char)text.Characters[i].Code) && char.IsLetter((char)text.Characters[i - 1].Code));
    }

    /// <summary>Names shrink until they fit their places on the map. They must stay legible in all languages.</summary>
    [Fact]
    public void The_map_has_room_for_the_names_of_places()
    {
        StartGame();
        var canvas = MakeCanvas();
        SceneObject? template = null;
        canvas.LoadBundledAsset<SceneObject>("minimap/worldmap/Place", loaded => template = loaded);
        Until(() => template.Exists(), what: "the sign of a place");
        var sign = template!.Copy(canvas, active: false).FindBelow("Label")!;
        // The room for the text itself: the sign's greatest width without its left and right
        // padding.
        float widest = sign.Get<KxContentSizeFitter>()!.MaxWidth - sign.Get<HorizontalLayout>()!.Padding.Horizontal;
        var label = sign.FindBelow("Text")!.Get<Label>()!;
        (label.AutoSize, label.FontSize) = (false, 10.5f);
        var places = LevelChartData.AllDefs.Select(static def => def.GetComponent<LevelDefComponent>()).OfType<LevelDefComponent>()
            .SelectMany(static level => level.worldMapInfos).Select(UI_WorldMapLevelButton.GetLocalizationId).Distinct().ToList();
        Assert.True(places.Count > 5);
        foreach (string place in places)
        {
            foreach (var language in LocalizationChartData.systemLanguageToAbbreviationMap.Keys)
            {
                // Asks for the text in a given language, so the language of the game needn't
                // change.
                label.Text = BaseDef.GetDefComponent<LocalizationDefComponent>(place)!.GetLocalizedStringWithLanguage(language);
                if (label.PreferredSize(widest).X > widest)
                    _faults.Add(label.Text);
            }
        }
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    [Fact]
    public void The_check_finds_texts_that_do_not_fit()
    {
        var canvas = MakeCanvas();
        // Wrapping is off in Say, so this text can't make itself fit by using more lines.
        Say("Much too long for this", new(100, 30), new(0, 300));
        Say("Two texts", new(300, 40), default);
        // Only 10 and 5 away from the text before, while both are 300 × 40, so they overlap.
        Say("in one place", new(300, 40), new(10, 5));
        Say("Half outside", new(300, 40), new(Screen.Width / 2 + 100, -300));
        LookOnce(canvas, "");
        // Expects exactly three faults in this order. The overlap comes last although its texts
        // were made before the one outside.
        Assert.Collection(_faults, fault => Assert.Contains("does not fit", fault), fault => Assert.Contains("leaves the screen", fault),
            fault => Assert.Contains("overlap", fault));

        void Say(string text, System.Numerics.Vector2 size, System.Numerics.Vector2 place)
        {
            var label = new SceneObject(text, canvas, rect: true).Add<Label>();
            (label.Text, label.Wraps, label.Rect.Size, label.Rect.AnchoredPosition) = (text, false, size, place);
        }
    }

    private static SceneObject MakeCanvas()
    {
        var canvas = new SceneObject("Canvas", null, rect: true);
        canvas.Add<Canvas>();
        canvas.Add<CanvasScaler>();
        return canvas;
    }
}
