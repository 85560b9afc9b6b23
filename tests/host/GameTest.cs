using System.Diagnostics;
using System.Runtime.CompilerServices;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>
/// The game in the test's own process: no window, no graphics, no sound, and a clock that the test steps.
/// Each test starts it anew, with the static fields as a new process has them. An error line that no test expects fails it.
/// </summary>
public abstract class GameTest : IDisposable
{
    private const float Step = 0.02f;
    private static StaticMemory? _memory;
    private readonly List<string> _errors = [];

    protected GameTest()
    {
        GameLoop.Stop(); // of a test whose start failed
        if (_memory is null)
            _memory = StaticMemory.OfTheGame();
        else
            _memory.Restore();
        Log.Written += Note;
        DataFolder = Directory.CreateTempSubdirectory("tamsel-test-").FullName;
        Server = LocalServer.Start(
            new ServerOptions
            {
                DataFolder = Path.Combine(DataFolder, "server"), ContentFolder = Assets.FindFolder() ?? "", PasswordRounds = 1000, Time = new GameTime(),
            },
            (level, line) =>
            {
                if (level >= LogLevel.Error)
                    Log.Error(line);
            });
        Begin();
    }

    private void Begin()
    {
        ServerAddress.Current = Server.Address;
        GameLoop.Start(new LoopOptions { Headless = true, DataFolder = DataFolder });
    }

    /// <summary>The player closes the game and opens it again: only what was stored is still there.</summary>
    protected void Restart()
    {
        GameLoop.Stop();
        _memory!.Restore();
        Begin();
    }

    /// <summary>The real server, with data of its own for each test.</summary>
    protected LocalServer Server { get; private set; }

    /// <summary>This test's own folder for settings and saved files; gone after it.</summary>
    protected string DataFolder { get; }

    /// <summary>The game as far as its main scene, with the real content, but without a level.</summary>
    protected void StartGame()
    {
        Scenes.Load("Main");
        Until(() =>
        {
            // It would take the player to the main menu.
            RoomManager.instance.OrNull()?.StopAllRoutines();
            return global::Core.Loaded;
        }, what: "the core");
        Frames(2);
    }

    /// <summary>Steps without a pause: for everything that does not wait for the server.</summary>
    protected static void Run(float seconds)
    {
        for (float left = seconds; left > Step / 2; left -= Step)
            GameLoop.Frame(Step);
    }

    protected static void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
            GameLoop.Frame(Step);
    }

    /// <summary>
    /// Steps until the condition holds, at most four times as fast as real time: the game's time-outs leave the server
    /// enough time to answer.
    /// </summary>
    /// <param name="seconds">Game time after which the test fails. On a busy machine it also waits this long three times over in real time.</param>
    protected void Until(Func<bool> condition, float seconds = 30, [CallerArgumentExpression(nameof(condition))] string? what = null)
    {
        long start = Stopwatch.GetTimestamp();
        for (float passed = 0; !condition(); passed += Step)
        {
            if (passed > seconds && Stopwatch.GetElapsedTime(start).TotalSeconds > 3 * seconds)
                Assert.Fail($"Waited {seconds} s in vain for {what}.{ErrorList}");
            GameLoop.Frame(Step);
            var ahead = TimeSpan.FromSeconds(passed / 4) - Stopwatch.GetElapsedTime(start);
            if (ahead > TimeSpan.Zero)
                Thread.Sleep(ahead);
        }
    }

    /// <summary>The start has ended: the player can log in.</summary>
    protected void UntilMainMenu() => Until(() => Core.Loaded && CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true }, what: "the login window");

    /// <summary>Presses a button once that is possible; see <see cref="Hand.Press(string)"/> for its name.</summary>
    protected void Press(string name)
    {
        Until(() => Hand.Press(name), what: $"{name} to press");
        Frames();
    }

    /// <summary>Takes the next error that holds the text off the list, so that it does not fail the test.</summary>
    protected void ExpectError(string part)
    {
        lock (_errors)
        {
            int at = _errors.FindIndex(error => error.Contains(part));
            Assert.True(at >= 0, $"No error holds \"{part}\".{ErrorList}");
            _errors.RemoveAt(at);
        }
    }

    /// <summary>Takes all errors off the list, one of which holds the text: for a failure of which several have something to say.</summary>
    protected void ExpectErrors(string part)
    {
        ExpectError(part);
        lock (_errors)
            _errors.Clear();
    }

    private string ErrorList => _errors.Count == 0 ? "" : "\nErrors:\n" + string.Join('\n', _errors);

    private void Note(LogLine line)
    {
        if (line.Kind is not (LogKind.Error or LogKind.Exception))
            return;
        lock (_errors)
            _errors.Add(line.Stack ?? line.Text);
    }

    public virtual void Dispose()
    {
        GameLoop.Stop();
        Server.Dispose();
        Log.Written -= Note;
        Directory.Delete(DataFolder, recursive: true);
        GC.SuppressFinalize(this);
        Assert.True(_errors.Count == 0, "Unexpected errors." + ErrorList);
    }
}
