using System.Numerics;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>A command under construction. Each call adds its fields at the end and returns the writer.</summary>
/// <remarks>Arrays are written without their length, which readers expect first: write it yourself where the layout has one.</remarks>
public interface INetMessageWriter
{
    /// <summary>The name that travels.</summary>
    string Cmd { get; }

    /// <summary>A copy of the fields so far.</summary>
    string[] Data { get; }

    /// <summary>The whole command travels compressed.</summary>
    bool Compress { get; set; }

    /// <summary>The server does not count the command as a sign that the player is there.</summary>
    bool NoReset { get; set; }

    /// <summary>Characters that would end the field or the frame travel as <see cref="XtText"/> says.</summary>
    INetMessageWriter WriteString(string? value);
    INetMessageWriter WriteDefId(string? value);
    INetMessageWriter WriteInt(int value);
    INetMessageWriter WriteUInt(uint value);
    INetMessageWriter WriteLong(long value);

    /// <summary>Seven digits at most.</summary>
    INetMessageWriter WriteFloat(float value);

    /// <summary>Fifteen digits at most.</summary>
    INetMessageWriter WriteDouble(double value);

    /// <summary>"1" or "0"; <see cref="INetMessageReader.ReadSuccess"/> understands neither.</summary>
    INetMessageWriter WriteBool(bool value);

    /// <summary>One field a byte.</summary>
    INetMessageWriter WriteBytes(byte[] value);
    INetMessageWriter WriteVector3(Vector3 value);
    INetMessageWriter WriteQuaternion(Quaternion value);
    INetMessageWriter WriteJson(JsonNode? value);

    /// <summary>As many fields as the record writes.</summary>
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
