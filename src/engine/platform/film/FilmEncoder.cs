namespace Tamsel.Engine;

/// <summary>
/// Compresses pictures to H.264 (ITU-T H.264, ISO/IEC 14496-10), which all players of films know. It writes the "constrained baseline"
/// profile. Numbers of tables in this folder are those of the standard.
/// </summary>
internal sealed class FilmEncoder
{
    private const int MostSlices = 4, LargestForLevel4 = 8192;

    /// <summary>How many times larger than the other pictures a key frame may be.</summary>
    private const double KeyFrameShare = 5;

    private readonly int _width, _height, _picturesPerKeyFrame;
    private readonly double _bitsPerPicture;
    private readonly FilmSlice[] _slices;
    private readonly FilmPicture _wanted;
    private FilmPicture _made, _before;
    private int _count, _sinceKeyFrame;

    // How much detail the last key frame and the last other pictures had, and how many bits too many they took.
    private double _keyDetail = 4e6, _detail = 1e6, _debt;

    /// <param name="bitsPerSecond">The film takes about as many bits, or fewer if little moves.</param>
    /// <param name="picturesPerKeyFrame">The pictures from one key frame to the next. Players of the film can start at key frames.</param>
    internal FilmEncoder(int width, int height, float picturesPerSecond, int bitsPerSecond, int picturesPerKeyFrame)
    {
        (_width, _height, _picturesPerKeyFrame) = (width, height, picturesPerKeyFrame);
        _bitsPerPicture = bitsPerSecond / picturesPerSecond;
        (_wanted, _made, _before) = (new(width, height), new(width, height), new(width, height));
        int rows = _wanted.Height / FilmPicture.Side, count = Math.Clamp(Math.Min(rows / 4, Environment.ProcessorCount / 2), 1, MostSlices);
        var macroblocks = new Macroblocks(_wanted.Width / FilmPicture.Side, rows);
        _slices = [.. Enumerable.Range(0, count).Select(i => new FilmSlice(macroblocks, rows * i / count, rows * (i + 1) / count))];
    }

    /// <summary>What players will see of the last picture.</summary>
    internal FilmPicture LastPicture => _before;

    /// <summary>The sequence parameter set: profile, size and colours.</summary>
    internal byte[] Header => new BitWriter().Put(8, 66).Put(8, 0xC0).Put(8, Level).Number(0).Number(4).Number(2).Number(1).Put(1, 0)
        .Number(_wanted.Width / FilmPicture.Side - 1).Number(_wanted.Height / FilmPicture.Side - 1).Put(2, 3)
        // The cropping: what players cut off, because the coded size is a multiple of 16.
        .Put(1, 1).Number(0).Number((_wanted.Width - _width) / 2).Number(0).Number((_wanted.Height - _height) / 2)
        // The video usability information: BT.709 colours, and pictures that are shown in the order of the file.
        .Put(1, 1).Put(2, 0).Put(1, 1).Put(4, 0b1010).Put(1, 1).Put(8, 1).Put(8, 1).Put(8, 1).Put(5, 0)
        .Put(2, 3).Number(0).Number(0).Number(10).Number(10).Number(0).Number(1).ToUnit(0x67);

    internal byte Level => _wanted.Width * _wanted.Height / FilmPicture.Side / FilmPicture.Side > LargestForLevel4 ? (byte)50 : (byte)40;

    /// <summary>The picture parameter set: options that all pictures share.</summary>
    internal static byte[] Options => new BitWriter().Number(0).Number(0).Put(2, 0).Number(0).Number(0).Number(0).Put(3, 0)
        .Signed(0).Signed(0).Signed(0).Put(3, 0b100).ToUnit(0x68);

    /// <param name="pixels">Red, green, blue and alpha, the lowest row first.</param>
    /// <returns>The NAL units of the compressed picture, one for each slice, and whether it is a key frame.</returns>
    internal (byte[][] Units, bool IsKeyFrame) Encode(byte[] pixels)
    {
        bool isKeyFrame = _count == 0 || _sinceKeyFrame >= _picturesPerKeyFrame;
        _sinceKeyFrame = isKeyFrame ? 0 : _sinceKeyFrame;
        int level = ChooseLevel(isKeyFrame);
        var units = new byte[_slices.Length][];
        Parallel.For(0, _slices.Length, i =>
        {
            var slice = _slices[i];
            slice.Fill(_wanted, pixels, _width, _height);
            slice.Bits.Clear();
            slice.Bits.Number(slice.FirstMacroblock).Number(isKeyFrame ? 7 : 5).Number(0).Put(8, _sinceKeyFrame & 0xFF);
            if (isKeyFrame)
                slice.Bits.Number(_count / _picturesPerKeyFrame & 1).Put(2, 0);
            else
                slice.Bits.Put(3, 0);
            slice.Bits.Signed(level - 26).Number(2).Signed(0).Signed(0);
            slice.Encode(_wanted, _made, isKeyFrame ? null : _before, level);
            units[i] = slice.Bits.ToUnit(isKeyFrame ? (byte)0x65 : (byte)0x41);
        });
        Learn(isKeyFrame, level, units.Sum(static unit => unit.Length) * 8);
        (_made, _before) = (_before, _made);
        _count++;
        _sinceKeyFrame++;
        return (units, isKeyFrame);
    }

    /// <summary>Chooses the quantisation parameter, so that the picture probably gets the wanted size.</summary>
    private int ChooseLevel(bool isKeyFrame)
    {
        double room = _bitsPerPicture * Math.Clamp(1 - _debt / (_bitsPerPicture * 30), 0.4, 1.5) * (isKeyFrame ? KeyFrameShare : 1);
        double level = 6 * Math.Log2((isKeyFrame ? _keyDetail : _detail) / room);
        return Math.Clamp((int)Math.Round(level), Quantizer.Finest, Quantizer.Coarsest);
    }

    private void Learn(bool isKeyFrame, int level, int bits)
    {
        double detail = bits * Math.Pow(2, level / 6.0);
        if (isKeyFrame)
            _keyDetail = detail;
        else
            _detail = (_detail + detail) / 2;
        _debt = Math.Max(_debt + bits - _bitsPerPicture, -_bitsPerPicture * 15);
    }
}
