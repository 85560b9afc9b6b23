namespace World_Challenge.Parlor_Game.Roulette;

/// <summary>A wheel with pockets of two colours, and a ball that ends in one of them. The wager is the colour.</summary>
public class RouletteController : ParlorGame
{
    /// <summary>What the wheel does.</summary>
    public enum Spin { None = 0, Up = 1, Free = 2, Down = 3 }

    /// <summary>The wheel is braked in steps of 1/60 second.</summary>
    private const float StepsPerSecond = 60;

    /// <summary>A ball that lies on a rim between two pockets gets a push after this many seconds.</summary>
    private const float Patience = 1.5f;

    public SceneObject wheelPrefab, ballPrefab;

    /// <summary>The wheel turns on this object.</summary>
    [Authored] private SceneObject _board;

    public float spinUpTime = 2.5f, spinUpForce = 30;
    public float spinFreeTime = 5;
    public float spinDownTime = 1.5f;

    /// <summary>The drag that the wheel gains in each step.</summary>
    public float spinDownForce = 0.1f;

    /// <summary>What the player reads, for each colour.</summary>
    [Authored, ChartDef("Localization")] private List<string> _colorTexts = [];
    [Authored] private TamselAudioInfo _drop = new();

    [Runtime] public Spin currentStep;

    /// <summary>The colour that the player has chosen, and that of the pocket into which the ball has fallen. 0 for none.</summary>
    [Runtime] public int targetColorId, enteredColorId;

    private RigidBody _wheelBody = null!, _ballBody = null!;
    private Vector3 _ballStartPos;

    protected override void MStart()
    {
        ResetGame(true);
        gamesState = EGamesState.INITIALIZED;
        base.MStart();
    }

    public void ResetGame(bool newGame)
    {
        if (newGame)
        {
            _wheelBody = wheelPrefab.Copy(_board, active: true).Get<RigidBody>()!;
            _ballBody = ballPrefab.Copy(_board, active: true).Get<RigidBody>()!;
            _ballStartPos = _ballBody.Transform.Position;
            _ballBody.Get<RouletteBallController>()!.ParentController = this;
        }
        else
            _ballBody.Transform.Position = _ballStartPos;
        _ballBody.UseGravity = false;
        _ballBody.Halt();
        currentStep = Spin.None;
        _wheelBody.SpinDrag = 0;
    }

    public override void Intro()
    {
        base.Intro();
        enteredColorId = 0;
        targetColorId = parlorTable.wagerIndex == 0 ? 1 : 2;
        hud.OrNull()?.Say(_colorTexts[targetColorId - 1]);
        gamesState = EGamesState.PLAYING;
        StartRoutine(Play());
    }

    private IEnumerator Play()
    {
        currentStep = Spin.Up;
        yield return Wait.Seconds(spinUpTime);
        DropBall();
        currentStep = Spin.Free;
        yield return Wait.Seconds(spinFreeTime);
        currentStep = Spin.Down;
        yield return Wait.Seconds(spinDownTime);
        currentStep = Spin.None;
        yield return Wait.Seconds(1);
        while (enteredColorId == 0)
        {
            _ballBody.Kick((_board.Transform.Position - _ballBody.Transform.Position) with { Y = 0.1f } * _ballBody.Mass);
            yield return Wait.Seconds(Patience);
        }
        // A ball can touch a second pocket and roll back into the first one. The pocket in which it lies counts.
        enteredColorId = _wheelBody.SceneObject.GetAllInChildren<RouletteTriggerController>()
            .MinBy(pocket => Vector3.Distance(pocket.Transform.Position, _ballBody.Transform.Position))!.colorId;
        gamesResults = targetColorId == enteredColorId ? EGamesResults.WIN : EGamesResults.LOSE;
        GameResults();
    }

    /// <summary>Turns and brakes the wheel. In physics steps, so that slow frames change nothing.</summary>
    protected override void OnFixedUpdate()
    {
        if (currentStep == Spin.Up)
            _wheelBody.Twist(new Vector3(0, spinUpForce, 0));
        else if (currentStep == Spin.Down)
            _wheelBody.SpinDrag += spinDownForce * Clock.FixedDeltaTime * StepsPerSecond;
    }

    /// <summary>Lets the ball fall onto the turning wheel.</summary>
    public void DropBall()
    {
        _drop.Play(SceneObject);
        PlainDie.Whirl(_ballBody, new Vector3(Rng.Value, Rng.Value, Rng.Value) * 3);
        _ballBody.UseGravity = true;
    }

    public void BallEnteredColor(int colorId) => enteredColorId = colorId;

    public override void ResultsDone()
    {
        base.ResultsDone();
        ResetGame(false);
    }
}
