/*
 * Starts the game against a local content server that can be made to fail, and checks the message
 * on the reset screen and the way back into the game. Content.Interception replaces chosen
 * answers, with Half for those that break off or never finish, and _served records what the server
 * delivered. Most tests load the "Splash" scene, wait for the main menu or for Message, and then
 * press the button or call ResetCore to start again. Expected errors are named at the end of the
 * tests that cause them.
 */
using Microsoft.AspNetCore.Http;
using Tamsel.Server;

namespace Tamsel.Content.Tests;

/// <summary>Starts the game with different failures. Each case must end in the game, or on a screen that explains the failure.</summary>
public class StartTests : GameTest
{
    private readonly List<string> _served = [];

    public StartTests() => Content.Served += name =>
    {
        // The server may report files from several threads at once, and a List does not bear that.
        lock (_served)
            _served.Add(name);
    };

    private ContentServer Content => Part<ContentServer>();

    /// <summary>
    /// Empty while no error is shown, so tests can wait for its length to change.
    /// </summary>
    private static string Message => UI_Reset.instance.Exists() && UI_Reset.instance.groupError.Active ? UI_Reset.instance.labelMessage.Text : "";

    private void ResetCore()
    {
        CoreSharedUtils.CoreReset();
        // The main menu of the old run may still stand right after the reset. Waiting for the
        // unloading first keeps UntilMainMenu from accepting it.
        Until(() => !Core.Loaded);
        UntilMainMenu();
    }

    [Fact]
    public void The_second_start_downloads_nothing()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        Assert.Equal(2, _served.Count(name => name.EndsWith(".db")));
        Assert.True(UI_ProgressScreen.instance.Exists());

        // The databases of older versions go when the new ones are there.
        string[] databases = Directory.GetFiles(CoreChartDataManager.ChartCacheFolderPath);
        // Looks like a database with another hash in its name. The file list after the restart
        // must equal the one taken before, so this file has to go and the current ones have to
        // stay.
        File.WriteAllText(Path.Combine(CoreChartDataManager.ChartCacheFolderPath, "charts_shared.0123456789abcdef.db"), "old");
        _served.Clear();
        ResetCore();
        Assert.Equal(databases.Order(), Directory.GetFiles(CoreChartDataManager.ChartCacheFolderPath).Order());
        // Needed because the next check would also pass on an empty list.
        Assert.NotEmpty(_served);
        Assert.All(_served, name => Assert.EndsWith("_hash.txt", name));
    }

    public enum Trouble { Gone, Cut, OtherFile, TooLarge, NoHash, PathAsHash }

    /// <summary>During a failure of the server, a message with a button appears. When the server works again, the button starts the game.</summary>
    [Theory]
    [InlineData(Trouble.Gone, "There was an error updating data.", 19)]
    [InlineData(Trouble.Cut, "There was an error updating data.", 19)]
    [InlineData(Trouble.OtherFile, "There was an error updating data.", 19)]
    [InlineData(Trouble.TooLarge, "Your device is out of space.", 12)]
    [InlineData(Trouble.NoHash, "Please connect your device to the internet to continue.", 16)]
    [InlineData(Trouble.PathAsHash, "There was an error updating data.", 19)]
    public void A_server_in_trouble_is_told_of_and_waited_for(Trouble trouble, string message, int code)
    {
        // Picks the answer by the case and the last three characters of the path, so database
        // failures leave the hash files intact. Null means the normal answer. Gone breaks the
        // connection, Cut just stops after 50,000 of 100,000 bytes, and TooLarge promises 1L << 55
        // bytes and then holds the request open until the client gives up.
        Content.Interception = (path, context) => (trouble, path[^3..]) switch
        {
            (Trouble.NoHash, "txt") => Results.StatusCode(500),
            (Trouble.PathAsHash, "txt") => Results.Text("../../../home"),
            (Trouble.Gone, ".db") => new Half(context.Abort),
            (Trouble.Cut, ".db") => new Half(() => { }),
            (Trouble.OtherFile, ".db") => Results.Bytes(new byte[5000]),
            (Trouble.TooLarge, ".db") => new Half(() => context.RequestAborted.WaitHandle.WaitOne(), 1L << 55),
            _ => null,
        };
        Scenes.Load("Splash");
        Until(() => Message.Length > 0);
        Assert.StartsWith(message, Message);
        Assert.Contains($"Error Code: {code}", Message);

        // The server must work again before the button is pressed, or the new start would fail the
        // same way.
        Content.Interception = null;
        Press("ResetScreen/Ok");
        UntilMainMenu();
        Assert.Equal("", Message);
        ExpectErrors("Reset. splash error");
    }

    /// <summary>An answer that is cut off: its header promises more bytes than arrive.</summary>
    private sealed class Half(Action end, long length = 100_000) : IResult
    {
        public async Task ExecuteAsync(HttpContext context)
        {
            // Has to be set before the first write, because the headers can go out with it.
            context.Response.ContentLength = length;
            await context.Response.Body.WriteAsync(new byte[50_000]);
            // Pushes the bytes out before the end, which may abort the connection or block for a
            // long time.
            await context.Response.Body.FlushAsync();
            end();
        }
    }

    [Fact]
    public void Without_a_server_the_player_is_asked_to_connect()
    {
        Server.Dispose();
        Scenes.Load("Splash");
        // After two seconds without a connection, the loading screen would complain first. The clock of the game hardly moves until then.
        for (int i = 0; i < 60_000 && Message.Length == 0; i++)
        {
            // Even 60,000 frames add up to just 0.6 seconds of game time, well below the two
            // seconds. The sleep gives the connection attempts at least a minute of real time to
            // fail.
            Frame(0.00001f);
            Thread.Sleep(1);
        }
        Assert.StartsWith("Please connect your device to the internet to continue.", Message);
        Assert.Equal("Retry", UI_Reset.instance!.labelButton.Text);
        ExpectErrors("NO_INTERNET");
    }

    /// <summary>
    /// Counts a popup that is still opening, so one that has just begun to appear is noticed too.
    /// </summary>
    private static bool IsMessageOpen => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpenOrOpening: true };

    /// <summary>While a window loads, all clicks are blocked. The error ends the loading, so the window never comes.</summary>
    [Fact]
    public void An_error_while_a_window_loads_has_a_button_that_can_be_pressed()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        // The first message opens and the second waits in the queue, ready to open as soon as the
        // first is gone.
        for (int i = 0; i < 2; i++)
            UI_Window_OkPopup.QueueWindow(inMessage: "Well done");
        Until(static () => IsMessageOpen, what: "the first message");
        CoreWindowManager.OpenWindow<UI_Window_Settings>();
        // Called without a frame in between, so the settings window is still loading.
        UI_Reset.instance!.Reset(SplashError.NO_INTERNET, ErrorCode.NoInternet);
        // Gives the queue time to open the second message, which must not happen behind the error.
        Run(1);
        Assert.False(IsMessageOpen, "The next message has opened behind the error.");
        Press("ResetScreen/Ok");
        // The restart proves that the press got through and that the loading window no longer
        // blocks clicks.
        Until(() => Core.IsResetting, what: "the game to start again");
        UntilMainMenu();
        ExpectErrors("Reset. splash error");
    }

    /// <summary>Old files make room for the first attempt to repeat the download, but meanwhile other programs have filled the disk.</summary>
    [Fact]
    public void A_disk_that_fills_up_during_play_is_told_of()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        const long tooMuch = 1L << 42;
        // The file only claims its length. It takes no room.
        using (var old = File.Create(Path.Combine(ManifestChartData.BundleCacheFolderPath, "old.bundle")))
            old.SetLength(tooMuch);
        // Requests for settings get an answer that promises 1L << 42 bytes, as many as the old
        // file claims. It stays open until the client drops it, so that it does not look like a
        // cut download.
        Content.Interception = (path, context) =>
            path.Contains("settings") ? new Half(() => context.RequestAborted.WaitHandle.WaitOne(), tooMuch) : null;
        CoreWindowManager.OpenWindow<UI_Window_Settings>();
        Until(() => Message.Length > 0);
        Assert.StartsWith("Your device is out of space.", Message);
        ExpectErrors("OUT_OF_SPACE");
    }

    [Fact]
    public void A_client_that_is_too_old_has_to_be_updated()
    {
        Scenes.Load("Splash");
        // The version can be changed once the manager exists, but it must happen before the game
        // compares it, so the test does not wait for the main menu.
        Until(() => CoreGlobalSettingsManager.coreInstance.Exists());
        CoreGlobalSettingsManager.coreInstance!.version = "0.9";
        Until(() => Message.Length > 0);
        Assert.StartsWith("Tamsel is out of date.", Message);
        Assert.EndsWith("5-0.9.", Message);
        // Starting again would not help an old client, so here the button has to quit the game.
        Press("ResetScreen/Ok");
        Assert.True(GameLoop.QuitRequested);
        ExpectErrors("WRONG_VERSION");
    }

    [Fact]
    public void Damaged_files_are_fetched_again()
    {
        Scenes.Load("Splash");
        UntilMainMenu();
        // Makes sure that the button's bundle is on the disk before the files are damaged.
        LoadButton();

        foreach (string file in Directory.GetFiles(DataFolder, "*.*", SearchOption.AllDirectories)
            .Where(file => file.EndsWith(".db") || file.EndsWith(".bundle")))
        {
            byte[] bytes = File.ReadAllBytes(file);
            // Overwrites 100 bytes in the middle and keeps the length, so a comparison of sizes
            // would not find the damage. A file needs at least 199 bytes for this, or Fill throws.
            Array.Fill(bytes, (byte)7, bytes.Length / 2, 100);
            File.WriteAllBytes(file, bytes);
        }
        // Forgets the first start, so the counts below show what was fetched again because of the
        // damage.
        _served.Clear();
        ResetCore();
        Assert.Equal(2, _served.Count(name => name.EndsWith(".db")));
        LoadButton();
        Assert.Contains("win32_ui_primarybutton.bundle", _served);
        ExpectErrors("is damaged");
    }

    /// <summary>
    /// Returns once the button exists. Each call uses a new scene object, so the second one makes a
    /// request of its own after the reset.
    /// </summary>
    private void LoadButton()
    {
        SceneObject? button = null;
        new SceneObject("user").LoadBundledAsset<SceneObject>("ui/PrimaryButton", loaded => button = loaded);
        Until(() => button.Exists());
    }
}
