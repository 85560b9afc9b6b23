namespace Tamsel.Engine;

/// <summary>
/// Turns differences between pixels into frequency coefficients, quantises them, and computes the differences again (8.5). Quantisation is what
/// makes a film small: the higher the quantisation parameter, called level here, the less is left.
/// </summary>
internal sealed unsafe class Quantizer
{
    internal const int Finest = 16, Coarsest = 46;

    /// <summary>The zigzag scan (table 8-2): the places of a block of 4 × 4 coefficients, from the lowest frequency to the highest.</summary>
    private static readonly byte[] _zigzag = [0, 1, 4, 8, 5, 2, 3, 6, 9, 12, 13, 10, 7, 11, 14, 15];

    // Multipliers for quantising, and the steps of equation 8-315 for the way back: for places on even rows and columns, on odd ones, and for others.
    private static readonly int[][] _factors =
        [[13107, 5243, 8066], [11916, 4660, 7490], [10082, 4194, 6554], [9362, 3647, 5825], [8192, 3355, 5243], [7282, 2893, 4559]];
    private static readonly int[][] _steps = [[10, 16, 13], [11, 18, 14], [13, 20, 16], [14, 23, 18], [16, 25, 20], [18, 29, 23]];

    private static readonly byte[] _colorParameters = [29, 30, 31, 32, 32, 33, 34, 34, 35, 35, 36, 36, 37, 37, 37, 38, 38, 38, 39, 39, 39, 39];

    private readonly int[] _factor = new int[16], _step = new int[16];
    private readonly int _shift, _scale;

    /// <summary>What is added before rounding down: a third or a sixth of a step.</summary>
    private readonly int _bias;

    /// <summary>If the pixels of a block differ by less than this in total, all its coefficients become 0.</summary>
    internal int Nothing { get; }

    /// <param name="isPredictable">Whether the block comes from an earlier picture. Then small differences don't matter as much.</param>
    internal Quantizer(int level, bool isPredictable)
    {
        (_scale, int rest) = Math.DivRem(level, 6);
        _shift = 15 + _scale;
        _bias = (1 << _shift) / (isPredictable ? 6 : 3);
        for (int i = 0; i < 16; i++)
        {
            int kind = (i / 4 % 2, i % 2) switch { (0, 0) => 0, (1, 1) => 1, _ => 2 };
            (_factor[i], _step[i]) = (_factors[rest][kind], _steps[rest][kind]);
        }
        int room = (1 << _shift) - _bias;
        Nothing = Math.Min(room / _factors[rest][0], Math.Min(room / (4 * _factors[rest][1]), room / (2 * _factors[rest][2])));
    }

    /// <summary>The quantisation parameter for colours (table 8-15). It grows more slowly than that of the brightness.</summary>
    internal static int ColorParameter(int level) => level < 30 ? level : _colorParameters[level - 30];

    /// <summary>Computes the coefficients of a block of differences.</summary>
    internal static void Transform(byte* wanted, byte* guess, int step, int* coefficients)
    {
        for (int y = 0; y < 4; y++, wanted += step, guess += step)
        {
            int a = wanted[0] - guess[0], b = wanted[1] - guess[1], c = wanted[2] - guess[2], d = wanted[3] - guess[3];
            TransformLine(a, b, c, d, coefficients + y * 4, 1);
        }
        for (int x = 0; x < 4; x++)
            TransformLine(coefficients[x], coefficients[x + 4], coefficients[x + 8], coefficients[x + 12], coefficients + x, 4);
    }

    private static void TransformLine(int a, int b, int c, int d, int* into, int step)
    {
        int outer = a + d, inner = b + c, rise = a - d, turn = b - c;
        into[0] = outer + inner;
        into[step] = 2 * rise + turn;
        into[2 * step] = outer - inner;
        into[3 * step] = rise - 2 * turn;
    }

    /// <summary>Quantises the coefficients and puts them in the order of the zigzag scan.</summary>
    /// <param name="first">1 if the average (DC coefficient) is stored elsewhere.</param>
    /// <returns>Whether any coefficient differs from 0.</returns>
    internal bool Quantize(int* coefficients, int* numbers, int first)
    {
        int any = 0;
        for (int i = first; i < 16; i++)
        {
            int place = _zigzag[i];
            any |= numbers[i - first] = Quantize(coefficients[place], _factor[place], _bias, _shift);
        }
        return any != 0;
    }

    private static int Quantize(int coefficient, int factor, int bias, int shift)
    {
        int size = (int)((Math.Abs((long)coefficient) * factor + bias) >> shift);
        return coefficient < 0 ? -size : size;
    }

    /// <summary>Adds the quantised differences of a block to its prediction.</summary>
    internal void Restore(int* numbers, int first, int average, byte* guess, int step)
    {
        int* coefficients = stackalloc int[16];
        coefficients[0] = average;
        for (int i = first; i < 16; i++)
            coefficients[_zigzag[i]] = numbers[i - first] * _step[_zigzag[i]] << _scale;
        for (int y = 0; y < 4; y++)
            InvertLine(coefficients + y * 4, 1);
        for (int x = 0; x < 4; x++)
            InvertLine(coefficients + x, 4);
        for (int y = 0; y < 4; y++, guess += step)
        {
            for (int x = 0; x < 4; x++)
                guess[x] = (byte)Math.Clamp(guess[x] + ((coefficients[y * 4 + x] + 32) >> 6), 0, 255);
        }
    }

    private static void InvertLine(int* coefficients, int step)
    {
        int a = coefficients[0] + coefficients[2 * step], b = coefficients[0] - coefficients[2 * step];
        int c = (coefficients[step] >> 1) - coefficients[3 * step], d = coefficients[step] + (coefficients[3 * step] >> 1);
        coefficients[0] = a + d;
        coefficients[step] = b + c;
        coefficients[2 * step] = b - c;
        coefficients[3 * step] = a - d;
    }

    /// <summary>Quantises the averages of 16 blocks together. Replaces them by what a player of the film computes from the quantised ones.</summary>
    internal bool QuantizeAverages(int* averages, int* numbers)
    {
        Mix(averages);
        int any = 0;
        for (int i = 0; i < 16; i++)
            any |= numbers[i] = Quantize((averages[_zigzag[i]] + 1) >> 1, _factor[0], 2 * _bias, _shift + 1);
        for (int i = 0; i < 16; i++)
            averages[_zigzag[i]] = numbers[i];
        Mix(averages);
        for (int i = 0; i < 16; i++)
        {
            int average = averages[i] * _step[0];
            averages[i] = _scale >= 2 ? average << (_scale - 2) : (average + (1 << (1 - _scale))) >> (2 - _scale);
        }
        return any != 0;
    }

    private static void Mix(int* values)
    {
        for (int y = 0; y < 4; y++)
            Mix(values + y * 4, 1);
        for (int x = 0; x < 4; x++)
            Mix(values + x, 4);
    }

    private static void Mix(int* values, int step)
    {
        int a = values[0] + values[step], b = values[0] - values[step];
        int c = values[2 * step] + values[3 * step], d = values[2 * step] - values[3 * step];
        values[0] = a + c;
        values[step] = a - c;
        values[2 * step] = b - d;
        values[3 * step] = b + d;
    }

    /// <summary>The same for the four averages of a colour.</summary>
    internal bool QuantizeColorAverages(int* averages, int* numbers)
    {
        MixColor(averages);
        int any = 0;
        for (int i = 0; i < 4; i++)
            any |= numbers[i] = averages[i] = Quantize(averages[i], _factor[0], 2 * _bias, _shift + 1);
        MixColor(averages);
        for (int i = 0; i < 4; i++)
            averages[i] = (averages[i] * _step[0] << _scale) >> 1;
        return any != 0;
    }

    private static void MixColor(int* values)
    {
        int a = values[0] + values[1], b = values[0] - values[1], c = values[2] + values[3], d = values[2] - values[3];
        (values[0], values[1], values[2], values[3]) = (a + c, b + d, a - c, b - d);
    }
}
