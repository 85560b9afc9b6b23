namespace Tamsel.Engine;

/// <summary>
/// Compresses some rows of a film's pictures. Slices don't look at each other, so each can have a thread. A square of 16 × 16 pixels is
/// either copied from the picture before, or continues the pixels beside it. What differs from that is stored.
/// </summary>
internal sealed unsafe class FilmSlice
{
    private const int Square = FilmPicture.Square, FarthestMove = 250, SearchSteps = 24;

    /// <summary>Differences between a square and its copy, above which a better copy is looked for, and below which the search ends.</summary>
    private const int Bad = 4 * Square * Square, Good = Square * Square;

    /// <summary>Whose bit is set in the list of the four quarters that have numbers, and in that of the colours: the code for both.</summary>
    private static readonly byte[] _quarterCodes =
    [
        0, 2, 3, 7, 4, 8, 17, 13, 5, 18, 9, 14, 10, 15, 16, 11, 1, 32, 33, 36, 34, 37, 44, 40, 35, 45, 38, 41, 39, 42, 43, 19,
        6, 24, 25, 20, 26, 21, 46, 28, 27, 47, 22, 29, 23, 30, 31, 12,
    ];

    /// <summary>The places of the 16 blocks of a square in the file: quarter by quarter.</summary>
    private static readonly (int X, int Y)[] _blocks =
        [(0, 0), (1, 0), (0, 1), (1, 1), (2, 0), (3, 0), (2, 1), (3, 1), (0, 2), (1, 2), (0, 3), (1, 3), (2, 2), (3, 2), (2, 3), (3, 3)];

    private readonly FilmSquares _squares;
    private readonly int _columns, _firstRow, _endRow;
    private readonly int[] _memory = GC.AllocateArray<int>(16 * 16 + 16 + 16 + 8 * 16 + 8 + 8, pinned: true);

    // The numbers of the brightness, and those of both colours. Averages are stored apart from the rest.
    private readonly int* _light, _lightAverages, _averages, _color, _colorAverages, _colorRest;

    private FilmPicture _wanted, _made;
    private FilmPicture? _before;
    private PictureRounding _rounding, _colorRounding, _freshRounding, _freshColorRounding;
    private int _skipped, _weight;

    internal FilmSlice(FilmSquares squares, int firstRow, int endRow)
    {
        (_squares, _columns, _firstRow, _endRow) = (squares, squares.Columns, firstRow, endRow);
        _light = (int*)System.Runtime.InteropServices.Marshal.UnsafeAddrOfPinnedArrayElement(_memory, 0);
        _lightAverages = _light + 256;
        _averages = _lightAverages + 16;
        _color = _averages + 16;
        _colorAverages = _color + 128;
        _colorRest = _colorAverages + 8;
    }

    internal BitWriter Bits { get; } = new();

    internal int FirstSquare => _firstRow * _columns;

    /// <summary>Reads the slice's rows from a frame.</summary>
    internal void Fill(FilmPicture wanted, byte[] pixels, int width, int height) =>
        wanted.Fill(pixels, width, height, _firstRow * Square, _endRow * Square);

    /// <param name="made">Gets what players of the film will see. The next picture is compared with that.</param>
    /// <param name="before">The picture before. Null if the film can be entered here.</param>
    internal void Encode(FilmPicture wanted, FilmPicture made, FilmPicture? before, int level)
    {
        (_wanted, _made, _before, _skipped) = (wanted, made, before, 0);
        (_rounding, _colorRounding) = (new(level, true), new(PictureRounding.ColorLevel(level), true));
        (_freshRounding, _freshColorRounding) = (new(level, false), new(PictureRounding.ColorLevel(level), false));
        _weight = Math.Max(1, (int)Math.Pow(2, (level - 12) / 6.0));
        for (int row = _firstRow; row < _endRow; row++)
        {
            for (int column = 0; column < _columns; column++)
                EncodeSquare(column, row);
        }
        if (_skipped > 0)
            Bits.Number(_skipped);
        _squares.Smooth(made, _firstRow, _endRow, level);
    }

    private void EncodeSquare(int column, int row)
    {
        int square = row * _columns + column, width = _wanted.Width;
        byte* wanted = _wanted.Light + row * Square * width + column * Square;
        byte* made = _made.Light + (wanted - _wanted.Light);
        if (_before is null)
        {
            EncodeFresh(column, row, FindDirection(wanted, made, column, row).Kind);
            return;
        }
        var (guess, still) = GuessMove(column, row);
        var (move, moved) = FindMove(wanted, column, row, guess, still);
        if (moved > Bad && FindDirection(wanted, made, column, row) is var (kind, difference) && difference + 8 * _weight < moved)
        {
            Bits.Number(_skipped);
            _skipped = 0;
            EncodeFresh(column, row, kind);
            return;
        }
        _squares.Moves[square] = move;
        _squares.AreFresh[square] = false;
        Copy(column, row, move);
        int quarters = RoundLight(column, row), colors = RoundColors(column, row, _colorRounding);
        _squares.HaveDetails[square] = quarters != 0;
        if (quarters == 0 && colors == 0 && move == still)
        {
            _skipped++;
            _squares.ClearCounts(column, row);
            return;
        }
        Bits.Number(_skipped).Number(0).Signed((move.X - guess.X) * 4).Signed((move.Y - guess.Y) * 4).Number(_quarterCodes[quarters | colors << 4]);
        _skipped = 0;
        if (quarters != 0 || colors != 0)
            Bits.Signed(0);
        WriteLight(column, row, quarters, first: 0);
        WriteColors(column, row, colors);
    }

    // What follows is for squares that are copied from the picture before.

    /// <summary>How the pixels of the squares beside this one have moved.</summary>
    /// <returns>The usual guess, and the one for squares that are skipped.</returns>
    private ((int X, int Y) Guess, (int X, int Y) Skipped) GuessMove(int column, int row)
    {
        int square = row * _columns + column;
        bool hasLeft = column > 0, hasUpper = row > _firstRow;
        bool hasRight = hasUpper && column + 1 < _columns;
        int corner = hasRight ? square - _columns + 1 : hasUpper && hasLeft ? square - _columns - 1 : -1;
        int left = hasLeft ? square - 1 : -1, upper = hasUpper ? square - _columns : -1;
        var (a, b, c) = (MoveOf(left), MoveOf(upper), MoveOf(corner));
        (int X, int Y) guess;
        int known = (a is null ? 0 : 1) + (b is null ? 0 : 1) + (c is null ? 0 : 1);
        if (upper < 0 && corner < 0 && left >= 0)
            guess = a ?? default;
        else if (known == 1)
            guess = a ?? b ?? c!.Value;
        else
        {
            var (first, second, third) = (a ?? default, b ?? default, c ?? default);
            guess = (Middle(first.X, second.X, third.X), Middle(first.Y, second.Y, third.Y));
        }
        bool isStill = left < 0 || upper < 0 || a == (0, 0) || b == (0, 0);
        return (guess, isStill ? default : guess);
    }

    private (int X, int Y)? MoveOf(int square) => square < 0 || _squares.AreFresh[square] ? null : _squares.Moves[square];

    private static int Middle(int a, int b, int c) => Math.Max(Math.Min(a, b), Math.Min(Math.Max(a, b), c));

    /// <summary>Finds where the square's pixels were in the picture before.</summary>
    private ((int X, int Y) Move, int Difference) FindMove(byte* wanted, int column, int row, (int X, int Y) guess, (int X, int Y) still)
    {
        int square = row * _columns + column;
        var (best, least) = (default((int X, int Y)), Price(wanted, column, row, default, guess));
        Try(still, -2 * _weight);
        Try(guess, 0);
        Try(_squares.Moves[square], 0);
        if (column > 0)
            Try(_squares.Moves[square - 1], 0);
        if (row > _firstRow)
            Try(_squares.Moves[square - _columns], 0);
        for (int reach = least > Bad ? 4 : 1, left = SearchSteps; reach > 0 && left > 0 && least > Good; left--)
        {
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
            if (price < int.MaxValue && price + bonus < least)
                (best, least) = (move, price + bonus);
        }
    }

    private int Price(byte* wanted, int column, int row, (int X, int Y) move, (int X, int Y) guess)
    {
        int x = column * Square + move.X, y = row * Square + move.Y, width = _wanted.Width;
        if (x < 0 || y < 0 || x > width - Square || y > _wanted.Height - Square || Math.Abs(move.X) > FarthestMove || Math.Abs(move.Y) > FarthestMove)
            return int.MaxValue;
        int bits = Bits(move.X - guess.X) + Bits(move.Y - guess.Y);
        return FilmPicture.Difference(wanted, width, _before!.Light + y * width + x, width) + _weight * bits;

        static int Bits(int away) => away == 0 ? 1 : 2 * System.Numerics.BitOperations.Log2((uint)Math.Abs(away)) + 7;
    }

    private void Copy(int column, int row, (int X, int Y) move)
    {
        int width = _made.Width, half = width / 2;
        byte* from = _before!.Light + (row * Square + move.Y) * width + column * Square + move.X;
        byte* to = _made.Light + row * Square * width + column * Square;
        for (int y = 0; y < Square; y++, from += width, to += width)
            new ReadOnlySpan<byte>(from, Square).CopyTo(new Span<byte>(to, Square));
        int at = (row * 8 + (move.Y >> 1)) * half + column * 8 + (move.X >> 1), place = row * 8 * half + column * 8;
        // The colours have half of the pixels, so an odd move ends between two of them.
        int right = move.X & 1, down = (move.Y & 1) * half;
        CopyColor(_before.Blue + at, _made.Blue + place, half, right, down);
        CopyColor(_before.Red + at, _made.Red + place, half, right, down);
    }

    private static void CopyColor(byte* from, byte* to, int width, int right, int down)
    {
        for (int y = 0; y < 8; y++, from += width, to += width)
        {
            if ((right | down) == 0)
            {
                *(long*)to = *(long*)from;
                continue;
            }
            for (int x = 0; x < 8; x++)
                to[x] = (byte)((from[x] + from[x + right] + from[x + down] + from[x + right + down] + 2) >> 2);
        }
    }

    /// <summary>Rounds what differs from the copy.</summary>
    /// <returns>A bit for each quarter of which something is left.</returns>
    private int RoundLight(int column, int row)
    {
        int quarters = 0, width = _made.Width, corner = row * Square * width + column * Square;
        int* waves = stackalloc int[16];
        int filled = 0;
        for (int i = 0; i < 16; i++)
        {
            int at = corner + _blocks[i].Y * 4 * width + _blocks[i].X * 4;
            int* numbers = _light + i * 16;
            if (FilmPicture.SmallDifference(_wanted.Light + at, _made.Light + at, width) >= _rounding.Nothing)
            {
                PictureRounding.ToWaves(_wanted.Light + at, _made.Light + at, width, waves);
                if (_rounding.Round(waves, numbers, 0))
                {
                    filled |= 1 << i;
                    quarters |= 1 << i / 4;
                    continue;
                }
            }
            new Span<int>(numbers, 16).Clear();
        }
        for (int i = 0; i < 16; i++)
        {
            if ((filled >> i & 1) != 0)
                _rounding.Restore(_light + i * 16, 0, 0, _made.Light + corner + _blocks[i].Y * 4 * width + _blocks[i].X * 4, width);
        }
        return quarters;
    }

    // What follows is for squares that continue the pixels beside them.

    private enum Direction { Down = 0, Right = 1, Average = 2 }

    /// <summary>Finds out how the square continues the pixels beside it best.</summary>
    private (Direction Kind, int Difference) FindDirection(byte* wanted, byte* made, int column, int row)
    {
        byte* guess = stackalloc byte[Square * Square];
        var (best, least) = (Direction.Average, int.MaxValue);
        for (var kind = Direction.Down; kind <= Direction.Average; kind++)
        {
            if (kind == Direction.Down && row == _firstRow || kind == Direction.Right && column == 0)
                continue;
            Continue(kind, made, _made.Width, guess, Square, column > 0, row > _firstRow);
            int difference = FilmPicture.Difference(wanted, _wanted.Width, guess, Square);
            if (difference < least)
                (best, least) = (kind, difference);
        }
        return (best, least);
    }

    private static void Continue(Direction kind, byte* made, int width, byte* into, int step, bool hasLeft, bool hasUpper)
    {
        int average = 128;
        if (kind == Direction.Average && (hasLeft || hasUpper))
        {
            int sum = 0;
            for (int i = 0; i < Square; i++)
                sum += (hasUpper ? made[i - width] : made[i * width - 1]) + (hasLeft ? made[i * width - 1] : made[i - width]);
            average = (sum + 16) >> 5;
        }
        for (int y = 0; y < Square; y++)
        {
            var line = new Span<byte>(into + y * step, Square);
            if (kind == Direction.Down)
                new ReadOnlySpan<byte>(made - width, Square).CopyTo(line);
            else
                line.Fill(kind == Direction.Right ? made[y * width - 1] : (byte)average);
        }
    }

    private void EncodeFresh(int column, int row, Direction kind)
    {
        int square = row * _columns + column, width = _made.Width, corner = row * Square * width + column * Square;
        _squares.Moves[square] = default;
        _squares.AreFresh[square] = true;
        Continue(kind, _made.Light + corner, width, _made.Light + corner, width, column > 0, row > _firstRow);

        int* waves = stackalloc int[16];
        int filled = 0;
        for (int i = 0; i < 16; i++)
        {
            var (x, y) = _blocks[i];
            int at = corner + y * 4 * width + x * 4;
            PictureRounding.ToWaves(_wanted.Light + at, _made.Light + at, width, waves);
            _averages[y * 4 + x] = waves[0];
            filled |= _freshRounding.Round(waves, _light + i * 16, 1) ? 1 << i : 0;
        }
        _freshRounding.RoundAverages(_averages, _lightAverages);
        for (int i = 0; i < 16; i++)
        {
            var (x, y) = _blocks[i];
            if (_averages[y * 4 + x] != 0 || (filled >> i & 1) != 0)
                _freshRounding.Restore(_light + i * 16, 1, _averages[y * 4 + x], _made.Light + corner + y * 4 * width + x * 4, width);
        }
        ContinueColor(_made.Blue, column, row);
        ContinueColor(_made.Red, column, row);
        int colors = RoundColors(column, row, _freshColorRounding);

        Bits.Number((_before is null ? 1 : 6) + (int)kind + 4 * colors + (filled != 0 ? 12 : 0)).Number(0).Signed(0);
        PictureCodes.Write(Bits, new ReadOnlySpan<int>(_lightAverages, 16), _squares.Light.CountBeside(column * 4, row * 4, _firstRow * 4));
        WriteLight(column, row, filled != 0 ? 15 : 0, first: 1);
        WriteColors(column, row, colors);
    }

    /// <summary>Fills each quarter of a colour with the average of the pixels beside it.</summary>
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
            for (int i = 0; i < 4; i++)
                sum += (takesUpper ? corner[x + i - width] : 0) + (takesLeft ? corner[(y + i) * width - 1] : 0);
            int average = takesUpper && takesLeft ? (sum + 4) >> 3 : takesUpper || takesLeft ? (sum + 2) >> 2 : 128;
            for (int i = 0; i < 4; i++)
                new Span<byte>(corner + (y + i) * width + x, 4).Fill((byte)average);
        }
    }

    // What follows is for both kinds of squares.

    /// <returns>0 if nothing is left of the colours, 1 for averages only, 2 for more.</returns>
    private int RoundColors(int column, int row, PictureRounding rounding)
    {
        int width = _made.Width / 2, corner = row * 8 * width + column * 8, result = 0, filled = 0;
        int* waves = stackalloc int[16];
        for (int i = 0; i < 8; i++)
        {
            int at = corner + i % 4 / 2 * 4 * width + i % 2 * 4;
            PictureRounding.ToWaves((i < 4 ? _wanted.Blue : _wanted.Red) + at, (i < 4 ? _made.Blue : _made.Red) + at, width, waves);
            _colorRest[i] = waves[0];
            filled |= rounding.Round(waves, _color + i * 16, 1) ? 1 << i : 0;
        }
        if (rounding.RoundColorAverages(_colorRest, _colorAverages) | rounding.RoundColorAverages(_colorRest + 4, _colorAverages + 4))
            result = 1;
        if (filled != 0)
            result = 2;
        for (int i = 0; i < 8; i++)
        {
            int at = corner + i % 4 / 2 * 4 * width + i % 2 * 4;
            if (_colorRest[i] != 0 || (filled >> i & 1) != 0)
                rounding.Restore(_color + i * 16, 1, _colorRest[i], (i < 4 ? _made.Blue : _made.Red) + at, width);
        }
        return result;
    }

    private void WriteLight(int column, int row, int quarters, int first)
    {
        for (int i = 0; i < 16; i++)
        {
            int x = column * 4 + _blocks[i].X, y = row * 4 + _blocks[i].Y;
            _squares.Light[x, y] = (quarters >> i / 4 & 1) == 0
                ? (byte)0
                : (byte)PictureCodes.Write(Bits, new ReadOnlySpan<int>(_light + i * 16, 16 - first), _squares.Light.CountBeside(x, y, _firstRow * 4));
        }
    }

    private void WriteColors(int column, int row, int colors)
    {
        for (int i = 0; i < 2 && colors > 0; i++)
            PictureCodes.Write(Bits, new ReadOnlySpan<int>(_colorAverages + i * 4, 4), -1);
        for (int i = 0; i < 8; i++)
        {
            var counts = i < 4 ? _squares.Blue : _squares.Red;
            int x = column * 2 + i % 2, y = row * 2 + i % 4 / 2;
            counts[x, y] = colors < 2
                ? (byte)0
                : (byte)PictureCodes.Write(Bits, new ReadOnlySpan<int>(_color + i * 16, 15), counts.CountBeside(x, y, _firstRow * 2));
        }
    }
}
