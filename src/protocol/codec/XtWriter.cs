/*
 * Collects the fields of one outgoing command as texts, in the order of the calls, which must be
 * the order in which the receiver reads them. Each Write method ends in Add and returns the
 * writer, so calls can be chained. XtFrame.Reply then joins Cmd and Fields with '%', without
 * escaping anything, so text has to go through XtText before it is added.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>Writes a command's fields as text.</summary>
public sealed class XtWriter(XtCmd cmd) : INetMessageWriter
{
    private readonly List<string> _fields = [];

    public string Cmd { get; } = XtCmdEx.Cmd(cmd);
    /// <summary>
    /// Makes a new array on each call, while Fields shows the list itself.
    /// </summary>
    public string[] Data => [.. _fields];
    public bool Compress { get; set; }
    public bool NoReset { get; set; }

    internal IReadOnlyList<string> Fields => _fields;

    private XtWriter Add(string field)
    {
        _fields.Add(field);
        return this;
    }

    public INetMessageWriter WriteString(string? value) => Add(XtText.ToField(value));
    public INetMessageWriter WriteDefId(string? value) => Add(XtText.ToField(value));
    public INetMessageWriter WriteInt(int value) => Add(value.ToString(CultureInfo.InvariantCulture));
    public INetMessageWriter WriteUInt(uint value) => Add(value.ToString(CultureInfo.InvariantCulture));
    public INetMessageWriter WriteLong(long value) => Add(value.ToString(CultureInfo.InvariantCulture));
    /// <summary>
    /// Seven digits can round: 16777216 becomes 1.677722E+07, which ReadFloat accepts but reads as
    /// 16777220.
    /// </summary>
    public INetMessageWriter WriteFloat(float value) => Add(value.ToString("G7", CultureInfo.InvariantCulture));
    public INetMessageWriter WriteDouble(double value) => Add(value.ToString("G15", CultureInfo.InvariantCulture));
    public INetMessageWriter WriteBool(bool value) => Add(value ? "1" : "0");

    public INetMessageWriter WriteBytes(byte[] value)
    {
        foreach (byte part in value)
            WriteInt(part);
        return this;
    }

    public INetMessageWriter WriteVector3(Vector3 value) => WriteFloat(value.X).WriteFloat(value.Y).WriteFloat(value.Z);

    public INetMessageWriter WriteQuaternion(Quaternion value) =>
        WriteFloat(value.X).WriteFloat(value.Y).WriteFloat(value.Z).WriteFloat(value.W);

    /// <summary>
    /// A null is written as the text "null", which ReadJson turns back into null.
    /// </summary>
    public INetMessageWriter WriteJson(JsonNode? value) => Add(XtText.JsonToField(XtText.ToText(value)));

    public INetMessageWriter WriteJson(IXtDataWriter record)
    {
        record.WriteData(this);
        return this;
    }

    public INetMessageWriter WriteArray(IXtDataWriter[] values)
    {
        foreach (var record in values)
            record.WriteData(this);
        return this;
    }

    public INetMessageWriter WriteArray(string[] values)
    {
        // No count is written before the values. A receiver that uses ReadStringArray without
        // arguments needs one, so the caller has to write it first.
        foreach (string value in values)
            WriteString(value);
        return this;
    }

    public INetMessageWriter WriteArray(int[] values)
    {
        foreach (int value in values)
            WriteInt(value);
        return this;
    }
}
