/// <summary>
/// Runs the board's steps frame by frame, always in the order in which they began. A frame lasts a sixtieth of a second on all machines,
/// so client and server come to the same results. The client runs the frames as time passes, the server without a pause.
/// </summary>
public sealed class GameBoardClock
{
    public const float FrameTime = 1 / 60f;

    /// <summary>Something that takes several frames.</summary>
    internal sealed class Run(IEnumerator<Wait> steps)
    {
        public IEnumerator<Wait> Steps { get; } = steps;
        public Wait Next { get; set; }
        public bool IsDone { get; set; }
    }

    /// <summary>What a run waits for: a frame, and the ends of others.</summary>
    internal readonly record struct Wait(long Frame, IReadOnlyList<Run>? Others = null)
    {
        public bool IsOver(long frame) => frame >= Frame && (Others is null || AreDone(Others));

        private static bool AreDone(IReadOnlyList<Run> runs)
        {
            for (int i = 0; i < runs.Count; i++)
            {
                if (!runs[i].IsDone)
                    return false;
            }
            return true;
        }
    }

    private readonly List<Run> _runs = [];

    /// <summary>The number of frames so far.</summary>
    public long Frame { get; private set; }

    internal Wait Frames(int count) => new(Frame + count);

    internal Wait Seconds(float seconds) => new(Frame + (long)MathF.Ceiling(seconds / FrameTime - 0.01f));

    internal static Wait Ends(IReadOnlyList<Run> runs) => new(0, runs);

    /// <summary>Begins at once, up to the first wait.</summary>
    internal Run Start(IEnumerator<Wait> steps)
    {
        var run = new Run(steps);
        _runs.Add(run);
        Advance(run);
        return run;
    }

    /// <summary>Ends all steps of the board that still run.</summary>
    internal void Clear()
    {
        foreach (var run in _runs)
            run.IsDone = true;
    }

    public void Tick()
    {
        Frame++;
        bool goesOn = true;
        // What waits for the end of others goes on in the same frame.
        while (goesOn)
        {
            goesOn = false;
            // Runs can start others, which are added at the end.
            for (int i = 0; i < _runs.Count; i++)
            {
                if (_runs[i].IsDone || !_runs[i].Next.IsOver(Frame))
                    continue;
                Advance(_runs[i]);
                goesOn = true;
            }
            _runs.RemoveAll(static run => run.IsDone);
        }
    }

    private void Advance(Run run)
    {
        bool waits = false;
        try
        {
            while (!waits && run.Steps.MoveNext() && !run.IsDone)
            {
                run.Next = run.Steps.Current;
                waits = !run.Next.IsOver(Frame);
            }
        }
        finally
        {
            // A run that fails is over, too.
            run.IsDone |= !waits;
        }
    }
}
