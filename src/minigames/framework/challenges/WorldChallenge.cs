namespace World_Challenge;

/// <summary>
/// A place in a level where somebody offers a short game, which is played on the spot. The graph of the place leads through it with the
/// steps of <see cref="ChallengeTask"/>. A challenge pays nothing itself.
/// </summary>
public class WorldChallenge : ManagedBehaviour
{
    public enum EChallengeState
    {
        WAITING = 0,

        /// <summary>The creature walks to its place, and stays there until the game starts.</summary>
        MOVE2START = 1,

        /// <summary>The game runs in <see cref="ChallengeUpdate"/>.</summary>
        DO_UPDATE = 2,

        /// <summary>The game runs by itself, and calls <see cref="ChallengeOver"/> when it is decided.</summary>
        NO_UPDATE = 3,
        WIN = 4,
        LOSE = 5,
    }

    /// <summary>What the player sees on the screen during the challenge.</summary>
    public SceneObject? encounterHUD;

    /// <summary>The offer to talk. It is hidden during the challenge.</summary>
    public NPCInteract nPCInteract;

    /// <summary>Where the character stands.</summary>
    public Transform nPCLocator;

    /// <summary>Where the player's creature stands during the challenge. Without it, the creature stays where it is.</summary>
    public Transform? playerStartPoint;

    /// <summary>The seconds that the creature needs to get there.</summary>
    public float toPlayerStartTime = 1;

    /// <summary>If true, the view stays at the challenge after a game, because the player may play again.</summary>
    public bool replayable;
    public VirtualCamera? virtualCam;

    /// <summary>Moved between the creature and the character. The camera can follow it or look at it.</summary>
    public Transform? cameraTargetPoint;

    /// <summary>0 puts that point on the creature, 1 on the character.</summary>
    public float cameraTargetPointScaler = 0.5f;

    [Runtime] public EChallengeState challengeState;

    /// <summary>The step of the graph that waits for the end of the game.</summary>
    [Runtime] public StartGame? actionTask_inGame;

    /// <summary>Leads through the challenge.</summary>
    internal GraphOwner? Talk { get; set; }

    private GameplayInputHold _controls;
    private HideHudHold _hud;
    private BusyHold _busy;
    private TimeHold _time;
    private bool _hasView;

    protected override void MStart()
    {
        virtualCam.OrNull()?.SceneObject.SetActive(false);
        encounterHUD.OrNull()?.SetActive(false);
        base.MStart();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _time.Set(CoreWindowManager.IsPopupInFront && challengeState is EChallengeState.DO_UPDATE or EChallengeState.NO_UPDATE);
        // Without the talk, nobody would let the player go.
        if (_controls.IsTaken && Talk.OrNull() is { IsRunning: false })
            EndGame();
        if (challengeState != EChallengeState.DO_UPDATE)
            return;
        ChallengeUpdate();
        if (challengeState is EChallengeState.WIN or EChallengeState.LOSE)
            ChallengeOver();
    }

    /// <summary>Called with an answer of the player. Places whose graph handles the answers don't need it.</summary>
    /// <param name="inIdx">The number of the answer, beginning at 0.</param>
    public virtual void OptionSelected(int inIdx) =>
        Dbg.LogError("WorldChallenge - OptionSelected: NOT SUPPORTED IN NODE BASED DIALOG TREES", this);

    /// <summary>Brings the creature to its place, and the view to the challenge.</summary>
    protected virtual IEnumerator MovePlayerToStart()
    {
        nPCInteract.SceneObject.SetActive(false);
        TakeView();
        challengeState = EChallengeState.MOVE2START;
        if (playerStartPoint.Exists() && Avatar_Local.instance.OrNull() is { } player)
        {
            var (from, turned) = (player.Transform.Position, player.Transform.Rotation);
            var to = playerStartPoint.Position;
            // Creatures stay upright, also if the character stands a little higher.
            var end = Rotations.Look((nPCLocator.Position - to) with { Y = 0 });
            for (float left = toPlayerStartTime; left >= 0 && player.Exists(); left -= Clock.DeltaTime)
            {
                float share = left / toPlayerStartTime;
                player.Transform.Position = Maths.Lerp(to, from, share);
                player.Transform.Rotation = Rotations.Lerp(end, turned, share);
                cameraTargetPoint.OrNull()?.Position = Maths.Lerp(player.Transform.Position, nPCLocator.Position, cameraTargetPointScaler);
                yield return null;
            }
        }
        yield return StartRoutine(AtStartPoint());
    }

    /// <summary>Waits at the place of the creature until the game starts.</summary>
    protected virtual IEnumerator AtStartPoint()
    {
        while (challengeState == EChallengeState.MOVE2START)
            yield return null;
    }

    public virtual void StartChallenge()
    {
        challengeState = EChallengeState.DO_UPDATE;
        encounterHUD.OrNull()?.SetActive(true);
    }

    /// <summary>One frame of the game. It sets <see cref="challengeState"/> when the game is decided.</summary>
    protected virtual void ChallengeUpdate() { }

    /// <summary>
    /// Tells the graph that the game has ended. The result is in <see cref="challengeState"/>. The player gets keys and HUD back in
    /// <see cref="CloseChallenge"/>, usually after somebody has begun to talk about the result.
    /// </summary>
    public virtual void ChallengeOver()
    {
        if (!replayable)
            GiveViewBack();
        encounterHUD.OrNull()?.SetActive(false);
        actionTask_inGame?.GameOver();
    }

    /// <summary>Called when the player wants the next line. Places whose graph handles the talk don't need it.</summary>
    public virtual void DialogNext() => Dbg.LogError("WorldChallenge - DialogNext: NOT SUPPORTED WITH NODE BASED DIALOG", this);

    /// <summary>Called when the talk has ended. Places whose graph handles the talk don't need it.</summary>
    [NotYetUsed("Graphs handle the talks.")]
    public virtual void DialogClose()
    {
        Dbg.LogError("WorldChallenge - DialogClose: NOT SUPPORTED WITH NODE BASED DIALOG", this);
        if (challengeState == EChallengeState.MOVE2START)
            StartChallenge();
        else
            CloseChallenge();
    }

    public virtual void CloseChallenge()
    {
        GiveViewBack();
        HoldPlayer(false);
        // Several players can play here at the same time, each their own game. All of them were brought to the same place.
        Avatar_Local.instance.OrNull()?.StepAside();
        challengeState = EChallengeState.WAITING;
        nPCInteract.SceneObject.SetActive(true);
        encounterHUD.OrNull()?.SetActive(false);
    }

    public virtual void InitializeGame() => StartRoutine(MovePlayerToStart());

    public virtual void StartGame() { }

    /// <summary>Prepares another game.</summary>
    public virtual void ResetGame() { }

    public virtual void EndGame() => CloseChallenge();

    /// <summary>As long as the view is at the challenge, the player's creature stays where it is.</summary>
    private void TakeView()
    {
        HoldPlayer(true);
        if (_hasView || !virtualCam.Exists())
            return;
        _hasView = true;
        BorrowedView.Take(virtualCam);
    }

    private void GiveViewBack()
    {
        if (!_hasView)
            return;
        _hasView = false;
        BorrowedView.GiveBack(virtualCam!);
    }

    /// <summary>Takes the player's keys, and hides the HUD and the names above creatures.</summary>
    private void HoldPlayer(bool isHeld)
    {
        if (_controls.IsTaken == isHeld)
            return;
        if (isHeld)
        {
            _controls.Take();
            _hud.Take();
            _busy.Take();
        }
        else
        {
            _controls.Release();
            _hud.Release();
            _busy.Release();
        }
        CoreMessageManager.SendMessage(new HideNamebarsCommand(isHeld));
    }

    /// <summary>The player may leave the level in the middle of a game.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        _time.Set(false);
        HoldPlayer(false);
        if (_hasView)
            BorrowedView.GiveBackAtOnce(virtualCam);
        _hasView = false;
    }
}
