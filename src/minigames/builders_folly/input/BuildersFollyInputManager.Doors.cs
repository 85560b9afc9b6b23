using static BuildersFollyData;

// Where paths can begin and end, and what belongs to one path.
public partial class BuildersFollyInputManager
{
    /// <summary>Where a path meets a tile.</summary>
    /// <param name="IsEntrance">True if workers deliver here, false if they begin here.</param>
    private readonly record struct Door(Vector3 Place, bool IsEntrance);

    private static bool HasDoors(BuildersFollyTile tile) => tile is BuildersFollyStationTile or BuildersFollyFixedTile;

    /// <summary>Finds the door of a tile that opens to a cell. Resources and delivery tiles are open to all sides.</summary>
    /// <param name="isEntrance">The kind of door. Null for any.</param>
    private static Door? DoorTo(BuildersFollyTile tile, Vector3 cell, bool? isEntrance = null)
    {
        if (!HasDoors(tile))
            return null;
        if (tile is BuildersFollyFixedTile)
        {
            var door = new Door(tile.Transform.Position, tile is not BuildersFollyResourceTile);
            return BuildersFollyTileManager.PointChq(door.Place, cell, 3) && door.IsEntrance == (isEntrance ?? door.IsEntrance) ? door : null;
        }
        if (isEntrance != false && Array.Find(tile.paths, path => BuildersFollyTileManager.PointChq(path.First, cell, 2)) is { } way)
            return new Door(way.First, true);
        return isEntrance != true && BuildersFollyTileManager.PointChq(tile.paths[0].Last, cell, 2) ? new Door(tile.paths[0].Last, false) : null;
    }

    /// <summary>The door where the drawn path can end: an entrance if it began at an exit, and the other way round.</summary>
    private Door? FittingDoor(BuildersFollyTile tool, BuildersFollyTile tile) =>
        ReferenceEquals(tile, StartOf(tool)) || !tile.isValid || !Game.MayDrawTo(tile)
            || tile is BuildersFollyResourceTile resource && Tiles.UnitsLeft(resource) == 0
            ? null
            : DoorTo(tile, tool.Transform.Position, !_startFromEntrance);

    /// <summary>The tile where a path begins.</summary>
    private static BuildersFollyTile? StartOf(BuildersFollyTile? piece)
    {
        while (piece.Exists() && (IsTool(piece) || piece.tileType.IsPath()))
            piece = piece.previousTile;
        return piece.OrNull();
    }

    /// <summary>Goes on with a path whose station was moved or deleted.</summary>
    private bool Resume(BuildersFollyTile piece, BuildersFollyGridSpot cell)
    {
        if (IsLoose(piece, piece.previousTile))
            Reverse(piece);
        if (!IsLoose(piece, piece.nextTile) || IsLoose(piece, piece.previousTile) || StartOf(piece).OrNull() is not { isValid: true } start)
            return false;
        var first = piece;
        while (!ReferenceEquals(first.previousTile, start))
            first = first.previousTile!;
        if (DoorTo(start, first.Transform.Position) is not { } door)
            return false;
        _startFromEntrance = door.IsEntrance;
        Tiles.RemoveTile(piece, 0);
        PutTool(cell, piece.previousTile!);
        return true;
    }

    /// <summary>Whether a piece of path has lost the tile that it led to.</summary>
    internal static bool IsLoose(BuildersFollyTile piece, BuildersFollyTile? neighbour) => !neighbour.Exists()
        || neighbour is BuildersFollyStationTile && DoorTo(neighbour, piece.Transform.Position) is null;

    /// <summary>Exchanges the beginning and the end of a path.</summary>
    private static void Reverse(BuildersFollyTile piece)
    {
        foreach (var part in FindConnectedPath(piece))
            (part.previousTile, part.nextTile) = (part.nextTile, part.previousTile);
    }

    /// <summary>All pieces of a path, from its beginning to its end.</summary>
    private static List<BuildersFollyTile> FindConnectedPath(BuildersFollyTile piece)
    {
        while (piece.previousTile.OrNull() is { } before && before.tileType.IsPath())
            piece = before;
        var pieces = new List<BuildersFollyTile>();
        for (var part = piece; part.Exists() && part.tileType.IsPath(); part = part.nextTile)
            pieces.Add(part);
        return pieces;
    }
}
