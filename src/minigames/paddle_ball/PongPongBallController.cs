/// <summary>The ball of a <see cref="PongPongController"/>.</summary>
public class PongPongBallController : BehaviourBase
{
    /// <summary>Each hit makes the ball a little faster, so that no rally lasts for ever.</summary>
    private const float FasterPerHit = 1.05f;
    private const float MostSpeed = 1100;

    /// <summary>The speed of a serve, in units per second.</summary>
    public float speed = 560;

    private PongPongController _game = null!;
    private Vector2 _half;
    private float _delay;

    public Rect Place => (Rect)Transform;
    public Vector2 Velocity { get; private set; }
    private float Radius => Place.Width / 2;

    public void SetUp(PongPongController game, Vector2 board) => (_game, _half) = (game, board / 2);

    /// <summary>Puts the ball into the middle. After a moment it flies to the opponent.</summary>
    public void Serve(float delay)
    {
        (Place.AnchoredPosition, Velocity, _delay) = (Vector2.Zero, Vector2.Zero, delay);
        Transform.PunchScale(new Vector3(0.3f), 0.4f);
    }

    /// <summary>Moves the ball. Called 60 times a second while the game is played.</summary>
    public void QuickGameUpdate()
    {
        if (_delay > 0)
        {
            _delay -= GameSteps.Seconds;
            if (_delay <= 0)
                Velocity = new Vector2(speed, Rng.Range(-0.3f, 0.3f) * speed);
            return;
        }
        Place.AnchoredPosition += Velocity * GameSteps.Seconds;
        Transform.LocalAngles += new Vector3(0, 0, -Velocity.X * GameSteps.Seconds);
        float y = Place.AnchoredPosition.Y;
        if (MathF.Abs(y) > _half.Y - Radius && y * Velocity.Y > 0)
        {
            Velocity = Velocity with { Y = -Velocity.Y };
            _game.HitWall();
        }
        _game.CheckForPaddles();
        if (MathF.Abs(Place.AnchoredPosition.X) > _half.X + Radius)
            _game.BallEnteredGoal(isPlayerGoal: Place.AnchoredPosition.X < 0);
    }

    /// <returns>Whether the ball has touched the paddle.</returns>
    public bool BounceOff(Rect paddle, float strike)
    {
        var way = Place.AnchoredPosition - paddle.AnchoredPosition;
        bool isComing = Velocity.X * paddle.AnchoredPosition.X > 0;
        if (!isComing || MathF.Abs(way.X) > paddle.Width / 2 + Radius || MathF.Abs(way.Y) > paddle.Height / 2 + Radius * 0.7f)
            return false;
        float x = Math.Clamp(-Velocity.X * FasterPerHit, -MostSpeed, MostSpeed);
        Velocity = new Vector2(x, Math.Clamp(Velocity.Y + strike, -MostSpeed, MostSpeed));
        return true;
    }
}
