/// <summary>Writes the tiles of a board as a text, one byte for each.</summary>
public static class GameBoardBytes
{
    /// <summary>Bytes below this are ordinary tiles and eggs. The number of a booster is multiplied by it.</summary>
    private const int TYPE_VALUE_SEPARATOR = 20;

    private const byte Empty = byte.MaxValue;

    public static byte GridCellByteValueForChecksum(GameBoardTile? tile) => tile is null ? Empty
        : tile.IsBoosted ? (byte)(tile.Kind.Value + (int)tile.Booster * TYPE_VALUE_SEPARATOR) : (byte)(tile.Health + tile.Kind.Value * 2);

    internal static string Write(GameBoard board) =>
        Convert.ToBase64String([.. board.Cells.Select(static cell => GridCellByteValueForChecksum(cell.Tile))]);

    /// <exception cref="FormatException">The text is no board of this size, or has unknown tiles.</exception>
    internal static List<GameBoardTile> Read(GameBoard board, string text)
    {
        byte[] bytes = Convert.FromBase64String(text);
        if (bytes.Length != board.Cells.Count)
            throw new FormatException($"The board has {board.Cells.Count} cells, but {bytes.Length} were sent.");
        return [.. bytes.Select(value => ConvertByteToGridTile(board.Setup, value))];
    }

    private static GameBoardTile ConvertByteToGridTile(GameBoardSetup setup, byte code)
    {
        var (value, booster) = code < TYPE_VALUE_SEPARATOR ? (code / 2, BoosterType.None)
            : (code % TYPE_VALUE_SEPARATOR, (BoosterType)(code / TYPE_VALUE_SEPARATOR));
        var kind = Array.Find([.. setup.SpawnTiles, setup.ColorBomb, setup.SpecialOrder], kind => kind.Value == value)
            ?? throw new FormatException($"There is no tile {code}.");
        return new GameBoardTile(kind)
        {
            Booster = booster,
            BoosterUnderlyingTileType = booster == BoosterType.None ? null : kind,
            Health = booster == BoosterType.None ? code % 2 : 0,
        };
    }
}
