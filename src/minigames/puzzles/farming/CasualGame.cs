namespace World_Challenge.Casual_Game;

/// <summary>Base of the games that are played at a <see cref="Casual_Game_Table.CasualGameTable"/>. They run on this client alone.</summary>
public class CasualGame : ManagedBehaviour
{
    public enum EGamesState { NONE = 0, INITIALIZED = 1, PLAYING = 2, RESULTS = 3 }
    public enum EGamesResults { NONE = 0, WIN = 1, SURVIVING = 2, LOSE = 3 }

    /// <summary>Explains the game while the dialogue window is open.</summary>
    public SceneObject? hUDInstructions;

    /// <summary>Where the table's camera stands during the game.</summary>
    public Transform? cameraPositionOverride;

    /// <summary>How long players see the end, in seconds.</summary>
    public float timeForResults;

    /// <summary>The table that has made the game.</summary>
    [Runtime] public Casual_Game_Table.CasualGameTable casualGameTable = null!;
    [Runtime] public EGamesState gamesState;

    public EGamesResults gamesResults { get; set; }

    /// <summary>How good the game was: 0 for no prize, 1 for bronze, 2 for silver, 3 for gold.</summary>
    public virtual int PrizeTier => gamesResults == EGamesResults.WIN ? 1 : 0;

    protected override void MStart()
    {
        if (cameraPositionOverride.Exists() && casualGameTable.virtualCam.OrNull() is { } view)
            view.Transform.Pose = cameraPositionOverride.Pose;
        base.MStart();
        ShowInstructions(false);
    }

    /// <summary>Shows the instructions behind the words of the open dialogue window, or hides them.</summary>
    public void ShowInstructions(bool inShow)
    {
        if (!hUDInstructions.Exists())
            return;
        if (inShow && CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { } window)
        {
            hUDInstructions.SetParent(window.SceneObject, keepWorld: false);
            hUDInstructions.MoveFirst();
        }
        hUDInstructions.SetActive(inShow);
    }

    /// <summary>The player has seen the results.</summary>
    public virtual void ResultsDone() { }

    /// <summary>Starts the play.</summary>
    public virtual void Intro() { }

    /// <summary>Ends the play. Set <see cref="gamesResults"/> before. Further calls do nothing.</summary>
    public void GameResults()
    {
        if (gamesState == EGamesState.RESULTS)
            return;
        gamesState = EGamesState.RESULTS;
        StartRoutine(ShowResults());
    }

    protected virtual IEnumerator ShowResults()
    {
        yield return Wait.Seconds(timeForResults);
        CasualGameOver();
    }

    protected void CasualGameOver()
    {
        casualGameTable.TakeResult(gamesResults, PrizeTier);
        if (!casualGameTable.replayable)
            SceneObject.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The panel may have moved into the dialogue window, so it doesn't end with the game.
        hUDInstructions.OrNull()?.Destroy();
    }
}
