/// <summary>
/// Searches a whole floor, wall or garden for the nearest place where a new piece of furniture touches nothing. Physics decides what is free.
/// Asking it everywhere would take too long, so each thing that is found in the way takes its cells off a grid.
/// </summary>
internal sealed class FreePlaces
{
    /// <summary>The size of the grid's cells in metres.</summary>
    private const float Step = 0.125f;

    /// <summary>How far above and below a cell the surface may lie.</summary>
    private const float Depth = 1;

    /// <summary>How many cells around a place are taken if something is in the way whose size isn't known, such as a slope.</summary>
    private const int UnknownSize = 2;

    private readonly SanctuaryObjectBase _it;

    // The grid lies on the surface, along the axes of the piece. Cell (0, 0) is in the middle.
    private readonly Vector3 _middle, _right, _front;
    private readonly int _left, _back;
    private readonly bool[,] _isTaken;

    private FreePlaces(SanctuaryObjectBase it, Vector3 middle, Bounds area, bool inRow)
    {
        (_it, _middle, _right, _front) = (it, middle, it.Transform.Right, it.Transform.Forward);
        var (corner, other) = (Flat(area.Min - middle), Flat(area.Max - middle));
        var half = new Vector2(ReachOf(it, Vector2.UnitX), ReachOf(it, Vector2.UnitY));
        var low = (Vector2.Min(corner, other) + half) / Step;
        var high = (Vector2.Max(corner, other) - half) / Step;
        (_left, _back) = ((int)MathF.Ceiling(low.X), inRow ? 0 : (int)MathF.Ceiling(low.Y));
        _isTaken = new bool[Math.Max((int)high.X - _left + 1, 0), Math.Max((inRow ? 0 : (int)high.Y) - _back + 1, 0)];
    }

    /// <summary>
    /// Moves a piece to the free place that is nearest to a point. Among equals, its front decides: that is where the player looks from.
    /// </summary>
    /// <param name="it">It is already turned as it will stand or hang.</param>
    /// <param name="middle">A point on the surface.</param>
    /// <param name="area">A box around the surface.</param>
    /// <param name="isSeen">Whether the player sees a place. Other places don't count.</param>
    /// <param name="inRow">Looks only to the left and right of the point.</param>
    /// <returns>False if there is no free place.</returns>
    internal static bool Find(SanctuaryObjectBase it, Vector3 middle, Bounds area, Predicate<Vector3> isSeen, bool inRow = false) =>
        new FreePlaces(it, middle, area, inRow).Find(isSeen);

    private bool Find(Predicate<Vector3> isSeen)
    {
        var (columns, rows) = (_isTaken.GetLength(0), _isTaken.GetLength(1));
        int rings = Math.Max(Math.Max(-_left, columns + _left), Math.Max(-_back, rows + _back));
        for (int ring = 0; ring <= rings; ring++)
        {
            for (int i = 0; i < Math.Max(8 * ring, 1); i++)
            {
                var (x, z) = OnRing(ring, i);
                if ((uint)(x - _left) < columns && (uint)(z - _back) < rows && !_isTaken[x - _left, z - _back] && Fits(x, z, isSeen))
                    return true;
            }
        }
        return false;
    }

    /// <summary>The cells of a square ring, from the middle of its front to both sides.</summary>
    private static (int X, int Z) OnRing(int ring, int i)
    {
        int side = i % 2 == 0 ? 1 : -1, away = (i + 1) / 2;
        return away <= ring ? (side * away, ring)
            : away <= 3 * ring ? (side * ring, 2 * ring - away)
            : (side * (4 * ring - away), -ring);
    }

    private bool Fits(int x, int z, Predicate<Vector3> isSeen)
    {
        var up = _it.Transform.Up;
        var place = _middle + (_right * x + _front * z) * Step;
        if (Physics.Cast(new Ray(place + up * Depth, -up), out var below, 2 * Depth, SanctuaryManager.sanctuaryLayer, TriggerRule.Count)
            && below.Collider.GetInParents<SanctuarySurface>(inactive: true).OrNull() is { } surface && isSeen(below.Point))
        {
            _it.MovePosition(below.Point);
            if (_it.HasFreePlace(out var obstacle))
            {
                _it.SetSanctuarySurface(surface);
                _it.AssumeGoodPlace();
                return true;
            }
            if (obstacle.OrNull() is { data.isStatic: false } other)
            {
                Take(other);
                return false;
            }
        }
        Take(x - UnknownSize, x + UnknownSize, z - UnknownSize, z + UnknownSize, static (_, _) => true);
        return false;
    }

    /// <summary>Takes all cells in which the piece would touch an obstacle: none of the sides of the two boxes lies between them.</summary>
    private void Take(SanctuaryObjectBase obstacle)
    {
        var center = Flat(obstacle.meshColliderCenter - _it.meshColliderCenter + _it.Transform.Position - _middle);
        var side = Flat(obstacle.Transform.Right);
        side = side.LengthSquared() > 0.01f ? Vector2.Normalize(side) : Vector2.UnitX;
        var across = new Vector2(-side.Y, side.X);
        float width = Reach(side), depth = Reach(across);
        var reach = new Vector2(Reach(Vector2.UnitX), Reach(Vector2.UnitY));
        var (low, high) = ((center - reach) / Step, (center + reach) / Step);
        Take((int)MathF.Ceiling(low.X), (int)MathF.Floor(high.X), (int)MathF.Ceiling(low.Y), (int)MathF.Floor(high.Y), (x, z) =>
        {
            var away = new Vector2(x, z) * Step - center;
            return MathF.Abs(Vector2.Dot(away, side)) < width && MathF.Abs(Vector2.Dot(away, across)) < depth;
        });

        float Reach(Vector2 axis) => ReachOf(_it, axis) + ReachOf(obstacle, axis);
    }

    private void Take(int left, int right, int back, int front, Func<int, int, bool> touches)
    {
        for (int x = Math.Max(left - _left, 0); x <= Math.Min(right - _left, _isTaken.GetLength(0) - 1); x++)
        {
            for (int z = Math.Max(back - _back, 0); z <= Math.Min(front - _back, _isTaken.GetLength(1) - 1); z++)
                _isTaken[x, z] |= touches(x + _left, z + _back);
        }
    }

    private Vector2 Flat(Vector3 way) => new(Vector3.Dot(way, _right), Vector3.Dot(way, _front));

    /// <summary>How far a piece reaches from its middle along an axis of the surface.</summary>
    private float ReachOf(SanctuaryObjectBase it, Vector2 axis)
    {
        var half = it.meshColliderSize / 2;
        return MathF.Abs(Vector2.Dot(Flat(it.Transform.Right), axis)) * half.X + MathF.Abs(Vector2.Dot(Flat(it.Transform.Up), axis)) * half.Y
            + MathF.Abs(Vector2.Dot(Flat(it.Transform.Forward), axis)) * half.Z;
    }
}
