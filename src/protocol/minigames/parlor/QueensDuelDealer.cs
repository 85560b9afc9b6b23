/// <summary>How the house plays Deruri Dure.</summary>
public static class QueensDuelDealer
{
    private const int Captain = 3, Kobold = 2;

    /// <summary>Like the player, the dealer throws twice, and keeps what is good.</summary>
    public static void Throw(int[] sides)
    {
        for (int i = 0; i < sides.Length; i++)
            sides[i] = RandomNumbers.Shared.Next(1, 7);
        Keep(sides, out bool[] kept);
        for (int i = 0; i < sides.Length; i++)
            sides[i] = kept[i] ? sides[i] : RandomNumbers.Shared.Next(1, 7);
    }

    /// <summary>
    /// Captains stay on the table. Kobolds stay only if there are swords for them, and swords only if there are characters to carry them.
    /// Like this, a player who keeps all swords and good characters wins slightly less than half of the rounds.
    /// </summary>
    public static void Keep(int[] sides, out bool[] kept)
    {
        bool[] keeps = kept = new bool[sides.Length];
        int needed = Math.Min(sides.Count(static side => QueensDuelRules.FaceOf(side) == 0), 2);
        int characters = 0, swords = 0;
        foreach (int die in Enumerable.Range(0, sides.Length).OrderByDescending(die => QueensDuelRules.FaceOf(sides[die])))
        {
            int rank = QueensDuelRules.FaceOf(sides[die]);
            keeps[die] = rank switch
            {
                Captain => characters < QueensDuelRules.Columns,
                Kobold => characters < needed,
                0 => swords < characters + 2,
                _ => false,
            };
            characters += keeps[die] && rank > 0 ? 1 : 0;
            swords += keeps[die] && rank == 0 ? 1 : 0;
        }
    }

    /// <summary>
    /// Puts the best characters at the feet. Two columns win, so the swords make the best two equally strong; what is left goes to the
    /// third.
    /// </summary>
    /// <returns>The columns from the foot upwards.</returns>
    public static string[] Place(int[] sides)
    {
        string[] columns = [.. Enumerable.Range(0, sides.Length).Where(die => QueensDuelRules.FaceOf(sides[die]) > 0)
            .OrderByDescending(die => QueensDuelRules.FaceOf(sides[die])).Take(QueensDuelRules.Columns).Select(static die => $"{die}")];
        foreach (int die in Enumerable.Range(0, sides.Length).Where(die => QueensDuelRules.FaceOf(sides[die]) == 0))
        {
            int[] open = [.. Enumerable.Range(0, columns.Length).Where(column => columns[column].Length < QueensDuelRules.Spots)
                .OrderBy(static column => column == 2).ThenBy(column => QueensDuelRules.ScoreOf(columns[column], sides))];
            if (open.Length > 0)
                columns[open[0]] += die;
        }
        string[] all = [.. columns, .. Enumerable.Repeat("", QueensDuelRules.Columns - columns.Length)];
        RandomNumbers.Shared.Shuffle(all);
        return [.. all.Select(static column => column.PadRight(QueensDuelRules.Spots, QueensDuelRules.Free))];
    }
}
