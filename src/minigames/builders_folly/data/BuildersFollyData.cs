/// <summary>What levels, tiles and workers of the builders' yard have in common.</summary>
public static partial class BuildersFollyData
{
    /// <summary>Columns and rows of a board.</summary>
    public enum EGridSizes { None = 0, _6X4 = 1, _6X8 = 2, _8X4 = 3, _10X8 = 4, _12X8 = 5, _8X8 = 6, _14X8 = 7, _6X6 = 8, _8X6 = 9 }

    /// <summary>Levels store these numbers.</summary>
    public enum ETileTypes
    {
        None = 0, FixedBlock1 = 1, FixedBlock2 = 2, FixedDeliver = 3, FixedResource = 4, PathStraight = 5, PathCorner = 6,
        StationBuild = 7, StationKiln = 8, StationCut = 9, StationSew = 10, StationDye = 11, FixedBlock3 = 12, FixedStar = 13,
        PathTool = 14, FixedSawTrap2 = 15, FixedSawTrap3 = 16, FixedSawTrap4 = 17,
    }

    public enum EStationType { None = 0, Resource = 1, Cut = 2, Sew = 3, Build = 4, Kiln = 5, Dye = 6, Deliver = 7 }

    /// <summary>Where a tile is anchored: in a cell, between four cells, or between two.</summary>
    public enum ETileGridPlacement { Center = 0, Corner = 1, Side = 2 }

    // For tools that show levels.
    public enum EGridData { None = 0, PathOnly = 1, Path = 2, Block = 3, Deliver = 4, Resource = 5, Station = 6 }

    public enum ELevelCategory { Furniture = 0, Ornaments = 1, SpecialAssignments = 2, Holidays = 3 }

    public static bool IsPath(this ETileTypes type) => type is ETileTypes.PathStraight or ETileTypes.PathCorner;

    public static bool IsStation(this ETileTypes type) => type is >= ETileTypes.StationBuild and <= ETileTypes.StationDye;

    public static bool IsSawTrap(this ETileTypes type) => type is >= ETileTypes.FixedSawTrap2 and <= ETileTypes.FixedSawTrap4;

    /// <summary>Whether a kind of tile belongs to the level, and not to the player's plan.</summary>
    public static bool IsLevelPiece(this ETileTypes type) => type.IsSawTrap() || type is ETileTypes.FixedBlock1 or ETileTypes.FixedBlock2
        or ETileTypes.FixedBlock3 or ETileTypes.FixedDeliver or ETileTypes.FixedResource or ETileTypes.FixedStar;

    public static EStationType StationTypeOf(ETileTypes tile) => tile switch
    {
        ETileTypes.FixedDeliver => EStationType.Deliver,
        ETileTypes.FixedResource => EStationType.Resource,
        ETileTypes.StationBuild => EStationType.Build,
        ETileTypes.StationKiln => EStationType.Kiln,
        ETileTypes.StationCut => EStationType.Cut,
        ETileTypes.StationSew => EStationType.Sew,
        ETileTypes.StationDye => EStationType.Dye,
        _ => EStationType.None,
    };

    /// <summary>Where the camera stands for a size of board.</summary>
    [Authored]
    public class BuildersFollyCameraData
    {
        public EGridSizes gridSize;
        public Vector3 positionOverride;

        /// <summary>In degrees.</summary>
        public Vector3 rotationOverride;
    }

    /// <summary>What a kind of station can make.</summary>
    [Authored]
    public class BuildersFollyStationData
    {
        public EStationType stationType;
        public Sprite? stationIcon;
        public BuildersFollyResource[] resources = [];
    }
}
