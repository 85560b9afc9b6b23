/*
 * Drives the developer console by keys and presses: it types commands, visits the side pages, and
 * at last shrinks the console to its popup and destroys it. Code between the yields runs only when
 * the next step is asked for, so values such as the current level or the XP are read at that point
 * of the tour. AskServer and Flood are added only when the tour runs alone, and each must leave
 * the console open for the presses that follow.
 */
using System.Diagnostics;
using Kx.Debug;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Opens the developer console, types a command, looks at a page of buttons and at the log.</summary>
internal sealed class ConsoleTour : Tour
{
    /// <summary>
    /// At 60 frames a second, 28 lines a frame make 28 * 60 * 60 = 100,800 lines a minute, and 120
    /// frames last two seconds.
    /// </summary>
    private const int FramesOfFlood = 120, LinesPerFrame = 28;

    internal override int Order => 138;

    /// <summary>
    /// Looked up at each use and null before Create has run, which is why the first wait tests the
    /// instance itself with Exists.
    /// </summary>
    private static DebugConsoleWindow Console => DebugConsoleWindow.instance!;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Do("the console", DebugConsoleWindow.Create);
        yield return new("its popup", static () => DebugConsoleWindow.instance.Exists());
        yield return Step.Frames(20);
        yield return VisitorLegs.Tap(Key.BackQuote);
        yield return new("the command line", static () => !Console.IsInPopupMode);
        yield return Step.Frames(20);
        yield return Step.Do("a command", static () => Hand.Type("listwindows"));
        yield return VisitorLegs.Tap(Key.Enter);
        // This Contains looks for a whole line that equals "Windows:", while the loop below
        // searches for a part within each line.
        yield return new("its answer", static () => Console.SceneObject.GetInChildren<DebugCommandOutput>()!.Lines.Contains("Windows:"));
        yield return Step.Frames(3);
        yield return Step.Picture("consoleCommand");
        // Former tours may end in another land. Only the island hides things for a quest that is counted.
        string summary = RoomManager.instance!.CurrentLevelDefID == LevelDefDefines.CITYULMORA ? "as in its definition" : "No loaded level";
        // Each pair holds what is typed and a piece of text that must turn up in the output before
        // the tour goes on.
        foreach (var (command, answer) in new[] { ("qs", " objects"), ("questsummary", summary) })
        {
            yield return Step.Do(command, () => Hand.Type(command));
            yield return VisitorLegs.Tap(Key.Enter);
            yield return new($"the answer to {command}",
                () => Console.SceneObject.GetInChildren<DebugCommandOutput>()!.Lines.Any(line => line.Contains(answer)));
        }
        yield return Step.Picture("consoleQuests");
        yield return Step.Press("DebugConsoleWindow/Side");
        yield return Step.Press("ButtonTab");
        yield return Step.Frames(25);
        yield return Step.Picture("consoleButtons");
        yield return Step.Press("Relationships");
        yield return Step.Frames(3);
        yield return Step.Picture("consolePage");
        // AskServer starts from the Relationships page and leaves it by the Back button, so it has
        // to come before the log page is opened.
        foreach (var step in IsAlone ? AskServer() : [])
            yield return step;
        yield return Step.Press("DebugConsoleWindow/Side");
        yield return Step.Press("LogTab");
        yield return Step.Frames(25);
        yield return Step.Picture("consoleLog");
        foreach (var step in IsAlone ? Flood() : [])
            yield return step;
        yield return Step.Press("DebugConsoleWindow/Side");
        yield return Step.Press("MenuTab");
        yield return Step.Frames(25);
        yield return Step.Picture("consoleMenu");
        yield return VisitorLegs.Tap(Key.BackQuote);
        yield return new("the game", static () => Console.IsInPopupMode);
        yield return Step.Frames(20);
        yield return Step.Picture("consolePopup");
        yield return Step.Do("no console", static () => Console.SceneObject.Destroy());
    }

    /// <summary>Presses a button for which the server checks that the player is a developer.</summary>
    private static IEnumerable<Step> AskServer()
    {
        // Read before the button is pressed, so the wait below sees a true rise and not just a
        // value above zero.
        int before = XPManager.instance!.PlayerLevel!.TotalXP;
        yield return Step.Press("Tools/Back");
        yield return Step.Press("XP");
        yield return Step.Press("Request XP Give/Button");
        yield return new("experience", () => XPManager.instance!.PlayerLevel!.TotalXP > before);
        // The button has closed the console, so that one sees what it does.
        yield return VisitorLegs.Tap(Key.BackQuote);
        yield return new("the console again", static () => !Console.IsInPopupMode);
        yield return Step.Frames(20);
    }

    /// <summary>Writes 100,000 lines a minute, and compares these frames with quiet ones.</summary>
    private static IEnumerable<Step> Flood()
    {
        var (quiet, loud) = (new List<double>(), new List<double>());
        // Quiet and loud rounds alternate, so a slow drift, such as warming up, falls on both
        // lists. Each list gets 2 * 120 = 240 samples.
        foreach (var times in new[] { quiet, loud, quiet, loud })
        {
            // A few frames pass before the clock starts, so the change between rounds stays out of
            // the first sample.
            yield return Step.Frames(5);
            long last = Stopwatch.GetTimestamp();
            for (int i = 0; i < FramesOfFlood; i++)
            {
                yield return Step.Do("a frame", () =>
                {
                    // The time since the previous step is taken before this step writes its lines.
                    // The cost of writing therefore lands in the next sample, and the first sample
                    // of a loud round has none.
                    times.Add(Stopwatch.GetElapsedTime(last).TotalMilliseconds);
                    last = Stopwatch.GetTimestamp();
                    // The comparison is by reference: in a quiet round, times is the other list
                    // and the loop ends at once.
                    for (int line = 0; line < LinesPerFrame && times == loud; line++)
                        Log.Info($"Line {Clock.FrameCount}.{line}");
                });
            }
        }
        yield return Step.Do("the times", () =>
        {
            // After sorting, the middle element is the median and the last one the slowest. With
            // 240 samples, index 120 is the upper of the two middle ones.
            quiet.Sort();
            loud.Sort();
            Log.Info($"Frames with 100,000 lines a minute: {loud[loud.Count / 2]:0.0} ms, the slowest {loud[^1]:0.0} ms; "
                + $"quiet ones: {quiet[quiet.Count / 2]:0.0} ms, the slowest {quiet[^1]:0.0} ms.");
        });
    }
}
