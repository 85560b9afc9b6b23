/*
 * Checks that preferences survive a restart, a second writer, a damaged file and a failed save,
 * and also how the language is chosen and which addresses are opened. Each test has its own
 * folder, as the test runner makes a new instance for each case. Restart stops the loop and starts
 * it again on the same folder, so what is read afterwards must come from the file.
 */
namespace Tamsel.Engine.Tests;

public class PreferencesTests : EngineTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory("tamsel-test-").FullName;
    private string FilePath => Path.Combine(_folder, "preferences.json");

    public PreferencesTests() => Restart();

    private void Restart()
    {
        GameLoop.Stop();
        GameLoop.Start(new LoopOptions { Headless = true, DataFolder = _folder, ContentFolder = "" });
    }

    [Fact]
    public void Values_outlast_the_program()
    {
        // Nothing calls Save in this test, so Restart alone must be enough to keep the values.
        Preferences.Set("count", -3);
        Preferences.Set("share", 0.1f);
        Preferences.Set("on", true);
        Preferences.Set("name", "Żółw \"one\"");
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        string id = Device.Id;
        Restart();
        Assert.Equal((-3, 0.1f, true, "Żółw \"one\""),
            (Preferences.GetInt("count"), Preferences.GetFloat("share"), Preferences.GetBool("on"), Preferences.GetText("name")));
        // A default is returned for a missing key and also for a text that is not a number, as
        // with "name".
        Assert.Equal((false, 5, 7), (Preferences.Has("gone"), Preferences.GetInt("gone", 5), Preferences.GetInt("name", 7)));
        Assert.Equal(id, Device.Id);
        Preferences.DeleteAll();
        Restart();
        Assert.False(Preferences.Has("count"));
    }

    [Fact]
    public void Saving_keeps_what_another_game_has_changed()
    {
        Preferences.Set("volume", 1);
        Preferences.Set("old", 1);
        Preferences.Save();
        // Another running game has saved its preferences meanwhile.
        File.WriteAllText(FilePath, """{ "volume": "1", "old": "1", "mail": "fox@example.org" }""");
        // Only the keys changed here may differ from the file: the new volume wins over the other
        // game's, "old" goes although that game still has it, and the unknown "mail" stays.
        Preferences.Set("volume", 2);
        Preferences.Delete("old");
        Restart();
        Assert.Equal((2, false, "fox@example.org"), (Preferences.GetInt("volume"), Preferences.Has("old"), Preferences.GetText("mail")));
    }

    [Fact]
    public void The_file_is_whole_at_any_moment()
    {
        Preferences.Set("long", new string('x', 200_000));
        Preferences.Save();
        bool done = false;
        int read = 0, broken = 0;
        var reader = new Thread(() =>
        {
            // Reads at least once, even if all saves are done before this thread gets to run.
            for (; !Volatile.Read(ref done) || read == 0; read++)
            {
                string text = File.ReadAllText(FilePath);
                // Each saved text holds at least 200,000 characters and ends with a brace, so a
                // file caught half written fails one of the two checks.
                if (text.Length < 200_000 || !text.EndsWith('}'))
                    broken++;
            }
        });
        reader.Start();
        for (int i = 0; i < 100; i++)
        {
            Preferences.Set("long", new string('x', 200_000 + i * 1000));
            Preferences.Save();
        }
        Volatile.Write(ref done, true);
        reader.Join();
        Assert.Equal(0, broken);
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_a_failed_save_says_so()
    {
        File.WriteAllText(FilePath, "{ \"half\": ");
        Restart();
        Assert.False(Preferences.Has("half"));
        Assert.True(File.Exists(FilePath + ".broken"));

        // This works only because the damaged file was moved away: a folder cannot be made where a
        // file has its name.
        Directory.CreateDirectory(FilePath); // a folder in place of the file: saving fails
        Preferences.Set("a", 1);
        Preferences.Save();
        ExpectError("Settings are not saved");
        Directory.Delete(FilePath);
        // Nothing was set since the failed save, so the change must still count as unsaved for
        // this second try to write it.
        Preferences.Save();
        Restart();
        Assert.Equal(1, Preferences.GetInt("a"));
    }

    /// <summary>
    /// The language is the part before the underscore. "C.UTF-8" names none and gives "en", but it
    /// is not empty, so the second variable is not asked.
    /// </summary>
    [Theory]
    [InlineData("", "fr_FR.UTF-8", "fr")]
    [InlineData("de_AT@euro", "fr_FR.UTF-8", "de")]
    [InlineData("C.UTF-8", "fr_FR.UTF-8", "en")]
    [InlineData("", "", "en")]
    public void The_first_variable_that_is_not_empty_names_the_language(string first, string second, string expected)
    {
        Environment.SetEnvironmentVariable("TAMSEL_TEST_1", first);
        Environment.SetEnvironmentVariable("TAMSEL_TEST_2", second);
        Assert.Equal(expected, Device.LanguageOf(["TAMSEL_TEST_1", "TAMSEL_TEST_2"]));
    }

    /// <summary>
    /// The scheme decides: web pages and mails are opened, even with a space in the address, while
    /// files, plain paths and scripts are refused.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/help?a=b c", true)]
    [InlineData("mailto:help@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/true", false)]
    [InlineData("javascript:alert(1)", false)]
    public void Only_pages_and_mails_are_opened(string address, bool opens)
    {
        Assert.Equal(opens, Browser.Open(address));
        Assert.Equal(opens, Browser.LastAddress is not null);
    }
}
