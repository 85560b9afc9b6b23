using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text.Json;
using Microsoft.Extensions.Logging;
using Tamsel.Engine;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>One run of the game, from the window's opening to its end.</summary>
internal sealed class Game
{
    private const string FirstScene = "Splash", FirstLand = "island";

    /// <summary>Seconds that the server has at the end to confirm changed settings.</summary>
    private const double LongestFarewell = 2;

    /// <summary>After this time, the player reads that the game waits for the server of another one.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(3);

    internal static string UserFolder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tamsel");

    /// <summary>Null for the size that the player chose last time.</summary>
    internal required (int Width, int Height)? Size { get; init; }
    internal required string DataFolder { get; init; }
    internal bool Offscreen { get; init; }

    /// <summary>The folder for the server's data. Games that use the same folder share one server.</summary>
    internal required string ServerFolder { get; init; }

    /// <summary>A scripted player uses the game; see <see cref="Visit"/>.</summary>
    internal bool Visit { get; init; }
    internal bool VisitorIsNew { get; init; }

    /// <summary>Starts in this scene instead of the login.</summary>
    internal string? Level { get; init; }

    /// <summary>The game reaches its server without any network. It starts in a level, without the login.</summary>
    internal bool IsOffline { get; init; }

    /// <summary>There is no server, not even in this program. The game then starts in a level, and keeps nothing.</summary>
    internal bool HasNoServer { get; init; }

    internal bool ShowsFrameRate { get; init; }

    internal bool ShowsSounds { get; init; }

    internal bool HasConsole { get; init; }

    /// <summary>Shows the touch controls, and lets the mouse play the fingers.</summary>
    internal bool IsTouched { get; init; }

    /// <summary>Plays only the tours whose name starts with this. Null for all.</summary>
    internal string? OnlyTour { get; init; }

    internal Share Tours { get; init; } = new(1, 1);

    internal int Run()
    {
        string folder = Path.GetFullPath(DataFolder);
        using var log = new LogFile(folder);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Close);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Close);
        // Players can close the terminal in which they have started the game.
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Close);

        if (HasNoServer)
            return RunAlone(folder);

        // The server starts while the window opens. Both take about half a second.
        var options = new ServerOptions
        {
            DataFolder = Path.GetFullPath(ServerFolder), ContentFolder = Assets.FindFolder() ?? "",
            Time = Visit ? new ShiftedTime() : TimeProvider.System, IsForDevelopers = HasConsole || Visit,
            DefinitionFiles = static () => new Builder.DefinitionFiles(), UsesNetwork = !IsOffline,
        };
        if (Visit)
            options = options with { FirstSeason = DateTime.UtcNow.Date.AddDays(-15) };
        var starting = Task.Run(() => JoinedServer.Open(options, WriteServerLine));
        try
        {
            OpenWindow(folder);
            try
            {
                if (!Task.WhenAny(starting).Wait(_patience) && JoinedServer.AwaitsOther)
                    StartFailure.ExplainWait(starting);
                // Players who have closed the window need no reason why the game doesn't start.
                if (GameLoop.QuitRequested)
                    return 0;
                starting.GetAwaiter().GetResult();
            }
            catch (DamagedDataException problem)
            {
                if (!StartFailure.AskToBeginAnew(problem))
                    return 1;
                problem.SetAside();
                starting = Task.Run(() => JoinedServer.Open(options, WriteServerLine));
            }
            var server = starting.GetAwaiter().GetResult();
            server.Moved += address => ServerAddress.Current = address;
            ServerAddress.Current = server.Address;
            Log.Info(server.IsForeign ? "Playing on the server of a game that runs already." : "The local server runs.");
            LeftGames.Tell(options.DataFolder);
            return Play(server);
        }
        catch (DisplayException problem)
        {
            Log.Error(problem.Message);
            return 1;
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException
            || starting.IsFaulted && problem is InvalidDataException)
        {
            // Something can't be stored or read, for example because the disk is full.
            StartFailure.Show(problem, starting.IsFaulted ? options.DataFolder : folder);
            return 1;
        }
        finally
        {
            GameLoop.Stop();
            // The server ends after the game has said goodbye. It may still be starting if no window could be opened.
            Task.WhenAny(starting).Wait();
            if (starting.IsCompletedSuccessfully)
                starting.Result.Dispose();
        }
    }

    private int RunAlone(string folder)
    {
        try
        {
            OpenWindow(folder);
            InstalledContent.Folder = Assets.FindFolder();
            return Play(null);
        }
        finally
        {
            GameLoop.Stop();
        }
    }

    private void OpenWindow(string folder)
    {
        var (width, height) = Size ?? (1280, 720);
        GameLoop.Start(new LoopOptions
        {
            Width = width, Height = height, ScalesWithDisplay = Size is null && !Offscreen, Offscreen = Offscreen, DataFolder = folder,
        });
    }

    private int Play(JoinedServer? server)
    {
        if (Size is null)
            ResolutionChecker.RestoreWindow();
        // The game's own default is the quality for the weakest devices. An installer would choose this one.
        if (!Preferences.Has(CorePlatformManager.QualityPreference))
            Preferences.Set(CorePlatformManager.QualityPreference, (int)DeviceQualityLevel.High);
        string? level = Level ?? (IsOffline || HasNoServer ? FirstLand : null);
        TouchTrial.IsOn = IsTouched;
        if (level is null)
            Scenes.Load(FirstScene);
        else
            BeginIn(level);
        if (ShowsFrameRate)
            Assets.Load<SceneObject>("ui/developer/FrameRate")!.Copy().KeepAcrossScenes();
        if (ShowsSounds)
            Assets.Load<SceneObject>("ui/developer/SoundStats")!.Copy().KeepAcrossScenes();
        PlayerBuildTimeLogger.OnRuntimeMethodLoad();
        if (HasConsole)
            Kx.Debug.DebugConsoleWindow.Create();
        GameTutorialController.IsOn = CalmMoment.HasPauses = !Visit && level is null;
        var visitor = Visit ? new ScriptedPlayer(VisitorSteps(server)) : null;
        while (!GameLoop.QuitRequested)
        {
            GameLoop.Frame(FramePace.Next());
            if (visitor is null)
                continue;
            if (!visitor.Advance())
                GameLoop.Quit();
            VisitorEyes.Blink();
        }
        StoreSettings();
        MoveHome();
        return visitor is { Failed: true } ? 1 : 0;
    }

    /// <summary>
    /// Players can close the program while the settings are open. The server may end with the program, so the game goes on until it has
    /// confirmed the changes.
    /// </summary>
    private static void StoreSettings()
    {
        if (GameSettingsManager.instance.OrNull() is not { HasChanges: true } settings)
            return;
        settings.ApplySettings();
        for (var wait = Stopwatch.StartNew(); wait.Elapsed.TotalSeconds < LongestFarewell && settings.Exists() && settings.HasChanges;)
            GameLoop.Frame(FramePace.Next());
    }

    /// <summary>
    /// Players can close the program while they choose a home. They live in the one that they see then. The server may end with the program, so
    /// the game goes on until it has answered.
    /// </summary>
    private static void MoveHome()
    {
        if (CoreWindowManager.GetWindow<UI_Window_HouseCustomization>().OrNull()?.ChosenHome is not { } home)
            return;
        UI_Window_HouseCustomization.CloseWindow();
        for (var wait = Stopwatch.StartNew(); wait.Elapsed.TotalSeconds < LongestFarewell && NetworkManager.IsLoggedIn
            && UserManager.Me?.ActiveSanctuaryLookItem?.item.Id != home;)
            GameLoop.Frame(FramePace.Next());
    }

    /// <summary>The server ends with this program, so the scripted player waits until players of other programs have left.</summary>
    private IEnumerable<Step> VisitorSteps(JoinedServer? server)
    {
        if (server is null || IsOffline)
            return OfflineVisit.Steps(server is not null).Select(App.Visit.WithGifts);
        Tour.Server = server;
        return App.Visit.Steps(Path.GetFullPath(ServerFolder), server.IsForeign, VisitorIsNew, OnlyTour, Tours)
            .Append(new Step("the others to leave", () => server.PlayerCount < 2, 180));
    }

    /// <exception cref="ArgumentException">The owner has made a mistake in the server's settings.</exception>
    private void BeginIn(string level)
    {
        string folder = Path.GetFullPath(ServerFolder);
        try
        {
            if (!HasNoServer)
                DeveloperLogin.Save(SeedAccounts.Ready, SeedAccounts.PasswordOf(SeedAccounts.Ready, folder));
        }
        catch (JsonException problem)
        {
            throw new ArgumentException($"\"{folder}/settings.json\" has a mistake in line {problem.LineNumber + 1}: correct it first. "
                + "Games that begin without the login take their password from this file.", problem);
        }
        Runtime_FakeServer.Runtime_FakeServer_Init(level);
    }

    private static void WriteServerLine(LogLevel level, string line)
    {
        if (level >= LogLevel.Error)
            Log.Error(line);
        else if (level == LogLevel.Warning)
            Log.Warning(line);
        else
            Log.Info(line);
    }

    private static void Close(PosixSignalContext signal)
    {
        signal.Cancel = true;
        GameLoop.Quit();
    }
}
