using System.Numerics;

namespace Tamsel.Engine;

public partial class Widget
{
    private const float MiddleShare = 0.1f;

    private static readonly OrderedSet<Widget> _all = new();

    public Navigation Navigation { get => _navigation; set => _navigation = value; }

    /// <summary>Selects the neighbour in this direction, if there is one.</summary>
    public virtual void OnMove(MoveDirection direction)
    {
        if (FindNeighbour(direction) is { } neighbour)
            Focus.Select(neighbour.SceneObject);
    }

    public virtual Widget? FindNeighbour(MoveDirection direction) => _navigation.Mode switch
    {
        NavigationMode.Automatic or NavigationMode.KeysOnly => FindNamed(direction) ?? Search(direction),
        NavigationMode.Explicit => FindNamed(direction),
        _ => null,
    };

    private Widget? FindNamed(MoveDirection direction)
    {
        var widget = (direction switch
        {
            MoveDirection.Left => _navigation.Left,
            MoveDirection.Right => _navigation.Right,
            MoveDirection.Up => _navigation.Up,
            _ => _navigation.Down,
        }).OrNull();
        return widget is { IsOn: true, CanBeUsed: true } ? widget : null;
    }

    /// <summary>Finds the best control in this direction. Near ones score higher, and so do those straight ahead.</summary>
    private Widget? Search(MoveDirection direction)
    {
        var way = direction switch
        {
            MoveDirection.Left => -Vector3.UnitX,
            MoveDirection.Right => Vector3.UnitX,
            MoveDirection.Up => Vector3.UnitY,
            _ => -Vector3.UnitY,
        };
        // Buttons themselves may be rotated: an arrow to the left is often one that points down.
        var canvas = Rect.NearestCanvas?.Outermost;
        var screen = canvas.OrNull()?.Transform ?? Transform;
        way = screen.DirectionToWorld(way);
        var across = screen.DirectionToWorld(direction is MoveDirection.Left or MoveDirection.Right ? Vector3.UnitY : Vector3.UnitX);
        // Measures from the middle of the side that faces the direction.
        var (middle, reach) = Measure(Rect, way);
        var from = middle + way * reach;
        Widget? best = null;
        float bestScore = 0;
        bool bestComesLast = true;
        using var lease = ListPool<Widget>.Take(out var all);
        _all.CopyTo(all);
        var scope = Focus.Scope.OrNull() is { } limit && SceneObject.IsBelowOrSame(limit) ? limit : null;
        foreach (var other in all)
        {
            if (other == this || other._navigation.Mode == NavigationMode.None || !other.CanBeUsed || other.Rect.NearestCanvas?.Outermost != canvas)
                continue;
            if (scope is not null && !other.SceneObject.IsBelowOrSame(scope))
                continue;
            var to = TargetIn(other.Rect, from, across) - from;
            float ahead = Vector3.Dot(way, to);
            if (ahead <= 0)
                continue;
            float score = ahead / to.LengthSquared();
            bool comesLast = other._navigation.ComesLast;
            if (comesLast == bestComesLast ? score <= bestScore : comesLast)
                continue;
            // Arrow keys must not lead to a control that nobody sees.
            if (!AlphaGroup.Hides(other.SceneObject))
                (best, bestScore, bestComesLast) = (other, score, comesLast);
        }
        return best;
    }

    /// <summary>
    /// The point of another element that its distance is measured to: its middle. For moves up and down, it is almost the nearest point of the
    /// middle line, so wide elements count as straight ahead of everything above and below them.
    /// </summary>
    private static Vector3 TargetIn(Rect other, Vector3 from, Vector3 across)
    {
        var (middle, reach) = Measure(other, across);
        if (MathF.Abs(across.Y) > MathF.Abs(across.X))
            return middle;
        // The rest of the way to the middle decides between two elements that are equally near.
        return middle + across * (Math.Clamp(Vector3.Dot(across, from - middle), -reach, reach) * (1 - MiddleShare));
    }

    /// <summary>The middle of an element, and how far it reaches from there in a direction.</summary>
    private static (Vector3 Middle, float Reach) Measure(Rect rect, Vector3 way)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetCorners(corners);
        var middle = (corners[0] + corners[2]) / 2;
        float reach = 0;
        foreach (var corner in corners)
            reach = MathF.Max(reach, Vector3.Dot(way, corner - middle));
        return (middle, reach);
    }
}
