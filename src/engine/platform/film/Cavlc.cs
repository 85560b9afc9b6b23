namespace Tamsel.Engine;

/// <summary>
/// Context-adaptive variable-length coding (9.2): writes the coefficients of a block. Most of them are 0, and the last ones are often 1 or -1.
/// </summary>
internal static class Cavlc
{
    // Table 9-5, coeff_token: how many coefficients differ from 0, and how many of the last ones are 1 or -1. A column of the table for each
    // range of the neighbours' counts, and an entry for each count with 0 to 3 ones.
    private static readonly byte[][] _coeffTokenLengths =
    [
        [
            1, 0, 0, 0, 6, 2, 0, 0, 8, 6, 3, 0, 9, 8, 7, 5, 10, 9, 8, 6, 11, 10, 9, 7, 13, 11, 10, 8, 13, 13, 11, 9, 13, 13, 13, 10,
            14, 14, 13, 11, 14, 14, 14, 13, 15, 15, 14, 14, 15, 15, 15, 14, 16, 15, 15, 15, 16, 16, 16, 15, 16, 16, 16, 16, 16, 16, 16, 16,
        ],
        [
            2, 0, 0, 0, 6, 2, 0, 0, 6, 5, 3, 0, 7, 6, 6, 4, 8, 6, 6, 4, 8, 7, 7, 5, 9, 8, 8, 6, 11, 9, 9, 6, 11, 11, 11, 7,
            12, 11, 11, 9, 12, 12, 12, 11, 12, 12, 12, 11, 13, 13, 13, 12, 13, 13, 13, 13, 13, 14, 13, 13, 14, 14, 14, 13, 14, 14, 14, 14,
        ],
        [
            4, 0, 0, 0, 6, 4, 0, 0, 6, 5, 4, 0, 6, 5, 5, 4, 7, 5, 5, 4, 7, 5, 5, 4, 7, 6, 6, 4, 7, 6, 6, 4, 8, 7, 7, 5,
            8, 8, 7, 6, 9, 8, 8, 7, 9, 9, 8, 8, 9, 9, 9, 8, 10, 9, 9, 9, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10,
        ],
    ];
    private static readonly byte[][] _coeffTokenBits =
    [
        [
            1, 0, 0, 0, 5, 1, 0, 0, 7, 4, 1, 0, 7, 6, 5, 3, 7, 6, 5, 3, 7, 6, 5, 4, 15, 6, 5, 4, 11, 14, 5, 4, 8, 10, 13, 4,
            15, 14, 9, 4, 11, 10, 13, 12, 15, 14, 9, 12, 11, 10, 13, 8, 15, 1, 9, 12, 11, 14, 13, 8, 7, 10, 9, 12, 4, 6, 5, 8,
        ],
        [
            3, 0, 0, 0, 11, 2, 0, 0, 7, 7, 3, 0, 7, 10, 9, 5, 7, 6, 5, 4, 4, 6, 5, 6, 7, 6, 5, 8, 15, 6, 5, 4, 11, 14, 13, 4,
            15, 10, 9, 4, 11, 14, 13, 12, 8, 10, 9, 8, 15, 14, 13, 12, 11, 10, 9, 12, 7, 11, 6, 8, 9, 8, 10, 1, 7, 6, 5, 4,
        ],
        [
            15, 0, 0, 0, 15, 14, 0, 0, 11, 15, 13, 0, 8, 12, 14, 12, 15, 10, 11, 11, 11, 8, 9, 10, 9, 14, 13, 9, 8, 10, 9, 8, 15, 14, 13, 13,
            11, 14, 10, 12, 15, 10, 13, 12, 11, 14, 9, 12, 8, 10, 13, 8, 13, 7, 9, 12, 9, 12, 11, 10, 5, 8, 7, 6, 1, 4, 3, 2,
        ],
    ];
    private static readonly byte[] _colorCoeffTokenLengths = [2, 0, 0, 0, 6, 1, 0, 0, 6, 6, 3, 0, 6, 7, 7, 6, 6, 8, 8, 7];
    private static readonly byte[] _colorCoeffTokenBits = [1, 0, 0, 0, 7, 1, 0, 0, 4, 6, 1, 0, 3, 3, 2, 5, 2, 3, 2, 0];

    // Tables 9-7 to 9-9, total_zeros: the zeros between the coefficients. A column for each count of coefficients.
    private static readonly byte[][] _totalZerosLengths =
    [
        [1, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 9], [3, 3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 6, 6, 6, 6], [4, 3, 3, 3, 4, 4, 3, 3, 4, 5, 5, 6, 5, 6],
        [5, 3, 4, 4, 3, 3, 3, 4, 3, 4, 5, 5, 5], [4, 4, 4, 3, 3, 3, 3, 3, 4, 5, 4, 5], [6, 5, 3, 3, 3, 3, 3, 3, 4, 3, 6],
        [6, 5, 3, 3, 3, 2, 3, 4, 3, 6], [6, 4, 5, 3, 2, 2, 3, 3, 6], [6, 6, 4, 2, 2, 3, 2, 5], [5, 5, 3, 2, 2, 2, 4], [4, 4, 3, 3, 1, 3],
        [4, 4, 2, 1, 3], [3, 3, 1, 2], [2, 2, 1], [1, 1],
    ];
    private static readonly byte[][] _totalZerosBits =
    [
        [1, 3, 2, 3, 2, 3, 2, 3, 2, 3, 2, 3, 2, 3, 2, 1], [7, 6, 5, 4, 3, 5, 4, 3, 2, 3, 2, 3, 2, 1, 0], [5, 7, 6, 5, 4, 3, 4, 3, 2, 3, 2, 1, 1, 0],
        [3, 7, 5, 4, 6, 5, 4, 3, 3, 2, 2, 1, 0], [5, 4, 3, 7, 6, 5, 4, 3, 2, 1, 1, 0], [1, 1, 7, 6, 5, 4, 3, 2, 1, 1, 0],
        [1, 1, 5, 4, 3, 3, 2, 1, 1, 0], [1, 1, 1, 3, 3, 2, 2, 1, 0], [1, 0, 1, 3, 2, 1, 1, 1], [1, 0, 1, 3, 2, 1, 1], [0, 1, 1, 2, 1, 3],
        [0, 1, 1, 1, 1], [0, 1, 1, 1], [0, 1, 1], [0, 1],
    ];
    private static readonly byte[][] _colorTotalZerosLengths = [[1, 2, 3, 3], [1, 2, 2], [1, 1]];
    private static readonly byte[][] _colorTotalZerosBits = [[1, 1, 1, 0], [1, 1, 0], [1, 0]];

    // Table 9-10, run_before: the zeros before one coefficient. A column for each count of zeros that are left.
    private static readonly byte[][] _runBeforeLengths =
    [
        [1, 1], [1, 2, 2], [2, 2, 2, 2], [2, 2, 2, 3, 3], [2, 2, 3, 3, 3, 3], [2, 3, 3, 3, 3, 3, 3], [3, 3, 3, 3, 3, 3, 3, 4, 5, 6, 7, 8, 9, 10, 11],
    ];
    private static readonly byte[][] _runBeforeBits =
    [
        [1, 0], [1, 1, 0], [3, 2, 1, 0], [3, 2, 1, 1, 0], [3, 2, 3, 2, 1, 0], [3, 0, 1, 3, 2, 5, 4], [7, 6, 5, 4, 3, 2, 1, 1, 1, 1, 1, 1, 1, 1, 1],
    ];

    /// <param name="numbers">The quantised coefficients in the order of the zigzag scan.</param>
    /// <param name="neighbours">The count that the neighbours predict. -1 for the four averages of a colour.</param>
    /// <returns>How many coefficients differ from 0.</returns>
    internal static int Write(BitWriter bits, ReadOnlySpan<int> numbers, int neighbours)
    {
        Span<int> found = stackalloc int[16], runs = stackalloc int[16];
        int count = 0, last = -1, ones = 0;
        for (int i = numbers.Length - 1; i >= 0; i--)
        {
            if (numbers[i] == 0)
                continue;
            if (count > 0)
                runs[count - 1] = last - i - 1;
            found[count++] = numbers[i];
            last = i;
        }
        if (count > 0)
            runs[count - 1] = last;
        while (ones < Math.Min(count, 3) && Math.Abs(found[ones]) == 1)
            ones++;
        WriteCount(bits, count, ones, neighbours);
        if (count == 0)
            return 0;
        for (int i = 0; i < ones; i++)
            bits.Put(1, found[i] < 0 ? 1 : 0);
        WriteNumbers(bits, found[..count], ones);

        int zeros = 0;
        foreach (int run in runs[..count])
            zeros += run;
        if (count < numbers.Length)
        {
            var (lengths, codes) = neighbours < 0 ? (_colorTotalZerosLengths, _colorTotalZerosBits) : (_totalZerosLengths, _totalZerosBits);
            bits.Put(lengths[count - 1][zeros], codes[count - 1][zeros]);
        }
        for (int i = 0; i < count - 1 && zeros > 0; i++)
        {
            int table = Math.Min(zeros, 7) - 1;
            bits.Put(_runBeforeLengths[table][runs[i]], _runBeforeBits[table][runs[i]]);
            zeros -= runs[i];
        }
        return count;
    }

    private static void WriteCount(BitWriter bits, int count, int ones, int neighbours)
    {
        int entry = count * 4 + ones;
        if (neighbours < 0)
            bits.Put(_colorCoeffTokenLengths[entry], _colorCoeffTokenBits[entry]);
        else if (neighbours >= 8)
            bits.Put(6, count == 0 ? 3 : (count - 1) * 4 + ones);
        else
        {
            int table = neighbours < 2 ? 0 : neighbours < 4 ? 1 : 2;
            bits.Put(_coeffTokenLengths[table][entry], _coeffTokenBits[table][entry]);
        }
    }

    /// <summary>Writes the coefficients after the ones. The larger the last one was, the more bits the next one gets.</summary>
    private static void WriteNumbers(BitWriter bits, ReadOnlySpan<int> found, int ones)
    {
        int size = found.Length > 10 && ones < 3 ? 1 : 0;
        for (int i = ones; i < found.Length; i++)
        {
            int value = Math.Abs(found[i]), code = 2 * value - (found[i] > 0 ? 2 : 1);
            if (i == ones && ones < 3)
                code -= 2;
            if (size == 0 && code < 14)
                bits.Put(code + 1, 1);
            else if (size == 0 && code < 30)
                bits.Put(15, 1).Put(4, code - 14);
            else if (size > 0 && code < 15 << size)
                bits.Put((code >> size) + 1, 1).Put(size, code & (1 << size) - 1);
            else
                bits.Put(16, 1).Put(12, code - (size == 0 ? 30 : 15 << size));
            size = Math.Max(size, 1);
            if (value > 3 << (size - 1) && size < 6)
                size++;
        }
    }
}
