/// <summary>Moves one racer forward, by the player's keys or on its own.</summary>
public class RacerController : BehaviourBase
{
    private const float StepLength = 10;

    [Runtime] public List<Sprite> sprites = [];

    /// <summary>True if the player moves this racer by pressing two keys in turn.</summary>
    public bool manualControl = true;

    /// <summary>Other racers take a step after this many sixtieths of a second.</summary>
    public int updateCount = 15;

    private Picture _image = null!;
    private GameSteps _steps;
    private int _spriteIndex, _count;
    private bool _leftPressed, _rightPressed;

    protected override void OnStart() => (_image = Get<Picture>()!).Sprite = sprites[0];

    protected override void OnUpdate()
    {
        if (manualControl)
        {
            Listen(left: GameKeys.Lane(0).WasPressed || GameKeys.WasSideTapped(isRight: false),
                right: GameKeys.Lane(2).WasPressed || GameKeys.WasSideTapped(isRight: true));
            return;
        }
        _steps.AddFrame();
        while (_steps.Next())
        {
            if (++_count < updateCount)
                continue;
            _count = 0;
            Step();
        }
    }

    private void Listen(bool left, bool right)
    {
        if (!left && !right)
            return;
        if (right ? _leftPressed : _rightPressed)
            Step();
        (_leftPressed, _rightPressed) = (!right, right);
    }

    private void Step()
    {
        _spriteIndex = (_spriteIndex + 1) % sprites.Count;
        _image.Sprite = sprites[_spriteIndex];
        Transform.LocalPosition += new Vector3(StepLength, 0, 0);
    }
}
