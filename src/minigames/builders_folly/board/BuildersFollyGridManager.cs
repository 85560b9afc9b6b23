/*
 * Lays out a level's board and maps world positions back to its cells. SetupGrid sizes four arrays
 * from the level's centre layout: one for the cells, three for the anchors between them.
 * SetupGrids then destroys the earlier spots, places new ones, lets the tile manager load the
 * level's tiles and records which cells each tile covers. That lookup compares positions with the
 * centre spots, so they must be in place first. PlacesFor picks the array that suits a tile's
 * placement and turn.
 */
using static BuildersFollyData;

/// <summary>Builds the board of a level from cells, and knows which cells a tile covers.</summary>
public partial class BuildersFollyGridManager : BehaviourBase
{
    /// <summary>Where a cell lies, as seen from another one.</summary>
    public enum EDir { Left = 0, Right = 1, Above = 2, Below = 3, None = 4 }

    /// <summary>The template of all places on the board.</summary>
    public BuildersFollyGridSpot gridSpot;

    /// <summary>The middle of the first column and of the first row. Rows grow towards negative z.</summary>
    public float gridStart_X = 0.5f, gridStart_Z = -0.5f;
    public float gridSize = 1;

    /// <summary>
    /// Holds the scene object of every spot that Add has made. ClearGrid works from this list, so
    /// old spots can still be destroyed after SetupGrid has replaced the arrays.
    /// </summary>
    private readonly List<SceneObject> _buildersFollyGridSpots = [];
    private BuildersFollyLevel_Scriptable _currentLevelData = null!;

    // All are indexed by row and column.
    public BuildersFollyGridSpot[,] gridSpots_center { get; private set; } = new BuildersFollyGridSpot[0, 0];
    /// <summary>
    /// One entry for each point where four cells meet: [0, 0] lies between rows 0 and 1 and columns
    /// 0 and 1.
    /// </summary>
    public BuildersFollyGridSpot[,] gridSpots_corner { get; private set; } = new BuildersFollyGridSpot[0, 0];
    /// <summary>
    /// Anchors between a cell and the one below it, so there is one row fewer than in the centre
    /// array.
    /// </summary>
    public BuildersFollyGridSpot[,] gridSpots_vSide { get; private set; } = new BuildersFollyGridSpot[0, 0];
    /// <summary>
    /// Anchors between a cell and its right neighbour, so there is one column fewer than in the
    /// centre array.
    /// </summary>
    public BuildersFollyGridSpot[,] gridSpots_hSide { get; private set; } = new BuildersFollyGridSpot[0, 0];

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    private static BuildersFollyTileManager Tiles => Game.tileManager;

    /// <summary>Builds the board of the current level, with its fixed tiles.</summary>
    public void SetupGrid()
    {
        _currentLevelData = Game.currentLevelData!;
        int rows = _currentLevelData.RowsInfo_CenterGrid.Length;
        // The first row sets the width for the whole board, so the other rows are expected to be
        // as long.
        int columns = rows == 0 ? 0 : _currentLevelData.RowsInfo_CenterGrid[0].columnsInfo.Length;
        // Gaps are one fewer than cells: 8 rows and 10 columns give 7 and 9. The lower bound keeps
        // an empty level from asking for arrays of negative size.
        int between = Math.Max(0, rows - 1), beside = Math.Max(0, columns - 1);
        gridSpots_center = new BuildersFollyGridSpot[rows, columns];
        gridSpots_corner = new BuildersFollyGridSpot[between, beside];
        gridSpots_vSide = new BuildersFollyGridSpot[between, columns];
        gridSpots_hSide = new BuildersFollyGridSpot[rows, beside];
        // These are the highest indices, not counts: 9 and 7 for 10 columns and 8 rows.
        Tiles.SetPathOnlyMaxValues(columns - 1, rows - 1);
        SetupGrids();
        foreach (var tile in Tiles.allTiles)
            SetTileGridSpots(tile);
    }

    /// <summary>
    /// Relies on SetupGrid having sized the arrays and set the level.
    /// </summary>
    public void SetupGrids()
    {
        ClearGrid();
        var (rows, columns) = (gridSpots_center.GetLength(0), gridSpots_center.GetLength(1));
        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++)
                AddCell(row, column);
        }
        LoadTiles(rows, columns);
        for (int i = Tiles.allTiles.Count - 1; i >= 0; i--)
            SetTileGridSpots(Tiles.allTiles[i]);
        (_currentLevelData.gridXsize, _currentLevelData.gridZsize) = (gridSpots_corner.GetLength(1), gridSpots_corner.GetLength(0));
        AdjustMats([.. Tiles.resourceTiles]);
        AdjustMats([.. Tiles.deliveryTiles]);
    }

    private void AddCell(int row, int column)
    {
        // With the default fields, row 1 and column 2 give x = 2.5 and z = -1.5.
        float x = gridStart_X + gridSize * column, z = gridStart_Z - gridSize * row, half = gridSize / 2;
        var cell = gridSpots_center[row, column] = Add($"{row}-{column}", x, z, row, column, isShown: true);
        Paint(cell, row, column);
        // Each cell adds only the anchors on its upper and left sides, so none is made twice. The
        // first row and column have no such neighbour, hence the index minus one.
        if (row > 0 && column > 0)
            gridSpots_corner[row - 1, column - 1] = Add($"{row - 1}-{column - 1}_corner", x - half, z + half, row - 1, column - 1);
        if (column > 0)
            gridSpots_hSide[row, column - 1] = Add($"{row}-{column - 1}_hSide", x - half, z, row, column - 1);
        if (row > 0)
            gridSpots_vSide[row - 1, column] = Add($"{row - 1}-{column}_vSide", x, z + half, row - 1, column);
    }

    private BuildersFollyGridSpot Add(string name, float x, float z, int row, int column, bool isShown = false)
    {
        // Only cells start active. Corner and side anchors stay hidden and serve as positions.
        var added = gridSpot.SceneObject.Copy(SceneObject, keepWorld: true, active: isShown);
        added.Name = name;
        var spot = added.Get<BuildersFollyGridSpot>()!;
        spot.position = added.Transform.Position = new Vector3(x, 0, z);
        (spot.gridXspot, spot.gridZspot) = (column, row);
        _buildersFollyGridSpots.Add(added);
        return spot;
    }

    /// <summary>Gives a cell its look. Cells vary, so that the board isn't uniform.</summary>
    private void Paint(BuildersFollyGridSpot cell, int row, int column)
    {
        int lastRow = gridSpots_center.GetLength(0) - 1, lastColumn = gridSpots_center.GetLength(1) - 1;
        bool isEdge = row == 0 || column == 0 || row == lastRow || column == lastColumn;
        if (isEdge)
        {
            bool isCorner = (row == 0 || row == lastRow) && (column == 0 || column == lastColumn);
            (isCorner ? cell.pathOnly_corner : cell.pathOnly_straight).OrNull()?.SetActive(true);
            // Corners get 270, 0, 90 and 180 degrees, clockwise from the upper left. Row 0 is
            // tested first, so it also decides on a board with a single row.
            float turn = row == 0 ? column == 0 ? 270 : 0
                : row == lastRow ? isCorner && column == lastColumn ? 90 : 180
                : column == 0 ? 270 : 90;
            cell.Transform.Turn(new Vector3(0, turn, 0));
        }
        cell.pathOnly.OrNull()?.SetActive(isEdge);
        if (isEdge)
            cell.gridSpot.OrNull()?.SetActive(false);
        var look = (isEdge ? cell.pathOnly : cell.gridSpot).OrNull();
        if (!look.Exists())
            return;
        look.Transform.Turn(new Vector3(0, 90 * Rng.Range(0, 4), 0));
        var visual = look.GetInChildren<Visual>(inactive: true);
        if (!visual.Exists() || !visual.Material.Exists())
            return;
        // The copy keeps the offset below from shifting the texture of other cells that share this
        // material.
        visual.Material = visual.Material.Copy();
        visual.Material.SetOffset(Material.MainTexture, new Vector2(Rng.Range(0, 2), Rng.Range(0, 2)) * 0.5f);
    }

    private void LoadTiles(int rows, int columns)
    {
        var level = _currentLevelData;
        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++)
            {
                // The loops span the centre array, so in the last row or column LoadTile also gets
                // indices beyond the smaller corner and side arrays.
                Tiles.LoadTile(level.RowsInfo_CenterGrid, gridSpots_center, row, column);
                Tiles.LoadTile(level.RowsInfo_CornerGrid, gridSpots_corner, row, column);
                Tiles.LoadTile(level.RowsInfo_vSideGrid, gridSpots_vSide, row, column);
                Tiles.LoadTile(level.RowsInfo_hSideGrid, gridSpots_hSide, row, column);
            }
        }
    }

    /// <summary>Finds out which cells a tile covers. Half way between two cells, the upper row and the right column count.</summary>
    public void SetTileGridSpots(BuildersFollyTile tile)
    {
        foreach (var marker in tile.gridSpots)
        {
            var place = marker.Transform.Position;
            var (column, row) = FindCell(place);
            (marker.gridXspot, marker.gridZspot) = (column, row);
            marker.position = column < 0 ? Vector3.Zero : place;
        }
    }

    private (int Column, int Row) FindCell(Vector3 place)
    {
        int rows = gridSpots_center.GetLength(0), columns = gridSpots_center.GetLength(1);
        for (int row = 0; row < rows && columns > 0; row++)
        {
            // All cells of a row share one z, so its first cell is enough to rule out the row. The
            // loop condition on columns protects this access when there are none.
            if (MathF.Abs(place.Z - gridSpots_center[row, 0].Transform.Position.Z) > BuildersFollyGame.MinSnapWidth)
                continue;
            for (int column = columns - 1; column >= 0; column--)
            {
                if (MathF.Abs(place.X - gridSpots_center[row, column].Transform.Position.X) <= BuildersFollyGame.MinSnapWidth)
                    return (column, row);
            }
        }
        // SetTileGridSpots recognises a marker off the board by this negative column.
        return (-1, -1);
    }

    /// <summary>The places where a tile can be anchored. A tile that lies between two cells follows its turns.</summary>
    public BuildersFollyGridSpot[,] PlacesFor(BuildersFollyTile tile) => tile.tileGridPlacement switch
    {
        ETileGridPlacement.Corner => gridSpots_corner,
        ETileGridPlacement.Side => tile.tileRotation % 2 == 0 ? gridSpots_hSide : gridSpots_vSide,
        _ => gridSpots_center,
    };

    /// <summary>
    /// The arrays keep their references to the destroyed spots until AddCell or SetupGrid replaces
    /// them.
    /// </summary>
    public void ClearGrid()
    {
        foreach (var spot in _buildersFollyGridSpots)
            spot.Destroy();
        _buildersFollyGridSpots.Clear();
    }

    /// <summary>Empties the layout of a level, and builds its board again.</summary>
    public void ResetGrid(BuildersFollyLevel_Scriptable level)
    {
        // Must come before SetupGrid, which reads the layout afresh. It reads
        // Game.currentLevelData, so the emptied layout appears only if that is the level passed
        // in.
        level.Clear();
        SetupGrid();
    }
}
