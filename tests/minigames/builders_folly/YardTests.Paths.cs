/*
 * Drives the yard's pointer handling with made-up presses, moves and releases, and checks the
 * pieces, points and units that result. Pointer builds the board, hands the tile manager its
 * templates and returns an input manager that the tests steer by hand. Draw then presses on one
 * cell and moves through others, and Pieces turns the laid path into text that can be compared.
 * Board sizes are given as rows then columns, but cells as column then row. A test calls Pointer,
 * directly or through OrderPlanks, before it places tiles or sets goals, because Pointer starts a
 * new level.
 */
using static BuildersFollyData;
using static BuildersFollyResource;

namespace Tamsel.Minigames.Tests;

// How players draw paths and move stations.
public partial class YardTests
{
    /// <summary>
    /// The templates are what the tile manager can lay on this board: the tool at the loose end, a
    /// straight, a corner and one station. Their points are offsets from the middle of a cell.
    /// Unturned, the straight and the station run from left to right, and the corner joins the
    /// right edge to the upper one.
    /// </summary>
    private BuildersFollyInputManager Pointer(int rows, int columns)
    {
        Board(rows, columns);
        _game.tileManager.tiles =
        [
            Template<BuildersFollyTile>(ETileTypes.PathTool),
            Template<BuildersFollyTile>(ETileTypes.PathStraight, -0.5f, 0, 0, 0, 0.5f, 0),
            Template<BuildersFollyTile>(ETileTypes.PathCorner, 0.5f, 0, 0, 0, 0, 0.5f),
            Template<BuildersFollyStationTile>(ETileTypes.StationCut, -0.5f, 0, 0, 0, 0.5f, 0),
        ];
        // The input manager sits on the game's own object, which is already active, so it is
        // switched off right after it is added.
        var pointer = _game.SceneObject.Add<BuildersFollyInputManager>();
        // The tests say where the pointer is.
        pointer.Enabled = false;
        pointer.gameCamera = new SceneObject("Camera").Add<Camera>();
        return pointer;
    }

    /// <summary>
    /// The root stays at the origin, so the points keep the offsets given in way. They hang under
    /// "Turned", so a turn of that object carries the spot and the points along. Without numbers in
    /// way, as for PathTool, there is still one path, but it has no points.
    /// </summary>
    private static T Template<T>(ETileTypes type, params float[] way) where T : BuildersFollyTile, new()
    {
        var root = new SceneObject($"{type}");
        root.SetActive(false);
        var tile = root.Add<T>();
        tile.tileType = type;
        if (tile is BuildersFollyStationTile station)
            station.stationType = StationTypeOf(type);
        tile.rotate = new SceneObject("Turned", root).Transform;
        tile.jiggleTransform = new SceneObject("Look", tile.rotate.SceneObject).Transform;
        tile.gridSpots = [At(tile.rotate.SceneObject, Vector3.Zero).Add<BuildersFollyGridSpot>()];
        tile.paths = [new()
        {
            pathPoints = [.. way.Chunk(2).Select(point => At(tile.rotate.SceneObject, new Vector3(point[0], 0, point[1])).Transform)],
        }];
        return tile;
    }

    /// <summary>
    /// The first pair of numbers is pressed and the others are moved to in turn. The pointer is
    /// still down afterwards, so a test that needs the release calls MouseUp itself.
    /// </summary>
    private static void Draw(BuildersFollyInputManager pointer, params int[] cells)
    {
        pointer.MouseDown(Center(cells[0], cells[1]));
        foreach (int[] cell in cells.Skip(2).Chunk(2))
            pointer.MouseMove(Center(cell[0], cell[1]));
    }

    /// <summary>The pieces of path on the board, in the order in which they were laid.</summary>
    private string Pieces() => string.Join(", ", _game.tileManager.allTiles
        .Where(static tile => tile.tileType.IsPath() || tile.tileType == ETileTypes.PathTool)
        .Select(static tile => $"{tile.gridXspot} {tile.gridZspot} {tile.tileType.ToString()[4..]}"
            + (tile.tileType.IsPath() ? $" {tile.tileRotation}" : "")));

    /// <summary>
    /// The expected text gives column, row, kind and quarter turns. Straight 0 lies flat and 1
    /// upright; Corner 0 opens right and up, 2 left and down. From 0 0 to 3 2 the distances left
    /// are 3 and 2, so the column moves first. At 1 0 they are 2 and 2, and a tie also goes to the
    /// column. At 2 0 they are 1 and 2, so the row moves, which makes that piece a corner.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 1, 1, 1, 2, 1, 3, 1, 3, 2, 3, 3 }, "1 1 Straight 0, 2 1 Straight 0, 3 1 Corner 2, 3 2 Straight 1, 3 3 Tool")]
    [InlineData(new[] { 4, 4, 4, 3, 4, 2, 3, 2, 2, 2 }, "4 3 Straight 1, 4 2 Corner 2, 3 2 Straight 0, 2 2 Tool")]
    // A fast pointer skips cells. The longer distance is crossed first.
    [InlineData(new[] { 0, 0, 3, 2 }, "1 0 Straight 0, 2 0 Corner 2, 2 1 Corner 0, 3 1 Corner 2, 3 2 Tool")]
    [InlineData(new[] { 5, 5, 3, 3 }, "4 5 Corner 0, 4 4 Corner 2, 3 4 Corner 0, 3 3 Tool")]
    // Going back takes pieces away.
    [InlineData(new[] { 0, 1, 4, 1, 2, 1 }, "1 1 Straight 0, 2 1 Tool")]
    [InlineData(new[] { 0, 1, 2, 1, 0, 1 }, "")]
    // Beside the board, the path disappears.
    [InlineData(new[] { 0, 1, 3, 1, 3, -2 }, "")]
    public void A_path_follows_the_pointer(int[] cells, string pieces)
    {
        var pointer = Pointer(8, 8);
        // The first cell holds the resource where the drawing starts, so no piece is expected
        // there.
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, cells[..2]);
        Draw(pointer, cells);
        Assert.Equal(pieces, Pieces());
        // There is nothing on this board to connect to, so the release must take away the whole
        // path, the tool included.
        pointer.MouseUp();
        Assert.Equal("", Pieces());
    }

    /// <summary>
    /// The supply is at 0 1 and the delivery tile at 5 1, so a finished path fills columns 1 to 4:
    /// four pieces, whichever end it is drawn from. Zero stands for a drawing that must leave
    /// nothing behind.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 1, 5, 1 }, 4)]
    // The pointer is let go beside the delivery tile.
    [InlineData(new[] { 0, 1, 4, 1 }, 4)]
    // The press is beside the resource.
    [InlineData(new[] { 1, 1, 5, 1 }, 4)]
    [InlineData(new[] { 5, 1, 0, 1 }, 4)]
    // Another resource can't take anything.
    [InlineData(new[] { 0, 1, 1, 1, 1, 4, 0, 4 }, 0)]
    // A block stands in the way.
    [InlineData(new[] { 0, 1, 2, 1, 2, 3 }, 0)]
    public void A_path_connects_what_belongs_together(int[] cells, int pieces)
    {
        var pointer = Pointer(6, 7);
        var logs = Product("Logs", EStationType.Resource);
        // The goal asks for the raw logs, so a path without any station already scores.
        _game.currentLevelData!.goals = [new() { goalResource = logs, goalPoints = 10 }];
        var supply = Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]);
        supply.resource = logs;
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 4]).resource = Product("Stones", EStationType.Resource);
        Tile<BuildersFollyTile>(ETileTypes.FixedBlock1, [2, 3]);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1]);
        Draw(pointer, cells);
        pointer.MouseUp();
        Assert.Equal(pieces, _game.tileManager.allTiles.Count(static tile => tile.tileType.IsPath()));
        Assert.Equal(pieces > 0, _game.tileManager.CanPlay);
        // A connected path scores the 10 points and uses up the supply's unit. A failed one must
        // give that unit back, or the player could not try again.
        Assert.Equal(pieces > 0 ? (10, 0) : (0, 1), (_game.levelPoints, _game.tileManager.UnitsLeft(supply)));
        // The tool marks a loose end under the pointer. After the release it must be gone in both
        // outcomes, also when the pointer stopped at 4 1, where a real piece has to take its
        // place.
        Assert.DoesNotContain(_game.tileManager.allTiles, static tile => tile.tileType == ETileTypes.PathTool);
        if (pieces == 0)
            return;
        // The supply had only one unit, so no second path can be drawn.
        Draw(pointer, 0, 1, 0, 3);
        Assert.False(pointer.selectedTile.Exists());
        // Clearing works on the path as a whole: the press hits a piece in the middle, yet all
        // four go and the points with them.
        pointer.MouseDown(Center(3, 1));
        pointer.ClearClicked();
        Assert.Equal(("", 0), (Pieces(), _game.levelPoints));
    }

    /// <summary>A yard with logs on the left, and a cart on the right that takes planks.</summary>
    private BuildersFollyInputManager OrderPlanks()
    {
        // Six rows and eight columns. Supply and delivery tile share row 1, so a station in that
        // row can be joined to both with straight pieces.
        var pointer = Pointer(6, 8);
        var logs = Product("Logs", EStationType.Resource);
        // Planks come only from logs at a Cut station, so the 10 points need a path on both sides
        // of a station. Losing either one brings the score back to 0.
        var plank = Product("Plank", EStationType.Cut, logs);
        _game.buildersFollyData.StationData = [new() { stationType = EStationType.Cut, resources = [plank] }];
        _game.currentLevelData!.goals = [new() { goalResource = plank, goalPoints = 10 }];
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]).resource = logs;
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [7, 1]);
        return pointer;
    }

    [Fact]
    public void A_station_is_placed_moved_and_connected_again()
    {
        var pointer = OrderPlanks();
        pointer.TakeStation(ETileTypes.StationCut);
        // The station is still in the player's hand, which counts as an unfinished board.
        Assert.False(_game.tileManager.CheckTilesPlacement());
        pointer.MouseMove(Center(3, 1));
        pointer.MouseUp();
        Draw(pointer, 0, 1, 3, 1);
        Draw(pointer, 3, 1, 7, 1);
        // Two pieces lie in columns 1 and 2 and three in columns 4 to 6. Both paths were finished
        // on reaching their goal, without a release.
        Assert.Equal((10, 5), (_game.levelPoints, _game.tileManager.allTiles.Count(static tile => tile.tileType.IsPath())));

        // Players who drag a station without holding it first read how to move it.
        bool isTold = false;
        pointer.DraggedTooSoon += () => isTold = true;
        // The move follows the press at once, with no holding time, so the station stays and the
        // score is kept.
        Draw(pointer, 3, 1, 3, 0);
        Assert.Equal((true, 10), (isTold, _game.levelPoints));

        pointer.MouseDown(Center(3, 1));
        // The press has to last longer than holdTime before a move picks up the station. The extra
        // 0.2 keeps the test away from the exact limit.
        Run(pointer.holdTime + 0.2f);
        pointer.MouseMove(Center(4, 2));
        pointer.MouseUp();
        Assert.Equal(0, _game.levelPoints);
        // The first path still ends at 2 1. It is taken up there and led through row 2 into the
        // left side of the station, where its entrance is.
        Draw(pointer, 2, 1, 2, 2, 4, 2);
        // The path to the delivery tile began at the station, and is taken up at its loose end.
        pointer.MouseDown(Center(4, 1));
        Assert.Equal(ETileTypes.PathTool, pointer.selectedTile!.tileType);
        // Going back to 5 1 takes up the piece at 4 1. The path then turns down and reaches the
        // station from the right, where its exit is.
        pointer.MouseMove(Center(5, 1));
        pointer.MouseMove(Center(5, 2));
        pointer.MouseMove(Center(4, 2));
        Assert.Equal(10, _game.levelPoints);

        pointer.MouseDown(Center(4, 2));
        pointer.ClearClicked();
        Assert.Empty(_game.tileManager.stationTiles);
        Assert.Equal(0, _game.levelPoints);
    }

    [Fact]
    public void No_path_leads_to_a_station_that_stands_in_the_wrong_place()
    {
        var pointer = OrderPlanks();
        pointer.TakeStation(ETileTypes.StationCut);
        pointer.MouseMove(Center(3, 0));
        pointer.MouseUp();
        // The path comes from the left and the next one starts on the right, so both ends of the
        // station are tried. Neither may leave a piece.
        Draw(pointer, 0, 1, 2, 1, 2, 0, 3, 0);
        pointer.MouseUp();
        Draw(pointer, 3, 0, 7, 0, 7, 1);
        pointer.MouseUp();
        Assert.Equal("", Pieces());
    }

    [Fact]
    public void A_path_still_leads_through_a_piece_that_jumps()
    {
        var pointer = Pointer(6, 7);
        var logs = Product("Logs", EStationType.Resource);
        _game.currentLevelData!.goals = [new() { goalResource = logs, goalPoints = 10 }];
        var supply = Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]);
        (supply.resource, supply.startAmount) = (logs, 2);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1]);
        // This path uses one of the two units. The next drawing takes the other and stays under
        // the pointer, which is why none is left before anything else is connected.
        Draw(pointer, 0, 1, 5, 1);
        Draw(pointer, 0, 1, 0, 3, 3, 3);
        Assert.Equal(0, _game.tileManager.UnitsLeft(supply));
        // The pointer runs into the finished path from below, which makes a piece of it jump.
        pointer.MouseMove(Center(3, 1));
        // Half of the pulse time stops the movement in the middle, while the piece is still
        // enlarged.
        Run(pointer.pulseTileTime / 2);
        // Tiles made by Tile have no jiggleTransform, hence OrNull.
        Assert.Contains(_game.tileManager.allTiles, static tile => tile.jiggleTransform.OrNull()?.LocalScale.X > 2);
        // The points are counted again while the piece is enlarged. The first path must still
        // count, and the second one must have given its unit back: 2 - 1 = 1.
        _game.UpdateGoalListStars();
        Assert.Equal((10, 1), (_game.levelPoints, _game.tileManager.UnitsLeft(supply)));
    }

    [Fact]
    public void Players_are_told_if_there_is_no_room_for_a_path()
    {
        var pointer = Pointer(4, 5);
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]).resource = Product("Logs", EStationType.Resource);
        pointer.TakeStation(ETileTypes.StationCut);
        // The station stands directly beside the resource, so no cell is left between them for a
        // piece.
        pointer.MouseMove(Center(1, 1));
        pointer.MouseUp();
        bool isTold = false;
        pointer.NoRoomForPath += () => isTold = true;
        Draw(pointer, 0, 1, 1, 1);
        Assert.True(isTold);
    }

    [Theory]
    // The pointer enters the loose end, stops beside it, or comes from the other side.
    [InlineData(new[] { 3, 1, 5, 1 })]
    [InlineData(new[] { 3, 1, 4, 1 })]
    [InlineData(new[] { 5, 1, 3, 1 })]
    public void Two_paths_that_have_lost_their_station_can_be_joined(int[] cells)
    {
        var pointer = Pointer(6, 9);
        var logs = Product("Logs", EStationType.Resource);
        _game.currentLevelData!.goals = [new() { goalResource = logs, goalPoints = 10 }];
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]).resource = logs;
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [8, 1]);
        pointer.TakeStation(ETileTypes.StationCut);
        pointer.MouseMove(Center(4, 1));
        pointer.MouseUp();
        Draw(pointer, 0, 1, 4, 1);
        // This path has five pieces, at 5 1, 6 1, 6 2, 7 2 and 8 2. With the three on the left
        // that makes eight, and the cell of the removed station adds the ninth.
        Draw(pointer, 4, 1, 6, 1, 6, 2, 8, 2, 8, 1);
        pointer.MouseDown(Center(4, 1));
        pointer.ClearClicked();
        Run(0.1f);
        Assert.Equal(0, _game.levelPoints);
        Draw(pointer, cells);
        pointer.MouseUp();
        Assert.Equal(10, _game.levelPoints);
        Assert.Equal(9, _game.tileManager.allTiles.Count(static tile => tile.tileType.IsPath()));
        // It is one path now.
        pointer.MouseDown(Center(2, 1));
        pointer.ClearClicked();
        Assert.Equal("", Pieces());
    }

    [Fact]
    public void A_station_can_take_the_place_of_one_that_was_moved()
    {
        var pointer = OrderPlanks();
        Put();
        Draw(pointer, 0, 1, 3, 1);
        Draw(pointer, 3, 1, 7, 1);
        // Moving the station away leaves both paths lying with a gap at 3 1. The second Put fills
        // it, and the score must return without any drawing.
        pointer.MouseDown(Center(3, 1));
        Run(pointer.holdTime + 0.2f);
        pointer.MouseMove(Center(3, 3));
        pointer.MouseUp();
        Assert.Equal(0, _game.levelPoints);
        Put();
        Assert.Equal(10, _game.levelPoints);

        void Put()
        {
            pointer.TakeStation(ETileTypes.StationCut);
            pointer.MouseMove(Center(3, 1));
            pointer.MouseUp();
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_click_on_a_path_keeps_it_after_its_station_was_replaced(bool isCrowded)
    {
        var pointer = OrderPlanks();
        Put(3, 1);
        Draw(pointer, 0, 1, 3, 1);
        Draw(pointer, 3, 1, 7, 1);
        pointer.MouseDown(Center(3, 1));
        pointer.MouseUp();
        // The pointer is already up here, so ClearClicked has to remember what was clicked last.
        pointer.ClearClicked();
        Run(0.2f);
        Put(3, 1);
        if (isCrowded)
        {
            // The exit of this station opens to the same piece of path.
            Put(4, 2);
            // Three quarter turns bring the exit from the right to the top, towards 4 1. That
            // piece then has two stations beside it, and the click must not mix them up.
            _game.tileManager.RotateTile(_game.tileManager.stationTiles[^1], 3);
        }
        // The piece at 4 1 is the end of its path. At a loose end a press would take it up, but
        // here a station is attached, so a click may only select it.
        pointer.MouseDown(Center(4, 1));
        pointer.MouseUp();
        Run(1);
        Assert.Equal(10, _game.levelPoints);
        Assert.True(pointer.PressedTile.Exists());

        void Put(int column, int row)
        {
            pointer.TakeStation(ETileTypes.StationCut);
            pointer.MouseMove(Center(column, row));
            pointer.MouseUp();
        }
    }
}
