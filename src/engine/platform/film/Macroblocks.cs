namespace Tamsel.Engine;

/// <summary>What is known of each macroblock of a film's picture. Its neighbours are compressed with that.</summary>
internal sealed unsafe class Macroblocks(int columns, int rows)
{
    // Tables 8-16 and 8-17 for the deblocking filter: alpha, beta and tC0 for each quantisation parameter from 16 on.
    private static readonly byte[] _alpha =
    [
        4, 4, 5, 6, 7, 8, 9, 10, 12, 13, 15, 17, 20, 22, 25, 28, 32, 36,
        40, 45, 50, 56, 63, 71, 80, 90, 101, 113, 127, 144, 162, 182, 203, 226, 255, 255,
    ];
    private static readonly byte[] _beta =
        [2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 6, 6, 7, 7, 8, 8, 9, 9, 10, 10, 11, 11, 12, 12, 13, 13, 14, 14, 15, 15, 16, 16, 17, 17, 18, 18];
    private static readonly byte[][] _tc0 =
    [
        [0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 6, 6, 7, 8, 9, 10, 11, 13],
        [0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 4, 5, 5, 6, 7, 8, 8, 10, 11, 12, 13, 15, 17],
        [0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 6, 6, 7, 8, 9, 10, 11, 13, 14, 16, 18, 20, 23, 25],
    ];

    internal int Columns => columns;

    /// <summary>The motion vector of each macroblock: from where it was copied.</summary>
    internal (int X, int Y)[] Motion { get; } = new (int, int)[columns * rows];

    /// <summary>Whether a macroblock continues the pixels beside it, instead of being copied from the picture before.</summary>
    internal bool[] AreIntra { get; } = new bool[columns * rows];

    /// <summary>Whether a copied macroblock has coefficients for its brightness. Otherwise there are no edges inside it.</summary>
    internal bool[] HaveDetails { get; } = new bool[columns * rows];

    internal Counts Light { get; } = new(columns * 4, rows * 4);
    internal Counts Blue { get; } = new(columns * 2, rows * 2);
    internal Counts Red { get; } = new(columns * 2, rows * 2);

    /// <summary>How many coefficients are stored for each block of 4 × 4 pixels.</summary>
    internal sealed class Counts(int width, int height)
    {
        private readonly byte[] _counts = new byte[width * height];

        internal byte this[int x, int y]
        {
            get => _counts[y * width + x];
            set => _counts[y * width + x] = value;
        }

        /// <summary>The count that the blocks at the left and above predict. It selects the table for the next count.</summary>
        internal int CountBeside(int x, int y, int firstRow) => (x > 0, y > firstRow) switch
        {
            (true, true) => (this[x - 1, y] + this[x, y - 1] + 1) >> 1,
            (true, false) => this[x - 1, y],
            (false, true) => this[x, y - 1],
            _ => 0,
        };
    }

    internal void ClearCounts(int column, int row)
    {
        for (int i = 0; i < 16; i++)
        {
            Light[column * 4 + i % 4, row * 4 + i / 4] = 0;
            if (i < 4)
                Blue[column * 2 + i % 2, row * 2 + i / 2] = Red[column * 2 + i % 2, row * 2 + i / 2] = 0;
        }
    }

    /// <summary>The deblocking filter (8.7): hides the edges between blocks. Players of the film do the same.</summary>
    internal void Deblock(FilmPicture picture, int firstRow, int endRow, int level)
    {
        int colorLevel = Quantizer.ColorParameter(level), width = picture.Width;
        for (int row = firstRow; row < endRow; row++)
        {
            for (int column = 0; column < columns; column++)
            {
                int macroblock = row * columns + column, edges = AreIntra[macroblock] || HaveDetails[macroblock] ? 4 : 1;
                // First all edges from top to bottom, then those from left to right.
                for (int direction = 0; direction < 2; direction++)
                {
                    bool isUpright = direction == 0;
                    for (int edge = isUpright ? column > 0 ? 0 : 1 : row > firstRow ? 0 : 1; edge < edges; edge++)
                    {
                        for (int part = 0; part < 4; part++)
                        {
                            int x = column * 4 + (isUpright ? edge : part), y = row * 4 + (isUpright ? part : edge);
                            int strength = Strength(x, y, isUpright, edge == 0);
                            if (strength == 0)
                                continue;
                            var (across, along) = isUpright ? (1, width) : (width, 1);
                            Deblock(picture.Light + y * 4 * width + x * 4, across, along, 4, strength, level, isColor: false);
                            if (edge % 2 != 0)
                                continue;
                            var (colorAcross, colorAlong) = isUpright ? (1, width / 2) : (width / 2, 1);
                            int at = y * 2 * (width / 2) + x * 2;
                            Deblock(picture.Blue + at, colorAcross, colorAlong, 2, strength, colorLevel, isColor: true);
                            Deblock(picture.Red + at, colorAcross, colorAlong, 2, strength, colorLevel, isColor: true);
                        }
                    }
                }
            }
        }
    }

    /// <summary>The filter's strength at the left edge of a block, or at its upper edge.</summary>
    private int Strength(int x, int y, bool isUpright, bool isOuter)
    {
        int otherX = isUpright ? x - 1 : x, otherY = isUpright ? y : y - 1;
        int macroblock = y / 4 * columns + x / 4, other = otherY / 4 * columns + otherX / 4;
        if (AreIntra[macroblock] || AreIntra[other])
            return isOuter ? 4 : 3;
        if (Light[x, y] != 0 || Light[otherX, otherY] != 0)
            return 2;
        return Motion[macroblock] != Motion[other] ? 1 : 0;
    }

    private static void Deblock(byte* at, int across, int along, int length, int strength, int level, bool isColor)
    {
        if (level < 16)
            return;
        int edge = _alpha[level - 16], slope = _beta[level - 16];
        for (int i = 0; i < length; i++, at += along)
        {
            int p1 = at[-2 * across], p0 = at[-across], q0 = at[0], q1 = at[across];
            if (Math.Abs(p0 - q0) >= edge || Math.Abs(p1 - p0) >= slope || Math.Abs(q1 - q0) >= slope)
                continue;
            if (isColor)
            {
                if (strength == 4)
                {
                    at[-across] = (byte)((2 * p1 + p0 + q1 + 2) >> 2);
                    at[0] = (byte)((2 * q1 + q0 + p1 + 2) >> 2);
                }
                else
                    Shift(at, across, p1, p0, q0, q1, _tc0[strength - 1][level - 16] + 1);
                continue;
            }
            int p2 = at[-3 * across], q2 = at[2 * across];
            bool isFlatBefore = Math.Abs(p2 - p0) < slope, isFlatAfter = Math.Abs(q2 - q0) < slope;
            if (strength == 4)
            {
                bool isSmall = Math.Abs(p0 - q0) < (edge >> 2) + 2;
                Blend(at - across, -across, isFlatBefore && isSmall, p2, p1, p0, q0, q1);
                Blend(at, across, isFlatAfter && isSmall, q2, q1, q0, p0, p1);
                continue;
            }
            int limit = _tc0[strength - 1][level - 16];
            if (isFlatBefore)
                at[-2 * across] = (byte)(p1 + Math.Clamp((p2 + ((p0 + q0 + 1) >> 1) - 2 * p1) >> 1, -limit, limit));
            if (isFlatAfter)
                at[across] = (byte)(q1 + Math.Clamp((q2 + ((p0 + q0 + 1) >> 1) - 2 * q1) >> 1, -limit, limit));
            Shift(at, across, p1, p0, q0, q1, limit + (isFlatBefore ? 1 : 0) + (isFlatAfter ? 1 : 0));
        }
    }

    private static void Shift(byte* at, int across, int p1, int p0, int q0, int q1, int limit)
    {
        int by = Math.Clamp(((q0 - p0) * 4 + p1 - q1 + 4) >> 3, -limit, limit);
        at[-across] = (byte)Math.Clamp(p0 + by, 0, 255);
        at[0] = (byte)Math.Clamp(q0 - by, 0, 255);
    }

    /// <summary>Changes up to three pixels on one side of an edge. The first parameters are that side's pixels.</summary>
    private static void Blend(byte* at, int away, bool isStrong, int p2, int p1, int p0, int q0, int q1)
    {
        if (!isStrong)
        {
            at[0] = (byte)((2 * p1 + p0 + q1 + 2) >> 2);
            return;
        }
        int p3 = at[3 * away];
        at[0] = (byte)((p2 + 2 * p1 + 2 * p0 + 2 * q0 + q1 + 4) >> 3);
        at[away] = (byte)((p2 + p1 + p0 + q0 + 2) >> 2);
        at[2 * away] = (byte)((2 * p3 + 3 * p2 + p1 + p0 + q0 + 4) >> 3);
    }
}
