using static BuildersFollyData;

/// <summary>Knows all tiles on the board, and decides which may stand where they are.</summary>
public partial class BuildersFollyTileManager : BehaviourBase
{
    /// <summary>The templates, one for each kind of tile.</summary>
    public BuildersFollyTile[] tiles = [];

    /// <summary>The board's last column and row. Only paths may lie there.</summary>
    private int _pathsOnlyXmax, _pathsOnlyZmax;

    public List<BuildersFollyTile> allTiles { get; } = [];
    public List<BuildersFollyResourceTile> resourceTiles { get; } = [];
    public List<BuildersFollyFixedTile> deliveryTiles { get; } = [];
    public List<BuildersFollyStationTile> stationTiles { get; } = [];
    public List<BuildersFollySawTrapTile> sawTrapTiles { get; } = [];

    /// <summary>True if the player may start the workers.</summary>
    public bool CanPlay { get; private set; }

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    /// <summary>The stored level for tiles that are loaded.</summary>
    private static BuildersFollyLevel_Scriptable Level => Game.currentLevelData!;

    /// <summary>The template of a kind of tile. Null if the game has no such tile.</summary>
    public BuildersFollyTile? TemplateOf(ETileTypes type) => Array.Find(tiles, tile => tile.tileType == type);

    public void AddTile(BuildersFollyTile inTile)
    {
        if (allTiles.Contains(inTile))
            return;
        allTiles.Add(inTile);
        if (inTile.tileType == ETileTypes.PathTool)
            BuildersFollyAudio.PlayTilePlaced();
        switch (inTile)
        {
            case BuildersFollyResourceTile resource:
                if (Array.FindLast(Level.resourceInfos, info => IsAt(inTile, info.gridXspot, info.gridZspot)) is { } info)
                    resource.resource = info.resource;
                resourceTiles.Add(resource);
                break;
            case BuildersFollyFixedTile delivery: deliveryTiles.Add(delivery); break;
            case BuildersFollyStationTile station: stationTiles.Add(station); break;
            case BuildersFollySawTrapTile saw: sawTrapTiles.Add(saw); break;
        }
    }

    /// <param name="inWaitTime">The seconds until the tile disappears.</param>
    public void RemoveTile(BuildersFollyTile inTile, float inWaitTime)
    {
        if (!allTiles.Remove(inTile))
            return;
        switch (inTile)
        {
            case BuildersFollyResourceTile resource: resourceTiles.Remove(resource); break;
            case BuildersFollyFixedTile delivery: deliveryTiles.Remove(delivery); break;
            case BuildersFollyStationTile station: stationTiles.Remove(station); break;
            case BuildersFollySawTrapTile saw: sawTrapTiles.Remove(saw); break;
        }
        inTile.SceneObject.Destroy(inWaitTime);
    }

    public void SetPathOnlyMaxValues(int inXmax, int inZmax) => (_pathsOnlyXmax, _pathsOnlyZmax) = (inXmax, inZmax);

    private static bool IsAt(BuildersFollyTile tile, int column, int row) => tile.gridXspot == column && tile.gridZspot == row;

    /// <summary>The text that says why the first tile with a cross may not stand where it does. Null if all may.</summary>
    public string? Objection { get; private set; }

    /// <summary>Marks each tile as valid or not, and decides whether the player may start.</summary>
    public bool CheckTilesPlacement()
    {
        allTiles.RemoveAll(static tile => !tile.Exists());
        Objection = null;
        bool allValid = true;
        foreach (var tile in allTiles)
        {
            string? objection = ObjectionTo(tile);
            tile.isValid = objection is null;
            Objection ??= objection;
            allValid &= tile.isValid;
        }
        foreach (var tile in allTiles)
            tile.UpdateValid();
        FindNeighbours();
        if (allValid)
            CanPlayChq();
        else
            CanPlay = false;
        return allValid;
    }

    /// <summary>Stations, paths and leaves need free cells. Only paths may lie at the edge of the board.</summary>
    /// <returns>The text that says why a tile may not stand where it does. Null if it may.</returns>
    private string? ObjectionTo(BuildersFollyTile tile)
    {
        bool isPath = tile.tileType.IsPath();
        if (!isPath && !tile.tileType.IsStation() && tile.tileType != ETileTypes.FixedStar)
            return null;
        foreach (var spot in tile.gridSpots)
        {
            if (spot.gridXspot < 0 || spot.gridZspot < 0)
                return LocalizationDefDefines.YARD_NEEDSFREEGROUND;
            if (!isPath && (spot.gridXspot == 0 || spot.gridZspot == 0 || spot.gridXspot == _pathsOnlyXmax || spot.gridZspot == _pathsOnlyZmax))
                return LocalizationDefDefines.YARD_NEEDSFREEGROUND;
            foreach (var other in allTiles)
            {
                if (!ReferenceEquals(other, tile) && !(isPath && other is BuildersFollySawTrapTile) && Array.Exists(other.gridSpots, spot.IsAt))
                    return LocalizationDefDefines.YARD_NEEDSFREEGROUND;
            }
        }
        return Game.gameMode == BuildersFollyGame.EGameMode.Expert && tile.tileType.IsStation() && allTiles.Count >= 2 && MatNearSawTile(tile)
            ? LocalizationDefDefines.YARD_HOWMASTERS : null;
    }

    /// <summary>Whether an entrance or the exit of a station lies beside the track of a saw. Expert levels don't allow that.</summary>
    public bool MatNearSawTile(BuildersFollyTile inCheckTile)
    {
        foreach (var saw in sawTrapTiles)
        {
            foreach (var cell in saw.gridSpots)
            {
                if (PointChq(cell.position, inCheckTile.paths[0].Last, 2)
                    || Array.Exists(inCheckTile.paths, path => PointChq(cell.position, path.First, 2)))
                    return true;
            }
        }
        return false;
    }

    /// <summary>The player may start as soon as a path touches a resource.</summary>
    public void CanPlayChq() => CanPlay = resourceTiles.Exists(resource =>
        allTiles.Exists(path => path.tileType.IsPath() && BuildersFollyPathManager.Touches(path, resource.Transform.Position)));

    /// <summary>Whether two points lie near each other on the board. The tolerance is meant for sums of two distances.</summary>
    public static bool PointChq(Vector3 inPoint1, Vector3 inPoint2, float inAdjustment) =>
        MathF.Abs(inPoint1.X - inPoint2.X) + MathF.Abs(inPoint1.Z - inPoint2.Z) < BuildersFollyGame.HalfGridDist * inAdjustment;

    /// <summary>Whether a path begins or ends at a door.</summary>
    public bool HasPathAt(Vector3 door)
    {
        foreach (var tile in allTiles)
        {
            if (tile.tileType.IsPath() && (PointChq(door, tile.paths[0].First, 1) || PointChq(door, tile.paths[0].Last, 1)))
                return true;
        }
        return false;
    }

    /// <summary>Removes a tile that was dropped on the anchor of another one. Developers may let short saws cross.</summary>
    public void LayerChq(BuildersFollyTile inTile)
    {
        bool mayCross = Game.showDevTools && inTile.tileType == ETileTypes.FixedSawTrap2;
        if (mayCross || !allTiles.Exists(other => !ReferenceEquals(other, inTile) && other.tileGridPlacement == inTile.tileGridPlacement
            && IsAt(other, inTile.gridXspot, inTile.gridZspot)))
            return;
        RemoveTile(inTile, 0);
        CheckTilesPlacement();
    }

    /// <summary>The number of paths that begin at a resource.</summary>
    public int PathsFrom(BuildersFollyResourceTile resource) => allTiles.Count(tile =>
        tile.tileType.IsPath() && (ReferenceEquals(tile.previousTile, resource) || ReferenceEquals(tile.nextTile, resource)));

    /// <summary>How much of a raw material no path uses yet. All tiles with the same material share it.</summary>
    public int UnitsLeft(BuildersFollyResourceTile resource) => Math.Max(0, resourceTiles
        .Where(other => ReferenceEquals(other, resource) || other.resource.Exists() && ReferenceEquals(other.resource, resource.resource))
        .Sum(other => other.startAmount - PathsFrom(other)));

    /// <summary>The number of paths on the board.</summary>
    public int PathCount
    {
        get
        {
            int count = 0;
            foreach (var tile in allTiles)
                count += tile.tileType.IsPath() && tile.previousTile.OrNull() is { } before && !before.tileType.IsPath() ? 1 : 0;
            return count;
        }
    }

    public void RotateTile(BuildersFollyTile inTile, int inRotateTimes)
    {
        if (inTile.tileType.IsStation())
            BuildersFollyAudio.PlayStationRotate();
        for (int i = 0; i < inRotateTimes; i++)
        {
            inTile.rotate.OrNull()?.Turn(new Vector3(0, inTile.flipped ? -90 : 90, 0));
            inTile.tileRotation = (inTile.tileRotation + 1) % 4;
        }
        // Tiles of a level are already in their place when they are turned.
        if (inRotateTimes % 2 != 0 && allTiles.Contains(inTile) && inTile.tileGridPlacement == ETileGridPlacement.Side && inTile.gridXspot >= 0)
            AnchorAgain(inTile);
        Moved(inTile);
    }

    /// <summary>Puts a turned tile, which lay between two cells beside each other, between two that lie above each other.</summary>
    private static void AnchorAgain(BuildersFollyTile tile)
    {
        var places = Game.gridManager.PlacesFor(tile);
        var place = places[Math.Min(tile.gridZspot, places.GetLength(0) - 1), Math.Min(tile.gridXspot, places.GetLength(1) - 1)];
        tile.Transform.Position = place.position;
        (tile.gridXspot, tile.gridZspot) = (place.gridXspot, place.gridZspot);
    }

    /// <param name="inHorizontal">True to exchange left and right, false for above and below.</param>
    public void FlipTile(BuildersFollyTile inTile, bool inHorizontal)
    {
        BuildersFollyAudio.PlayStationRotate();
        inTile.flipped = !inTile.flipped;
        if (inTile.flip.OrNull() is { } part)
            part.LocalScale *= inHorizontal ? new Vector3(-1, 1, 1) : new Vector3(1, 1, -1);
        Moved(inTile);
    }

    private void Moved(BuildersFollyTile tile)
    {
        Game.gridManager.SetTileGridSpots(tile);
        CheckTilesPlacement();
    }

    /// <summary>Puts a fixed tile of the level on the board.</summary>
    public void LoadTile(BuildersFollyLevel_Scriptable.RowInfo[] inRowInfo, BuildersFollyGridSpot[,] inGridSpots, int inRow, int inCol)
    {
        if (inRow >= inRowInfo.Length || inCol >= inRowInfo[inRow].columnsInfo.Length)
            return;
        int type = inRowInfo[inRow].columnsInfo[inCol];
        if (type <= 0 || TemplateOf((ETileTypes)type).OrNull() is not { } template
            || template.tileType.IsPath() || template.tileType.IsStation())
            return;
        var tile = template.SceneObject.Copy(SceneObject, active: true).Get<BuildersFollyTile>()!;
        tile.Transform.LocalPosition = inGridSpots[inRow, inCol].position;
        (tile.gridXspot, tile.gridZspot) = (inCol, inRow);
        if (tile is BuildersFollyResourceTile resource
            && Array.FindLast(Level.resourceInfos, info => IsAt(tile, info.gridXspot, info.gridZspot)) is { } supply)
            (resource.resource, resource.startAmount) = (supply.resource, supply.startAmount);
        if (tile is BuildersFollyFixedTile fixedTile)
        {
            if (Array.FindLast(Level.fixedTileInfos, info => IsAt(tile, info.gridXspot, info.gridZspot)) is { } rim)
                fixedTile.SetRim(rim);
        }
        else
            RotateTile(tile, inRowInfo[inRow].rotationInfo.ElementAtOrDefault(inCol));
        AddTile(tile);
    }

    /// <param name="inClearAll">False keeps what belongs to the level.</param>
    public void ClearTiles(bool inClearAll)
    {
        ResetTraps();
        for (int i = allTiles.Count - 1; i >= 0; i--)
        {
            var type = allTiles[i].tileType;
            if (inClearAll || type.IsPath() || type.IsStation() || type is ETileTypes.FixedStar or ETileTypes.PathTool)
                RemoveTile(allTiles[i], 0);
        }
    }
}
