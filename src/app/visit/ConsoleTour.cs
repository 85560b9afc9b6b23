using Kx.Debug;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Opens the developer console, types a command, looks at a page of buttons and at the log.</summary>
internal sealed class ConsoleTour : Tour
{
    internal override int Order => 138;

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
        yield return new("its answer", static () => Console.SceneObject.GetInChildren<DebugCommandOutput>()!.Lines.Contains("Windows:"));
        yield return Step.Frames(3);
        yield return Step.Picture("consoleCommand");
        foreach (var (command, answer) in new[] { ("qs", " objects"), ("questsummary", "as in its definition") })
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
        yield return Step.Press("DebugConsoleWindow/Side");
        yield return Step.Press("LogTab");
        yield return Step.Frames(25);
        yield return Step.Picture("consoleLog");
        // 100,000 lines a minute.
        for (int i = 0; IsAlone && i < 120; i++)
        {
            yield return Step.Do("a flood of lines", static () =>
            {
                for (int line = 0; line < 28; line++)
                    Log.Info($"Line {Clock.FrameCount}.{line}");
            });
        }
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
}
