namespace World_Challenge.Puzzle;

/// <summary>Base of puzzles in the world that belong to one player alone. Shows them through a camera of their own.</summary>
public class WorldPuzzle : ManagedBehaviour
{
    public enum EPuzzleState { PLAYING = 0, WIN = 1, LOSE = 2 }

    public VirtualCamera? virtualCam;

    /// <summary>What players read while they play.</summary>
    public SceneObject? encounterHUD;
    [Runtime] public EPuzzleState puzzleState;

    /// <summary>A step of a graph that waits for the result.</summary>
    public StartPuzzle? actionTask_inGame { get; set; }

    protected override void MStart()
    {
        HideView();
        base.MStart();
    }

    private void HideView()
    {
        virtualCam.OrNull()?.SceneObject.SetActive(false);
        encounterHUD.OrNull()?.SetActive(false);
    }

    /// <summary>While the player plays, the puzzle offers nothing else.</summary>
    public virtual void InitializePuzzle()
    {
        virtualCam.OrNull()?.SceneObject.SetActive(true);
        encounterHUD.OrNull()?.SetActive(true);
        Get<Interactable>().OrNull()?.Enabled = false;
    }

    [Callable]
    public virtual void StartPuzzle()
    {
        puzzleState = EPuzzleState.PLAYING;
        InitializePuzzle();
    }

    [NotYetUsed("It does nothing yet. For puzzles that can be played again.")]
    public virtual void ResetPuzzle() { }

    public virtual void CompletePuzzle()
    {
        puzzleState = EPuzzleState.WIN;
        EndPuzzle();
    }

    [NotYetUsed("For puzzles that can be lost.")]
    public virtual void FailPuzzle()
    {
        puzzleState = EPuzzleState.LOSE;
        EndPuzzle();
    }

    public virtual void EndPuzzle()
    {
        ClosePuzzle();
        actionTask_inGame?.GameOver(puzzleState == EPuzzleState.WIN);
    }

    [Callable]
    public void QuitPuzzle()
    {
        ClosePuzzle();
        actionTask_inGame?.GameOver(false);
    }

    public virtual void ClosePuzzle()
    {
        HideView();
        Get<Interactable>().OrNull()?.Enabled = true;
    }
}
