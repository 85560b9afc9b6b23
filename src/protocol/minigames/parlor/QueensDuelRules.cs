/// <summary>How the dice count in Deruri Dure. Each side has three columns; a column has a character at its foot and swords above it.</summary>
public static class QueensDuelRules
{
    public const int Columns = 3, Spots = 4, Dice = 6;

    /// <summary>Stands for a spot without a die.</summary>
    public const char Free = '9';

    private static ReadOnlySpan<byte> Faces => [0, 0, 1, 2, 1, 3, 0];

    /// <summary>What a die with this side up shows: 0 for a sword, otherwise the rank of a character, from 1 to 3.</summary>
    /// <param name="side">The side of the die that is up, from 1 to 6.</param>
    public static int FaceOf(int side) => (uint)side < Faces.Length ? Faces[side] : 0;

    /// <summary>The strength of a column: the character's rank and one for each sword. Nothing counts above an empty foot.</summary>
    /// <param name="column">The dice from the foot upwards, each by its number.</param>
    /// <param name="sides">The sides that are up, by the numbers of the dice.</param>
    /// <param name="tieSide">The side of the die that breaks a tie in this column, or 0. It counts on an empty column, too.</param>
    public static int ScoreOf(string column, ReadOnlySpan<int> sides, int tieSide = 0)
    {
        int score = FaceOf(tieSide);
        if (column.Length == 0 || column[0] == Free)
            return score;
        score += FaceOf(sides[column[0] - '0']);
        for (int i = 1; i < column.Length; i++)
            score += column[i] == Free ? 0 : 1;
        return score;
    }

    /// <summary>Whoever takes more columns wins.</summary>
    /// <returns>1 if the player wins, -1 if the dealer wins, 0 for a tie.</returns>
    public static int Compare(ReadOnlySpan<int> player, ReadOnlySpan<int> dealer)
    {
        int lead = 0;
        for (int i = 0; i < Columns; i++)
            lead += player[i].CompareTo(dealer[i]);
        return Math.Sign(lead);
    }

    /// <summary>
    /// Tells whether the dice may lie like this: none twice, a character at the foot of each column that isn't empty, and only swords above.
    /// </summary>
    public static bool IsAllowed(IEnumerable<string> columns, ReadOnlySpan<int> sides)
    {
        int seen = 0;
        foreach (string column in columns)
        {
            if (column.Length != Spots)
                return false;
            for (int spot = 0; spot < Spots; spot++)
            {
                if (column[spot] == Free)
                    continue;
                int die = column[spot] - '0';
                if ((uint)die >= Dice || (seen & 1 << die) != 0 || column[0] == Free || FaceOf(sides[die]) > 0 != (spot == 0))
                    return false;
                seen |= 1 << die;
            }
        }
        return true;
    }
}
