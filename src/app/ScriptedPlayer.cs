using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>One thing that the scripted player does or waits for.</summary>
/// <param name="What">Completes "waited for …" in the log.</param>
/// <param name="Done">Called once per frame until it returns true.</param>
/// <param name="Timeout">Seconds after which it counts as failed. Long frames count less; see <see cref="ScriptedPlayer"/>.</param>
internal sealed record Step(string What, Func<bool> Done, float Timeout = 30)
{
    internal static Step Scene(string name) => new($"scene {name}", () => Scenes.Find(name) is not null);

    /// <summary>Presses a button as soon as that is possible; see <see cref="Hand.Press(string)"/> for its name.</summary>
    internal static Step Press(string name) => new($"{name} to press", () => KxButton.AcceptsClicks && Hand.Press(name));

    /// <summary>A step that always succeeds at once.</summary>
    internal static Step Do(string what, Action action) => new(what, () =>
    {
        action();
        return true;
    });

    /// <summary>Draws the next frame, and saves it in the folder "pictures" beside the log.</summary>
    internal static Step Picture(string name)
    {
        bool looks = false;
        return new($"picture {name}", () =>
        {
            if (!looks)
            {
                looks = true;
                VisitorEyes.Look();
                return false;
            }
            SavePicture(name);
            return true;
        });
    }

    /// <summary>Saves the last frame that was drawn.</summary>
    internal static void SavePicture(string name)
    {
        string folder = Path.Combine(Folders.Data, "pictures");
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), Capture.Window().ToPng());
        Log.Info($"Visitor: {DrawStats.Triangles} triangles in {DrawStats.DrawCalls} draw calls");
    }

    internal static Step Frames(int count)
    {
        int end = 0;
        return new Step($"{count} frames", () => Clock.FrameCount >= (end == 0 ? end = Clock.FrameCount + count : end));
    }

    /// <summary>For what the game measures in time. Frames can be long on a busy machine.</summary>
    internal static Step Seconds(float seconds)
    {
        double end = 0;
        return new Step($"{seconds} s", () => Clock.Time >= (end == 0 ? end = Clock.Time + seconds : end));
    }
}

/// <summary>
/// Works through a list of steps, one after another. It is no part of the game's own tasks and routines,
/// because those end when the game resets.
/// On a busy machine, frames can last longer than the game moves on in them. Timeouts count what the game does, so the visitor has as
/// many steps for each way on every machine.
/// </summary>
internal sealed class ScriptedPlayer(IEnumerable<Step> steps)
{
    private readonly IEnumerator<Step> _steps = steps.GetEnumerator();
    private bool _begun;
    private double _since;
    private float _waited;

    internal bool Failed { get; private set; }

    /// <summary>Once a frame. False when nothing is left to do, or a step failed.</summary>
    internal bool Advance()
    {
        if (!_begun)
        {
            _begun = true;
            return Next();
        }
        if (_steps.Current.Done())
        {
            Log.Info($"Visitor: {_steps.Current.What}, {Clock.RealTime - _since:0.0} s");
            return Next();
        }
        _waited += MathF.Min(Clock.UnscaledDeltaTime, Clock.MaxFrameSeconds);
        if (_waited < _steps.Current.Timeout)
            return true;
        Step.SavePicture("in-vain");
        Log.Error($"The visitor waited {_steps.Current.Timeout} s for {_steps.Current.What}, in vain.");
        Failed = true;
        return false;
    }

    private bool Next()
    {
        (_since, _waited) = (Clock.RealTime, 0);
        return _steps.MoveNext();
    }
}
