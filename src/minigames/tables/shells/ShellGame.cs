namespace World_Challenge.Parlor_Game.Shell_Game;

/// <summary>
/// A ball lies under one of five shells. The shells change places, and the player has to say where the ball is. The wager is the number of
/// shuffles.
/// </summary>
public partial class ShellGame : ParlorGame
{
    public enum EShuffleType
    {
        /// <summary>Each shell moves to another place.</summary>
        STANDARD = 0,

        /// <summary>Some shells sink into the table or rise from it.</summary>
        PORTAL = 1,
    }

    private const int Shells = 5;

    /// <summary>The deck: shells come from here and go back.</summary>
    public Transform shellStart;

    /// <summary>Where the ball lies between the games.</summary>
    public Transform ballStart;

    /// <summary>The shell on the deck. All others are copies of it.</summary>
    public ShellGameShell shell;
    public Transform ball;
    public float dealDelay = 0.1f;
    public float dealSpeed = 0.25f;
    public float xShellSpacing = 50;

    /// <summary>How far a shell swings to the side in a shuffle, for each place that it crosses.</summary>
    public float zShuffleOffset = 10;
    public float standardShuffleSpeed = 1;
    public float pauseBetweenShuffles = 0.5f;

    /// <summary>Whether shells rise from the table at the start, instead of flying from the deck.</summary>
    public bool usePortalsForDealing = true;
    public float portalShuffleSpeed = 1;
    public float portalSpinSpeed = 5;
    public float portalDepth = 0.5f;
    public Color[] portalColors = [];
    public float shellShowTime = 3;
    public float shellShowHeight = 0.5f;

    /// <summary>How far a lifted shell is tilted, in degrees.</summary>
    public float shellShowRotate = 45;

    /// <summary>What the player reads during the shuffles and after them.</summary>
    [Authored, ChartDef("Localization")] private string _watchText = "", _chooseText = "";
    [Authored] private TamselAudioInfo _deal = new();
    [Authored] private TamselAudioInfo _slide = new();
    [Authored] private TamselAudioInfo _portal = new();
    [Authored] private TamselAudioInfo _lift = new();

    private readonly List<ShellGameShell> _shells = [];
    private readonly List<Vector3> _shellLocations = [];
    private EShuffleType _shuffleType;
    private bool _standardShuffleNext, _canChoose;
    private int _numShellsInPortal, _shellWithBallIndex, _clickedShellIndex;
    private Vector3 _shellShowRotate, _shellHideRotate;

    /// <summary>The shells, from number 0 on. Their places change.</summary>
    public IReadOnlyList<ShellGameShell> AllShells => _shells;

    /// <summary>True while the player may point at a shell.</summary>
    public bool CanChoose => _canChoose;

    protected override void MStart()
    {
        base.MStart();
        _shellHideRotate = shell.Transform.LocalAngles;
        _shellShowRotate = _shellHideRotate + new Vector3(shellShowRotate, 0, 0);
        ball.SceneObject.SetParent(ballStart.SceneObject, keepWorld: false);
        ball.LocalPosition = Vector3.Zero;
        for (int i = 0; i < Shells; i++)
        {
            var made = shell.SceneObject.Copy(shellStart.SceneObject, active: false).Get<ShellGameShell>()!;
            made.game = this;
            made.SceneObject.Name = $"{i}";
            made.SceneObject.SetParent(SceneObject, keepWorld: true);
            made.shuffleIndex = i;
            made.Init();
            made.meshCollider.Enabled = false;
            _shellLocations.Add(new Vector3((i - 2) * xShellSpacing, shellStart.LocalPosition.Y, Transform.LocalPosition.Z));
            _shells.Add(made);
        }
        shell.meshCollider.Enabled = false;
        shell.portalPlane.SceneObject.SetActive(false);
        shell.SceneObject.SetActive(!usePortalsForDealing);
    }

    public override void Intro()
    {
        base.Intro();
        StartRoutine(Intro_DealAndShuffle());
    }

    private IEnumerator Intro_DealAndShuffle()
    {
        hud.OrNull()?.Say(_watchText);
        var colors = Enumerable.Range(0, Shells).ToList();
        for (int i = Shells - 1; i >= 0; i--)
        {
            _shells[i].shellPortalColorIndex = TakeAny(colors);
            _shells[i].SetColor();
            StartRoutine(usePortalsForDealing ? Intro_PortalDealShell(i) : Intro_StandardDealShell(i));
            yield return Wait.Seconds(dealDelay);
        }
        yield return Wait.Seconds(usePortalsForDealing ? MathF.Max(dealSpeed, portalShuffleSpeed) : dealSpeed);
        yield return HideBall();
        yield return Wait.Seconds(pauseBetweenShuffles);
        ball.SceneObject.SetParent(_shells[_shellWithBallIndex].SceneObject, keepWorld: false);
        ball.LocalPosition = Vector3.Zero;
        for (int left = Wager; left >= 1; left--)
        {
            yield return Shuffle(left);
            yield return Wait.Seconds(pauseBetweenShuffles);
        }
        gamesState = EGamesState.PLAYING;
        AllowChoice(true);
        hud.OrNull()?.Say(_chooseText);
    }

    private void AllowChoice(bool allow)
    {
        _canChoose = allow;
        foreach (var one in _shells)
            one.meshCollider.Enabled = allow;
    }

    /// <summary>Lifts a shell, puts the ball under it, and lets the shell down again.</summary>
    private IEnumerator HideBall()
    {
        _shellWithBallIndex = Rng.Range(0, Shells);
        var chosen = _shells[_shellWithBallIndex];
        float third = shellShowTime * 0.33f, sixth = third / 2;
        StartRoutine(ShowShell(_shellWithBallIndex, true, third, sixth));
        yield return Wait.Seconds(sixth);
        ball.SceneObject.SetParent(SceneObject, keepWorld: true);
        var (from, to) = (ball.LocalPosition, _shellLocations[chosen.shuffleIndex]);
        yield return CountDown(sixth, left => ball.LocalPosition = Maths.Slerp(to, from, left / sixth));
        ball.LocalPosition = to;
        chosen.hasBall = true;
        yield return Wait.Seconds(sixth);
        yield return ShowShell(_shellWithBallIndex, false, third, sixth);
    }

    /// <summary>Lifts a shell, or lets it down.</summary>
    private IEnumerator ShowShell(int inIndex, bool inShow, float inShowTime, float inHalfTime)
    {
        _lift.Play(SceneObject);
        var place = _shells[inIndex].Transform;
        var down = _shellLocations[_shells[inIndex].shuffleIndex];
        var up = down + new Vector3(0, shellShowHeight, 0);
        // Time passes twice as fast here. The shell rests until less than 1 is left of it.
        for (float left = inShowTime; left >= 0; left -= 2 * Clock.DeltaTime)
        {
            float tilt = inShow ? left / inHalfTime : (left - inHalfTime) / inHalfTime;
            place.LocalPosition = inShow ? Maths.Slerp(up, down, left) : Maths.Slerp(down, up, left);
            place.LocalAngles = inShow
                ? Maths.Slerp(_shellShowRotate, _shellHideRotate, tilt)
                : Maths.Slerp(_shellHideRotate, _shellShowRotate, tilt);
            yield return null;
        }
        (place.LocalPosition, place.LocalAngles) = inShow ? (up, _shellShowRotate) : (down, _shellHideRotate);
    }

    /// <summary>Called when the player points at a shell.</summary>
    public void ShellSelected(ShellGameShell inShellClicked)
    {
        if (!_canChoose)
            return;
        AllowChoice(false);
        _clickedShellIndex = _shells.IndexOf(inShellClicked);
        gamesResults = inShellClicked.hasBall ? EGamesResults.WIN : EGamesResults.LOSE;
        GameResults();
    }

    protected override IEnumerator ShowResults()
    {
        AllowChoice(false);
        ball.SceneObject.SetParent(SceneObject, keepWorld: true);
        float show = shellShowTime * 0.33f;
        if (gamesResults == EGamesResults.LOSE)
            StartRoutine(ShowShell(_clickedShellIndex, true, show, show));
        yield return ShowShell(_shellWithBallIndex, true, show, show);
        yield return base.ShowResults();
    }

    public override void ResultsDone()
    {
        base.ResultsDone();
        Clear(CleanupAndReset());
    }

    private IEnumerator CleanupAndReset()
    {
        float third = shellShowTime * 0.33f, sixth = third / 2;
        ball.SceneObject.SetParent(ballStart.SceneObject, keepWorld: true);
        var from = ball.LocalPosition;
        yield return CountDown(sixth, left => ball.LocalPosition = from * Maths.Clamp01(left / sixth));
        ball.LocalPosition = Vector3.Zero;
        if (gamesResults == EGamesResults.LOSE)
            StartRoutine(ShowShell(_clickedShellIndex, false, third, sixth));
        yield return ShowShell(_shellWithBallIndex, false, third, sixth);
        for (int i = Shells - 1; i >= 0; i--)
        {
            StartRoutine(usePortalsForDealing ? Results_PortalReturnShell(i) : Results_StandardReturnShell(i));
            yield return Wait.Seconds(dealDelay);
        }
        yield return Wait.Seconds(usePortalsForDealing ? portalShuffleSpeed + dealDelay : dealSpeed);
        for (int i = 0; i < Shells; i++)
            (_shells[i].shuffleIndex, _shells[i].hasBall) = (i, false);
    }
}
