using System.Buffers.Binary;
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Writes numbers one after the other, each with as many bits as it needs.</summary>
internal sealed class BitWriter
{
    private byte[] _bytes = new byte[1 << 12];
    private int _count, _held;
    private ulong _bits;

    internal void Clear() => (_count, _held, _bits) = (0, 0, 0);

    /// <param name="length">At most 32 bits. The value must fit into them.</param>
    internal BitWriter Put(int length, int value)
    {
        _bits = _bits << length | (uint)value;
        _held += length;
        if (_held < 32)
            return this;
        if (_count + 8 > _bytes.Length)
            Array.Resize(ref _bytes, _bytes.Length * 2);
        _held -= 32;
        BinaryPrimitives.WriteUInt32BigEndian(_bytes.AsSpan(_count), (uint)(_bits >> _held));
        _count += 4;
        return this;
    }

    /// <summary>An unsigned Exp-Golomb code (9.1), for numbers from 0 upwards. Small ones are short: 0 takes one bit.</summary>
    internal BitWriter Number(int value) => Put(2 * BitOperations.Log2((uint)value + 1) + 1, value + 1);

    /// <summary>A signed Exp-Golomb code, for numbers that can be negative.</summary>
    internal BitWriter Signed(int value) => Number(value > 0 ? 2 * value - 1 : -2 * value);

    /// <summary>
    /// Fills up the last byte, and returns all that was written as a NAL unit. Zeros that could be mistaken for the start of a unit are broken up.
    /// </summary>
    /// <param name="kind">The byte that tells what the unit holds.</param>
    internal byte[] ToUnit(byte kind)
    {
        Put(1, 1);
        Put((8 - _held % 8) % 8, 0);
        for (; _held > 0; _held -= 8)
            _bytes[_count++] = (byte)(_bits >> (_held - 8));
        var unit = new MemoryStream(_count + 16);
        unit.WriteByte(kind);
        int zeros = 0;
        foreach (byte next in _bytes.AsSpan(0, _count))
        {
            if (zeros == 2 && next <= 3)
            {
                unit.WriteByte(3);
                zeros = 0;
            }
            unit.WriteByte(next);
            zeros = next == 0 ? zeros + 1 : 0;
        }
        return unit.ToArray();
    }
}
