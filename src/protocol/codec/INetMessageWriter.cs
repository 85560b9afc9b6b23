using System.Numerics;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>A command under construction. Each call adds its fields at the end and returns the writer.</summary>
/// <remarks>Arrays are written without their length. If the reader expects the length, write it first.</remarks>
public interface INetMessageWriter
{
    /// <summary>The name that travels.</summary>
    string Cmd { get; }

    /// <summary>A copy of the fields so far.</summary>
    string[] Data { get; }

    /// <summary>The whole command travels compressed.</summary>
    bool Compress { get; set; }

    /// <summary>The game sent the command by itself, so it doesn't reset the player's away timer.</summary>
    bool NoReset { get; set; }

    /// <summary>Replaces characters that would end the field or the frame; see <see cref="XtText"/>.</summary>
    INetMessageWriter WriteString(string? value);
    INetMessageWriter WriteDefId(string? value);
    INetMessageWriter WriteInt(int value);

    [NotYetUsed("No message needs it yet.")]
    INetMessageWriter WriteUInt(uint value);

    INetMessageWriter WriteLong(long value);

    /// <summary>Writes at most seven digits.</summary>
    INetMessageWriter WriteFloat(float value);

    /// <summary>Writes at most fifteen digits.</summary>
    [NotYetUsed("No message needs it yet.")]
    INetMessageWriter WriteDouble(double value);

    /// <summary>Writes "1" or "0". <see cref="INetMessageReader.ReadSuccess"/> understands neither.</summary>
    INetMessageWriter WriteBool(bool value);

    /// <summary>Writes one field for each byte.</summary>
    [NotYetUsed("No message needs it yet.")]
    INetMessageWriter WriteBytes(byte[] value);

    INetMessageWriter WriteVector3(Vector3 value);
    INetMessageWriter WriteQuaternion(Quaternion value);

    [NotYetUsed("No message needs it yet.")]
    INetMessageWriter WriteJson(JsonNode? value);

    /// <summary>Adds the fields that the record writes.</summary>
    [NotYetUsed("No message needs it yet.")]
    INetMessageWriter WriteJson(IXtDataWriter record);

    INetMessageWriter WriteArray(IXtDataWriter[] values);
    INetMessageWriter WriteArray(string[] values);
    INetMessageWriter WriteArray(int[] values);
}

/// <summary>A record that writes itself as fields.</summary>
public interface IXtDataWriter
{
    void WriteData(INetMessageWriter writer);
}
