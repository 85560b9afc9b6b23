/// <summary>A kind of tile.</summary>
/// <param name="Value">Stands for the kind in checksums and stored boards. At most 9, and 19 for the colour bomb.</param>
/// <param name="IsMatchable">Three of these tiles in a row are a match.</param>
/// <param name="FirstLevel">The first level, counted from 1, in which new tiles can be of this kind.</param>
public sealed record GameBoardTileKind(int Value, bool IsMatchable = true, int FirstLevel = 1);

/// <summary>A shape of equal tiles that makes a booster.</summary>
/// <param name="Variations">Each way in which the shape can lie, as places relative to the cell that gets the booster.</param>
public sealed record BoosterShapeData(BoosterType BoosterType, (int X, int Y)[][] Variations);

/// <summary>
/// What a board consists of. Client and server must use the same, also the durations: the tile that has moved last decides where a booster
/// appears.
/// </summary>
public sealed record GameBoardSetup
{
    public required int Width { get; init; }
    public required int Height { get; init; }

    /// <summary>The ordinary kinds. Their order decides what is drawn.</summary>
    public required GameBoardTileKind[] SpawnTiles { get; init; }

    public required GameBoardTileKind ColorBomb { get; init; }

    /// <summary>The things that must reach the ground. They may look different, but are of one kind.</summary>
    public required GameBoardTileKind SpecialOrder { get; init; }

    /// <summary>The shapes in the order in which they are looked for.</summary>
    public required BoosterShapeData[] BoosterShapes { get; init; }

    /// <summary>Seconds of a swap.</summary>
    public float TileSwapSpeed { get; init; } = 0.25f;

    /// <summary>Seconds in which a tile falls by one cell. Longer falls take less than their share.</summary>
    public float TileDropSpeed { get; init; } = 0.2f;

    /// <summary>Seconds between the tiles of a column that start to fall.</summary>
    public float DropDelayBetweenTiles { get; init; } = 1 / 30f;

    public int BaseMatch3Score { get; init; } = 60;
    public int BaseBoosterTileRemoveScore { get; init; } = 60;

    /// <summary>The board of the bird orchard.</summary>
    public static GameBoardSetup Orchard { get; } = new()
    {
        Width = 8,
        Height = 8,
        SpawnTiles = [new(0), new(1), new(2), new(3), new(4), new(5, FirstLevel: 3)],
        ColorBomb = new(6, IsMatchable: false),
        SpecialOrder = new(9, IsMatchable: false),
        BoosterShapes =
        [
            // Five in a row, best in their middle.
            new(BoosterType.ColorBomb, [.. Lines(5, 2, 1, 3, 0, 4), .. Standing(Lines(5, 2, 1, 3, 0, 4))]),
            // A plus, a T in four directions, an L in four directions.
            new(BoosterType.TwinTrouble,
            [
                [(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1)],
                [(0, 0), (1, 0), (-1, 0), (0, 1), (0, 2)], [(0, 0), (0, -1), (0, 1), (1, 0), (2, 0)],
                [(0, 0), (-1, 0), (1, 0), (0, -1), (0, -2)], [(0, 0), (0, 1), (0, -1), (-1, 0), (-2, 0)],
                [(0, 0), (1, 0), (2, 0), (0, 1), (0, 2)], [(0, 0), (0, -1), (0, -2), (1, 0), (2, 0)],
                [(0, 0), (-1, 0), (-2, 0), (0, -1), (0, -2)], [(0, 0), (0, 1), (0, 2), (-1, 0), (-2, 0)],
            ]),
            new(BoosterType.FlyerHorizontal, Lines(4, 2, 1, 3, 0)),
            new(BoosterType.FlyerVertical, Standing(Lines(4, 2, 1, 3, 0))),
        ],
    };

    /// <summary>Rows of a length. For each, the place of the cell that gets the booster.</summary>
    private static (int X, int Y)[][] Lines(int length, params int[] places) =>
        [.. places.Select(place => Enumerable.Range(-place, length).Select(static x => (x, 0)).ToArray())];

    private static (int X, int Y)[][] Standing((int X, int Y)[][] lines) =>
        [.. lines.Select(static line => line.Select(static cell => (cell.Y, cell.X)).ToArray())];
}
