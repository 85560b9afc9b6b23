/*
 * Checks the debug console: typed commands, the buttons and fields that objects offer, the parsing
 * of values, the log and the stored history. Commands are found by their attribute once
 * InitDebugConsole has run, and ExecuteCommand answers with text even when the input is wrong.
 * Objects join with AddDebugButtons and are the keys of ButtonMethods and ButtonFields until
 * RemoveDebugButtons. The log and the history are tested on their own, without a console.
 */
using Kx.Debug;

namespace Tamsel.Devtools.Tests;

public class ConsoleTests : GameTest
{
    /// <summary>
    /// Lets the test see that the lamp's button really called its method.
    /// </summary>
    private static string _called = "";

    [ConsoleCommand("greet", "Greets somebody")]
    private static string Greet(string name, int times) => string.Concat(Enumerable.Repeat($"Hello, {name}! ", times)).TrimEnd();

    private sealed class Lamp
    {
        /// <summary>
        /// The name given is empty, so the console lists the field under its own name, _brightness.
        /// </summary>
        [DebugField("", "Lamps")] internal float _brightness = 1;

        [DebugButton("Light", "Lamps/Big")]
        internal void Light(bool isOn) => _called = $"light {isOn}";
    }

    [Fact]
    public void Runs_commands_and_says_what_is_wrong_with_others()
    {
        // Spaces separate arguments except inside quotes or parentheses, which are removed, and
        // spaces in front of the command are ignored.
        DebugConsole.InitDebugConsole();
        (string Typed, string Answer)[] cases =
        [
            ("greet Wick 2", "Hello, Wick! Hello, Wick!"),
            ("  greet \"old Wick\" 1", "Hello, old Wick!"),
            ("greet (a cat) 1", "Hello, a cat!"),
            ("greet Wick often", "Couldn't parse often to Integer"),
            ("sing", "There is no command \"sing\". \"help\" lists all."),
            ("", ""),
        ];
        foreach (var (typed, answer) in cases)
            Assert.Equal(answer, DebugConsole.ExecuteCommand(typed));
        Assert.StartsWith("\"greet\" takes 2 arguments, not 1.", DebugConsole.ExecuteCommand("greet Wick"), StringComparison.Ordinal);
        Assert.Contains("greet: Greets somebody -> ", DebugConsole.ExecuteCommand("help"), StringComparison.Ordinal);
        // The completed name ends with a space, so arguments can be typed straight away.
        Assert.Equal("greet ", DebugConsole.Complete("gr"));
    }

    [Fact]
    public void Lists_the_buttons_and_fields_of_an_object_until_it_says_goodbye()
    {
        var lamp = new Lamp();
        DebugConsole.AddDebugButtons(lamp); // before the console is switched on
        DebugConsole.InitDebugConsole();
        var button = Assert.Single(DebugConsole.ButtonMethods[lamp]);
        var field = Assert.Single(DebugConsole.ButtonFields[lamp]);
        // Both go through the console's entries, not the lamp itself, and must reach this very
        // object.
        button.Call(true);
        field.SetValue(0.5f);
        Assert.Equal(("light True", "Lamps/Big", "_brightness", 0.5f), (_called, button.group, field.Name, lamp._brightness));
        DebugConsole.RemoveDebugButtons(lamp);
        Assert.False(DebugConsole.ButtonMethods.ContainsKey(lamp) || DebugConsole.ButtonFields.ContainsKey(lamp));
    }

    [Fact]
    public void Films_of_the_photo_mode_do_not_show_the_console()
    {
        StartGame();
        DebugConsoleWindow.Create();
        // The messages are sent one after the other, and the canvas is read straight after each:
        // hidden while filming, visible again afterwards.
        bool[] shown = [.. new[] { true, false }.Select(static isFilmed =>
        {
            CoreMessageManager.SendMessage(new PhotoFilmMessage(isFilmed));
            return DebugConsoleWindow.instance!.Get<Canvas>()!.Enabled;
        })];
        Assert.Equal([false, true], shown);
    }

    /// <summary>
    /// A null value marks input that must be refused: 300 is above the 255 a byte can hold, and an
    /// empty text is refused even for a string. Case doesn't matter for a bool, nor do spaces
    /// around a number.
    /// </summary>
    [Theory]
    [InlineData(typeof(bool), "TRUE", true)]
    [InlineData(typeof(bool), "yes", null)]
    [InlineData(typeof(int), " 7 ", 7)]
    [InlineData(typeof(byte), "300", null)]
    [InlineData(typeof(char), "ab", null)]
    [InlineData(typeof(string), "", null)]
    public void Parses_what_is_typed(Type type, string text, object? value)
    {
        Assert.Equal(value is not null, DebugConsole.TryParse(text, type, out object? parsed));
        if (value is null)
            ExpectError("Couldn't parse");
        else
            Assert.Equal(value, parsed);
    }

    /// <summary>
    /// Commas or spaces separate the numbers. Missing ones become 0, those after the third are
    /// ignored, and a text that can't be read still yields the zero vector.
    /// </summary>
    [Theory]
    [InlineData("1, 2", true, 1, 2, 0)]
    [InlineData("1 2 3 4 5", true, 1, 2, 3)]
    [InlineData("1;2", false, 0, 0, 0)]
    public void Parses_vectors(string text, bool isVector, float x, float y, float z)
    {
        Assert.Equal(isVector, DebugConsole.ParseVector3(text, out object? vector));
        Assert.Equal(new System.Numerics.Vector3(x, y, z), vector);
    }

    [Fact]
    public void The_log_counts_collapses_filters_and_begins_anew_when_it_is_full()
    {
        var book = new DebugLogBook();
        for (int i = 0; i < 3; i++)
            book.Add("The lamp is broken.", "Lamp.Light", DebugLogFilter.Error);
        book.Add("A lamp", "", DebugLogFilter.Info);
        // Three equal errors and one info make four rows; collapsed, they become two, the first
        // with a count of 3.
        Assert.Equal((4, 3, 1), (book.Count, book.errorEntryCount, book.infoEntryCount));
        book.ToggleCollapse();
        Assert.Equal((2, 3), (book.Count, book[0].count));
        // Toggling a kind that is shown hides it, which leaves the error as the only row.
        book.Toggle(DebugLogFilter.Info);
        Assert.Equal("The lamp is broken.", Assert.Single(Rows(book)));
        Assert.True(book.Search("BROKEN"));
        Assert.Equal(1, book.Count);
        Assert.True(book.Search("broken boat"));
        Assert.False(book.Search("broken boats")); // longer words can't find more
        Assert.True(book.Search(""));
        // The collapsed error and 999 different lines make 1000 rows; the hidden info isn't
        // counted. The next line empties the book and is then its only row.
        for (int i = 0; i < 999; i++)
            book.Add($"Line {i}", "", DebugLogFilter.Error);
        Assert.Equal(1000, book.Count);
        book.Add("The next line", "", DebugLogFilter.Error);
        Assert.Equal("The next line", Assert.Single(Rows(book)));
    }

    /// <summary>
    /// Reads through Count and the indexer, so it sees the rows as filtered and collapsed, not the
    /// raw entries.
    /// </summary>
    private static List<string> Rows(DebugLogBook book) => [.. Enumerable.Range(0, book.Count).Select(row => book[row].logString)];

    [Fact]
    public void A_damaged_history_begins_anew()
    {
        // Broken and empty texts both give a list holding just the help command, so a reader gets
        // a usable history either way.
        Assert.Equal(["help"], CommandHistorySerialized.Read("{\"commandList\": [oops").commandList);
        Assert.Equal(["help"], CommandHistorySerialized.Read("").commandList);
        Assert.Equal(["a", "b"], CommandHistorySerialized.Read("{\"commandList\":[\"a\",\"b\"]}").commandList);
    }
}
