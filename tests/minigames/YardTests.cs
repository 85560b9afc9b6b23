/*
 * Checks grid, paths, stations, levels, saws, workers and the server's count of points on small
 * boards without the real scene. The constructor wires a game and its managers together; a test
 * then calls Board to make the grid and Tile or Straight to lay tiles on it, and after that asks
 * the path manager, steps the game or starts a run. All of them work on the shared _game, and
 * tiles need a board first. The tests of unlocking and of the server's count use static methods
 * and need no board.
 */
using static BuildersFollyData;
using static BuildersFollyResource;

namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the builders' yard, on boards that are made by code.</summary>
public partial class YardTests : GameTest
{
    private readonly BuildersFollyGame _game;

    /// <summary>
    /// The test runner makes a new instance for each case, so no board carries over from one to the
    /// next.
    /// </summary>
    public YardTests()
    {
        var root = new SceneObject("Yard");
        // Stays inactive until all managers and prefabs are set, so that nothing starts up with
        // half of them missing.
        root.SetActive(false);
        _game = root.Add<BuildersFollyGame>();
        _game.tileManager = root.Add<BuildersFollyTileManager>();
        _game.gridManager = root.Add<BuildersFollyGridManager>();
        _game.gridManager.gridSpot = new SceneObject("Spot").Add<BuildersFollyGridSpot>();
        _game.vazozorManager = root.Add<BuildersFollyVazozorManager>();
        _game.vazozorManager.vazozorPrefab = new SceneObject("Worker").Add<BuildersFollyVazozor>();
        _game.vazozorManager.cachedVazozorCount = 0;
        _game.junkResource = Product("junk", EStationType.None);
        _game.buildersFollyData = new BuildersFollyData_Scriptable();
        _game.unitMoveTime = 0.2f;
        root.SetActive(true);
    }

    /// <summary>
    /// Without input the array is empty and not null, as for raw materials. A product with input is
    /// made from it at the required station.
    /// </summary>
    private static BuildersFollyResource Product(string name, EStationType station, params BuildersFollyResource[] input) =>
        new() { Name = name, requiredStation = station, input = input };

    /// <summary>
    /// Only the size of the center grid is given, with zeros in all cells. It takes rows first,
    /// while the helpers that place things take the column first. It also replaces the level data,
    /// so goals must be set after it.
    /// </summary>
    private void Board(int rows, int columns)
    {
        _game.currentLevelData = new BuildersFollyLevel_Scriptable
        {
            RowsInfo_CenterGrid =
                [.. Enumerable.Range(0, rows).Select(_ => new BuildersFollyLevel_Scriptable.RowInfo { columnsInfo = new int[columns] })],
        };
        _game.SetupLevel();
    }

    /// <summary>
    /// Column 5, row 2 gives 5.5, 0, -2.5.
    /// </summary>
    private static Vector3 Center(int column, int row) => new(column + 0.5f, 0, -0.5f - row);

    /// <param name="cells">The column and row of each cell.</param>
    /// <param name="ways">The ways through the tile: x and z of each point.</param>
    private T Tile<T>(ETileTypes type, int[] cells, params float[][] ways) where T : BuildersFollyTile, new()
    {
        var root = new SceneObject($"{type}");
        // Cells and ways are filled in before the tile becomes active.
        root.SetActive(false);
        var tile = root.Add<T>();
        tile.tileType = type;
        if (tile is BuildersFollyStationTile station)
            station.stationType = StationTypeOf(type);
        (tile.gridXspot, tile.gridZspot) = (cells[0], cells[1]);
        root.Transform.Position = Center(cells[0], cells[1]);
        // The spots keep the order of the cells, so 2, 1, 2, 2 gives two spots in column 2, rows 1
        // and 2.
        tile.gridSpots = [.. cells.Chunk(2).Select(cell => At(root, Center(cell[0], cell[1])).Add<BuildersFollyGridSpot>())];
        // Each way is a list of x and z pairs in the space of the world. A tile without ways gets
        // an empty list.
        tile.paths = [.. ways.Select(way => new BuildersFollyTile.Path
        {
            pathPoints = [.. way.Chunk(2).Select(point => At(root, new Vector3(point[0], 0, point[1])).Transform)],
        })];
        root.SetActive(true);
        // The tile manager keeps tiles in the order in which they are added, and the test of the
        // saws relies on that.
        _game.tileManager.AddTile(tile);
        _game.gridManager.SetTileGridSpots(tile);
        return tile;
    }

    private static SceneObject At(SceneObject parent, Vector3 place)
    {
        // The position is set after the parent, so it is a place in the world and not an offset.
        var made = new SceneObject("Point", parent);
        made.Transform.Position = place;
        return made;
    }

    /// <summary>
    /// Runs from the left edge over the center to the right edge. For column 3, row 1 the points
    /// have x 3, 3.5 and 4 and z -1.5.
    /// </summary>
    private BuildersFollyTile Straight(int column, int row) =>
        Tile<BuildersFollyTile>(ETileTypes.PathStraight, [column, row], [column, -0.5f - row, column + 0.5f, -0.5f - row, column + 1, -0.5f - row]);

    /// <summary>
    /// On a board of 12 columns, x 12.6 lies beyond the last one, and the tile then gets -1 for
    /// both column and row.
    /// </summary>
    [Theory]
    [InlineData(5.5f, -2.5f, 5, 2)]
    // Half way between two cells, the right column and the upper row count.
    [InlineData(2, -1.5f, 2, 1)]
    [InlineData(1.5f, -2, 1, 1)]
    [InlineData(12.6f, -1.5f, -1, -1)]
    public void A_tile_covers_the_cells_that_it_lies_on(float x, float z, int column, int row)
    {
        Board(8, 12);
        var grid = _game.gridManager;
        // Side spots lie on the borders between cells. Those of vSide lie between two rows, so 8
        // rows have 7 of them, while those of hSide lie between two columns and exist in each of
        // the 8 rows.
        Assert.Equal((8, 7, 7, 8), (grid.gridSpots_center.GetLength(0), grid.gridSpots_corner.GetLength(0), grid.gridSpots_vSide.GetLength(0),
            grid.gridSpots_hSide.GetLength(0)));
        Assert.Equal(("0-3_vSide", new Vector3(3.5f, 0, -1)), (grid.gridSpots_vSide[0, 3].SceneObject.Name, grid.gridSpots_vSide[0, 3].position));
        Assert.Equal(new Vector3(1, 0, -3.5f), grid.gridSpots_hSide[3, 0].position);
        var tile = Tile<BuildersFollyTile>(ETileTypes.FixedBlock1, [0, 0]);
        // The spot moves after the tile was laid, so the second call has to find the cell anew
        // from its position.
        tile.gridSpots[0].Transform.Position = new Vector3(x, 0, z);
        grid.SetTileGridSpots(tile);
        Assert.Equal((column, row), (tile.gridSpots[0].gridXspot, tile.gridSpots[0].gridZspot));
    }

    [Fact]
    public void Ways_lead_through_stations_and_share_what_comes_after_a_Build_station()
    {
        Board(6, 7);
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]);
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 2]);
        // One way for each input: the first passes straight through row 1, and the second enters
        // in row 2 and climbs to the same exit at 3, -1.5.
        Tile<BuildersFollyStationTile>(ETileTypes.StationBuild, [2, 1, 2, 2],
            [2, -1.5f, 2.5f, -1.5f, 3, -1.5f], [2, -2.5f, 2.5f, -2.5f, 2.5f, -1.5f, 3, -1.5f]);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1], [5.5f, -1.5f]);
        Straight(1, 1);
        Straight(1, 2);
        Straight(3, 1);
        // Drawn from the delivery tile: workers walk it backwards.
        Tile<BuildersFollyTile>(ETileTypes.PathStraight, [4, 1], [5, -1.5f, 4.5f, -1.5f, 4, -1.5f]);
        _game.pathManager.MakePaths();
        // The path from the lower supply comes first, although its tile was added second.
        var (lower, upper) = (_game.pathManager.paths[0], _game.pathManager.paths[1]);
        Assert.Equal([(0, 2), (1, 2), (2, 2), (2, 1), (3, 1), (4, 1), (5, 1)],
            lower.gridSpots.Select(static cell => (cell!.gridXspot, cell.gridZspot)));
        Assert.Equal([EStationType.Resource, EStationType.Build, EStationType.Deliver], upper.stations.Select(static station => station.stationType));
        // After their own supplies both paths hold equal stations, because they join in the Build
        // station.
        Assert.Equal(lower.stations.Skip(1), upper.stations.Skip(1));
        Assert.NotSame(lower.stations[0], upper.stations[0]);
        // The second cell after the Build station is the tile that was drawn backwards. It must be
        // entered at x 4 and left at x 5, against the order of its points.
        var last = lower.pathParts[1].pathGridSpots[1];
        Assert.Equal((new Vector3(4, 0, -1.5f), new Vector3(5, 0, -1.5f)), (last.enterPoint, last.exitPoint));
        Assert.Equal(new Vector3(5.5f, 0, -1.5f), lower.path[^1]);
    }

    [Fact]
    public void A_ring_of_paths_is_a_dead_end()
    {
        Board(6, 7);
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]);
        Straight(1, 1);
        // Each way begins where the one before it ends, and the last returns to 2, -1.5, where the
        // first began. A search that only followed the next way would go round without end.
        float[][] ring = [[2, -1.5f, 2.5f, -1.5f, 3, -1.5f], [3, -1.5f, 3.5f, -1.5f, 3.5f, -2], [3.5f, -2, 3.5f, -2.5f, 3, -2.5f],
            [3, -2.5f, 2.5f, -2.5f, 2, -2], [2, -2, 2, -1.7f, 2, -1.5f]];
        for (int i = 0; i < ring.Length; i++)
            Tile<BuildersFollyTile>(ETileTypes.PathCorner, [2 + i % 2, 1 + i / 2], ring[i]);
        _game.pathManager.MakePaths();
        // The supply is the only station, as no delivery tile can be reached.
        Assert.Single(_game.pathManager.paths[0].stations);
    }

    /// <summary>
    /// Moving left from the first option also passes the missing third and lands on the second.
    /// Bones have a single product here, so their second option gives junk.
    /// </summary>
    [Theory]
    // With two products, the choice goes on past the missing third one.
    [InlineData("Logs", EResourceOption._2, false, "Plank", EResourceOption._1)]
    [InlineData("Logs", EResourceOption._1, true, "Beam", EResourceOption._2)]
    [InlineData("Bones", EResourceOption._1, true, "junk", EResourceOption._2)]
    public void A_station_makes_what_the_player_chooses(string material, EResourceOption from, bool toLeft, string product, EResourceOption to)
    {
        Board(4, 6);
        BuildersFollyResource logs = Product("Logs", EStationType.Resource), bones = Product("Bones", EStationType.Resource);
        var beam = Product("Beam", EStationType.Cut, logs);
        // Two products from logs need different options to be told apart; the others keep the
        // default.
        beam.resourceOption = EResourceOption._2;
        BuildersFollyResource[] products = [Product("Plank", EStationType.Cut, logs), beam, Product("Comb", EStationType.Cut, bones)];
        _game.buildersFollyData.StationData = [new() { stationType = EStationType.Cut, resources = products }];
        var supply = Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]);
        supply.resource = material == "Logs" ? logs : bones;
        var station = Tile<BuildersFollyStationTile>(ETileTypes.StationCut, [2, 1], [2, -1.5f, 3, -1.5f]);
        (station.inputTile[0], station.resourceOption) = (supply, from);
        _game.ChangeOption(station, toLeft);
        Assert.Equal((product, to), (station.outPutResource!.Name, station.resourceOption));
    }

    /// <summary>
    /// Five scores of 10 open six levels, while a 9 does not open the next one. The 12 in the first
    /// row must not appear as a high score, but the 15 in the third row must.
    /// </summary>
    [Theory]
    [InlineData(new[] { 10, 10, 10, 10, 10, 0, 0, 12, 0 }, 6, 0)]
    [InlineData(new[] { 20, 9, 0, 0 }, 2, 0)]
    [InlineData(new[] { 10, 0, 0, 15 }, 2, 15)]
    public void Ten_points_open_the_next_level(int[] scores, int open, int lastButOne)
    {
        BuildersFollyLevel_Scriptable[] levels = [.. scores.Select(static _ => new BuildersFollyLevel_Scriptable())];
        BuildersFollyGame.InitLevels(levels, scores);
        Assert.Equal(open, levels.Count(static level => level.isUnlocked));
        // Looks at the eighth level when there are nine and at the very last one otherwise,
        // whatever the parameter's name says.
        Assert.Equal(lastButOne, levels[^(scores.Length == 9 ? 2 : 1)].highScore);
    }

    /// <summary>
    /// Way and track are pairs of column and row. In the first case they share only 2, 1, and the
    /// caught worker ends at 1, 1, the cell before it. In the last case the worker gets through and
    /// stops at 2, 1, the end of its way.
    /// </summary>
    [Theory]
    // The saw and the worker arrive in the same cell.
    [InlineData(new[] { 0, 1, 1, 1, 2, 1, 3, 1 }, new[] { 2, 3, 2, 2, 2, 1 }, 3, true, 1, 1)]
    // They would pass through each other: the worker is thrown back to before the track.
    [InlineData(new[] { 0, 2, 1, 2, 2, 2, 3, 2, 4, 2 }, new[] { 5, 2, 4, 2, 3, 2, 2, 2 }, 4, true, 1, 2)]
    // The saw leaves as the worker comes.
    [InlineData(new[] { 0, 1, 1, 1, 2, 1 }, new[] { 1, 1, 1, 0 }, 3, false, 2, 1)]
    public void Saws_catch_workers(int[] way, int[] track, int steps, bool isCaught, int column, int row)
    {
        Board(5, 7);
        var saw = Tile<BuildersFollySawTrapTile>(ETileTypes.FixedSawTrap3, track);
        saw.ResetTrap();
        foreach (int[] cell in way.Chunk(2))
            Straight(cell[0], cell[1]);
        // The saw was added first, so skipping one tile leaves the cells of the way in walking
        // order.
        var cells = _game.tileManager.allTiles.Skip(1).Select(static tile => tile.gridSpots[0]).ToList();
        // The worker gets its part of a path directly, without supply or path search, and must be
        // among the active workers for the game's steps to move it.
        var worker = new SceneObject("Worker").Add<BuildersFollyVazozor>();
        (worker.pathPart, worker.state) = (new BuildersFollyPath.PathPart { pathGridSpots = cells }, BuildersFollyVazozor.EState.GotoPathPartEnd);
        _game.vazozorManager.activeVazozors.Add(worker);
        for (int i = 0; i < steps; i++)
            _game.Step();
        Assert.Equal(isCaught ? BuildersFollyVazozor.EState.Trapped : BuildersFollyVazozor.EState.DeadEnd, worker.state);
        // The state is settled by the steps alone, but the movement on screen needs time before
        // the position can be compared.
        Run(2);
        Assert.Equal(Center(column, row), worker.Transform.Position);
    }

    [Fact]
    public void Workers_carry_a_resource_through_a_station_to_the_delivery_tile()
    {
        Board(4, 7);
        var logs = Product("Logs", EStationType.Resource);
        var plank = Product("Plank", EStationType.Cut, logs);
        _game.buildersFollyData.StationData = [new() { stationType = EStationType.Cut, resources = [plank] }];
        // Must come after Board, which makes new level data.
        _game.currentLevelData!.goals = [new() { goalResource = plank, goalPoints = 10 }];
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]).resource = logs;
        var station = Tile<BuildersFollyStationTile>(ETileTypes.StationCut, [2, 1], [2, -1.5f, 2.5f, -1.5f, 3, -1.5f]);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1], [5.5f, -1.5f]);
        // Fills the gaps between the supply in column 0, the station in column 2 and the delivery
        // tile in column 5.
        foreach (int column in (int[])[1, 3, 4])
            Straight(column, 1);
        // The assertion also stores the supply as the station's input. The next line needs it,
        // because the output follows from what comes in.
        Assert.IsType<BuildersFollyResourceTile>(station.inputTile[0] = _game.tileManager.FindPreviousStation(station, 0));
        station.outPutResource = _game.UpdateInfoOutput(station, true);
        _game.StartRun();
        Assert.Equal(BuildersFollyGame.EgameState.running, _game.GameState);
        // Both must hold at once: the level has ended and a worker celebrates.
        Until(() => _game.vazozorManager.levelEnded && _game.vazozorManager.activeVazozors.Exists(
            static worker => worker.state == BuildersFollyVazozor.EState.Celebrate), 20);
        Assert.Equal(2, _game.vazozorManager.activeVazozors.Count);
        Assert.Contains(_game.vazozorManager.activeVazozors, worker => worker.CelebrateTypeOf() == BuildersFollyVazozor.ECelebrateType.Goal);
    }

    /// <summary>
    /// Words come in threes, one product for each three. The first case holds the goals worth 15
    /// and 10, which makes 25. In the third case the same product comes twice and still counts 10.
    /// No words mean no products and no points.
    /// </summary>
    [Theory]
    [InlineData("2 1 2 1 0 0", 25)]
    [InlineData("1 0 0", 10)]
    [InlineData("1 0 0 1 0 0", 10)]
    [InlineData("", 0)]
    public void The_server_counts_each_goal_once(string words, int points)
    {
        (BuildersFollyRules.Product, int)[] goals = [(new(1, 0, 0), 10), (new(0, 1, 0), 5), (new(2, 1, 2), 15)];
        var produced = BuildersFollyRules.Read(words.Split(' ', StringSplitOptions.RemoveEmptyEntries))!;
        Assert.Equal(points, BuildersFollyRules.PointsOf(goals, produced));
        // A word that is not a number makes the whole list invalid, and the result is null instead
        // of the part that could be read.
        Assert.Null(BuildersFollyRules.Read(["1", "x", "2"]));
    }
}
