using World_Challenge.Parlor_Table;

namespace World_Challenge.Parlor_Game;

/// <summary>
/// A game that is played at a <see cref="ParlorTable"/>. It begins in <see cref="Intro"/>, sets <see cref="gamesResults"/> and calls
/// <see cref="GameResults"/> when it is decided, and clears itself for the next one in <see cref="ResultsDone"/>.
/// </summary>
public class ParlorGame : ManagedBehaviour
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

    // What the player's three choices before the game stand for.
    public int wager1 = 1, wager2 = 3, wager3 = 5;

    /// <summary>What the player sees on the screen during the play.</summary>
    public TableHud? hud;

    /// <summary>The table that has made this game. Set before its first frame.</summary>
    [Runtime] public ParlorTable parlorTable = null!;
    [Runtime] public EGamesState gamesState;

    public EGamesResults gamesResults { get; set; }

    /// <summary>True while the pieces of the last game are put away. The next game waits for that.</summary>
    public bool IsClearing { get; private set; }

    protected int Wager => parlorTable.wagerIndex switch { 2 => wager3, 1 => wager2, _ => wager1 };

    protected override void MStart()
    {
        if (cameraPositionOverride.Exists())
            parlorTable.virtualCam.OrNull()?.Transform.Pose = cameraPositionOverride.Pose;
        base.MStart();
        // The player may have asked for the instructions before the game was ready.
        ShowInstructions(parlorTable._tableState == ParlorTable.ETableState.TUTORIAL_SHOW);
    }

    /// <summary>Clears the table for the next game.</summary>
    public virtual void ResultsDone() { }

    /// <summary>Puts the pieces of the last game away.</summary>
    protected void Clear(IEnumerator steps) => StartRoutine(ClearTable(steps));

    private IEnumerator ClearTable(IEnumerator steps)
    {
        IsClearing = true;
        yield return steps;
        IsClearing = false;
    }

    /// <summary>Calls a step in each frame, with the seconds that are left.</summary>
    protected internal static IEnumerator CountDown(float seconds, Action<float> step)
    {
        for (float left = seconds; left >= 0; left -= Clock.DeltaTime)
        {
            step(left);
            yield return null;
        }
    }

    /// <summary>Begins the play.</summary>
    public virtual void Intro() => (gamesState, gamesResults) = (EGamesState.NONE, EGamesResults.NONE);

    /// <summary>What the player sees between the end of the play and its result.</summary>
    protected virtual IEnumerator ShowResults()
    {
        yield return Wait.Seconds(timeForResults);
        ParlorGameOver();
    }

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

    public void ParlorGameOver()
    {
        parlorTable.GameReturn((int)gamesResults);
        if (!parlorTable.replayable)
            SceneObject.Destroy();
    }
}
