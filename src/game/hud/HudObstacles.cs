/// <summary>Keeps elements that follow things of the world out of the places where the HUD or the chat would hide them.</summary>
public class HudObstacles : BehaviourBase
{
    /// <summary>Moved elements keep this distance from what would hide them.</summary>
    private const float Gap = 4;

    /// <summary>The visible children of these groups hide what is behind them.</summary>
    [Authored] private List<Rect> _groups = [];

    private readonly List<Area> _hidden = [];

    /// <summary>
    /// The shortest way from an area to a place where nothing hides it, and where the edges of the screen don't cut it. Zero if it can be seen
    /// already, or nowhere.
    /// </summary>
    /// <param name="space">The element in whose space the area is. Covers the screen.</param>
    /// <param name="area">The area.</param>
    public Vector2 WayOut(Rect space, Area area)
    {
        FindHidden(space);
        if (!space.Area.Overlaps(area))
            return Vector2.Zero;
        var inside = MoveInto(space.Area, area);
        var best = inside.Min - area.Min;
        if (CanBeSeen(inside))
            return best;
        float shortest = float.PositiveInfinity;
        foreach (var hidden in _hidden)
        {
            // Beside one button there may be another, so each way must lead out of all of them.
            ReadOnlySpan<Vector2> ways =
            [
                new(hidden.Left - Gap - area.Right, 0), new(hidden.Right + Gap - area.Left, 0),
                new(0, hidden.Bottom - Gap - area.Top), new(0, hidden.Top + Gap - area.Bottom),
            ];
            foreach (var way in ways)
            {
                var moved = MoveInto(space.Area, area.Move(way));
                var whole = moved.Min - area.Min;
                if (whole.Length() < shortest && CanBeSeen(moved))
                    (best, shortest) = (whole, whole.Length());
            }
        }
        return best;
    }

    private static Area MoveInto(Area screen, Area area) =>
        area.Move(Vector2.Max(screen.Min - area.Min, Vector2.Zero) + Vector2.Min(screen.Max - area.Max, Vector2.Zero));

    private bool CanBeSeen(Area area)
    {
        foreach (var hidden in _hidden)
        {
            if (area.Overlaps(hidden))
                return false;
        }
        return true;
    }

    private void FindHidden(Rect space)
    {
        _hidden.Clear();
        // This runs in each frame, and an enumerator of the children would be garbage.
        foreach (var group in _groups)
        {
            for (int i = 0; i < group.SceneObject.ChildCount; i++)
            {
                var part = group.SceneObject.Children[i];
                if (part.Active)
                    Add(space, part.Transform as Rect);
            }
        }
        if (Chat.OrNull() is { } chat)
            Add(space, chat);
    }

    /// <summary>What the open chat shows. Null if it is closed.</summary>
    public static Rect? Chat => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true } chat ? chat.Body : null;

    private void Add(Rect space, Rect? part)
    {
        if (part.Exists() && part.Size.X >= 1 && part.Size.Y >= 1 && !AlphaGroup.Hides(part.SceneObject))
            _hidden.Add(space.AreaOf(part));
    }
}
