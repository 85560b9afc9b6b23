namespace World_Challenge;

/// <summary>
/// A game that is played at a <see cref="GameTable"/>. It begins in <see cref="Intro"/>, sets <see cref="gamesResults"/> and calls
/// <see cref="GameResults"/> when it is decided, and clears itself for the next one in <see cref="ResultsDone"/>.
/// </summary>
public abstract class TableGame : ManagedBehaviour
{
    public enum EGamesState { NONE = 0, INITIALIZED = 1, PLAYING = 2, RESULTS = 3 }

    /// <summary>Only <see cref="WIN"/> counts as a win.</summary>
    public enum EGamesResults { NONE = 0, WIN = 1, SURVIVING = 2, LOSE = 3 }

    /// <summary>The panel with the instructions. It is shown behind the text of the keeper's talk.</summary>
    public Transform? hUDInstructions;

    /// <summary>Where the table's camera stands for this game.</summary>
    public Transform? cameraPositionOverride;

    /// <summary>The seconds between the end of the play and its result.</summary>
    public float timeForResults;

    /// <summary>The table that has made this game. Set before its first frame.</summary>
    [Runtime] public GameTable table = null!;
    [Runtime] public EGamesState gamesState;

    public EGamesResults gamesResults { get; set; }

    protected override void MStart()
    {
        if (cameraPositionOverride.Exists())
            table.virtualCam.OrNull()?.Transform.Pose = cameraPositionOverride.Pose;
        base.MStart();
        // The player may have asked for the instructions before the game was ready.
        ShowInstructions(table.ShowsInstructions);
    }

    /// <summary>Begins the play.</summary>
    public virtual void Intro() { }

    /// <summary>The player has seen the results. Clears the table for the next game.</summary>
    public virtual void ResultsDone() { }

    public void ShowInstructions(bool inShow)
    {
        if (!hUDInstructions.Exists())
            return;
        hUDInstructions.SceneObject.SetActive(inShow);
        // The window closes after the talk, and must not take the panel along.
        var parent = inShow ? CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull()?.SceneObject : SceneObject;
        if (!parent.Exists())
            return;
        hUDInstructions.SceneObject.SetParent(parent, keepWorld: false);
        hUDInstructions.SceneObject.MoveFirst();
    }

    /// <summary>Ends the play. Further calls in the same game do nothing.</summary>
    public void GameResults()
    {
        if (gamesState == EGamesState.RESULTS)
            return;
        gamesState = EGamesState.RESULTS;
        StartRoutine(ShowResults());
    }

    /// <summary>What the player sees between the end of the play and its result.</summary>
    protected virtual IEnumerator ShowResults()
    {
        yield return Wait.Seconds(timeForResults);
        GameOver();
    }

    /// <summary>Tells the table the result.</summary>
    protected void GameOver()
    {
        table.GameReturn((int)gamesResults);
        if (!table.replayable)
            SceneObject.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The panel may still be in the dialogue window, so it doesn't end with the game.
        hUDInstructions.OrNull()?.SceneObject.Destroy();
    }
}
