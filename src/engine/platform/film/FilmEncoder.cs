namespace Tamsel.Engine;

/// <summary>
/// Compresses pictures to H.264, which all players of films know. It uses the simplest kind of that format, the "constrained baseline".
/// </summary>
internal sealed class FilmEncoder
{
    private const int MostSlices = 4, LargestForLevel4 = 8192;

    /// <summary>A picture that can be entered may be so many times larger than the others.</summary>
    private const double FreshShare = 5;

    private readonly int _width, _height, _picturesPerEntry;
    private readonly double _bitsPerPicture;
    private readonly FilmSlice[] _slices;
    private readonly FilmPicture _wanted;
    private FilmPicture _made, _before;
    private int _count, _sinceEntry;

    // How much there was to see in the last pictures, for both kinds, and how many bits too many they took.
    private double _freshDetail = 4e6, _detail = 1e6, _debt;

    /// <param name="bitsPerSecond">The film takes about as many bits, or fewer if little moves.</param>
    /// <param name="picturesPerEntry">Players can start at every so many pictures.</param>
    internal FilmEncoder(int width, int height, float picturesPerSecond, int bitsPerSecond, int picturesPerEntry)
    {
        (_width, _height, _picturesPerEntry) = (width, height, picturesPerEntry);
        _bitsPerPicture = bitsPerSecond / picturesPerSecond;
        (_wanted, _made, _before) = (new(width, height), new(width, height), new(width, height));
        int rows = _wanted.Height / FilmPicture.Square, count = Math.Clamp(Math.Min(rows / 4, Environment.ProcessorCount / 2), 1, MostSlices);
        var squares = new FilmSquares(_wanted.Width / FilmPicture.Square, rows);
        _slices = [.. Enumerable.Range(0, count).Select(i => new FilmSlice(squares, rows * i / count, rows * (i + 1) / count))];
    }

    /// <summary>What players will see of the last picture.</summary>
    internal FilmPicture LastPicture => _before;

    /// <summary>Describes the film's size, for the beginning of the file.</summary>
    internal byte[] Header => new BitWriter().Put(8, 66).Put(8, 0xC0).Put(8, Level).Number(0).Number(4).Number(2).Number(1).Put(1, 0)
        .Number(_wanted.Width / FilmPicture.Square - 1).Number(_wanted.Height / FilmPicture.Square - 1).Put(2, 3)
        // What is cut off, because the size must be a multiple of 16.
        .Put(1, 1).Number(0).Number((_wanted.Width - _width) / 2).Number(0).Number((_wanted.Height - _height) / 2)
        // The meaning of the colours, and that pictures are shown in the order of the file.
        .Put(1, 1).Put(2, 0).Put(1, 1).Put(4, 0b1010).Put(1, 1).Put(8, 1).Put(8, 1).Put(8, 1).Put(5, 0)
        .Put(2, 3).Number(0).Number(0).Number(10).Number(10).Number(0).Number(1).ToUnit(0x67);

    internal byte Level => _wanted.Width * _wanted.Height / FilmPicture.Square / FilmPicture.Square > LargestForLevel4 ? (byte)50 : (byte)40;

    /// <summary>The options that all pictures share.</summary>
    internal static byte[] Options => new BitWriter().Number(0).Number(0).Put(2, 0).Number(0).Number(0).Number(0).Put(3, 0)
        .Signed(0).Signed(0).Signed(0).Put(3, 0b100).ToUnit(0x68);

    /// <param name="pixels">Red, green, blue and alpha, the lowest row first.</param>
    /// <returns>The units of the compressed picture, and whether players can start there.</returns>
    internal (byte[][] Units, bool IsEntry) Encode(byte[] pixels)
    {
        bool isEntry = _count == 0 || _sinceEntry >= _picturesPerEntry;
        _sinceEntry = isEntry ? 0 : _sinceEntry;
        int level = ChooseLevel(isEntry);
        var units = new byte[_slices.Length][];
        Parallel.For(0, _slices.Length, i =>
        {
            var slice = _slices[i];
            slice.Fill(_wanted, pixels, _width, _height);
            slice.Bits.Clear();
            slice.Bits.Number(slice.FirstSquare).Number(isEntry ? 7 : 5).Number(0).Put(8, _sinceEntry & 0xFF);
            if (isEntry)
                slice.Bits.Number(_count / _picturesPerEntry & 1).Put(2, 0);
            else
                slice.Bits.Put(3, 0);
            slice.Bits.Signed(level - 26).Number(2).Signed(0).Signed(0);
            slice.Encode(_wanted, _made, isEntry ? null : _before, level);
            units[i] = slice.Bits.ToUnit(isEntry ? (byte)0x65 : (byte)0x41);
        });
        Learn(isEntry, level, units.Sum(static unit => unit.Length) * 8);
        (_made, _before) = (_before, _made);
        _count++;
        _sinceEntry++;
        return (units, isEntry);
    }

    /// <summary>Chooses how much is rounded, so that the picture probably gets the wanted size.</summary>
    private int ChooseLevel(bool isEntry)
    {
        double room = _bitsPerPicture * Math.Clamp(1 - _debt / (_bitsPerPicture * 30), 0.4, 1.5) * (isEntry ? FreshShare : 1);
        double level = 6 * Math.Log2((isEntry ? _freshDetail : _detail) / room);
        return Math.Clamp((int)Math.Round(level), PictureRounding.Finest, PictureRounding.Coarsest);
    }

    private void Learn(bool isEntry, int level, int bits)
    {
        double detail = bits * Math.Pow(2, level / 6.0);
        if (isEntry)
            _freshDetail = detail;
        else
            _detail = (_detail + detail) / 2;
        _debt = Math.Max(_debt + bits - _bitsPerPicture, -_bitsPerPicture * 15);
    }
}
