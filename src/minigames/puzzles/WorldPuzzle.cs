namespace World_Challenge;

/// <summary>
/// Base of the puzzles in the world that a graph starts with <see cref="global::StartPuzzle"/>. Shows them through a camera of their own.
/// </summary>
public class WorldPuzzle : ManagedBehaviour
{
    public enum EPuzzleState { PLAYING = 0, WIN = 1, LOSE = 2 }

    public VirtualCamera? virtualCam;

    /// <summary>What players read while they play.</summary>
    public SceneObject? encounterHUD;

    /// <summary>How long the camera is on its way before the HUD appears, in seconds.</summary>
    public float showHUDDelay;
    [Runtime] public EPuzzleState puzzleState;

    /// <summary>The step that has started the puzzle and wants its result.</summary>
    public StartPuzzle? actionTask_inGame { get; set; }

    protected static Camera? PlayersCamera => PlayerCamera.instance.OrNull()?.CachedBrain.OrNull()?.Get<Camera>();

    protected override void MStart()
    {
        ShowView(false);
        base.MStart();
    }

    private void ShowView(bool isShown)
    {
        virtualCam.OrNull()?.SceneObject.SetActive(isShown);
        if (!isShown)
            encounterHUD.OrNull()?.SetActive(false);
    }

    public virtual void InitializePuzzle()
    {
        ShowView(true);
        if (encounterHUD.Exists())
            StartRoutine(ShowHud());
    }

    private IEnumerator ShowHud()
    {
        yield return Wait.Seconds(showHUDDelay);
        // Players can leave while the camera is still on its way.
        if (puzzleState == EPuzzleState.PLAYING && (!virtualCam.Exists() || virtualCam.SceneObject.Active))
            encounterHUD!.SetActive(true);
    }

    public virtual void StartPuzzle(bool inEndPan)
    {
        puzzleState = EPuzzleState.PLAYING;
        InitializePuzzle();
    }

    [NotYetUsed("RingStatuePuzzle ends itself when the server says so.")]
    public virtual void CompletePuzzle() => End(EPuzzleState.WIN);

    [NotYetUsed("RingStatuePuzzle ends itself when the server says so.")]
    public virtual void FailPuzzle() => End(EPuzzleState.LOSE);

    [NotYetUsed("RingStatuePuzzle ends itself when the server says so.")]
    public void QuitPuzzle() => End(EPuzzleState.LOSE);

    private void End(EPuzzleState result)
    {
        puzzleState = result;
        ClosePuzzle();
    }

    /// <summary>Tells the result to the step that waits for it, and gives the view back.</summary>
    public virtual void ClosePuzzle()
    {
        Report();
        ShowView(false);
    }

    protected void Report()
    {
        var waiting = actionTask_inGame;
        actionTask_inGame = null;
        waiting?.GameOver(puzzleState == EPuzzleState.WIN);
    }

    public void EndPuzzle() => ClosePuzzle();

    [NotYetUsed("It does nothing yet. For puzzles that can be played again.")]
    public virtual void ResetPuzzle() { }
}
