// Steps of graphs that start and end puzzles in the world.

/// <summary>Starts a puzzle. Can wait for its end, and says whether the player has solved it.</summary>
public sealed class StartPuzzle : ActionTask
{
    public GraphValue<bool> success = new();

    /// <summary>Whether a second camera shows the surroundings after the puzzle is solved.</summary>
    public GraphValue<bool> endPan = new();
    public GraphValue<World_Challenge.WorldPuzzle> worldPuzzle = new();
    public GraphValue<bool> waitToContinue = false;

    public override string Info => "Starts a World Puzzle Challenge";

    protected override void OnExecute()
    {
        success.Value = false;
        if (worldPuzzle.Value.OrNull() is not { } puzzle)
        {
            Dbg.LogError("---------- missing");
            EndAction(false);
            return;
        }
        puzzle.StartPuzzle(endPan.Value);
        puzzle.actionTask_inGame = this;
        if (!waitToContinue.Value)
            EndAction();
    }

    public void GameOver(bool completed)
    {
        success.Value = completed;
        if (waitToContinue.Value)
            EndAction();
    }
}

/// <summary>Closes a puzzle, and gives the view back to the player.</summary>
public sealed class EndPuzzle : ActionTask
{
    public GraphValue<World_Challenge.WorldPuzzle> worldPuzzle = new();

    public override string Info => "Ends a World Puzzle Challenge";

    protected override void OnExecute()
    {
        if (worldPuzzle.Value.OrNull() is { } puzzle)
            puzzle.EndPuzzle();
        else
            Dbg.LogError("---------- missing");
        EndAction();
    }
}
