using static BuildersFollyData;

/// <summary>A level of the builders' yard: its goals, and what stands on the board.</summary>
public class BuildersFollyLevel_Scriptable : Asset
{
    /// <summary>Something that the level asks for.</summary>
    [Authored]
    public class BuildersFollyGoal
    {
        public BuildersFollyResource goalResource;
        public int goalPoints = 50;
        public BuildersFollyResource.EResourceColor dyeColor;

        /// <summary>The points that the goal list has shown last.</summary>
        [Runtime] public int oldPoints;

        /// <summary>The goal's points if the present board makes the product, otherwise 0.</summary>
        [Runtime] public int newpoints;
    }

    /// <summary>Tiles of one row, and how often each is turned by 90 degrees.</summary>
    [Authored]
    public class RowInfo
    {
        public int[] columnsInfo = [];
        public int[] rotationInfo = [];
    }

    /// <summary>What a resource tile supplies.</summary>
    [Authored]
    public class ResourceInfo
    {
        public BuildersFollyResource resource;
        public int startAmount;
        public int gridXspot, gridZspot;
    }

    /// <summary>Edges of a fixed tile that aren't shown.</summary>
    [Authored]
    public class FixedTileInfo
    {
        public int gridXspot, gridZspot;
        public bool turnOffTopMat, turnOffBottomMat, turnOffLeftMat, turnOffRightMat;
    }

    public string levelName = "Level Name";
    public EGridSizes gridSize;
    public BuildersFollyGoal[] goals = [];

    // 0 takes a kind of station out of the level. Other numbers have no effect.
    public int numberOfCutStations = -1, numberOfSewStations = -1, numberOfBuildStations = -1, numberOfKilnStations = -1, numberOfDyeStations = -1;

    /// <summary>The size of the board in the editor. Once the board is built: its last column and row.</summary>
    public int gridXsize = 12, gridZsize = 8;
    [Runtime] public int levelIndex;
    public ResourceInfo[] resourceInfos = [];
    public FixedTileInfo[] fixedTileInfos = [];

    // The tiles in the cells, between four cells, and between two cells that lie above or beside each other.
    public RowInfo[] RowsInfo_CenterGrid = [];
    public RowInfo[] RowsInfo_CornerGrid = [];
    public RowInfo[] RowsInfo_vSideGrid = [];
    public RowInfo[] RowsInfo_hSideGrid = [];

    /// <summary>The player's best result.</summary>
    [Runtime] public int highScore;
    [Runtime] public bool isUnlocked;

    public bool Offers(EStationType station) => 0 != station switch
    {
        EStationType.Cut => numberOfCutStations,
        EStationType.Sew => numberOfSewStations,
        EStationType.Build => numberOfBuildStations,
        EStationType.Kiln => numberOfKilnStations,
        EStationType.Dye => numberOfDyeStations,
        _ => 0,
    };

    /// <summary>Empties the board and gives it the size of <see cref="gridSize"/>.</summary>
    public void Clear()
    {
        (gridXsize, gridZsize) = gridSize switch
        {
            EGridSizes.None or EGridSizes._12X8 => (12, 8),
            EGridSizes._6X4 => (6, 4),
            EGridSizes._6X8 => (6, 8),
            EGridSizes._8X4 => (8, 4),
            EGridSizes._10X8 => (10, 8),
            EGridSizes._8X8 => (8, 8),
            EGridSizes._14X8 => (14, 8),
            EGridSizes._6X6 => (6, 6),
            EGridSizes._8X6 => (8, 6),
            _ => (gridXsize, gridZsize),
        };
        (resourceInfos, fixedTileInfos) = ([], []);
        ClearData(gridXsize, gridZsize);
    }

    /// <summary>Empties the four tables of tiles.</summary>
    public void ClearData(int columns, int rows)
    {
        RowsInfo_CenterGrid = Rows(rows, columns);
        RowsInfo_hSideGrid = Rows(rows, columns - 1);
        RowsInfo_CornerGrid = Rows(rows - 1, columns - 1);
        RowsInfo_vSideGrid = Rows(rows - 1, columns);

        static RowInfo[] Rows(int rows, int columns) =>
            [.. Enumerable.Range(0, rows).Select(_ => new RowInfo { columnsInfo = new int[columns], rotationInfo = new int[columns] })];
    }
}
