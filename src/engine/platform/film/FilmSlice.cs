/*
 * Turns some rows of macroblocks into the bits of one slice, and builds in _made the picture that
 * players will decode. The caller runs Fill, writes the slice's header into Bits, calls Encode and
 * then takes the unit from Bits. For a macroblock, a prediction goes into _made, its difference
 * from the wanted pixels is quantised, and the result is restored onto the prediction and written.
 * Later macroblocks predict from these pixels and from the vectors and counts in Macroblocks, so
 * the order is fixed. The number buffers are reused, so they must be written before the next
 * macroblock.
 */
namespace Tamsel.Engine;

/// <summary>
/// Compresses some rows of a film's pictures. Slices don't look at each other, so each can have a thread. A macroblock is either copied from
/// the picture before (inter prediction), or continues the pixels beside it (intra prediction). What differs from that, the residual, is stored.
/// </summary>
internal sealed unsafe class FilmSlice
{
    /// <summary>
    /// FarthestMotion counts whole pixels. Vectors are written in quarters of a pixel, so 250
    /// stands for 1000 in the file.
    /// </summary>
    private const int Side = FilmPicture.Side, FarthestMotion = 250, SearchSteps = 24;

    /// <summary>Differences between a macroblock and its copy, above which a better copy is looked for, and below which the search ends.</summary>
    private const int Bad = 4 * Side * Side, Good = Side * Side;

    /// <summary>
    /// Table 9-4, inter: the code number of each coded block pattern. The pattern has a bit for each quarter with coefficients, and two bits
    /// for the colours.
    /// </summary>
    private static readonly byte[] _codedBlockPatterns =
    [
        0, 2, 3, 7, 4, 8, 17, 13, 5, 18, 9, 14, 10, 15, 16, 11, 1, 32, 33, 36, 34, 37, 44, 40, 35, 45, 38, 41, 39, 42, 43, 19,
        6, 24, 25, 20, 26, 21, 46, 28, 27, 47, 22, 29, 23, 30, 31, 12,
    ];

    /// <summary>The places of a macroblock's 16 blocks in the order of the file (6.4.3): quarter by quarter.</summary>
    private static readonly (int X, int Y)[] _blocks =
        [(0, 0), (1, 0), (0, 1), (1, 1), (2, 0), (3, 0), (2, 1), (3, 1), (0, 2), (1, 2), (0, 3), (1, 3), (2, 2), (3, 2), (2, 3), (3, 3)];

    /// <summary>
    /// All slices of an encoder share this object and run at the same time. Neighbours above
    /// _firstRow are therefore never asked for their motion.
    /// </summary>
    private readonly Macroblocks _macroblocks;
    /// <summary>
    /// _endRow is the first row after the slice.
    /// </summary>
    private readonly int _columns, _firstRow, _endRow;
    /// <summary>
    /// Room for 16 blocks of 16 brightness numbers, 16 + 16 averages, 8 blocks of 16 colour
    /// numbers, and 8 + 8 colour averages: 432 in all. The offsets in the constructor must match
    /// these lengths. The array is pinned, because the pointers into it are kept as long as the
    /// slice.
    /// </summary>
    private readonly int[] _memory = GC.AllocateArray<int>(16 * 16 + 16 + 16 + 8 * 16 + 8 + 8, pinned: true);

    // Quantised coefficients of the brightness and of both colours. The averages (DC coefficients) are stored apart from the rest.
    private readonly int* _light, _lightAverages, _averages, _color, _colorAverages, _colorRest;

    /// <summary>
    /// Encode sets these for one picture; the encoder swaps its pictures after each call.
    /// </summary>
    private FilmPicture _wanted, _made;
    /// <summary>
    /// Null in a key frame, which also changes how the type of a macroblock is numbered.
    /// </summary>
    private FilmPicture? _before;
    /// <summary>
    /// The first two are for copied macroblocks, the last two for intra ones. Encode makes them
    /// anew, because the level can change with each picture.
    /// </summary>
    private Quantizer _quantizer, _colorQuantizer, _intraQuantizer, _intraColorQuantizer;
    /// <summary>
    /// _skipped counts the skipped macroblocks that the file doesn't mention yet. _weight is the
    /// price of one bit, in the unit of pixel differences, so that both can be added up.
    /// </summary>
    private int _skipped, _weight;

    internal FilmSlice(Macroblocks macroblocks, int firstRow, int endRow)
    {
        (_macroblocks, _columns, _firstRow, _endRow) = (macroblocks, macroblocks.Columns, firstRow, endRow);
        _light = (int*)System.Runtime.InteropServices.Marshal.UnsafeAddrOfPinnedArrayElement(_memory, 0);
        _lightAverages = _light + 256;
        _averages = _lightAverages + 16;
        _color = _averages + 16;
        _colorAverages = _color + 128;
        _colorRest = _colorAverages + 8;
    }

    /// <summary>
    /// Encode only appends to it. Clearing it, writing the header before and closing the unit after
    /// are up to the caller.
    /// </summary>
    internal BitWriter Bits { get; } = new();

    /// <summary>
    /// Macroblocks are counted row by row through the whole picture: with 120 columns, a slice that
    /// starts at row 17 begins with 2040.
    /// </summary>
    internal int FirstMacroblock => _firstRow * _columns;

    /// <summary>Reads the slice's rows from a frame.</summary>
    internal void Fill(FilmPicture wanted, byte[] pixels, int width, int height) =>
        wanted.Fill(pixels, width, height, _firstRow * Side, _endRow * Side);

    /// <param name="made">Gets what players of the film will see. The next picture is compared with that.</param>
    /// <param name="before">The picture before. Null in a key frame.</param>
    internal void Encode(FilmPicture wanted, FilmPicture made, FilmPicture? before, int level)
    {
        (_wanted, _made, _before, _skipped) = (wanted, made, before, 0);
        (_quantizer, _colorQuantizer) = (new(level, true), new(Quantizer.ColorParameter(level), true));
        (_intraQuantizer, _intraColorQuantizer) = (new(level, false), new(Quantizer.ColorParameter(level), false));
        // Doubles every 6 levels, as the quantiser's steps do: 1 at level 12, 5 at 26, 8 at 30.
        // Below 12 it stays at 1, so that bits never become free.
        _weight = Math.Max(1, (int)Math.Pow(2, (level - 12) / 6.0));
        for (int row = _firstRow; row < _endRow; row++)
        {
            for (int column = 0; column < _columns; column++)
                EncodeMacroblock(column, row);
        }
        // Skipped macroblocks at the end have no coded one after them that would write their
        // count. In a key frame it is 0, and nothing may be written.
        if (_skipped > 0)
            Bits.Number(_skipped);
        // Must wait until the last macroblock is done, because intra prediction continues the
        // pixels as they were before deblocking.
        _macroblocks.Deblock(made, _firstRow, _endRow, level);
    }

    /// <summary>
    /// Chooses between copying and intra prediction, then writes the macroblock or only counts it
    /// as skipped.
    /// </summary>
    private void EncodeMacroblock(int column, int row)
    {
        int macroblock = row * _columns + column, width = _wanted.Width;
        byte* wanted = _wanted.Light + row * Side * width + column * Side;
        // Both pictures have the same size, so the same offset leads to the same place.
        byte* made = _made.Light + (wanted - _wanted.Light);
        if (_before is null)
        {
            // Key frames have no skipped macroblocks, so no count precedes this one.
            EncodeIntra(column, row, FindIntraMode(wanted, made, column, row).Kind);
            return;
        }
        // The vector is written as its difference from guess, while still is the one that players
        // assume for a skipped macroblock.
        var (guess, still) = PredictMotion(column, row);
        var (move, moved) = FindMotion(wanted, column, row, guess, still);
        // Intra prediction is only tried when the best copy is bad, and must win by the price of 8
        // bits. With a weight of 5, an intra difference of 1500 beats a copy's 1600, as 1540 is
        // less; 1570 would not.
        if (moved > Bad && FindIntraMode(wanted, made, column, row) is var (kind, difference) && difference + 8 * _weight < moved)
        {
            Bits.Number(_skipped);
            _skipped = 0;
            EncodeIntra(column, row, kind);
            return;
        }
        // Stored for skipped macroblocks too: neighbours predict from it, and the next picture
        // tries it again.
        _macroblocks.Motion[macroblock] = move;
        _macroblocks.AreIntra[macroblock] = false;
        // The copy must be in _made first, because quantising measures the difference from it and
        // restores onto it.
        Copy(column, row, move);
        int quarters = QuantizeLight(column, row), colors = QuantizeColors(column, row, _colorQuantizer);
        _macroblocks.HaveDetails[macroblock] = quarters != 0;
        // A skipped macroblock has no vector in the file. If the vector isn't the one that players
        // assume, it has to be written, even without coefficients.
        if (quarters == 0 && colors == 0 && move == still)
        {
            _skipped++;
            _macroblocks.ClearCounts(column, row);
            return;
        }
        // The type 0 is one vector for the whole macroblock. A move of (5, -2) with a guess of (3,
        // 0) is written as 8 and -8. Coefficients in the upper two quarters and colours of 2 give
        // the pattern 3 + 32 = 35, whose code number is 20.
        Bits.Number(_skipped).Number(0).Signed((move.X - guess.X) * 4).Signed((move.Y - guess.Y) * 4)
            .Number(_codedBlockPatterns[quarters | colors << 4]);
        _skipped = 0;
        // The change of the level is only present if coefficients follow. It is 0, because the
        // whole slice keeps one level.
        if (quarters != 0 || colors != 0)
            Bits.Signed(0);
        WriteLight(column, row, quarters, first: 0);
        WriteColors(column, row, colors);
    }

    // Inter prediction: copying from the picture before.

    /// <summary>Predicts the motion vector from those of the macroblocks beside this one (8.4.1.3).</summary>
    /// <returns>The usual prediction, and the one for macroblocks that are skipped (8.4.1.1).</returns>
    private ((int X, int Y) Guess, (int X, int Y) Skipped) PredictMotion(int column, int row)
    {
        int macroblock = row * _columns + column;
        // The row above the slice counts as missing, even if the picture has one, since slices are
        // decoded independently.
        bool hasLeft = column > 0, hasUpper = row > _firstRow;
        bool hasRight = hasUpper && column + 1 < _columns;
        // The macroblock at the upper right, or the one at the upper left if the right edge is
        // reached. -1 stands for none.
        int corner = hasRight ? macroblock - _columns + 1 : hasUpper && hasLeft ? macroblock - _columns - 1 : -1;
        int left = hasLeft ? macroblock - 1 : -1, upper = hasUpper ? macroblock - _columns : -1;
        var (a, b, c) = (MotionOf(left), MotionOf(upper), MotionOf(corner));
        (int X, int Y) guess;
        int known = (a is null ? 0 : 1) + (b is null ? 0 : 1) + (c is null ? 0 : 1);
        // In the slice's first row only the left neighbour counts, and an intra one gives (0, 0).
        if (upper < 0 && corner < 0 && left >= 0)
            guess = a ?? default;
        else if (known == 1)
            guess = a ?? b ?? c!.Value;
        else
        {
            // Missing neighbours count as (0, 0) in the median: (4, 0), (6, 2) and none give (4,
            // 0).
            var (first, second, third) = (a ?? default, b ?? default, c ?? default);
            guess = (Middle(first.X, second.X, third.X), Middle(first.Y, second.Y, third.Y));
        }
        // An intra neighbour is null here, which doesn't equal (0, 0), so it doesn't make the
        // macroblock still.
        bool isStill = left < 0 || upper < 0 || a == (0, 0) || b == (0, 0);
        return (guess, isStill ? default : guess);
    }

    /// <summary>
    /// Intra macroblocks store (0, 0) but must not pass for copied ones that stood still, so they
    /// give null, as missing ones do.
    /// </summary>
    private (int X, int Y)? MotionOf(int macroblock) => macroblock < 0 || _macroblocks.AreIntra[macroblock] ? null : _macroblocks.Motion[macroblock];

    /// <summary>
    /// The median: for 4, 6 and 0 it is the larger of 4 and 0.
    /// </summary>
    private static int Middle(int a, int b, int c) => Math.Max(Math.Min(a, b), Math.Min(Math.Max(a, b), c));

    /// <summary>Finds the motion vector: where the macroblock's pixels were in the picture before.</summary>
    private ((int X, int Y) Move, int Difference) FindMotion(byte* wanted, int column, int row, (int X, int Y) guess, (int X, int Y) still)
    {
        int macroblock = row * _columns + column;
        // A motion of 0 never leaves the picture, so there is a usable result from the start, even
        // if all other vectors are refused.
        var (best, least) = (default((int X, int Y)), Price(wanted, column, row, default, guess));
        Try(still, -2 * _weight);
        Try(guess, 0);
        // This entry isn't overwritten yet, so it holds the vector from the picture before. Those
        // at the left and above are already from this picture.
        Try(_macroblocks.Motion[macroblock], 0);
        if (column > 0)
            Try(_macroblocks.Motion[macroblock - 1], 0);
        if (row > _firstRow)
            Try(_macroblocks.Motion[macroblock - _columns], 0);
        // Tries four directions, and halves the reach when none is better: 4, 2, 1, then 0 ends
        // the search. It also ends after 24 rounds, or when the price is at most 256, about one
        // step per pixel.
        for (int reach = least > Bad ? 4 : 1, left = SearchSteps; reach > 0 && left > 0 && least > Good; left--)
        {
            // A better vector changes best at once, but all four tries of a round must start from
            // the same point.
            var from = best;
            Try((from.X + reach, from.Y), 0);
            Try((from.X - reach, from.Y), 0);
            Try((from.X, from.Y + reach), 0);
            Try((from.X, from.Y - reach), 0);
            if (best == from)
                reach /= 2;
        }
        return (best, least);

        void Try((int X, int Y) move, int bonus)
        {
            if (move == best)
                return;
            int price = Price(wanted, column, row, move, guess);
            // Refused vectors can't win, whatever their bonus. With equal prices the earlier
            // vector stays.
            if (price < int.MaxValue && price + bonus < least)
                (best, least) = (move, price + bonus);
        }
    }

    private int Price(byte* wanted, int column, int row, (int X, int Y) move, (int X, int Y) guess)
    {
        int x = column * Side + move.X, y = row * Side + move.Y, width = _wanted.Width;
        // The source must lie inside the picture, as Copy reads it without checks. This also
        // covers the extra colour pixel of an odd motion: the last allowed position is a multiple
        // of 16, so an odd one ends at least a pixel before the edge.
        if (x < 0 || y < 0 || x > width - Side || y > _wanted.Height - Side || Math.Abs(move.X) > FarthestMotion || Math.Abs(move.Y) > FarthestMotion)
            return int.MaxValue;
        int bits = Bits(move.X - guess.X) + Bits(move.Y - guess.Y);
        return FilmPicture.Difference(wanted, width, _before!.Light + y * width + x, width) + _weight * bits;

        // The exact length of the code for four times this distance. For 3, Signed(12) becomes
        // Number(23), which takes 9 bits: 2 × 1 + 7.
        static int Bits(int away) => away == 0 ? 1 : 2 * System.Numerics.BitOperations.Log2((uint)Math.Abs(away)) + 7;
    }

    private void Copy(int column, int row, (int X, int Y) move)
    {
        int width = _made.Width, half = width / 2;
        byte* from = _before!.Light + (row * Side + move.Y) * width + column * Side + move.X;
        byte* to = _made.Light + row * Side * width + column * Side;
        for (int y = 0; y < Side; y++, from += width, to += width)
            new ReadOnlySpan<byte>(from, Side).CopyTo(new Span<byte>(to, Side));
        // The shift rounds down for negative motion too: -3 gives -2 and a remainder of 1, which
        // is -1.5 colour pixels.
        int at = (row * 8 + (move.Y >> 1)) * half + column * 8 + (move.X >> 1), place = row * 8 * half + column * 8;
        // The colours have half as many pixels, so an odd motion ends between two of them.
        int right = move.X & 1, down = (move.Y & 1) * half;
        CopyColor(_before.Blue + at, _made.Blue + place, half, right, down);
        CopyColor(_before.Red + at, _made.Red + place, half, right, down);
    }

    private static void CopyColor(byte* from, byte* to, int width, int right, int down)
    {
        for (int y = 0; y < 8; y++, from += width, to += width)
        {
            // Without a remainder no average is needed, and the eight bytes are copied at once.
            if ((right | down) == 0)
            {
                *(long*)to = *(long*)from;
                continue;
            }
            // If only one direction has a remainder, both pixels are counted twice: 10 and 13 give
            // (46 + 2) >> 2 = 12.
            for (int x = 0; x < 8; x++)
                to[x] = (byte)((from[x] + from[x + right] + from[x + down] + from[x + right + down] + 2) >> 2);
        }
    }

    /// <summary>Quantises the difference from the copy.</summary>
    /// <returns>A bit for each quarter that has coefficients.</returns>
    private int QuantizeLight(int column, int row)
    {
        int quarters = 0, width = _made.Width, corner = row * Side * width + column * Side;
        int* coefficients = stackalloc int[16];
        int filled = 0;
        for (int i = 0; i < 16; i++)
        {
            int at = corner + _blocks[i].Y * 4 * width + _blocks[i].X * 4;
            int* numbers = _light + i * 16;
            // Differences below the quantiser's threshold are taken as no coefficients, which
            // saves the transform.
            if (FilmPicture.SmallDifference(_wanted.Light + at, _made.Light + at, width) >= _quantizer.Nothing)
            {
                Quantizer.Transform(_wanted.Light + at, _made.Light + at, width, coefficients);
                if (_quantizer.Quantize(coefficients, numbers, 0))
                {
                    filled |= 1 << i;
                    // Works because _blocks lists the places quarter by quarter: block 6 belongs
                    // to quarter 1.
                    quarters |= 1 << i / 4;
                    continue;
                }
            }
            // Numbers of an earlier macroblock may still be here, and WriteLight writes all four
            // blocks of a quarter if one of them has coefficients.
            new Span<int>(numbers, 16).Clear();
        }
        for (int i = 0; i < 16; i++)
        {
            // Adds what survived the quantising, as players do. Blocks without coefficients keep
            // the copy unchanged.
            if ((filled >> i & 1) != 0)
                _quantizer.Restore(_light + i * 16, 0, 0, _made.Light + corner + _blocks[i].Y * 4 * width + _blocks[i].X * 4, width);
        }
        return quarters;
    }

    // Intra prediction: continuing the pixels beside the macroblock.

    private enum IntraMode { Vertical = 0, Horizontal = 1, Average = 2 }

    /// <summary>Finds the prediction mode that comes nearest to the wanted pixels.</summary>
    private (IntraMode Kind, int Difference) FindIntraMode(byte* wanted, byte* made, int column, int row)
    {
        // The modes are tried here, so that _made stays as it is until one is chosen.
        byte* guess = stackalloc byte[Side * Side];
        var (best, least) = (IntraMode.Average, int.MaxValue);
        for (var kind = IntraMode.Vertical; kind <= IntraMode.Average; kind++)
        {
            // Without pixels above or at the left, these modes have nothing to continue. The
            // average is always possible, so a mode is always found.
            if (kind == IntraMode.Vertical && row == _firstRow || kind == IntraMode.Horizontal && column == 0)
                continue;
            Continue(kind, made, _made.Width, guess, Side, column > 0, row > _firstRow);
            int difference = FilmPicture.Difference(wanted, _wanted.Width, guess, Side);
            if (difference < least)
                (best, least) = (kind, difference);
        }
        return (best, least);
    }

    /// <summary>
    /// Reads only the row above the macroblock and the column at its left, so into may be the
    /// macroblock itself, as in EncodeIntra.
    /// </summary>
    private static void Continue(IntraMode kind, byte* made, int width, byte* into, int step, bool hasLeft, bool hasUpper)
    {
        int average = 128;
        if (kind == IntraMode.Average && (hasLeft || hasUpper))
        {
            int sum = 0;
            // If one side is missing, the other is counted twice, so there are always 32 values to
            // divide by. Without both sides the average stays 128.
            for (int i = 0; i < Side; i++)
                sum += (hasUpper ? made[i - width] : made[i * width - 1]) + (hasLeft ? made[i * width - 1] : made[i - width]);
            average = (sum + 16) >> 5;
        }
        for (int y = 0; y < Side; y++)
        {
            var line = new Span<byte>(into + y * step, Side);
            if (kind == IntraMode.Vertical)
                new ReadOnlySpan<byte>(made - width, Side).CopyTo(line);
            else
                line.Fill(kind == IntraMode.Horizontal ? made[y * width - 1] : (byte)average);
        }
    }

    private void EncodeIntra(int column, int row, IntraMode kind)
    {
        int macroblock = row * _columns + column, width = _made.Width, corner = row * Side * width + column * Side;
        // Clears the vector of the picture before, which the next search would otherwise try.
        _macroblocks.Motion[macroblock] = default;
        _macroblocks.AreIntra[macroblock] = true;
        Continue(kind, _made.Light + corner, width, _made.Light + corner, width, column > 0, row > _firstRow);

        int* coefficients = stackalloc int[16];
        int filled = 0;
        for (int i = 0; i < 16; i++)
        {
            var (x, y) = _blocks[i];
            int at = corner + y * 4 * width + x * 4;
            Quantizer.Transform(_wanted.Light + at, _made.Light + at, width, coefficients);
            // Stored by place, row by row, and not in the file's order, because the averages are
            // transformed once more as a block of their own.
            _averages[y * 4 + x] = coefficients[0];
            filled |= _intraQuantizer.Quantize(coefficients, _light + i * 16, 1) ? 1 << i : 0;
        }
        // From here on _averages is used for restoring the blocks, while _lightAverages is what
        // the file gets.
        _intraQuantizer.QuantizeAverages(_averages, _lightAverages);
        for (int i = 0; i < 16; i++)
        {
            var (x, y) = _blocks[i];
            // A block can have an average without other coefficients, and still has to be
            // restored.
            if (_averages[y * 4 + x] != 0 || (filled >> i & 1) != 0)
                _intraQuantizer.Restore(_light + i * 16, 1, _averages[y * 4 + x], _made.Light + corner + y * 4 * width + x * 4, width);
        }
        // The colours' prediction must be in _made before QuantizeColors measures the difference
        // from it.
        ContinueColor(_made.Blue, column, row);
        ContinueColor(_made.Red, column, row);
        int colors = QuantizeColors(column, row, _intraColorQuantizer);

        // The type includes the mode and the pattern. In a key frame, Average with colours of 1
        // and brightness coefficients is 1 + 2 + 4 + 12 = 19; in other pictures it is 24, because
        // the types of copied macroblocks come first. The zeros after it choose the average for
        // the colours and keep the level.
        Bits.Number((_before is null ? 1 : 6) + (int)kind + 4 * colors + (filled != 0 ? 12 : 0)).Number(0).Signed(0);
        // The averages are written even if all are 0. Their count isn't stored, as neighbours only
        // look at the counts of the blocks.
        Cavlc.Write(Bits, new ReadOnlySpan<int>(_lightAverages, 16), _macroblocks.Light.CountBeside(column * 4, row * 4, _firstRow * 4));
        // The type has a single flag for the brightness, so the quarters are written all or not at
        // all.
        WriteLight(column, row, filled != 0 ? 15 : 0, first: 1);
        WriteColors(column, row, colors);
    }

    /// <summary>Predicts a colour: each quarter gets the average of the pixels beside it (DC prediction, 8.3.4).</summary>
    private void ContinueColor(byte* color, int column, int row)
    {
        int width = _made.Width / 2;
        byte* corner = color + row * 8 * width + column * 8;
        bool hasLeft = column > 0, hasUpper = row > _firstRow;
        for (int quarter = 0; quarter < 4; quarter++)
        {
            int x = quarter % 2 * 4, y = quarter / 2 * 4, sum = 0;
            // The upper right quarter continues the pixels above it, the lower left one those at its left.
            bool takesUpper = hasUpper && (quarter != 2 || !hasLeft), takesLeft = hasLeft && (quarter != 1 || !hasUpper);
            // All these pixels lie outside the macroblock, so filling one quarter doesn't
            // influence the next.
            for (int i = 0; i < 4; i++)
                sum += (takesUpper ? corner[x + i - width] : 0) + (takesLeft ? corner[(y + i) * width - 1] : 0);
            // Eight pixels with both sides, four with one. Without any, the middle of the range is
            // taken.
            int average = takesUpper && takesLeft ? (sum + 4) >> 3 : takesUpper || takesLeft ? (sum + 2) >> 2 : 128;
            for (int i = 0; i < 4; i++)
                new Span<byte>(corner + (y + i) * width + x, 4).Fill((byte)average);
        }
    }

    // Both kinds of macroblocks.

    /// <returns>The colours' part of the coded block pattern: 0 without coefficients, 1 for averages only, 2 for more.</returns>
    private int QuantizeColors(int column, int row, Quantizer quantizer)
    {
        int width = _made.Width / 2, corner = row * 8 * width + column * 8, result = 0, filled = 0;
        int* coefficients = stackalloc int[16];
        for (int i = 0; i < 8; i++)
        {
            // Blocks 0 to 3 are blue and 4 to 7 red, each row by row: block 6 is the lower left
            // one of red.
            int at = corner + i % 4 / 2 * 4 * width + i % 2 * 4;
            Quantizer.Transform((i < 4 ? _wanted.Blue : _wanted.Red) + at, (i < 4 ? _made.Blue : _made.Red) + at, width, coefficients);
            _colorRest[i] = coefficients[0];
            filled |= quantizer.Quantize(coefficients, _color + i * 16, 1) ? 1 << i : 0;
        }
        // A single | is needed here: with || the averages of red would not be quantised if blue
        // had some.
        if (quantizer.QuantizeColorAverages(_colorRest, _colorAverages) | quantizer.QuantizeColorAverages(_colorRest + 4, _colorAverages + 4))
            result = 1;
        // 2 includes the averages, which WriteColors writes for 1 and 2 alike.
        if (filled != 0)
            result = 2;
        for (int i = 0; i < 8; i++)
        {
            int at = corner + i % 4 / 2 * 4 * width + i % 2 * 4;
            if (_colorRest[i] != 0 || (filled >> i & 1) != 0)
                quantizer.Restore(_color + i * 16, 1, _colorRest[i], (i < 4 ? _made.Blue : _made.Red) + at, width);
        }
        return result;
    }

    private void WriteLight(int column, int row, int quarters, int first)
    {
        for (int i = 0; i < 16; i++)
        {
            int x = column * 4 + _blocks[i].X, y = row * 4 + _blocks[i].Y;
            // The count is stored before the next block is written, because it helps to predict
            // that block's count. Quarters without a bit write nothing but must store 0, or counts
            // of an earlier picture would stay. With first = 1, the 15 numbers without the average
            // start at index 0.
            _macroblocks.Light[x, y] = (quarters >> i / 4 & 1) == 0
                ? (byte)0
                : (byte)Cavlc.Write(Bits, new ReadOnlySpan<int>(_light + i * 16, 16 - first), _macroblocks.Light.CountBeside(x, y, _firstRow * 4));
        }
    }

    private void WriteColors(int column, int row, int colors)
    {
        // The averages of both colours come before all other colour coefficients. -1 selects the
        // tables made for them.
        for (int i = 0; i < 2 && colors > 0; i++)
            Cavlc.Write(Bits, new ReadOnlySpan<int>(_colorAverages + i * 4, 4), -1);
        for (int i = 0; i < 8; i++)
        {
            var counts = i < 4 ? _macroblocks.Blue : _macroblocks.Red;
            int x = column * 2 + i % 2, y = row * 2 + i % 4 / 2;
            // Blue and red keep separate counts, in blocks of 4 × 4 colour pixels, two per
            // macroblock in each direction.
            counts[x, y] = colors < 2
                ? (byte)0
                : (byte)Cavlc.Write(Bits, new ReadOnlySpan<int>(_color + i * 16, 15), counts.CountBeside(x, y, _firstRow * 2));
        }
    }
}
