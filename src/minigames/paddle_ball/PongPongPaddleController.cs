/// <summary>One of the two paddles of a <see cref="PongPongController"/>.</summary>
public class PongPongPaddleController : BehaviourBase
{
    /// <summary>The number of steps after which the opponent looks at the ball again.</summary>
    private const int StepsPerDecision = 21;

    /// <summary>The opponent is content if the ball is as near as this.</summary>
    private const float NearEnough = 10;

    private PongPongBallController _ball = null!;
    private Vector2 _startPos;
    private float _speed, _velocity, _lastWay;
    private bool _isEnemy;
    private int _step;

    public Rect Place => (Rect)Transform;

    public void SetUp(Vector2 startPos, float speed, bool isEnemy, PongPongBallController ball)
    {
        (_startPos, _speed, _isEnemy, _ball) = (startPos, speed, isEnemy, ball);
        Reset();
    }

    public void Reset() => (Place.AnchoredPosition, _velocity, _lastWay) = (_startPos, 0, 0);

    /// <summary>Moves the paddle. Called 60 times a second while the game is played.</summary>
    /// <param name="pointer">The height to which the player wants the paddle. Null if the mouse isn't held.</param>
    public void HandleMovement(float? pointer)
    {
        float y = Place.AnchoredPosition.Y;
        if (_isEnemy && ++_step >= StepsPerDecision)
            Decide();
        else if (!_isEnemy)
            _velocity = GameKeys.Upwards * _speed;
        float reach = (Place.ParentRect!.Height - Place.Height) / 2;
        float next = Math.Clamp(pointer ?? y + _velocity * GameSteps.Seconds, -reach, reach);
        _lastWay = next - y;
        Place.AnchoredPosition = Place.AnchoredPosition with { Y = next };
    }

    /// <summary>The opponent goes towards the ball, and more slowly while the ball flies away.</summary>
    private void Decide()
    {
        _step = 0;
        float way = _ball.Place.AnchoredPosition.Y - Place.AnchoredPosition.Y;
        _velocity = MathF.Abs(way) <= NearEnough ? 0 : MathF.Sign(way) * _speed * (_ball.Velocity.X < 0 ? 0.5f : 1);
    }

    /// <summary>How much the paddle's own movement changes the ball's speed, upwards or downwards.</summary>
    public float GetStrikeForce() => MathF.Abs(_lastWay) < 0.1f ? 0 : MathF.Sign(_lastWay) * MathF.Min(MathF.Abs(_lastWay), 2) * 150;
}
