namespace Tamsel.Server;

/// <summary>How the house plays Deruri Dure.</summary>
internal static class QueensDuelDealer
{
    /// <summary>In this share of the rounds the dealer lays the swords by chance, so that a careful player keeps most of the likes.</summary>
    private const double Carelessness = 0.3;

    /// <summary>Like the player, the dealer throws twice, and keeps what is good.</summary>
    public static void Throw(int[] sides)
    {
        for (int i = 0; i < sides.Length; i++)
            sides[i] = Random.Shared.Next(1, 7);
        Keep(sides, out bool[] kept);
        for (int i = 0; i < sides.Length; i++)
            sides[i] = kept[i] ? sides[i] : Random.Shared.Next(1, 7);
    }

    /// <summary>Swords and the best characters stay on the table. The lowest characters are thrown again.</summary>
    public static void Keep(int[] sides, out bool[] kept)
    {
        bool[] keeps = kept = new bool[sides.Length];
        int characters = 0;
        foreach (int die in Enumerable.Range(0, sides.Length).OrderByDescending(die => QueensDuelRules.FaceOf(sides[die])))
        {
            int rank = QueensDuelRules.FaceOf(sides[die]);
            keeps[die] = rank == 0 || rank > 1 && characters < QueensDuelRules.Columns;
            characters += rank > 0 ? 1 : 0;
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
        bool isCareless = Random.Shared.NextDouble() < Carelessness;
        foreach (int die in Enumerable.Range(0, sides.Length).Where(die => QueensDuelRules.FaceOf(sides[die]) == 0))
        {
            int[] open = [.. Enumerable.Range(0, columns.Length).Where(column => columns[column].Length < QueensDuelRules.Spots)
                .OrderBy(static column => column == 2).ThenBy(column => QueensDuelRules.ScoreOf(columns[column], sides))];
            if (open.Length > 0)
                columns[open[isCareless ? Random.Shared.Next(open.Length) : 0]] += die;
        }
        string[] all = [.. columns, .. Enumerable.Repeat("", QueensDuelRules.Columns - columns.Length)];
        Random.Shared.Shuffle(all);
        return [.. all.Select(static column => column.PadRight(QueensDuelRules.Spots, QueensDuelRules.Free))];
    }
}
