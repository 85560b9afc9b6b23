/*
 * Turns the fields of one command, already split at '%', back into typed values. Data holds the
 * command's name, its room and then the fields, and the cursor points at the next one to read. The
 * Read methods all take their fields through ReadString, which moves the cursor, so they must be
 * called in the order in which the sender wrote. The Peek methods leave the cursor where it was. A
 * malformed number throws FormatException, and a read past the last field
 * IndexOutOfRangeException.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>Reads a received command.</summary>
public sealed class XtReader : INetMessageReader
{
    /// <summary>Where the fields begin: after the command's name and its room.</summary>
    public const int FirstField = 2;

    public XtReader(string[] data, int cursorIndex)
    {
        Data = data;
        SetCursor(cursorIndex);
    }

    /// <summary>Reads the same command again, from its first field on.</summary>
    public XtReader(XtReader other) : this(other.Data, FirstField) { }

    public string[] Data { get; }
    public int cursor { get; private set; }
    public string Cmd => Data[0];
    public bool HasNext => cursor < Data.Length;

    public string At(int index) => Data[index];

    /// <summary>
    /// An index equal to Data.Length is allowed: nothing is left then, and HasNext is false. With
    /// four entries, 4 passes and 5 throws.
    /// </summary>
    public INetMessageReader SetCursor(int index)
    {
        cursor = index;
        if (index > Data.Length)
            throw new IndexOutOfRangeException($"XtReader: Attempt to set cursor out of bounds for {Data[0]} ({index}/{Data.Length - 1})");
        return this;
    }

    public INetMessageReader Skip(int count) => SetCursor(cursor + count);

    public override string ToString() => string.Join('%', Data);

    public string ReadString() => Data[cursor++];
    public string ReadDefId() => ReadString();
    public int ReadInt() => int.Parse(ReadString(), NumberStyles.Integer, CultureInfo.InvariantCulture);
    public uint ReadUInt() => uint.Parse(ReadString(), NumberStyles.Integer, CultureInfo.InvariantCulture);
    public long ReadLong() => long.Parse(ReadString(), NumberStyles.Integer, CultureInfo.InvariantCulture);
    public float ReadFloat() => float.Parse(ReadString(), NumberStyles.Float, CultureInfo.InvariantCulture);
    public double ReadDouble() => double.Parse(ReadString(), NumberStyles.Float, CultureInfo.InvariantCulture);
    /// <summary>
    /// Anything but "0" is true, even an empty field. ReadSuccess accepts only the exact text
    /// "true", so a "1" from WriteBool has to be read here.
    /// </summary>
    public bool ReadBool() => ReadString() != "0";
    public bool ReadSuccess() => ReadString() == "true";
    public Vector2 ReadVector2() => new(ReadFloat(), ReadFloat());
    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());
    public Quaternion ReadQuaternion() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    public T ReadEnum<T>() where T : struct, Enum
    {
        // An enum as wide as an int takes over the bits without boxing, and Enum.ToObject converts
        // the others. Neither checks that the enum defines the number.
        int value = ReadInt();
        return Unsafe.SizeOf<T>() == sizeof(int) ? Unsafe.As<int, T>(ref value) : (T)Enum.ToObject(typeof(T), value);
    }

    public DateTime ReadOrlenneTimeSeconds() => new DateTime(1970, 1, 1).AddSeconds(ReadLong());

    public string[] ReadStringArray()
    {
        string[] values = new string[ReadCount()];
        ReadStringArray(values, 0);
        return values;
    }

    public void ReadStringArray(string[] into, int atIndex)
    {
        // No count is read here: the array's length decides how many fields are taken, and entries
        // before atIndex stay as they are.
        for (int i = atIndex; i < into.Length; i++)
            into[i] = ReadString();
    }

    public int[] ReadIntArray()
    {
        int[] values = new int[ReadCount()];
        for (int i = 0; i < values.Length; i++)
            values[i] = ReadInt();
        return values;
    }

    public Dictionary<string, string> ReadDictionaryStringArray()
    {
        var values = new Dictionary<string, string>();
        // The count is of fields, not of pairs: 4 means two keys, each followed by its value. A
        // key that comes twice makes Add throw.
        for (int pairs = ReadCount() / 2; pairs > 0; pairs--)
            values.Add(ReadString(), ReadString());
        return values;
    }

    /// <summary>Refuses a count above the number of fields that are left. Otherwise a short message could reserve gigabytes.</summary>
    private int ReadCount()
    {
        // ReadInt has already moved the cursor past the count itself. With six entries and the
        // count at index 2, three are left: 3 passes, 4 throws.
        int count = ReadInt();
        return count >= 0 && count <= Data.Length - cursor
            ? count
            : throw new FormatException($"{Cmd} announces {count} fields where {Data.Length - cursor} are left.");
    }

    public JsonNode? ReadJson() => JsonNode.Parse(ReadString());
    public JsonNode? ReadJsonCompressed() => JsonNode.Parse(XtText.Unpack(ReadString()));

    public string PeekString() => Data[cursor];
    public string PeekDefId() => Data[cursor];
    public int PeekInt() => Peek(static reader => reader.ReadInt());
    public uint PeekUInt() => Peek(static reader => reader.ReadUInt());
    public long PeekLong() => Peek(static reader => reader.ReadLong());
    public float PeekFloat() => Peek(static reader => reader.ReadFloat());
    public double PeekDouble() => Peek(static reader => reader.ReadDouble());
    public bool PeekBool() => Peek(static reader => reader.ReadBool());
    public bool PeekSuccess() => Peek(static reader => reader.ReadSuccess());
    public Vector2 PeekVector2() => Peek(static reader => reader.ReadVector2());
    public Vector3 PeekVector3() => Peek(static reader => reader.ReadVector3());

    private T Peek<T>(Func<XtReader, T> read)
    {
        int before = cursor;
        try
        {
            return read(this);
        }
        finally
        {
            // This also runs when the read throws, so a failed peek doesn't use up any fields.
            cursor = before;
        }
    }
}
