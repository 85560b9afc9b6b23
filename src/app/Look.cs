/*
 * Turns command-line arguments into PNG files and a line of costs, or into a live window. The
 * static Run builds a Look from the arguments, and the instance's Run then starts the log, the
 * local server if the game is needed, and the game loop, in that order. Open puts the subject
 * before a camera, and after that waiting, presses, pictures and measuring advance the loop in
 * fixed steps, so that a result doesn't depend on how fast the machine is. The exit code is 0, or
 * 1 if the subject didn't open or an error was logged. Unusable arguments leave as an
 * ArgumentException.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Tamsel.Engine;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>
/// Draws one scene, template or window with the game's own renderer. Clock and random numbers always start the same, so
/// that two pictures of the same thing are the same file.
/// </summary>
internal sealed class Look
{
    private const string Help = """
        ./look WHAT [file.png] [options]   draws a scene, template or window into a picture and says what it costs
          WHAT                             a scene's name, a path below assets or its last part, a window's class
          file.png                         where the picture goes (build/look.png)
          --size 1280x720                  its size
          --after 2s                       lets this much game time pass first
          --from 0,3,-20 --at 0,2,0        where the camera stands, and the point that it looks at
          --press Tab,OkButton             presses these controls, one after another
          --film 12                        takes this many pictures, file-01.png and so on; --every 0.1s sets the time between them
          --weather Rain                   the weather of a land, which needs some seconds to come; Rain,-25 is the moment 25 s before
          --language de                    the language: en, fr, de, es or pt
          --game                           starts the game behind it: definitions, managers and the local server;
                                           windows then open as the game opens them. Lands always need it
          --live                           opens a window instead; drag to turn, wheel to come nearer
        """;

    /// <summary>
    /// Game time that a frame adds, however long it really takes: 2 s are 120 frames on every
    /// machine.
    /// </summary>
    private const float Step = 1 / 60f;
    private const float PauseAfterPress = 0.5f;
    private const int MeasuredFrames = 20;

    private readonly string _what;
    private readonly string _picture;
    private readonly (int Width, int Height) _size;
    private readonly float _after;
    /// <summary>
    /// Null leaves the view to the scene's own camera, or to a default one if it has none. _at
    /// counts only when this is set.
    /// </summary>
    private readonly Vector3? _from;
    private readonly Vector3 _at;
    private readonly string[] _presses;
    /// <summary>
    /// Zero means a single picture under the name _picture itself, without a number.
    /// </summary>
    private readonly int _pictures;
    private readonly float _every;
    private readonly bool _live;
    private readonly bool _withGame;
    private readonly string _language;
    private readonly string[] _weather;
    /// <summary>
    /// Seconds added to the moment at which the chosen weather begins; negative ones show the time
    /// before it.
    /// </summary>
    private readonly double _weatherShift;

    /// <summary>
    /// Reads and checks all options before anything starts, so that a mistake costs no loading
    /// time. The first free word is what to draw, the second the file.
    /// </summary>
    private Look(Arguments options)
    {
        _size = options.Size("--size") ?? (1280, 720);
        _after = options.Seconds("--after") ?? 0;
        _from = Point(options.Text("--from"));
        _at = Point(options.Text("--at")) ?? Vector3.Zero;
        _presses = options.Text("--press")?.Split(',') ?? [];
        _pictures = options.Count("--film") ?? 0;
        _every = options.Seconds("--every") ?? 0.1f;
        _live = options.Flag("--live");
        _withGame = options.Flag("--game");
        string? weather = options.Text("--weather");
        _weather = (weather ?? nameof(WeatherState.Clear)).Split(',');
        // "Rain,-25" splits into the kind "Rain" and the shift -25. The kind alone leaves the
        // shift at 0. Whether the land has that kind is known only once it is loaded; see
        // ChooseWeather.
        if (_weather.Length > 1 && !double.TryParse(_weather[1], CultureInfo.InvariantCulture, out _weatherShift))
            throw new ArgumentException($"--weather {weather}: write a kind and seconds, such as Rain,-25.");
        // Only the game's managers change the weather.
        _withGame |= weather is not null;
        _language = options.Text("--language") ?? "en";
        if (!AuthoredTexts.Languages.Contains(_language))
            throw new ArgumentException($"--language {_language}: there are {string.Join(", ", AuthoredTexts.Languages)}.");
        // Without a subject the help becomes the error message, which Program prints before it
        // ends with code 2.
        _what = options.Word() ?? throw new ArgumentException(Help);
        // Its characters, marks and views ask the game's managers.
        _withGame |= BuiltContent.IsLand(_what);
        // The script ./look has changed to the project's folder. The path is relative to the folder it was called from.
        _picture = options.Word() is { } file
            ? Path.GetFullPath(file, Environment.GetEnvironmentVariable("TAMSEL_FOLDER") ?? Environment.CurrentDirectory)
            : Path.GetFullPath("build/look.png");
        options.End();
    }

    /// <summary>
    /// Help is answered before a Look is built, because the constructor insists on a subject.
    /// </summary>
    internal static int Run(string[] arguments)
    {
        var options = new Arguments(arguments);
        if (!options.Flag("--help"))
            return new Look(options).Run();
        Console.WriteLine(Help);
        return 0;
    }

    /// <summary>
    /// Null stays null, so that the caller can tell a missing option from a wrong one and choose
    /// its own default.
    /// </summary>
    private static Vector3? Point(string? text)
    {
        if (text is null)
            return null;
        // A part that is no number becomes NaN, so "1,x,3" ends in the same error as "1,3", which
        // has too few parts.
        float[] numbers = [.. text.Split(',')
            .Select(static part => float.TryParse(part, CultureInfo.InvariantCulture, out float value) ? value : float.NaN)];
        // Contains compares with Equals, for which NaN equals itself. A test with == would never
        // find it.
        return numbers.Length == 3 && !numbers.Contains(float.NaN) ? new Vector3(numbers)
            : throw new ArgumentException($"{text} is no place: write three numbers with commas between them, such as 0,3,-20.");
    }

    /// <summary>
    /// Settings, server data and log go to a new temporary folder, so no run sees what an earlier
    /// one left. The finally block removes it on every way out, after the loop that uses it has
    /// stopped.
    /// </summary>
    private int Run()
    {
        string folder = Directory.CreateTempSubdirectory("tamsel-look-").FullName;
        bool failed = false;
        using var log = new LogFile(folder);
        // One logged error is enough for exit code 1, even if a picture was saved.
        Log.Written += line => failed |= line.Kind is LogKind.Error or LogKind.Exception;
        var options = new ServerOptions { DataFolder = Path.Combine(folder, "server"), ContentFolder = Assets.FindFolder() ?? "" };
        using var server = _withGame ? LocalServer.Start(options) : null;
        // The address has to be known before StartGame loads the managers.
        if (server is not null)
            ServerAddress.Current = server.Address;
        GameLoop.Start(new LoopOptions { Width = _size.Width, Height = _size.Height, Offscreen = !_live, DataFolder = folder, Title = _what });
        try
        {
            // With the game, labels find their texts in its definitions.
            if (!_withGame)
                AuthoredTexts.Show(_language);
            // StartGame runs only with the game, and if it fails, Open isn't tried.
            if (_withGame && !StartGame() || !Open())
                return 1;
            if (_live)
            {
                // Here frames take their length from FramePace and not from Step. Presses,
                // pictures and measuring are left out.
                while (!GameLoop.QuitRequested)
                    GameLoop.Frame(FramePace.Next());
                return 0;
            }
            Run(_after);
            foreach (string name in _presses)
            {
                // A press that finds nothing is logged, which makes the exit code 1, but the
                // remaining presses and pictures still follow.
                if (!Hand.Press(name))
                    Log.Error($"Nothing that can be pressed is called \"{name}\".");
                Run(PauseAfterPress);
            }
            // With --film 12, look.png becomes look-01.png to look-12.png. The first is taken at
            // once, and at 0.1 s each next one follows 6 frames later.
            for (int i = 1; i <= _pictures; i++)
            {
                Save($"{Path.ChangeExtension(_picture, null)}-{i:00}.png");
                Run(_every);
            }
            if (_pictures == 0)
                Save(_picture);
            // Comes last, because its frames move the game on and would otherwise change the
            // pictures.
            Measure();
            return failed ? 1 : 0;
        }
        finally
        {
            GameLoop.Stop();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Starts the game's managers, but doesn't go on to the main menu.</summary>
    private bool StartGame()
    {
        Preferences.Set(CorePlatformManager.QualityPreference, (int)DeviceQualityLevel.High);
        Scenes.Load("Main");
        if (!WaitUntil(static () => Core.Loaded))
            return false;
        // Things in lands ask what the player has.
        UserManager.Me = new MyUserInfo("", "", "");
        // The names of things are in the definitions, which exist once for each language.
        var change = GlobalSettingsManager.SetLanguage(LocalizationChartData.GetSystemLanguageByAbbreviation(_language));
        // Null counts as nothing to wait for. Otherwise frames must go on until the change has
        // ended, or labels could be drawn before their texts are there.
        return change is null || WaitUntil(() => !change.IsRunning);
    }

    /// <summary>
    /// Draws frames until the condition holds; if it holds already, none is drawn. The limit is a
    /// minute of real time, not game time, since loading takes as long as the machine needs.
    /// </summary>
    private static bool WaitUntil(Func<bool> isReady)
    {
        for (long start = Stopwatch.GetTimestamp(); !isReady(); Thread.Sleep(1))
        {
            // Repeated before each frame, because the manager may appear during any of them, and
            // its routines would lead on to the main menu.
            RoomManager.instance.OrNull()?.StopAllRoutines();
            GameLoop.Frame(Step);
            if (Stopwatch.GetElapsedTime(start).TotalSeconds < 60)
                continue;
            Log.Error("The game did not start within a minute.");
            return false;
        }
        return true;
    }

    /// <summary>Moves the weather to another time. Without this, each picture of a land would show the weather of the moment.</summary>
    private bool ChooseWeather()
    {
        // A scene without shared weather has nothing to choose, so this is a success whatever was
        // asked.
        if (Objects.All<SharedWeather>() is not [var weather, ..])
            return true;
        // Searching from a fixed date, not from today, finds the same start on each run.
        var longAgo = new DateTime(2000, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        // Clear is exempt from the search, because its moment is worked out below from another
        // kind.
        if (!Enum.TryParse(_weather[0], ignoreCase: true, out WeatherState kind)
            || kind != WeatherState.Clear && weather.NextStart(kind, longAgo) is null)
        {
            Log.Error($"This land has no weather \"{_weather[0]}\", but {string.Join(", ", weather.others.Distinct())}.");
            return false;
        }
        // Clear weather is taken half its length before the first other kind begins: with
        // clearSeconds at 120, 60 s before.
        var begin = kind == WeatherState.Clear ? weather.NextStart(weather.others[0], longAgo)!.Value.AddSeconds(-weather.clearSeconds / 2)
            : weather.NextStart(kind, longAgo)!.Value;
        begin = begin.AddSeconds(_weatherShift);
        double now = Clock.Time;
        // From here the weather follows the game's clock: 2 s of game time after this line it is
        // at begin plus 2 s, however long the frames took.
        SharedWeather.Time = () => begin.AddSeconds(Clock.Time - now);
        return true;
    }

    /// <summary>
    /// Handles a window first, then a scene, then a template. False makes the run end with code 1.
    /// </summary>
    private bool Open()
    {
        if (_withGame && CoreWindowManager.HasBundle(_what))
            return OpenWindow();
        var (scene, template) = BuiltContent.Find(_what);
        // Starting the game draws a varying number of frames, which may use up random numbers, so
        // the sequence begins anew just before the subject appears.
        Rng.Seed(1);
        if (scene is not null)
        {
            var loading = Scenes.Load(scene);
            while (!loading.IsOver)
            {
                // The clock stands still while the scene loads, because loading takes a different time on each run.
                GameLoop.Frame(0);
                Thread.Sleep(1);
            }
            // The weather can be chosen only now, since its object comes with the scene.
            if (loading.HasFailed || !ChooseWeather())
                return false;
        }
        else if (template.Exists())
            Stage.Show(template);
        else
            return false;
        // A given viewpoint gets its own camera even if the scene has one.
        if (_from is { } from)
            Stage.AddCamera(from, _at);
        // Cameras of the game's managers don't count: they draw only the interface, and not what is looked at here.
        else if (!Camera.All.Any(static camera => camera.SceneObject.Scene == Scenes.Active))
            Stage.AddCamera();
        // Lands have prepared shadows, and the game draws no others.
        if (Terrain.Active.Exists())
            DrawQuality.HasShadows = false;
        // With --after 0 this is the only frame drawn between placing the camera and taking the
        // picture.
        GameLoop.Frame(Step);
        return true;
    }

    /// <summary>Opens a window as the game does, so its code fills it in. No player is logged in.</summary>
    private bool OpenWindow()
    {
        var sky = new Color(0.78f, 0.92f, 0.98f);
        new SceneObject("Sky").Add<Camera>(camera => (camera.Clear, camera.Background, camera.Order) = (ClearMode.Color, sky, -1));
        CoreWindowManager.OpenWindow(_what);
        // The window may not exist yet or may still be opening; the pattern covers both. The limit
        // is 20 s of game time, about 1200 frames, and the pause in each leaves other threads time
        // to load.
        for (float passed = 0; CoreWindowManager.GetWindow(_what).OrNull() is not { IsOpen: true }; passed += Step)
        {
            if (passed > 20)
            {
                Log.Error($"{_what} does not open.");
                return false;
            }
            GameLoop.Frame(Step);
            Thread.Sleep(1);
        }
        return true;
    }

    /// <summary>
    /// Starting half a step in keeps rounding from adding or dropping a frame: 0.5 s gives 30
    /// frames, and 0 gives none.
    /// </summary>
    private static void Run(float seconds)
    {
        for (float passed = Step / 2; passed < seconds; passed += Step)
            GameLoop.Frame(Step);
    }

    /// <summary>
    /// Writes the last drawn frame, makes missing folders and replaces an existing file.
    /// </summary>
    private static void Save(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, Capture.Window().ToPng());
        Console.WriteLine(file);
    }

    /// <summary>
    /// Other programs can only make a frame slower, so the quickest of the 20 tells most about the
    /// scene.
    /// </summary>
    private static void Measure()
    {
        double quickest = double.MaxValue, handingOver = 0;
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < MeasuredFrames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            GameLoop.Frame(Step);
            double passed = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // Both times are taken from the same frame, so that one is truly a part of the other.
            if (passed < quickest)
                (quickest, handingOver) = (passed, DrawStats.Milliseconds);
        }
        // An average over all measured frames, rounded down, of what this thread alone allocated:
        // 4010 bytes in 20 frames count as 200.
        long bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / MeasuredFrames;
        Console.WriteLine($"frame {quickest:0.0} ms, of it handing over {handingOver:0.0} ms; "
            + $"{DrawStats.DrawCalls} draw calls, {DrawStats.Triangles} triangles, {bytes} bytes allocated a frame");
    }
}
