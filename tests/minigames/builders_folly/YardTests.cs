/*
 * Checks the yard's rules without a pointer: how tiles find their cells, how ways are followed,
 * what stations make, how goals and levels are counted, how saws catch workers, and one whole run.
 * The constructor wires up a game, Board gives it an empty level, and Tile and Straight put tiles
 * on it; after that a test calls the manager or rule it is about. Board has to come before the
 * tiles and goals, since it replaces the level data. Tests of pure counting rules need no board.
 */
using static BuildersFollyData;
using static BuildersFollyResource;

namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the builders' yard, on boards that are made by code.</summary>
public partial class YardTests : GameTest
{
    /// <summary>
    /// The test framework makes a new instance of the class for each case, so a case starts with
    /// its own game and an empty board.
    /// </summary>
    private readonly BuildersFollyGame _game;

    public YardTests()
    {
        var root = new SceneObject("Yard");
        // The root is off while the managers and their fields are filled in, and is switched on
        // last, so the components wake up with everything they refer to in place.
        root.SetActive(false);
        _game = root.Add<BuildersFollyGame>();
        _game.tileManager = root.Add<BuildersFollyTileManager>();
        _game.gridManager = root.Add<BuildersFollyGridManager>();
        _game.gridManager.gridSpot = new SceneObject("Spot").Add<BuildersFollyGridSpot>();
        _game.vazozorManager = root.Add<BuildersFollyVazozorManager>();
        _game.vazozorManager.vazozorPrefab = new SceneObject("Worker").Add<BuildersFollyVazozor>();
        _game.vazozorManager.cachedVazozorCount = 0;
        // This is what a station makes when its input fits none of its recipes, as the cases with
        // "junk" show.
        _game.junkResource = Product("junk", EStationType.None);
        _game.buildersFollyData = new BuildersFollyData_Scriptable();
        _game.unitMoveTime = 0.2f;
        root.SetActive(true);
    }

    /// <summary>
    /// Raw goods are made without input, which gives an empty array.
    /// </summary>
    private static BuildersFollyResource Product(string name, EStationType station, params BuildersFollyResource[] input) =>
        new() { Name = name, requiredStation = station, input = input };

    /// <summary>
    /// The level data is a new object, so goals must be set after this call or they are lost. All
    /// cells of the layout are 0, and the tests add their tiles by hand.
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
    /// Rows run down the board, towards negative z. Column 5 and row 2 give (5.5, 0, -2.5).
    /// </summary>
    private static Vector3 Center(int column, int row) => new(column + 0.5f, 0, -0.5f - row);

    /// <param name="cells">The column and row of each cell.</param>
    /// <param name="ways">The ways through the tile: x and z of each point.</param>
    private T Tile<T>(ETileTypes type, int[] cells, params float[][] ways) where T : BuildersFollyTile, new()
    {
        // The first cell is the tile's own place; further pairs in cells only add grid spots, as
        // for the Build station that covers two rows. The ways are in board coordinates, not
        // offsets from the tile as in Template.
        var root = new SceneObject($"{type}");
        root.SetActive(false);
        var tile = root.Add<T>();
        tile.tileType = type;
        if (tile is BuildersFollyStationTile station)
            station.stationType = StationTypeOf(type);
        (tile.gridXspot, tile.gridZspot) = (cells[0], cells[1]);
        // The root has to be in place before its points are made. They are its children, so a
        // later move would shift them.
        root.Transform.Position = Center(cells[0], cells[1]);
        tile.gridSpots = [.. cells.Chunk(2).Select(cell => At(root, Center(cell[0], cell[1])).Add<BuildersFollyGridSpot>())];
        tile.paths = [.. ways.Select(way => new BuildersFollyTile.Path
        {
            pathPoints = [.. way.Chunk(2).Select(point => At(root, new Vector3(point[0], 0, point[1])).Transform)],
        })];
        root.SetActive(true);
        // The tile manager gets to know the tile first, then the grid works out which cells its
        // spots lie on.
        _game.tileManager.AddTile(tile);
        _game.gridManager.SetTileGridSpots(tile);
        return tile;
    }

    /// <summary>
    /// The place is set after the parent, so it is a place on the board wherever the parent stands.
    /// </summary>
    private static SceneObject At(SceneObject parent, Vector3 place)
    {
        var made = new SceneObject("Point", parent);
        made.Transform.Position = place;
        return made;
    }

    /// <summary>
    /// The way runs from the left edge through the middle to the right edge. For column 3 and row 1
    /// that is x 3, 3.5 and 4 at z -1.5.
    /// </summary>
    private BuildersFollyTile Straight(int column, int row) =>
        Tile<BuildersFollyTile>(ETileTypes.PathStraight, [column, row], [column, -0.5f - row, column + 0.5f, -0.5f - row, column + 1, -0.5f - row]);

    /// <summary>
    /// With x = 2 the spot is as far from column 1 (1.5) as from column 2 (2.5), and column 2
    /// counts. With z = -2 it is between rows 1 and 2, and row 1 counts. The board ends at x = 12,
    /// so 12.6 is outside, and then both numbers become -1, although the row alone would be valid.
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
        // The arrays are indexed by row, then column. Corners and vSide spots lie between two
        // rows, so eight rows have only seven of them.
        Assert.Equal((8, 7, 7, 8), (grid.gridSpots_center.GetLength(0), grid.gridSpots_corner.GetLength(0), grid.gridSpots_vSide.GetLength(0),
            grid.gridSpots_hSide.GetLength(0)));
        // This spot is on the line between rows 0 and 1, in the middle of column 3. The name also
        // gives the row first.
        Assert.Equal(("0-3_vSide", new Vector3(3.5f, 0, -1)), (grid.gridSpots_vSide[0, 3].SceneObject.Name, grid.gridSpots_vSide[0, 3].position));
        Assert.Equal(("2-5", new Vector3(5.5f, 0, -2.5f)), (grid.gridSpots_center[2, 5].SceneObject.Name, grid.gridSpots_center[2, 5].position));
        // The corner belongs to the cell at its upper left: row 2 and column 4 give the point (5,
        // 0, -3).
        Assert.Equal(("2-4_corner", new Vector3(5, 0, -3)), (grid.gridSpots_corner[2, 4].SceneObject.Name, grid.gridSpots_corner[2, 4].position));
        Assert.Equal(new Vector3(1, 0, -3.5f), grid.gridSpots_hSide[3, 0].position);
        var tile = Tile<BuildersFollyTile>(ETileTypes.FixedBlock1, [0, 0]);
        // Only the spot is moved, while the tile keeps its numbers 0 0. The result shows that the
        // cell is found from the place of the spot.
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
        // The lower way climbs into the upper cell and leaves at the same point as the upper way,
        // (3, 0, -1.5). From there on one path serves both resources.
        Tile<BuildersFollyStationTile>(ETileTypes.StationBuild, [2, 1, 2, 2],
            [2, -1.5f, 2.5f, -1.5f, 3, -1.5f], [2, -2.5f, 2.5f, -2.5f, 2.5f, -1.5f, 3, -1.5f]);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1], [5.5f, -1.5f]);
        Straight(1, 1);
        Straight(1, 2);
        Straight(3, 1);
        // Drawn from the delivery tile: workers walk it backwards.
        Tile<BuildersFollyTile>(ETileTypes.PathStraight, [4, 1], [5, -1.5f, 4.5f, -1.5f, 4, -1.5f]);
        _game.pathManager.MakePaths();
        // The way from the lower resource comes first, although that resource was added second.
        var (lower, upper) = (_game.pathManager.paths[0], _game.pathManager.paths[1]);
        Assert.Equal([(0, 2), (1, 2), (2, 2), (2, 1), (3, 1), (4, 1), (5, 1)],
            lower.gridSpots.Select(static cell => (cell!.gridXspot, cell.gridZspot)));
        Assert.Equal([EStationType.Resource, EStationType.Build, EStationType.Deliver], upper.stations.Select(static station => station.stationType));
        // The two ways have the same stations after the start, where only the resources differ.
        Assert.Equal(lower.stations.Skip(1), upper.stations.Skip(1));
        Assert.NotSame(lower.stations[0], upper.stations[0]);
        // Part 1 lies between the Build station and the delivery tile, and its second cell is 4 1.
        // That tile's points run from x 5 to 4, but the way enters at 4 and leaves at 5, so the
        // points must have been turned round.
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
        // Each way begins where the one before it ends, and the last one returns to (2, 0, -1.5),
        // where the first began. Following the ring has to stop by itself, or this test would
        // never end.
        float[][] ring = [[2, -1.5f, 2.5f, -1.5f, 3, -1.5f], [3, -1.5f, 3.5f, -1.5f, 3.5f, -2], [3.5f, -2, 3.5f, -2.5f, 3, -2.5f],
            [3, -2.5f, 2.5f, -2.5f, 2, -2], [2, -2, 2, -1.7f, 2, -1.5f]];
        for (int i = 0; i < ring.Length; i++)
            Tile<BuildersFollyTile>(ETileTypes.PathCorner, [2 + i % 2, 1 + i / 2], ring[i]);
        _game.pathManager.MakePaths();
        // Only the resource is left, because the ring leads to no other station.
        Assert.Single(_game.pathManager.paths[0].stations);
    }

    [Fact]
    public void A_material_with_two_paths_has_two_ways()
    {
        Board(5, 6);
        // The resource has no ways of its own, so both paths start at the middle of its cell.
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [2, 2]);
        Straight(3, 2);
        Tile<BuildersFollyTile>(ETileTypes.PathCorner, [2, 1], [2.5f, -2, 2.5f, -1.5f, 3, -1.5f]);
        Straight(3, 1);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [4, 2], [4.5f, -2.5f]);
        _game.pathManager.MakePaths();
        Assert.Equal(2, _game.pathManager.paths.Count);
        // The resource has two ways out. The first one leads to the goal, the other one ends in nothing.
        var (first, second) = (_game.pathManager.paths[0], _game.pathManager.paths[1]);
        // The entry point of a piece is left out, since the way only passes through it: the
        // straight at 3 2 gives 3.5 and 4, but not 3.
        Assert.Equal([new(2.5f, 0, -2.5f), new(3.5f, 0, -2.5f), new(4, 0, -2.5f), new(4.5f, 0, -2.5f)], first.path);
        Assert.Equal([new(2.5f, 0, -2.5f), new(2.5f, 0, -1.5f), new(3, 0, -1.5f), new(3.5f, 0, -1.5f), new(4, 0, -1.5f)], second.path);
        // The first way has the resource and the delivery tile, the second only the resource.
        Assert.Equal((2, 1), (first.stations.Count, second.stations.Count));
        // A dead end still has a path part with its cells, so workers can walk into it. The cell
        // of the resource isn't among them.
        Assert.Equal([(2, 1), (3, 1)], second.pathParts.Single().pathGridSpots.Select(static cell => (cell.gridXspot, cell.gridZspot)));
    }

    [Fact]
    public void Nobody_carries_on_what_goes_from_station_to_station_without_a_path()
    {
        Board(4, 8);
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]);
        Straight(1, 1);
        // The Cut station's exit and the Sew station's entrance are the same point, (3, 0, -1.5),
        // with no piece between them.
        Tile<BuildersFollyStationTile>(ETileTypes.StationCut, [2, 1], [2, -1.5f, 3, -1.5f]);
        Tile<BuildersFollyStationTile>(ETileTypes.StationSew, [3, 1], [3, -1.5f, 4, -1.5f]);
        Straight(4, 1);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1], [5.5f, -1.5f]);
        _game.pathManager.MakePaths();
        // The way ends at the Cut station. Its only part is the one from the resource, although
        // the tiles behind would lead on to the delivery tile.
        Assert.Equal((2, 1), (_game.pathManager.paths[0].stations.Count, _game.pathManager.paths[0].pathParts.Count));
    }

    /// <param name="inputs">What arrives. A star marks what comes from a station, and "-" a station that makes nothing yet.</param>
    [Theory]
    // With two products, the choice goes on past the missing third one.
    [InlineData(ETileTypes.StationCut, "Logs", EResourceOption._2, "right", "Plank", EResourceOption._1)]
    [InlineData(ETileTypes.StationCut, "Logs", EResourceOption._1, "left", "Beam", EResourceOption._2)]
    [InlineData(ETileTypes.StationCut, "Bones", EResourceOption._1, "left", "junk", EResourceOption._2)]
    // A workbench takes its ingredients in any order.
    [InlineData(ETileTypes.StationBuild, "Beam* Plank*", EResourceOption._1, "", "Table", EResourceOption._1)]
    [InlineData(ETileTypes.StationBuild, "Plank* Logs", EResourceOption._1, "", "junk", EResourceOption._1)]
    [InlineData(ETileTypes.StationCut, "-", EResourceOption._1, "", null, EResourceOption._1)]
    [InlineData(ETileTypes.StationDye, "junk*", EResourceOption._1, "", "junk", EResourceOption._1)]
    public void A_station_makes_what_the_player_chooses(ETileTypes type, string inputs, EResourceOption from, string arrow, string? product,
        EResourceOption to)
    {
        Board(4, 6);
        BuildersFollyResource logs = Product("Logs", EStationType.Resource), bones = Product("Bones", EStationType.Resource);
        BuildersFollyResource plank = Product("Plank", EStationType.Cut, logs), beam = Product("Beam", EStationType.Cut, logs);
        // Plank and Beam are both cut from logs, so the option is what tells them apart. Bones
        // give only the Comb, which is why option 2 makes junk of them.
        beam.resourceOption = EResourceOption._2;
        _game.junkResource.canBeDyed = false;
        BuildersFollyResource[] all = [logs, bones, plank, beam, Product("Comb", EStationType.Cut, bones), _game.junkResource];
        _game.buildersFollyData.StationData =
        [
            new() { stationType = EStationType.Cut, resources = all[2..5] },
            new() { stationType = EStationType.Build, resources = [Product("Table", EStationType.Build, plank, beam)] },
        ];
        var station = Tile<BuildersFollyStationTile>(type, [2, 1], [2, -1.5f, 3, -1.5f]);
        station.resourceOption = from;
        string[] words = inputs.Split(' ');
        for (int i = 0; i < words.Length; i++)
        {
            // The star is not part of the name. "-" matches no name and gives null, which the next
            // line turns into a station without a product.
            var good = Array.Find(all, good => good.Name == words[i].TrimEnd('*'));
            if (words[i].EndsWith('*') || !good.Exists())
            {
                // Goods from a station are read from outPutResource, raw goods from the resource
                // of a pile, so the two need different kinds of supplier.
                var supplier = Tile<BuildersFollyStationTile>(ETileTypes.StationSew, [0, i], [0, 0, 0, 0]);
                (station.inputTile[i], supplier.outPutResource) = (supplier, good);
            }
            else
            {
                var supplier = Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, i]);
                (station.inputTile[i], supplier.resource) = (supplier, good);
            }
        }
        // With an arrow, ChangeOption has to store the new product itself. Without one,
        // UpdateInfoOutput only returns it, and the test puts it in place.
        if (arrow.Length > 0)
            _game.ChangeOption(station, toLeft: arrow == "left");
        else
            station.outPutResource = _game.UpdateInfoOutput(station, true);
        Assert.Equal((product, to), (station.outPutResource.OrNull()?.Name, station.resourceOption));
    }

    [Theory]
    [InlineData(EResourceColor.Red, null, EResourceColor.Red)]
    [InlineData(EResourceColor.Red, EResourceColor.White, EResourceColor.White)]
    [InlineData(null, EResourceColor.Red, EResourceColor.Mixed)]
    public void A_workbench_mixes_the_colours_of_its_parts(EResourceColor? first, EResourceColor? second, EResourceColor made)
    {
        Board(4, 6);
        var bench = Tile<BuildersFollyStationTile>(ETileTypes.StationBuild, [2, 1], [2, -1.5f, 3, -1.5f]);
        // The order of the parts counts. Red first and a pile second stays Red, but a pile first
        // and Red second is Mixed. Two dyed parts, Red and then White, give White.
        bench.inputTile = [Supplier(first), Supplier(second)];
        Assert.Equal(made, BuildersFollyGame.DyeStationColorSet(bench));

        // Null stands for a pile.
        BuildersFollyTile Supplier(EResourceColor? color)
        {
            if (color is null)
                return Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 0]);
            // The workbench looks at the colour that the supplier gives out, so that is set
            // directly. Where the supplier stands doesn't matter here.
            var dyer = Tile<BuildersFollyStationTile>(ETileTypes.StationDye, [0, 0], [0, 0, 0, 0]);
            dyer.resourceDyeColor_output = color.Value;
            return dyer;
        }
    }

    [Theory]
    // The message runs from the last goal to the first: the product, its station and the colour.
    [InlineData("Beam 10 White, Shirt 5 White, Flag 15 Blue", "Flag Blue, Beam White", "10 0 15", "2 1 2 1 0 0")]
    // A delivery counts for one goal, and the first one gets it.
    [InlineData("Plank 5 White, Plank 10 White", "Plank White", "5 0", "0 0 0")]
    // The colour must be right. Something that two stations make counts for the first one.
    [InlineData("Flag 10 Red, Plank 10 White", "Flag White, , Plank White", "0 10", "0 0 0")]
    [InlineData("Beam 10 White", "junk White", "0", "")]
    public void Goals_count_what_arrives(string goals, string delivered, string points, string message)
    {
        BuildersFollyResource[] all = [.. "Plank Beam Shirt Flag junk".Split(' ').Select(static name => Product(name, EStationType.Cut))];
        BuildersFollyResource Find(string name) => Array.Find(all, good => good.Name == name)!;
        // The numbers in the message are places in these lists. Flag is 2 in station 1, and Blue
        // is 2, so it reads "2 1 2"; Beam is 1 in station 0, which with White gives "1 0 0". Plank
        // is in both lists, and station 0 is found first.
        _game.buildersFollyData.StationData = [new() { resources = all[..2] }, new() { resources = [all[2], all[0], all[3]] }];
        BuildersFollyLevel_Scriptable.BuildersFollyGoal[] asked = [.. goals.Split(", ").Select(goal => goal.Split(' ')).Select(goal =>
            new BuildersFollyLevel_Scriptable.BuildersFollyGoal
            {
                goalResource = Find(goal[0]), goalPoints = int.Parse(goal[1]), dyeColor = Enum.Parse<EResourceColor>(goal[2]),
            })];
        // CountGoals writes newpoints into the goals and returns their sum. A delivery that isn't
        // a name and a colour, such as the empty one between two commas, becomes null and must be
        // passed over.
        int sum = BuildersFollyGame.CountGoals(asked, delivered.Split(", ").Select(one => one.Split(' ') is [var name, var color]
            ? (Find(name), Enum.Parse<EResourceColor>(color)) : ((BuildersFollyResource, EResourceColor)?)null));
        Assert.Equal(points, string.Join(' ', asked.Select(static goal => goal.newpoints)));
        Assert.Equal(asked.Sum(static goal => goal.newpoints), sum);
        // ResultsOf gets only the goals, not the deliveries, so it has to come after CountGoals
        // has filled in the points. Goals with 0 points are missing from the message.
        Assert.Equal(message, string.Join(' ', _game.ResultsOf(asked).Products.Select(static product =>
            $"{product.Resource} {product.Station} {product.Dye}")));
    }

    /// <summary>
    /// In the first case five levels have 10 points, which opens those five and the sixth. The 12
    /// further on opens nothing, because the levels before it have none. In the second case 20
    /// opens level two, but 9 is too little for level three.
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
        // Of nine levels the one before the last is looked at, and its 12 must not be kept. Of
        // four it is the last one, where 15 is kept.
        Assert.Equal(lastButOne, levels[^(scores.Length == 9 ? 2 : 1)].highScore);
    }

    /// <summary>
    /// In the second case worker and saw start five cells apart in the same row. That is an odd
    /// number, so they never share a cell but change places between columns 2 and 3. The track
    /// covers columns 2 to 5, so the worker lands in column 1.
    /// </summary>
    [Theory]
    // The saw and the worker arrive in the same cell.
    [InlineData(new[] { 0, 1, 1, 1, 2, 1, 3, 1 }, new[] { 2, 3, 2, 2, 2, 1 }, 3, true, 1, 1)]
    // The saw and the worker would pass through each other: the worker is thrown back to before the track.
    [InlineData(new[] { 0, 2, 1, 2, 2, 2, 3, 2, 4, 2 }, new[] { 5, 2, 4, 2, 3, 2, 2, 2 }, 4, true, 1, 2)]
    // The saw leaves as the worker comes.
    [InlineData(new[] { 0, 1, 1, 1, 2, 1 }, new[] { 1, 1, 1, 0 }, 3, false, 2, 1)]
    public void Saws_catch_workers(int[] way, int[] track, int steps, bool isCaught, int column, int row)
    {
        Board(5, 7);
        // The saw has to be the first tile, because the worker's cells are later taken from all
        // tiles but the first. Its grid spots are the cells of its track, in order.
        var saw = Tile<BuildersFollySawTrapTile>(ETileTypes.FixedSawTrap3, track);
        saw.ResetTrap();
        foreach (int[] cell in way.Chunk(2))
            Straight(cell[0], cell[1]);
        var cells = _game.tileManager.allTiles.Skip(1).Select(static tile => tile.gridSpots[0]).ToList();
        // The worker is put on the way by hand, without MakePaths or a run, so that saw and worker
        // both begin at their first cell.
        var worker = new SceneObject("Worker").Add<BuildersFollyVazozor>();
        (worker.pathPart, worker.state) = (new BuildersFollyPath.PathPart { pathGridSpots = cells }, BuildersFollyVazozor.EState.GotoPathPartEnd);
        _game.vazozorManager.activeVazozors.Add(worker);
        for (int i = 0; i < steps; i++)
            _game.Step();
        Assert.Equal(isCaught ? BuildersFollyVazozor.EState.Trapped : BuildersFollyVazozor.EState.DeadEnd, worker.state);
        // The steps decide the outcome at once, but the worker still has to move there. Only then
        // is it exactly in the middle of a cell.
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
        _game.currentLevelData!.goals = [new() { goalResource = plank, goalPoints = 10 }];
        Tile<BuildersFollyResourceTile>(ETileTypes.FixedResource, [0, 1]).resource = logs;
        var station = Tile<BuildersFollyStationTile>(ETileTypes.StationCut, [2, 1], [2, -1.5f, 2.5f, -1.5f, 3, -1.5f]);
        Tile<BuildersFollyFixedTile>(ETileTypes.FixedDeliver, [5, 1], [5.5f, -1.5f]);
        // Column 2 is left free for the station, so the way has one part before it and one behind
        // it.
        foreach (int column in (int[])[1, 3, 4])
            Straight(column, 1);
        _game.tileManager.CheckTilesPlacement();
        // The station learns here where its input comes from. Without this the next line would
        // have no logs to make a plank of.
        Assert.IsType<BuildersFollyResourceTile>(station.inputTile[0] = _game.tileManager.FindPreviousStation(station, 0));
        station.outPutResource = _game.UpdateInfoOutput(station, true);
        _game.StartRun();
        Assert.Equal(BuildersFollyGame.EgameState.running, _game.GameState);
        // The end of the level alone isn't enough: a worker must also have begun to celebrate. The
        // test gives up after 20.
        Until(() => _game.vazozorManager.levelEnded && _game.vazozorManager.activeVazozors.Exists(
            static worker => worker.state == BuildersFollyVazozor.EState.Celebrate), 20);
        // There is one worker for each of the two parts of the way.
        Assert.Equal(2, _game.vazozorManager.activeVazozors.Count);
        // The plank must have arrived as the product that was asked for, as a worker celebrates a
        // goal and not just the end.
        Assert.Contains(_game.vazozorManager.activeVazozors, worker => worker.CelebrateTypeOf() == BuildersFollyVazozor.ECelebrateType.Goal);
    }

    [Theory]
    [InlineData("2 1 2 1 0 0", 25)]
    [InlineData("1 0 0", 10)]
    [InlineData("1 0 0 1 0 0", 10)]
    [InlineData("", 0)]
    public void The_server_counts_each_goal_once(string words, int points)
    {
        (BuildersFollyRules.Product, int)[] goals = [(new(1, 0, 0), 10), (new(0, 1, 0), 5), (new(2, 1, 2), 15)];
        // The numbers come in threes: product, station and dye, in the order of the message in
        // Goals_count_what_arrives. Empty entries are dropped, because an empty text would
        // otherwise give one word that can't be parsed.
        var produced = words.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse).Chunk(3)
            .Select(static product => new BuildersFollyRules.Product(product[0], product[1], product[2]));
        // "2 1 2 1 0 0" meets the goals of 15 and 10, which makes 25. The same product sent twice
        // still gives only 10.
        Assert.Equal(points, BuildersFollyRules.PointsOf(goals, produced));
    }
}
