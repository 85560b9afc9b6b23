using World_Challenge.World_Puzzle;

// Steps that let the ring statue show what has happened to it.

public abstract class RingStatueTask : ActionTask
{
    public GraphValue<RingStatuePuzzle> ringStatuePuzzle = new();

    protected sealed override void OnExecute()
    {
        if (ringStatuePuzzle.Value.OrNull() is { } puzzle)
            Show(puzzle);
        else
            Dbg.LogError($"{GetType().Name} of {Owner.Path} needs ringStatuePuzzle=\"#…\".");
        EndAction();
    }

    protected abstract void Show(RingStatuePuzzle puzzle);
}

/// <summary>Shows that a ring has been turned. The state of an object says which.</summary>
public sealed class PlayRingStatuePuzzleFX : RingStatueTask
{
    public GraphValue<NetworkedObjectInfo> fxIndex = new();

    public override string Info => "Plays RingStatuePuzzle ring fx";

    protected override void Show(RingStatuePuzzle puzzle) => puzzle.PlayRingFX(fxIndex.Value.OrNull()?.State ?? -1);
}

public sealed class PlaySolvedStatuePuzzleFX : RingStatueTask
{
    public override string Info => "Plays RingStatuePuzzle solved fx";

    protected override void Show(RingStatuePuzzle puzzle) => puzzle.PlayPuzzleSolved();
}

public sealed class ResetSolvedStatuePuzzleFX : RingStatueTask
{
    public override string Info => "Resets RingStatuePuzzle solved fx";

    protected override void Show(RingStatuePuzzle puzzle) => puzzle.ResetPuzzleSolved();
}
