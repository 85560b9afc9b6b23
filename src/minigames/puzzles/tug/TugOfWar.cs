namespace World_Challenge.Cinder_Encounter.Tug_Of_War;

/// <summary>
/// The player and a character pull at a rope. The progress is 1 when the player has won, and 0 when the character has. Derived classes say how
/// the player pulls.
/// </summary>
public class TugOfWar : WorldChallenge
{
    private const string MouthName = "Head";

    public LineVisual theRope;

    /// <summary>Where the ends of the rope lie while nobody pulls.</summary>
    public Transform playerRopeEnd, cinderRopeEnd;

    /// <summary>Always in the middle of the rope.</summary>
    public Transform? knot;

    /// <summary>The bar that shows the progress.</summary>
    public Rect hUDProgress;

    /// <summary>The height of the bar at a progress of 1.</summary>
    public float progressFullSize = 300;

    /// <summary>How much the progress changes in a second.</summary>
    public float progressTimeScaler = 0.1f;

    /// <summary>How far both move from their places until the end, in metres.</summary>
    public float worldMoveRange = 5;

    /// <summary>Where the creature holds the rope, seen from the top of its head.</summary>
    public Vector3 playerMouthOffset;

    [Runtime] public float progressScaler;

    private Transform? _cinderMouth, _playerMouth;
    private Vector3 _cinderWinPos, _cinderLosePos, _playerWinPos, _playerLosePos;
    private bool _isSetUp;

    /// <summary>A press of the button, or of the key for it.</summary>
    protected static bool WasPressed => GameKeys.WasMousePressed || GameKeys.Act.WasPressed;

    protected override void MStart()
    {
        base.MStart();
        RestRope();
    }

    private void RestRope()
    {
        theRope.SetPoint(0, cinderRopeEnd.Position);
        theRope.SetPoint(1, playerRopeEnd.Position);
        PlaceKnot();
    }

    private void PlaceKnot() => knot.OrNull()?.Position = (theRope.Points[0] + theRope.Points[1]) / 2;

    /// <summary>The last object with this name among the parent and everything active below it.</summary>
    public static Transform? FindName(Transform inParent, string inName) =>
        inParent.GetAllInChildren<Transform>().FindLast(one => one.Name == inName);

    public override void OptionSelected(int inIdx)
    {
        if (inIdx != 0)
            return;
        base.OptionSelected(0);
        progressScaler = 0.5f;
        InitializeGame();
    }

    public override void StartGame()
    {
        progressScaler = 0.5f;
        StartChallenge();
    }

    public override void InitializeGame()
    {
        _isSetUp = false;
        base.InitializeGame();
    }

    protected override IEnumerator AtStartPoint()
    {
        if (Avatar_Local.instance.OrNull() is not { } player)
            yield break;
        _cinderMouth = FindName(nPCLocator, MouthName);
        _playerMouth = FindName(player.Transform, MouthName);
        var (cinder, me) = (nPCLocator.Position, player.Transform.Position);
        var (ahead, back) = (nPCLocator.Forward * worldMoveRange, -player.Transform.Forward * worldMoveRange);
        (_cinderWinPos, _cinderLosePos) = (cinder + ahead, cinder - ahead);
        (_playerWinPos, _playerLosePos) = (me + back, me - back);
        _isSetUp = true;
        while (challengeState == EChallengeState.MOVE2START)
        {
            HoldRope();
            yield return null;
        }
        yield return StartRoutine(base.AtStartPoint());
    }

    /// <summary>Somebody without a mouth doesn't hold the rope. Then this end stays where it is.</summary>
    private void HoldRope()
    {
        if (_cinderMouth.Exists())
            theRope.SetPoint(0, _cinderMouth.Position);
        if (_playerMouth.Exists() && Avatar_Local.instance.OrNull() is { } player)
            theRope.SetPoint(1, _playerMouth.Position + Vector3.Transform(playerMouthOffset, player.Transform.Rotation));
        PlaceKnot();
    }

    protected override void ChallengeUpdate()
    {
        if (Avatar_Local.instance.OrNull() is not { } player || !_isSetUp)
            return;
        float share = Maths.Clamp01(progressScaler);
        HoldRope();
        player.Transform.Position = Maths.Lerp(_playerLosePos, _playerWinPos, share);
        nPCLocator.Position = Maths.Lerp(_cinderLosePos, _cinderWinPos, share);
        cameraTargetPoint.OrNull()?.Position =
            Maths.Lerp(player.Transform.Position, nPCLocator.Position, Maths.Clamp01(cameraTargetPointScaler));
        ProgressUpdate();
        hUDProgress.SizeOffset = hUDProgress.SizeOffset with { Y = progressFullSize * Maths.Clamp01(progressScaler) };
        if (progressScaler >= 1)
            challengeState = EChallengeState.WIN;
        else if (progressScaler <= 0)
            challengeState = EChallengeState.LOSE;
    }

    protected virtual void ProgressUpdate() => progressScaler = Maths.Clamp01(progressScaler);

    /// <summary>The player lets go of the rope.</summary>
    [Callable]
    public void GiveUp()
    {
        if (challengeState != EChallengeState.DO_UPDATE)
            return;
        challengeState = EChallengeState.LOSE;
        ChallengeOver();
    }

    public override void ChallengeOver()
    {
        base.ChallengeOver();
        RestRope();
    }

    public override void CloseChallenge()
    {
        base.CloseChallenge();
        if (_isSetUp)
            nPCLocator.Position = (_cinderWinPos + _cinderLosePos) / 2;
    }
}
