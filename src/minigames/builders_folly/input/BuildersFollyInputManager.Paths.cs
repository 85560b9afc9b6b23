using static BuildersFollyData;

// Draws a path: a piece in each cell that the pointer crosses, and the path tool at its end.
public partial class BuildersFollyInputManager
{
    /// <summary>The cell where the drawn path ends.</summary>
    private BuildersFollyGridSpot? _cell;

    /// <summary>True if the player draws against the workers' way: from an entrance or the delivery tile.</summary>
    private bool _startFromEntrance;

    private static bool IsTool(BuildersFollyTile tile) => tile.tileType == ETileTypes.PathTool;

    private void Select(BuildersFollyTile tile, BuildersFollyGridSpot cell) => (selectedTile, _cell, tileMode) = (tile, cell, ETileMode.Path);

    /// <summary>Begins a path in an empty cell, if the door of a tile opens to it.</summary>
    private void AutoConnectStart(BuildersFollyGridSpot cell)
    {
        if (Tiles.allTiles.FindLast(tile => tile.isValid && DoorTo(tile, cell.position) is not null).OrNull() is not { } start
            || !Game.MayDrawFrom(start))
            return;
        if (start is BuildersFollyResourceTile resource && Tiles.UnitsLeft(resource) == 0)
        {
            RefuseMaterial(resource);
            return;
        }
        TileChosen?.Invoke(start);
        Select(start, cell);
        Lay(cell);
    }

    /// <summary>Leads the path to the pointer, cell by cell. It crosses the longer distance first.</summary>
    private void DragPath(Vector3 point)
    {
        if (SpotAt(Grid.gridSpots_center, point).OrNull() is not { } target)
        {
            if (IsTool(selectedTile!))
                ClearDrawnPath();
            return;
        }
        while (_cell.OrNull() is { } cell && !cell.IsAt(target))
        {
            int columns = target.gridXspot - cell.gridXspot, rows = target.gridZspot - cell.gridZspot;
            var next = Math.Abs(columns) >= Math.Abs(rows)
                ? Grid.gridSpots_center[cell.gridZspot, cell.gridXspot + Math.Sign(columns)]
                : Grid.gridSpots_center[cell.gridZspot + Math.Sign(rows), cell.gridXspot];
            if (!StepTo(next))
                return;
            // The counters show what the path uses up.
            Game.UpdateGoalListStars();
        }
    }

    /// <returns>False if the path ends here, or can't go on to this cell.</returns>
    private bool StepTo(BuildersFollyGridSpot cell)
    {
        var end = selectedTile!;
        if (TileAt(cell).OrNull() is not { } tile)
            return Lay(cell);
        if (ReferenceEquals(tile, end))
        {
            _cell = cell;
            return true;
        }
        if (!IsTool(end))
        {
            if (HasDoors(tile) && !Game.IsInWalkthrough)
                NoRoomForPath?.Invoke();
            return false;
        }
        if (ReferenceEquals(tile, end.previousTile))
        {
            StepBack(end, tile, cell);
            return true;
        }
        Reach(end, tile);
        return false;
    }

    /// <summary>Moves the path tool to the next cell, and lays a piece of path in the one that it leaves.</summary>
    private bool Lay(BuildersFollyGridSpot cell)
    {
        var before = selectedTile!;
        if (!Game.MayLay(cell))
        {
            ClearDrawnPath();
            return false;
        }
        if (IsTool(before))
            before = ReplacePath(before, cell.position);
        else if (before.isValid && DoorTo(before, cell.position) is { } door)
        {
            _startFromEntrance = door.IsEntrance;
            Game.PathStarted();
        }
        else
        {
            // Paths leave a station through its doors only.
            ResetInput();
            if (before is BuildersFollyStationTile && !Game.IsInWalkthrough)
                DraggedTooSoon?.Invoke();
            return false;
        }
        PutTool(cell, before);
        return true;
    }

    private void PutTool(BuildersFollyGridSpot cell, BuildersFollyTile before)
    {
        var tool = MakePathTile(ETileTypes.PathTool, cell.position, cell.gridXspot, cell.gridZspot);
        tool.previousTile = before;
        if (before.tileType.IsPath())
            before.nextTile = tool;
        Select(tool, cell);
    }

    private void StepBack(BuildersFollyTile tool, BuildersFollyTile before, BuildersFollyGridSpot cell)
    {
        Tiles.RemoveTile(tool, 0);
        if (!before.tileType.IsPath())
        {
            Select(before, cell);
            return;
        }
        Tiles.RemoveTile(before, 0);
        PutTool(cell, before.previousTile!);
    }

    /// <summary>Ends the path at a tile if its door fits. Beside the wall of a station, the path waits.</summary>
    private void Reach(BuildersFollyTile tool, BuildersFollyTile tile)
    {
        var place = tool.Transform.Position;
        if (FittingDoor(tool, tile) is { } door)
            Connect(tool, tile, door);
        else if (CanJoin(tool, tile))
            Join(tool, tile);
        else if (tile is not BuildersFollyStationTile || DoorTo(tile, place) is not null)
        {
            RefuseEnd(tile, StartOf(tool)!);
            ClearDrawnPath();
        }
    }

    /// <summary>Shows why a path can't end at a tile: a material is used up, or two materials or carts would be connected.</summary>
    private void RefuseEnd(BuildersFollyTile tile, BuildersFollyTile start)
    {
        if (_startFromEntrance && tile is BuildersFollyResourceTile resource && Tiles.UnitsLeft(resource) == 0)
        {
            RefuseMaterial(resource);
            return;
        }
        StartRoutine(NotValid(tile));
        if (tile is BuildersFollyFixedTile && tile.tileType == start.tileType)
            StartRoutine(NotValid(start));
    }

    /// <summary>Ends the path at the only fitting door or loose end beside it.</summary>
    private bool AutoConnectEnd(BuildersFollyTile tool)
    {
        var near = Tiles.allTiles.FindAll(tile => FittingDoor(tool, tile) is not null || IsLooseEndBeside(tool, tile));
        if (near.Count != 1)
            return false;
        if (FittingDoor(tool, near[0]) is { } door)
            Connect(tool, near[0], door);
        else
            Join(tool, near[0]);
        return true;
    }

    private void Connect(BuildersFollyTile tool, BuildersFollyTile tile, Door door)
    {
        ReplacePath(tool, door.Place).nextTile = tile;
        Finish();
        TileChosen?.Invoke(tile);
    }

    private void Finish()
    {
        ResetInput();
        Tiles.CheckTilesPlacement();
        Game.UpdateGoalListStars();
        Game.PathFinished();
    }

    /// <summary>Puts a piece of path in the place of the path tool.</summary>
    /// <param name="onward">Where the path goes from there.</param>
    private BuildersFollyTile ReplacePath(BuildersFollyTile tool, Vector3 onward)
    {
        var place = tool.Transform.Position;
        var before = tool.previousTile!;
        var from = before.tileType.IsPath() ? before.Transform.Position : DoorTo(before, place, _startFromEntrance)!.Value.Place;
        var (type, turns) = PieceFor(from - place, onward - place);
        Tiles.RemoveTile(tool, 0);
        var piece = MakePathTile(type, place, tool.gridXspot, tool.gridZspot);
        piece.previousTile = before;
        if (before.tileType.IsPath())
            before.nextTile = piece;
        Tiles.RotateTile(piece, turns);
        return piece;
    }

    /// <summary>The piece of path that is open to two sides, and how often it must be turned.</summary>
    private static (ETileTypes Type, int Turns) PieceFor(Vector3 one, Vector3 other)
    {
        bool isOneBeside = MathF.Abs(one.X) > MathF.Abs(one.Z), isOtherBeside = MathF.Abs(other.X) > MathF.Abs(other.Z);
        if (isOneBeside == isOtherBeside)
            return (ETileTypes.PathStraight, isOneBeside ? 0 : 1);
        var (beside, along) = isOneBeside ? (one.X, other.Z) : (other.X, one.Z);
        return (ETileTypes.PathCorner, beside > 0 ? along > 0 ? 0 : 1 : along > 0 ? 3 : 2);
    }

    private static BuildersFollyTile MakePathTile(ETileTypes type, Vector3 place, int column, int row)
    {
        var made = Tiles.TemplateOf(type)!.SceneObject.Copy(Tiles.SceneObject, active: true).Get<BuildersFollyTile>()!;
        made.Transform.LocalPosition = place;
        (made.gridXspot, made.gridZspot) = (column, row);
        Grid.SetTileGridSpots(made);
        Tiles.AddTile(made);
        return made;
    }

    /// <summary>Removes the path that is being drawn.</summary>
    private void ClearDrawnPath()
    {
        var pieces = new List<BuildersFollyTile>();
        for (var piece = selectedTile; piece.Exists() && (IsTool(piece) || piece.tileType.IsPath()); piece = piece.previousTile)
            pieces.Add(piece);
        Clear(pieces);
        ResetInput();
        Tiles.CheckTilesPlacement();
        Game.UpdateGoalListStars();
    }

    private void Clear(List<BuildersFollyTile> pieces)
    {
        for (int i = 0; i < pieces.Count; i++)
        {
            float delay = i * clearTileTime / pieces.Count;
            Tiles.RemoveTile(pieces[i], delay);
            this.DoAfterWait(delay, BuildersFollyAudio.PlayButtonClear);
        }
    }
}
