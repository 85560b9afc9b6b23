using System.Numerics;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>
/// A received command. Each method that reads takes the fields at the cursor and moves the cursor behind them. It throws if a field is
/// missing or holds something else.
/// </summary>
public interface INetMessageReader
{
    string Cmd { get; }

    /// <summary>The command's name, its room and its fields.</summary>
    string[] Data { get; }

    /// <summary>Index in <see cref="Data"/> of the next field.</summary>
    int cursor { get; }
    bool HasNext { get; }

    string ReadString();
    string ReadDefId();
    int ReadInt();

    [NotYetUsed("No message needs it yet.")]
    uint ReadUInt();

    long ReadLong();
    float ReadFloat();

    [NotYetUsed("No message needs it yet.")]
    double ReadDouble();

    /// <summary>False only for "0".</summary>
    bool ReadBool();

    /// <summary>True only for "true".</summary>
    bool ReadSuccess();

    [NotYetUsed("No message needs it yet.")]
    Vector2 ReadVector2();

    Vector3 ReadVector3();
    Quaternion ReadQuaternion();
    T ReadEnum<T>() where T : struct, Enum;

    /// <summary>Seconds since 1970.</summary>
    [NotYetUsed("No message needs it yet.")]
    DateTime ReadOrlenneTimeSeconds();

    /// <summary>Reads a count, and then that many texts.</summary>
    string[] ReadStringArray();

    /// <summary>Fills the array from an index to its end. There is no count to read.</summary>
    void ReadStringArray(string[] into, int atIndex);
    int[] ReadIntArray();

    /// <summary>Reads a count of texts, and then keys and values in turn.</summary>
    Dictionary<string, string> ReadDictionaryStringArray();

    [NotYetUsed("No message needs it yet.")]
    JsonNode? ReadJson();

    /// <summary>One field that holds compressed JSON.</summary>
    JsonNode? ReadJsonCompressed();

    [NotYetUsed("No message needs it yet.")]
    string PeekString();

    [NotYetUsed("No message needs it yet.")]
    string PeekDefId();

    [NotYetUsed("No message needs it yet.")]
    int PeekInt();

    [NotYetUsed("No message needs it yet.")]
    uint PeekUInt();

    [NotYetUsed("No message needs it yet.")]
    long PeekLong();

    [NotYetUsed("No message needs it yet.")]
    float PeekFloat();

    [NotYetUsed("No message needs it yet.")]
    double PeekDouble();

    [NotYetUsed("No message needs it yet.")]
    bool PeekBool();

    [NotYetUsed("No message needs it yet.")]
    bool PeekSuccess();

    [NotYetUsed("No message needs it yet.")]
    Vector2 PeekVector2();

    [NotYetUsed("No message needs it yet.")]
    Vector3 PeekVector3();

    /// <summary>Returns an element of <see cref="Data"/>. The cursor stays where it is.</summary>
    [NotYetUsed("No message needs it yet.")]
    string At(int index);

    [NotYetUsed("No message needs it yet.")]
    INetMessageReader SetCursor(int index);

    INetMessageReader Skip(int count);
}
