/// <summary>Keeps elements that follow things of the world out of the places where the HUD or the chat would hide them.</summary>
public class HudObstacles : BehaviourBase
{
    /// <summary>The visible children of these groups hide what is behind them.</summary>
    [Authored] private List<Rect> _groups = [];

    /// <summary>The shortest way from an area to a place where it can be seen.</summary>
    /// <param name="space">The element in whose space the area is. Covers the screen.</param>
    /// <param name="area">The area.</param>
    public Vector2 WayOut(Rect space, Area area)
    {
        var start = area.Min;
        // This runs in each frame, and an enumerator of the children would be garbage.
        foreach (var group in _groups)
        {
            for (int i = 0; i < group.SceneObject.ChildCount; i++)
            {
                var part = group.SceneObject.Children[i];
                if (part.Active)
                    area = Leave(space, area, part.Transform as Rect);
            }
        }
        if (CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true } chat)
            area = Leave(space, area, chat.Body);
        return area.Min - start;
    }

    private static Area Leave(Rect space, Area area, Rect? part)
    {
        if (!part.Exists() || part.Size.X < 1 || part.Size.Y < 1 || space.AreaOf(part) is var hidden && !area.Overlaps(hidden))
            return area;
        ReadOnlySpan<Vector2> ways =
        [
            new(hidden.Left - area.Right, 0), new(hidden.Right - area.Left, 0), new(0, hidden.Bottom - area.Top), new(0, hidden.Top - area.Bottom),
        ];
        var (screen, best) = (space.Area, area);
        float shortest = float.PositiveInfinity;
        foreach (var way in ways)
        {
            var moved = area.Move(way);
            if (way.Length() < shortest && screen.Contains(moved.Min) && screen.Contains(moved.Max))
                (best, shortest) = (moved, way.Length());
        }
        return best;
    }
}
