/// <summary>The umbrella of <see cref="CoinCatch"/>. The player drags it by any place of the board.</summary>
public class CoinCatcher : BehaviourBase
{
    /// <summary>How fast the umbrella goes, for each unit between it and the pointer.</summary>
    private const float Pull = 9;

    /// <summary>How much its speed can change in a step. With sudden jerks, coins would fly out.</summary>
    private const float MaxJerk = 110;

    /// <summary>The back of the umbrella. It is drawn behind the coins.</summary>
    [Authored] private Transform _inside;

    /// <summary>The corners of the shell, from one end of the rim to the other.</summary>
    public List<Vector2> shell = [];

    /// <summary>In units per second. If the umbrella were faster, coins could slip through it.</summary>
    public float maxSpeed = 1000;

    /// <summary>How far the umbrella goes, seen from the middle of the board.</summary>
    public float maxX = 480, minY = -280, maxY = 60;

    private Vector2 _grabPoint, _target;
    private bool _pointerDown;

    public Vector2 Place { get; private set; }

    /// <summary>How far the umbrella moves in a second.</summary>
    public Vector2 Speed { get; private set; }

    protected override void OnCreate()
    {
        Place = _target = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        Move(0);
    }

    /// <summary>Pulls the umbrella towards the pointer. Called 60 times a second while the game is played.</summary>
    /// <param name="pointer">The pointer on the board.</param>
    internal void CatcherUpdate(Vector2 pointer)
    {
        bool isHeld = Mouse.IsHeld(MouseButton.Left);
        if (isHeld && !_pointerDown)
            _grabPoint = pointer - Place;
        _pointerDown = isHeld;
        if (isHeld)
            _target = Vector2.Clamp(pointer - _grabPoint, new Vector2(-maxX, minY), new Vector2(maxX, maxY));
        Speed += Limit(Limit((_target - Place) * Pull, maxSpeed) - Speed, MaxJerk);
    }

    private static Vector2 Limit(Vector2 way, float length) => way.Length() > length ? Vector2.Normalize(way) * length : way;

    internal void Stop() => Speed = Vector2.Zero;

    internal void Move(float seconds)
    {
        Place += Speed * seconds;
        Transform.LocalPosition = _inside.LocalPosition = new Vector3(Place, 0);
    }

    /// <summary>Whether a place on the board is inside the shell.</summary>
    public bool Holds(Vector2 place)
    {
        var local = place - Place;
        int next = shell.FindIndex(corner => corner.X > local.X);
        if (next <= 0 || local.Y > MathF.Max(shell[0].Y, shell[^1].Y))
            return false;
        var (from, to) = (shell[next - 1], shell[next]);
        return local.Y > float.Lerp(from.Y, to.Y, (local.X - from.X) / (to.X - from.X));
    }
}
