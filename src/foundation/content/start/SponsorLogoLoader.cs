/// <summary>
/// Reads the sponsor's name from the pixels of a logo. Its bytes are stored in the lowest bits of red, green and blue, column
/// by column from the top left. The first four bytes are the length of the name.
/// </summary>
public static class SponsorLogoLoader
{
    private const int HeaderLength = 4;

    public static string Load(Texture image) => Encoding.ASCII.GetString(Decode(GetSize(image), image));

    public static int GetSize(Texture image)
    {
        byte[] header = Decode(0, HeaderLength, image);
        return CombineToInt(header[0], header[1], header[2], header[3]);
    }

    public static byte[] Decode(int msgLen, Texture image) => Decode(HeaderLength, msgLen, image);

    /// <returns>The requested bytes. If the image holds fewer, all its bytes from the first one on.</returns>
    public static byte[] Decode(int startOffset, int msgLen, Texture image)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(msgLen);
        long end = (long)startOffset + msgLen;
        var bytes = new List<byte>();
        int bits = 0;
        for (int x = 0; x < image.Width; x++)
        {
            for (int y = image.Height - 1; y >= 0; y--)
            {
                var color = image.GetPixel(x, y);
                for (int channel = 0; channel < 3; channel++)
                {
                    if (bits % 8 == 0)
                    {
                        if (bytes.Count == end)
                            return [.. bytes.Skip(startOffset)];
                        bytes.Add(0);
                    }
                    bytes[^1] = SetBitInByte(bytes[^1], bits % 8, GetLSB(channel == 0 ? color.R : channel == 1 ? color.G : color.B));
                    bits++;
                }
            }
        }
        return bytes.Count == end && bits % 8 == 0 ? [.. bytes.Skip(startOffset)] : [.. bytes];
    }

    public static bool GetLSB(float channel) => ((int)MathF.Round(channel * 255) & 1) == 1;

    /// <param name="indexInByte">0 is the most significant bit.</param>
    public static byte SetBitInByte(byte value, int indexInByte, bool bit)
    {
        int mask = 0x80 >> indexInByte;
        return (byte)(bit ? value | mask : value & ~mask);
    }

    /// <summary>Joins four bytes to a number. The first one is the most significant.</summary>
    public static int CombineToInt(byte one, byte two, byte three, byte four) => one << 24 | two << 16 | three << 8 | four;
}
