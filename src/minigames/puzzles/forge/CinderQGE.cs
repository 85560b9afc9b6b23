namespace World_Challenge.Cinder_Encounter;

/// <summary>Somebody in the world who offers a quick game. Its result is that of the challenge.</summary>
public class CinderQGE : WorldChallenge, IQuickGameHost
{
    public enum EState { WAITING = 0, PLAYING = 1, RESULTS = 2 }

    /// <summary>The template of the game.</summary>
    public SceneObject? quickGame;

    private QuickGamesBase? _quickGame;
    private EState _state;

    /// <summary>Without a game, the challenge is lost at once, because its graph waits for an end.</summary>
    public override void StartChallenge()
    {
        if (!quickGame.Exists())
        {
            Dbg.LogError("CE_QuickGames: missing Quick Game prefab", this);
            challengeState = EChallengeState.LOSE;
            ChallengeOver();
            return;
        }
        challengeState = EChallengeState.NO_UPDATE;
        _quickGame = quickGame.Copy(active: true).Get<QuickGamesBase>()!;
        _quickGame.WorldChallenge = this;
    }

    public override void StartGame() => StartChallenge();

    public void QuickGameReturn()
    {
        virtualCam.OrNull()?.SceneObject.SetActive(false);
        challengeState = _quickGame.OrNull()?.QuickGamesResults == QuickGamesBase.EQuickGamesResults.WIN
            ? EChallengeState.WIN : EChallengeState.LOSE;
        ChallengeOver();
        _state = EState.RESULTS;
    }

    public override void DialogClose()
    {
        Dbg.LogError("CinderQGE - DialogClose: NOT SUPPORTED WITH NODE BASED DIALOG", this);
        if (_state != EState.WAITING)
        {
            CloseChallenge();
            _state = EState.WAITING;
            return;
        }
        _state = EState.PLAYING;
        StartChallenge();
    }

    /// <summary>The game lies outside of this object, so it must be taken away if the player leaves.</summary>
    protected override void OnDestroy()
    {
        base.OnDestroy();
        _quickGame.OrNull()?.SceneObject.Destroy();
    }
}
