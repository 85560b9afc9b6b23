using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>
/// Base of tests that run the game in their own process, without window, graphics and sound. The test moves the game's clock.
/// Each test starts a new game, with static fields as in a new process. Errors in the log fail the test unless it expects them.
/// </summary>
public abstract class GameTest : IDisposable
{
    protected const float UsualFrameSeconds = 0.02f;

    /// <summary>How long a frame lasts, in seconds. Whoever changes it sets it back.</summary>
    protected static float FrameSeconds { get; set; } = UsualFrameSeconds;

    /// <summary>The longest real time for which one frame waits. Some tests block the server on purpose, and the game must go on then.</summary>
    private static readonly TimeSpan _longestPause = TimeSpan.FromMilliseconds(100);

    /// <summary>
    /// Tests that would begin less than this before midnight wait for the new day.
    /// The game's clock moves with its frames, which tests run faster than real time. It can be a minute ahead of the real one.
    /// </summary>
    private static readonly TimeSpan _longestTest = TimeSpan.FromMinutes(3);

    private static StaticMemory? _memory;
    private static SteppedTime _serverTime = new();
    private static Turns? _turns;
    private readonly List<string> _errors = [];

    protected GameTest()
    {
        GameLoop.Stop(); // if a test before this one failed during its start
        // At midnight, players may do again what is allowed once a day. A test in which they have just done it would fail.
        var left = TimeSpan.FromDays(1) - DateTime.UtcNow.TimeOfDay;
        if (left < _longestTest)
            Thread.Sleep(left);
        Archive.Unpacked ??= new();
        if (_memory is null)
            _memory = StaticMemory.OfTheGame();
        else
            _memory.Restore();
        // Whatever the game and the server leave to chance comes out as in the last run, so that a failure can be repeated.
        Rng.Seed(1);
        RandomNumbers.Shared = new RepeatableRandom(1);
        Log.Written += Note;
        DataFolder = Directory.CreateTempSubdirectory("tamsel-test-").FullName;
        _serverTime = new SteppedTime();
        Server = StartServer(null);
        Begin();
    }

    /// <summary>The server's clock. It moves with the frames of the test.</summary>
    protected static TimeProvider ServerTime => _serverTime;

    /// <summary>Sets the date of the server, and of the game if the player is logged in. Logins need the real one.</summary>
    /// <param name="date">Null for the real one.</param>
    protected static void SetDate(DateOnly? date)
    {
        _serverTime.Ahead = date?.ToDateTime(new TimeOnly(12, 0)) - TimeProvider.System.GetUtcNow().UtcDateTime ?? TimeSpan.Zero;
        // The game may be measuring the old date.
        ClockSynchronizer.instance.OrNull()?.SceneObject.DestroyNow();
        if (NetworkManager.IsLoggedIn)
            NetworkManager.instance!.SetLoginTime((_serverTime.GetUtcNow() - NetworkManager.ServerEpoch).TotalSeconds);
    }

    private LocalServer StartServer(ServerAddress? former)
    {
        var options = new ServerOptions
        {
            DataFolder = Path.Combine(DataFolder, "server"), ContentFolder = Assets.FindFolder() ?? "", PasswordRounds = 1000, Time = _serverTime,
            GoesOnAs = former, FirstSeason = DateTime.UtcNow.Date.AddDays(-15),
        };
        options = Adjust(options);
        if (former is null && options.UsesNetwork)
            options = options with { GoesOnAs = TestPorts.Choose() };
        var server = LocalServer.Start(options, (level, line) =>
        {
            if (level >= LogLevel.Error)
                Log.Error(line);
        });
        _turns = server.Services.GetRequiredService<Turns>();
        return server;
    }

    /// <summary>Changes the options of the test's server. Called before the constructors of derived classes.</summary>
    protected virtual ServerOptions Adjust(ServerOptions options) => options;

    private void Begin()
    {
        ServerAddress.Current = Server.Address;
        GameLoop.Start(new LoopOptions { Headless = true, DataFolder = DataFolder });
    }

    /// <summary>Closes the game and opens it again. Only stored data survives.</summary>
    protected void Restart()
    {
        GameLoop.Stop();
        _memory!.Restore();
        Begin();
    }

    /// <summary>Ends the server and starts it again, as another program does when the server's program ends.</summary>
    /// <param name="moves">Somebody else has taken one of the old ports, so the server has a new address.</param>
    protected void ContinueServer(bool moves = false)
    {
        var address = Server.Address;
        Server.Dispose();
        Server = StartServer(moves ? null : address);
        ServerAddress.Current = Server.Address;
    }

    /// <summary>The real server, with a new data folder for each test.</summary>
    protected LocalServer Server { get; private set; }

    /// <summary>One of the server's parts. What it keeps may only be read or changed by <see cref="OnServer{T}(Func{T})"/>.</summary>
    protected T Part<T>() where T : class => Server.Services.GetRequiredService<T>();

    /// <summary>Gives the server changed content, as if an author had delivered it.</summary>
    /// <param name="change">Changes what the server knows of the built content.</param>
    protected void Deliver(Action<JsonNode> change)
    {
        var world = JsonNode.Parse(File.ReadAllText(WorldFacts.FileIn(Assets.FindFolder()!)))!;
        change(world);
        string file = Path.Combine(DataFolder, "delivered.json");
        File.WriteAllText(file, world.ToJsonString());
        Part<WorldFacts>().Read(file);
    }

    /// <summary>Reads or changes the server's state, in a turn of its own.</summary>
    protected T OnServer<T>(Func<T> work) => Part<Turns>().Take(work);

    protected void OnServer(Action work) => Part<Turns>().Take(work);

    /// <summary>The same with a player who is in the game.</summary>
    private protected T OnServer<T>(string player, Func<Player, T> work) =>
        OnServer(() => work(Part<Players>().All.Single(known => known.Name == player)));

    private protected void OnServer(string player, Action<Player> work) =>
        OnServer(() => work(Part<Players>().All.Single(known => known.Name == player)));

    /// <summary>The same with the player whose game runs in the test.</summary>
    private protected T OnServer<T>(Func<Player, T> work) => OnServer("Ready", work);

    private protected void OnServer(Action<Player> work) => OnServer("Ready", work);

    /// <summary>The folder for this test's settings and saved files. Deleted after the test.</summary>
    protected string DataFolder { get; }

    /// <summary>
    /// The files in a folder of the server. Leaves out those that may disappear at any moment, because the server gives them their final name only
    /// when they are complete.
    /// </summary>
    protected static IEnumerable<string> CompleteFiles(string folder, SearchOption depth = SearchOption.TopDirectoryOnly) =>
        Directory.GetFiles(folder, "*", depth).Where(static file => !file.Contains(".new"));

    /// <summary>Starts the game with its main scene and the real content, but without a level.</summary>
    protected void StartGame()
    {
        Scenes.Load("Main");
        Until(() =>
        {
            // Stops the game from going on to the main menu.
            RoomManager.instance.OrNull()?.StopAllRoutines();
            return global::Core.Loaded;
        }, what: "the core");
        Frames(2);
    }

    /// <summary>Steps without a pause, except while the server or a download works.</summary>
    protected static void Run(float seconds)
    {
        for (float left = seconds; left > FrameSeconds / 2; left -= FrameSeconds)
            Frame(FrameSeconds);
    }

    protected static void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
            Frame(FrameSeconds);
    }

    /// <summary>Lets the server's date jump. The game measures it once a minute.</summary>
    protected static void MoveDate(TimeSpan ahead) => _serverTime.Ahead += ahead;

    /// <summary>
    /// Runs a frame that lasts this long for the game and the server. While the server or a download works, the next frame waits.
    /// So timeouts don't depend on the machine's speed.
    /// </summary>
    protected static void Frame(float seconds)
    {
        GameLoop.Frame(seconds);
        _serverTime.Advance(TimeSpan.FromSeconds(seconds));
        BackgroundWork.Wait(_turns!, _longestPause);
    }

    /// <summary>
    /// Steps until the condition holds. Waits of more than two seconds go on at most four times as fast as real time: so a busy machine
    /// has time to answer before the game gives up. Only the game's time decides whether the test fails, so that fast and slow machines agree.
    /// </summary>
    /// <param name="seconds">
    /// The longest time that the game needs. It gets as much again, but that passes slowly, in case that the game waits for the machine.
    /// </param>
    protected void Until(Func<bool> condition, float seconds = 30, [CallerArgumentExpression(nameof(condition))] string? what = null)
    {
        for (float passed = 0; !condition(); passed += FrameSeconds)
        {
            if (passed > 2 * seconds)
                Assert.Fail($"Waited {seconds} s in vain for {what}.{ErrorList}");
            long frame = Stopwatch.GetTimestamp();
            Frame(FrameSeconds);
            var pause = passed < Math.Min(2, seconds) ? TimeSpan.FromMilliseconds(1)
                : TimeSpan.FromSeconds(passed < seconds ? FrameSeconds / 4 : 3 * FrameSeconds) - Stopwatch.GetElapsedTime(frame);
            if (pause > TimeSpan.Zero)
                Thread.Sleep(pause);
        }
    }

    /// <summary>Waits until the game has started and shows the login window.</summary>
    protected void UntilMainMenu() =>
        Until(() => Core.Loaded && CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true }, what: "the login window");

    /// <summary>
    /// Waits until a button can be pressed, and presses it. See <see cref="Hand.Press(string)"/> for how buttons are named. Buttons ignore
    /// clicks for a moment after each click, and a fast machine may have the next window open before that moment is over.
    /// </summary>
    protected void Press(string name)
    {
        Until(() => KxButton.AcceptsClicks && Hand.Press(name), what: $"{name} to press");
        Frames();
    }

    /// <summary>Connects a gamepad. Call this before the game starts. Later, the game would ask whether to use it.</summary>
    protected static void ConnectGamepad() => Hand.Push(PadAxis.LeftX, 0);

    /// <summary>The player presses a button of the gamepad, so hints now name its buttons.</summary>
    protected static void TakeUpGamepad()
    {
        Hand.Hold(PadButton.West);
        Frames(2);
        Hand.LetGo(PadButton.West);
    }

    /// <summary>Moves the pointer with the gamepad's right stick.</summary>
    protected void PointWithStick(Vector2 place)
    {
        Until(() => Hand.SteerTo(place), 10, $"the pointer at {place}");
        Frames(2);
    }

    /// <summary>Presses a key for one frame.</summary>
    protected static void Press(Key key)
    {
        Hand.Hold(key);
        Frames();
        Hand.LetGo(key);
        Frames();
    }

    /// <summary>Moves two fingers away from the middle of the window, with <see cref="TouchTrial"/> on.</summary>
    /// <param name="start">Where the first one begins, seen from the middle. The other one is opposite.</param>
    /// <param name="step">How far it moves in each frame.</param>
    protected static void SpreadFingers(Vector2 start, Vector2 step)
    {
        // The right button plays both.
        Hand.PointAt(Screen.Size / 2 + start);
        Hand.Hold(MouseButton.Right);
        Frames(2);
        for (int i = 1; i <= 10; i++)
        {
            Hand.PointAt(Screen.Size / 2 + start + i * step);
            Frames();
        }
        Hand.LetGo(MouseButton.Right);
        Frames(2);
    }

    /// <summary>Waits until an error is logged that contains the text. It stays on the list.</summary>
    protected void UntilError(string part, float seconds = 30) => Until(() =>
    {
        lock (_errors)
            return _errors.Exists(error => error.Contains(part));
    }, seconds, $"the error \"{part}\"");

    /// <summary>Takes the first error that contains the text off the list, so that it doesn't fail the test.</summary>
    protected void ExpectError(string part)
    {
        lock (_errors)
        {
            int at = _errors.FindIndex(error => error.Contains(part));
            Assert.True(at >= 0, $"No error holds \"{part}\".{ErrorList}");
            _errors.RemoveAt(at);
        }
    }

    /// <summary>Takes all errors off the list. One of them must contain the text. For failures that cause several errors.</summary>
    protected void ExpectErrors(string part)
    {
        ExpectError(part);
        lock (_errors)
            _errors.Clear();
    }

    /// <summary>Takes all errors off the list, if there are any.</summary>
    protected void ForgetErrors()
    {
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
