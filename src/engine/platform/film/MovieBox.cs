using System.Buffers.Binary;
using System.Text;

namespace Tamsel.Engine;

/// <summary>A part of a film's file: its length, four letters, and numbers or further boxes. All numbers begin with the highest byte.</summary>
internal sealed class MovieBox(string name)
{
    private readonly MemoryStream _content = new();

    internal MovieBox Int(int value)
    {
        Span<byte> bytes = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(bytes, value);
        _content.Write(bytes);
        return this;
    }

    internal MovieBox Short(int value)
    {
        Span<byte> bytes = stackalloc byte[2];
        BinaryPrimitives.WriteInt16BigEndian(bytes, (short)value);
        _content.Write(bytes);
        return this;
    }

    internal MovieBox Long(long value) => Int((int)(value >> 32)).Int((int)value);

    internal MovieBox Zeros(int count) => Bytes(new byte[count]);

    internal MovieBox Bytes(ReadOnlySpan<byte> bytes)
    {
        _content.Write(bytes);
        return this;
    }

    internal MovieBox Text(string letters) => Bytes(Encoding.ASCII.GetBytes(letters));

    /// <summary>Shows the picture as it is: not turned, not scaled.</summary>
    internal MovieBox Matrix() => Int(0x10000).Zeros(12).Int(0x10000).Zeros(12).Int(0x40000000);

    internal MovieBox Add(MovieBox inner) => Bytes(inner.ToArray());

    internal byte[] ToArray()
    {
        var whole = new MovieBox("").Int((int)_content.Length + 8).Text(name);
        _content.WriteTo(whole._content);
        return whole._content.ToArray();
    }
}
