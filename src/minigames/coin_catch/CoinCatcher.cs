/// <summary>The umbrella of <see cref="CoinCatch"/>. The player drags it by any place of the board.</summary>
[Requires(typeof(DraggedBody))]
public class CoinCatcher : BehaviourBase
{
    /// <summary>The back of the umbrella. It is drawn behind the coins.</summary>
    [Authored] private Transform _inside;

    /// <summary>The corners of the shell, from one end of the rim to the other.</summary>
    public List<Vector2> shell = [];

    /// <summary>How far the umbrella goes, seen from the middle of the board.</summary>
    public float maxX = 480, minY = -280, maxY = 60;

    private DraggedBody _body = null!;

    /// <summary>In degrees.</summary>
    private float _angle;

    /// <summary>Where the shell is on the board. In a long frame, it follows the umbrella in several steps.</summary>
    public Vector2 Place { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        _body = Get<DraggedBody>()!;
        Follow(1);
    }

    /// <param name="pointer">The pointer on the board.</param>
    internal void CatcherUpdate(Vector2 pointer) => _body.Drag(pointer, isOnGrip: true, new Vector2(-maxX, minY), new Vector2(maxX, maxY));

    protected override void OnLateUpdate() =>
        (_inside.LocalPosition, _inside.LocalAngles) = (Transform.LocalPosition, Transform.LocalAngles);

    /// <summary>Moves the shell towards the umbrella.</summary>
    /// <param name="share">The share of the way.</param>
    internal void Follow(float share)
    {
        Place = Vector2.Lerp(Place, new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y), share);
        _angle += Maths.DeltaAngle(_angle, Transform.LocalAngles.Z) * share;
    }

    /// <summary>How far a point of the umbrella moves in a second.</summary>
    internal Vector2 SpeedAt(Vector2 place) => _body.Speed + new Vector2(Place.Y - place.Y, place.X - Place.X) * _body.Spin;

    /// <summary>Where a corner of the shell is on the board.</summary>
    internal Vector2 Corner(int index) => Place + Turn(shell[index], _angle);

    /// <summary>Whether a place on the board is inside the shell.</summary>
    public bool Holds(Vector2 place)
    {
        var local = Turn(place - Place, -_angle);
        int next = shell.FindIndex(corner => corner.X > local.X);
        if (next <= 0 || local.Y > MathF.Max(shell[0].Y, shell[^1].Y))
            return false;
        var (from, to) = (shell[next - 1], shell[next]);
        return local.Y > float.Lerp(from.Y, to.Y, (local.X - from.X) / (to.X - from.X));
    }

    private static Vector2 Turn(Vector2 way, float angle)
    {
        var (sine, cosine) = MathF.SinCos(angle * Maths.ToRadians);
        return new Vector2(way.X * cosine - way.Y * sine, way.X * sine + way.Y * cosine);
    }
}
