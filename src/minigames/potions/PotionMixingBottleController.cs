/// <summary>A bottle that pours in <see cref="PotionMixingController"/>, or a bowl below.</summary>
public class PotionMixingBottleController : BehaviourBase
{
    public bool isTop;

    /// <summary>The pause between two balls, in seconds.</summary>
    public float waitTime = 0.25f;

    /// <summary>The number of balls that fill a bowl.</summary>
    public int ballsToFill = 20;

    /// <summary>Filled pictures rise as the bowl fills. The others only take the colour.</summary>
    [Authored] private Picture _content;
    [Authored] private Picture _sign;

    /// <summary>The guest who waits for the bowl.</summary>
    [Authored] private Picture? _guest;
    [Authored] private Sprite? _happyGuest;

    private PotionMixingController _parentController = null!;
    private float _elapsedTime;
    private int _balls;

    /// <summary>Where the bottle stands, from left to right. It may still be on its way.</summary>
    public float Column { get; internal set; }
    public Vector2 Place => new(Column, Transform.LocalPosition.Y);
    public int ColorIndex { get; private set; }
    public Color Color { get; private set; }
    public bool IsFull => _balls >= ballsToFill;

    protected override void OnCreate() => Column = Transform.LocalPosition.X;

    public void SetUp(PotionMixingController game, int colorIndex, Color color, Sprite sign)
    {
        (_parentController, ColorIndex, Color) = (game, colorIndex, color);
        (_content.Color, _sign.Sprite) = (color, sign);
        if (_guest.Exists())
            _guest.Color = color;
        ShowBalls();
    }

    private void ShowBalls()
    {
        if (!isTop)
            _content.FillAmount = (float)_balls / ballsToFill;
    }

    /// <summary>Lets balls fall out of the bottle. Called 60 times a second.</summary>
    internal void Pour()
    {
        _elapsedTime += GameSteps.Seconds;
        if (_elapsedTime < waitTime)
            return;
        _elapsedTime = 0;
        _parentController.MakeBall(this);
    }

    /// <summary>Takes a ball. One of a wrong colour spoils another.</summary>
    /// <returns>True if it was the right colour.</returns>
    internal bool Receive(int colorIndex)
    {
        bool isRight = colorIndex == ColorIndex;
        _balls = Math.Max(_balls + (isRight ? 1 : -1), 0);
        ShowBalls();
        if (!IsFull || !_guest.Exists())
            return isRight;
        _guest.Sprite = _happyGuest;
        _guest.Transform.PunchScale(new Vector3(0.2f), 0.4f);
        return isRight;
    }
}
