/// <summary>The rules of the rune board. Client and server use the same ones, so both always have the same board.</summary>
public static class RuneRules
{
    /// <summary>The cells between the middle of the board and its corners.</summary>
    public const int BoardSize = 3;

    /// <summary>How many pieces the player can choose from.</summary>
    public const int Slots = 3;

    /// <summary>Stands for the slot of the bomb.</summary>
    public const int BombSlot = -1;

    /// <summary>The server's answer to a placement that isn't possible.</summary>
    public const int Refused = -2;

    /// <summary>The value of the meter at which the player gets a bomb.</summary>
    public const int FullMeter = 100;

    public const int MeterGainOfSecondRegion = 2, MeterGainOfThirdRegion = 10;

    /// <summary>Whether a piece fits with its pivot on a cell. A bomb may also lie on a rune.</summary>
    public static bool Fits(this IRuneCells board, HexCoord pivot, RuneGroupType shape, bool isBomb = false)
    {
        if (isBomb)
            return board.TypeAt(pivot) is not null;
        foreach (var cell in RuneShapes.CellsOf(shape))
        {
            if (board.TypeAt(pivot + cell) is not { } type || !type.IsEmpty())
                return false;
        }
        return true;
    }

    /// <summary>The cells with the same kind of rune that a cell is connected with, the nearest first.</summary>
    /// <param name="includeSelf">Whether the cell itself belongs to the result.</param>
    public static List<HexCoord> FindConnected(this IRuneCells board, HexCoord start, bool includeSelf = true)
    {
        var type = board.TypeAt(start);
        List<HexCoord> found = [start];
        for (int i = 0; i < found.Count; i++)
        {
            foreach (var way in HexCoord.Directions)
            {
                var next = found[i] + way;
                if (type is not null && board.TypeAt(next) == type && !found.Contains(next))
                    found.Add(next);
            }
        }
        if (!includeSelf)
            found.RemoveAt(0);
        return found;
    }

    /// <summary>The neighbours that a bomb clears. It spares collected runes.</summary>
    public static IEnumerable<HexCoord> FindExploding(this IRuneCells board, HexCoord bomb) =>
        HexCoord.Directions.Select(way => bomb + way).Where(cell => board.TypeAt(cell) is not null && IsExploding(board.ScoreAt(cell)));

    public static bool IsExploding(int score) => score <= 1;

    /// <summary>What a bomb's meter has after a placement.</summary>
    public static int FillMeter(int meter, int combo) => Math.Min(FullMeter, meter + combo switch
    {
        2 => MeterGainOfSecondRegion,
        4 => MeterGainOfThirdRegion,
        _ => 0,
    });
}
