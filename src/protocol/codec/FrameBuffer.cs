using System.Text;

namespace Server;

/// <summary>Cuts a stream of bytes into the texts between its NUL bytes.</summary>
/// <param name="limit">See <see cref="Limit"/>.</param>
public sealed class FrameBuffer(int limit = int.MaxValue)
{
    private byte[] _bytes = new byte[4096];
    private int _count;

    /// <summary>The longest frame in bytes.</summary>
    public int Limit { get; set; } = limit;

    /// <summary>Passes on all complete frames. Bytes after the last NUL wait for the rest of their frame.</summary>
    /// <exception cref="InvalidDataException">A frame is longer than the limit.</exception>
    public void Add(ReadOnlySpan<byte> bytes, Action<string> handle)
    {
        while (bytes.IndexOf((byte)0) is >= 0 and var end)
        {
            CheckLength(end);
            string frame;
            if (_count == 0)
            {
                frame = Encoding.UTF8.GetString(bytes[..end]);
            }
            else
            {
                Keep(bytes[..end]);
                frame = Encoding.UTF8.GetString(_bytes, 0, _count);
                _count = 0;
            }
            bytes = bytes[(end + 1)..];
            handle(frame);
        }
        CheckLength(bytes.Length);
        Keep(bytes);
    }

    private void CheckLength(int more)
    {
        if (_count + (long)more > Limit)
            throw new InvalidDataException($"A frame is longer than {Limit} bytes.");
    }

    private void Keep(ReadOnlySpan<byte> bytes)
    {
        if (_count + bytes.Length > _bytes.Length)
            Array.Resize(ref _bytes, Math.Max(_bytes.Length * 2, _count + bytes.Length));
        bytes.CopyTo(_bytes.AsSpan(_count));
        _count += bytes.Length;
    }
}
