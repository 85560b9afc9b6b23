// Joins the drawn path to another one that has lost its station.
public partial class BuildersFollyInputManager
{
    /// <summary>Whether a piece is the loose end of another path, and workers could walk through both.</summary>
    private bool CanJoin(BuildersFollyTile tool, BuildersFollyTile end)
    {
        bool isFirst = IsLoose(end, end.previousTile);
        if (!end.tileType.IsPath() || !isFirst && !IsLoose(end, end.nextTile) || FindConnectedPath(tool).Contains(end))
            return false;
        var path = FindConnectedPath(end);
        var far = isFirst ? path[^1] : path[0];
        var goal = (isFirst ? far.nextTile : far.previousTile).OrNull();
        return IsLoose(far, goal) || !ReferenceEquals(goal, StartOf(tool)) && DoorTo(goal!, far.Transform.Position, !_startFromEntrance) is not null;
    }

    /// <summary>Whether the loose end is open to the path tool.</summary>
    private bool IsLooseEndBeside(BuildersFollyTile tool, BuildersFollyTile end) => end.tileType.IsPath() && CanJoin(tool, end)
        && (BuildersFollyTileManager.PointChq(end.paths[0].First, tool.Transform.Position, 2)
        || BuildersFollyTileManager.PointChq(end.paths[0].Last, tool.Transform.Position, 2));

    /// <summary>Leads the drawn path into the loose end of another one. The piece there is turned to fit.</summary>
    private void Join(BuildersFollyTile tool, BuildersFollyTile end)
    {
        if (!IsLoose(end, end.previousTile))
            Reverse(end);
        var place = end.Transform.Position;
        var before = ReplacePath(tool, place);
        var (type, turns) = PieceFor(before.Transform.Position - place, OnwardFrom(end, before) - place);
        Tiles.RemoveTile(end, 0);
        var joint = MakePathTile(type, place, end.gridXspot, end.gridZspot);
        (before.nextTile, joint.previousTile, joint.nextTile) = (joint, before, end.nextTile);
        if (end.nextTile.OrNull() is { } next && next.tileType.IsPath())
            next.previousTile = joint;
        Tiles.RotateTile(joint, turns);
        Finish();
    }

    /// <summary>Where a loose piece leads to.</summary>
    private static Vector3 OnwardFrom(BuildersFollyTile end, BuildersFollyTile before)
    {
        if (end.nextTile.OrNull() is { } next)
        {
            if (next.tileType.IsPath())
                return next.Transform.Position;
            if (DoorTo(next, end.Transform.Position) is { } door)
                return door.Place;
        }
        var (first, last, from) = (end.paths[0].First, end.paths[0].Last, before.Transform.Position);
        return Vector3.DistanceSquared(first, from) > Vector3.DistanceSquared(last, from) ? first : last;
    }
}
