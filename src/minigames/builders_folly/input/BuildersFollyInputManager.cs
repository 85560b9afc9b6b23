using static BuildersFollyData;

/// <summary>Turns the pointer into changes of the board: players draw paths between tiles, and put stations where they want them.</summary>
public partial class BuildersFollyInputManager : BehaviourBase
{
    /// <summary>What a held pointer does: it moves a station, or it draws a path.</summary>
    public enum ETileMode { Drag = 0, Path = 1 }

    public Camera gameCamera;

    /// <summary>The seconds in which a tile jumps up to show that a path can't end there.</summary>
    public float pulseTileTime = 0.5f;

    /// <summary>The seconds in which a path disappears, piece by piece.</summary>
    public float clearTileTime = 0.5f;

    /// <summary>Stations that are held this long, in seconds, can be moved.</summary>
    public float holdTime = 1;

    private readonly HashSet<BuildersFollyTile> _jumping = [];
    private int _press;

    /// <summary>The station that is moved, the tile where a path begins, or the end of the path that is drawn.</summary>
    public BuildersFollyTile? selectedTile { get; private set; }

    /// <summary>Raised for each tile that the player presses or connects with a path. Null for an empty place.</summary>
    public event Action<BuildersFollyTile?>? TileChosen;

    /// <summary>Raised when the player wants to draw a path from a material that is used up.</summary>
    public event Action<BuildersFollyResourceTile>? NothingLeft;

    /// <summary>Raised when the player drags a station away without holding it first, as if that would move it.</summary>
    public event Action? DraggedTooSoon;

    /// <summary>Raised as long as the player wants to connect two tiles that touch. Workers need a piece of path between them.</summary>
    public event Action? NoRoomForPath;

    /// <summary>The path or station that the player can delete.</summary>
    public BuildersFollyTile? PressedTile { get; set; }

    public ETileMode tileMode { get; private set; }

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    private static BuildersFollyTileManager Tiles => Game.tileManager;

    private static BuildersFollyGridManager Grid => Game.gridManager;

    protected override void OnUpdate()
    {
        if (BuildersFollyGame.GetMouseButtonDown(0))
        {
            if (TamselInputManager.instance.OrNull() is not { IsTouchingUI: true } && BoardPoint(Mouse.PressPlace(MouseButton.Left)) is { } pressed)
                MouseDown(pressed);
        }
        else if (!selectedTile.Exists())
            return;
        else if (!BuildersFollyGame.GetMouseButton(0))
        {
            // On slow frames, the pointer moves far in the frame in which the player lets go.
            if (BuildersFollyGame.GetMouseButtonUp(0) && Pointer is { } end)
                MouseMove(end);
            MouseUp();
        }
        else if (Pointer is { } point)
            MouseMove(point);
    }

    /// <summary>The point of the board under the pointer. Null if the pointer is above the horizon.</summary>
    private Vector3? Pointer => BoardPoint(Mouse.Position);

    /// <summary>The point of the board under a point of the window. Null above the horizon.</summary>
    private Vector3? BoardPoint(Vector2 point)
    {
        var ray = gameCamera.ScreenToRay(point);
        return ray.Hits(Vector3.Zero, Vector3.UnitY, out float distance) ? ray.At(distance) : null;
    }

    /// <summary>Begins a path at a tile or beside its door. A station can also be held to move it.</summary>
    public void MouseDown(Vector3 point)
    {
        MouseUp();
        PressedTile = null;
        if (Game.TapWalkthrough())
            return;
        var cell = SpotAt(Grid.gridSpots_center, point).OrNull();
        var tile = cell.Exists() ? TileAt(cell) : null;
        TileChosen?.Invoke(tile);
        if (!Game.IsPlanning || !cell.Exists() || tile.Exists() && !Game.MayDrawFrom(tile))
            return;
        if (Game.showDevTools && LevelPieceAt(cell).OrNull() is { } piece)
            (PressedTile, selectedTile, tileMode) = (piece, piece, ETileMode.Drag);
        else if (!tile.Exists())
            AutoConnectStart(cell);
        else if (tile.tileType.IsPath())
        {
            if (!Resume(tile, cell))
                PressedTile = tile;
        }
        else if (tile is BuildersFollyResourceTile resource && Tiles.UnitsLeft(resource) == 0)
            RefuseMaterial(resource);
        else if (HasDoors(tile))
        {
            Select(tile, cell);
            BuildersFollyAudio.PlayButtonStationSelect();
        }
        if (tile is BuildersFollyStationTile && !Game.IsInWalkthrough || tile is BuildersFollyFixedTile && Game.showDevTools)
        {
            PressedTile = tile;
            StartRoutine(HoldChq(tile, _press));
        }
    }

    private void RefuseMaterial(BuildersFollyResourceTile resource)
    {
        StartRoutine(NotValid(resource));
        NothingLeft?.Invoke(resource);
    }

    /// <summary>Takes a new station from the palette. It follows the pointer until the player lets it go.</summary>
    public void TakeStation(ETileTypes type)
    {
        MouseUp();
        if (!Game.IsPlanning || !Game.MayTake(type) || Tiles.TemplateOf(type).OrNull() is not { } template)
            return;
        var station = template.SceneObject.Copy(Tiles.SceneObject, active: true).Get<BuildersFollyTile>()!;
        Tiles.AddTile(station);
        (selectedTile, tileMode) = (station, ETileMode.Drag);
        station.StartRoutine(station.PulseIndicator());
        Game.StationTaken();
        LiftOff(station, Pointer ?? Vector3.Zero);
        BuildersFollyAudio.PlayButtonStationSelect();
        TileChosen?.Invoke(station);
    }

    public void MouseMove(Vector3 point)
    {
        if (!selectedTile.Exists())
            return;
        if (tileMode == ETileMode.Drag)
            DragTile(selectedTile, point);
        else
            DragPath(point);
    }

    /// <summary>Ends what the player does on the board. Menus call it too, so that no half path stays there.</summary>
    public void MouseUp()
    {
        if (selectedTile.OrNull() is { } tile)
        {
            if (tileMode == ETileMode.Drag)
            {
                Drop(tile);
                // Developers can turn what they have just put down.
                if (Game.showDevTools && tile.tileType.IsLevelPiece() && Tiles.allTiles.Contains(tile))
                    PressedTile = tile;
            }
            else if (IsTool(tile) && !AutoConnectEnd(tile))
                ClearDrawnPath();
        }
        ResetInput();
    }

    private void ResetInput()
    {
        _press++;
        if (selectedTile.Exists())
            selectedTile.inMoveMode = false;
        (selectedTile, _cell, tileMode) = (null, null, ETileMode.Path);
    }

    private IEnumerator HoldChq(BuildersFollyTile station, int press)
    {
        yield return Wait.Seconds(holdTime);
        if (press != _press || !station.Exists() || !ReferenceEquals(selectedTile, station))
            yield break;
        tileMode = ETileMode.Drag;
        station.StartRoutine(station.PulseIndicator());
    }

    private static void DragTile(BuildersFollyTile tile, Vector3 point)
    {
        if (SpotAt(Grid.PlacesFor(tile), point).OrNull() is not { } place)
        {
            LiftOff(tile, point);
            return;
        }
        if ((tile.gridXspot, tile.gridZspot) == (place.gridXspot, place.gridZspot))
            return;
        tile.Transform.Position = place.position;
        (tile.gridXspot, tile.gridZspot) = (place.gridXspot, place.gridZspot);
        Grid.SetTileGridSpots(tile);
        Tiles.CheckTilesPlacement();
        Game.UpdateGoalListStars();
        if (tile is BuildersFollyStationTile)
            BuildersFollyAudio.PlayButtonStationSelect();
    }

    /// <summary>Lets a tile follow the pointer beside the board.</summary>
    private static void LiftOff(BuildersFollyTile tile, Vector3 point)
    {
        tile.Transform.Position = point;
        (tile.gridXspot, tile.gridZspot) = (-1, -1);
        foreach (var cell in tile.gridSpots)
            (cell.gridXspot, cell.gridZspot) = (-1, -1);
        Tiles.CheckTilesPlacement();
    }

    /// <summary>Puts a station down. Beside the board and on top of another one, it disappears.</summary>
    private static void Drop(BuildersFollyTile tile)
    {
        if (tile.gridXspot < 0 || !Game.StationDropped(tile))
        {
            Tiles.RemoveTile(tile, 0);
            BuildersFollyAudio.PlayStationRemovedDeselect();
        }
        else
        {
            Tiles.LayerChq(tile);
            BuildersFollyAudio.PlayStationPlaced();
        }
        Tiles.CheckTilesPlacement();
        Game.UpdateGoalListStars();
        Game.LevelPieceDropped(tile);
    }

    /// <summary>Deletes what the player has pressed: a station, or a path with all its pieces.</summary>
    public void ClearClicked()
    {
        if (PressedTile.OrNull() is not { } tile || !Game.IsPlanning || Game.IsInWalkthrough)
            return;
        PressedTile = null;
        BuildersFollyAudio.PlayButtonCancel();
        if (tile.tileType.IsPath())
        {
            // The path disappears from where it was pressed.
            var path = FindConnectedPath(tile);
            Clear([.. path.OrderBy(piece => Math.Abs(path.IndexOf(piece) - path.IndexOf(tile)))]);
        }
        else
            Tiles.RemoveTile(tile, 0);
        Tiles.CheckTilesPlacement();
        Game.UpdateGoalListStars();
    }

    /// <summary>The place of a grid at a point. Null beside the board.</summary>
    private static BuildersFollyGridSpot? SpotAt(BuildersFollyGridSpot[,] places, Vector3 point)
    {
        for (int row = places.GetLength(0) - 1; row >= 0; row--)
        {
            for (int column = places.GetLength(1) - 1; column >= 0; column--)
            {
                var way = places[row, column].position - point;
                if (MathF.Abs(way.X) <= BuildersFollyGame.MinSnapWidth && MathF.Abs(way.Z) <= BuildersFollyGame.MinSnapWidth)
                    return places[row, column];
            }
        }
        return null;
    }

    /// <summary>The tile that stands in a cell. Paths may cross the track of a saw, so saws don't count.</summary>
    private static BuildersFollyTile? TileAt(BuildersFollyGridSpot cell) =>
        Tiles.allTiles.FindLast(tile => tile is not BuildersFollySawTrapTile && Array.Exists(tile.gridSpots, cell.IsAt));

    /// <summary>The block or saw in a cell, which only developers can move.</summary>
    private static BuildersFollyTile? LevelPieceAt(BuildersFollyGridSpot cell) => Tiles.allTiles.FindLast(tile =>
        tile is not BuildersFollyFixedTile && tile.tileType.IsLevelPiece() && Array.Exists(tile.gridSpots, cell.IsAt));

    /// <summary>Makes a tile jump up, to show that something isn't possible with it.</summary>
    private IEnumerator NotValid(BuildersFollyTile tile)
    {
        // Only the look jumps. If the doors of a station moved along, its paths would lose it.
        if (tile.jiggleTransform.OrNull() is not { } look || !_jumping.Add(tile))
            yield break;
        var size = look.LocalScale;
        float height = 0;
        for (float time = 0; time < pulseTileTime && look.Exists(); time += Clock.DeltaTime)
        {
            float share = 1 - MathF.Abs(2 * time / pulseTileTime - 1);
            // It is large for a moment only. Otherwise it would hide the board, or be out of sight above it.
            Rise(share * share);
            yield return null;
        }
        if (look.Exists())
            Rise(0);
        _jumping.Remove(tile);

        void Rise(float share)
        {
            look.LocalPosition += new Vector3(0, 3 * (share - height), 0);
            look.LocalScale = size * (1 + 2 * share);
            height = share;
        }
    }
}
