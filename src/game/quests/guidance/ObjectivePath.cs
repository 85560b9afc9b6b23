/// <summary>Draws a ribbon on the ground that leads the player's creature to a goal.</summary>
public class ObjectivePath : ManagedBehaviour
{
    /// <summary>
    /// The ribbon floats a little above the ground. That is searched close to the way first, so that the ribbon doesn't climb over roofs. If there
    /// is none, the way leads through a hill, and the search begins higher up.
    /// </summary>
    private const float Lift = 0.07f, Near = 1, GroundAbove = 3, GroundBelow = 12;

    /// <summary>After this many metres, the way is searched again. It ends before the creature and the goal.</summary>
    private const float NewWay = 0.8f, Gap = 1.2f;

    [Authored] private Transform _objectiveTarget;
    [Authored] private Material _material;
    [Authored] private float _pathWidth = 1;

    /// <summary>Each straight part of the way consists of at least this many pieces, which follow the ground.</summary>
    [Authored] private int _minPoints = 3;

    private readonly List<Vector3> _corners = [], linePoints = [];
    private Mesh? _piece;
    private Vector3 _from, _to;

    /// <summary>The points of the ribbon, from the player's creature to the goal.</summary>
    public IReadOnlyList<Vector3> LinePoints => linePoints;

    protected override void MStart()
    {
        base.MStart();
        _piece = MakePiece();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (Avatar_Local.instance.OrNull() is not { } player || !_piece.Exists())
            return;
        var (from, to) = (player.Transform.Position, _objectiveTarget.Position);
        if (linePoints.Count == 0 || Vector3.Distance(from, _from) > NewWay || Vector3.Distance(to, _to) > NewWay)
            FindWay(from, to);
        for (int i = 0; i + 1 < linePoints.Count; i++)
        {
            if (Vector3.Distance(linePoints[i], from) > Gap && Vector3.Distance(linePoints[i + 1], to) > Gap)
                DrawPiece(linePoints[i], linePoints[i + 1]);
        }
    }

    private void FindWay(Vector3 from, Vector3 to)
    {
        (_from, _to) = (from, to);
        linePoints.Clear();
        if (Walkways.Find(from, to, _corners) == PathStatus.None)
            return;
        int pieces = Math.Max(_corners.Count + 1, _minPoints);
        var last = from;
        foreach (var corner in _corners)
        {
            for (int i = 0; i < pieces; i++)
                linePoints.Add(OnGround(Vector3.Lerp(last, corner, (float)i / pieces)));
            last = corner;
        }
        linePoints.Add(OnGround(last));
    }

    private static Vector3 OnGround(Vector3 point) =>
        FindGround(point, Near, 2 * Near, out var ground) || FindGround(point, GroundAbove, GroundBelow, out ground)
            ? ground + Lift * Vector3.UnitY : point;

    private static bool FindGround(Vector3 point, float above, float distance, out Vector3 ground)
    {
        bool found = Physics.Cast(new Ray(point + above * Vector3.UnitY, -Vector3.UnitY), out var hit, distance, Walkways.Ground, TriggerRule.Ignore);
        ground = hit.Point;
        return found;
    }

    private void DrawPiece(Vector3 from, Vector3 to)
    {
        var way = to - from;
        var side = Vector3.Cross(Vector3.UnitY, way).Normalized() * _pathWidth;
        var up = Vector3.Cross(way, side).Normalized();
        Draw.Mesh(_piece!, new Matrix4x4(
            way.X, way.Y, way.Z, 0,
            up.X, up.Y, up.Z, 0,
            side.X, side.Y, side.Z, 0,
            from.X, from.Y, from.Z, 1), _material);
    }

    /// <summary>A square of length and width 1, visible from both sides. It begins at 0.</summary>
    private static Mesh MakePiece()
    {
        var ribbon = new MeshData
        {
            Positions = [new(0, 0, -0.5f), new(0, 0, 0.5f), new(1, 0, 0.5f), new(1, 0, -0.5f)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Uv = [new(0, 1), new(0, 0), new(1, 0), new(1, 1)],
            Colors = [Gold, Gold, Gold, Gold],
            Indices = [0, 1, 2, 0, 2, 3, 0, 2, 1, 0, 3, 2],
        };
        return new Mesh(ribbon) { Name = "Ribbon" };
    }

    private static uint Gold => new Color(1, 0.82f, 0.4f).Packed;
}
