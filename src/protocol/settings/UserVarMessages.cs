/// <summary>A new value for one place of a user variable.</summary>
/// <param name="Index">The place.</param>
/// <param name="Value2">Reserved: the server doesn't use it.</param>
public readonly record struct UserVarChange(int Index, long Value, int Value2);

/// <summary>The client changes one value of a user variable.</summary>
public class UserVarSetRequest : ServerMessage
{
    public UserVarSetRequest(string defId, UserVarChange change) => (DefId, Change) = (defId, change);

    public UserVarSetRequest(INetMessageReader data) : base(data)
    {
        DefId = data.ReadDefId();
        Change = Read(data);
    }

    public string DefId { get; }
    public UserVarChange Change { get; }

    /// <summary>
    /// WriteDefId runs before the static Write gets its result, so the definition's id precedes the
    /// three fields of the change.
    /// </summary>
    public override void Write(INetMessageWriter fields) => Write(fields.WriteDefId(DefId), Change);

    /// <summary>
    /// The order is value, Value2, index, which differs from the record's own order. The batch
    /// request uses this method and Read too, so a change here alters both requests and must be
    /// made in both methods.
    /// </summary>
    internal static void Write(INetMessageWriter fields, UserVarChange change) =>
        fields.WriteLong(change.Value).WriteInt(change.Value2).WriteInt(change.Index);

    internal static UserVarChange Read(INetMessageReader data)
    {
        // The index arrives last but is the record's first argument, so the other two must be read
        // beforehand. For example, the fields 50, 0, 3 become Index 3, Value 50, Value2 0.
        var (value, value2) = (data.ReadLong(), data.ReadInt());
        return new UserVarChange(data.ReadInt(), value, value2);
    }
}

/// <summary>The client changes several values of a user variable.</summary>
public class UserVarSetBatchRequest : ServerMessage
{
    /// <summary>
    /// Value, Value2 and Index, as UserVarSetRequest.Write puts them. It must grow with that
    /// method, or the check of the count no longer fits.
    /// </summary>
    private const int FieldsOfChange = 3;

    public UserVarSetBatchRequest(string defId, List<UserVarChange> changes) => (DefId, Changes) = (defId, changes);

    public UserVarSetBatchRequest(INetMessageReader data) : base(data)
    {
        DefId = data.ReadDefId();
        int count = data.ReadInt();
        // Refuses an impossible count before the list is built. Dividing the remaining fields, not
        // multiplying the count, keeps a huge count from overflowing: with 7 fields left, at most
        // 2 changes pass.
        if (count < 0 || count > (data.Data.Length - data.cursor) / FieldsOfChange)
            throw new FormatException($"{count} changes are announced where {data.Data.Length - data.cursor} fields are left.");
        // Each step of the sequence moves the reader on, so it must be run through just once and
        // in order, as happens here.
        Changes = [.. Enumerable.Range(0, count).Select(_ => UserVarSetRequest.Read(data))];
    }

    public string DefId { get; }
    public List<UserVarChange> Changes { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteDefId(DefId).WriteInt(Changes.Count);
        foreach (var change in Changes)
            UserVarSetRequest.Write(fields, change);
    }
}

/// <summary>The answer to a changed value. The value itself arrives with the item that holds the variable.</summary>
public class UserVarSetMessage : ServerMessage
{
    /// <summary>The server refused.</summary>
    public UserVarSetMessage() { }

    public UserVarSetMessage(string defId, int index, long value) => (success, userVarDefId, this.index, newValue) = (true, defId, index, value);

    public UserVarSetMessage(INetMessageReader data) : base(data)
    {
        // Write sends success as the text "true" but a refusal through WriteBool, so this flag is
        // read with ReadSuccess, not ReadBool.
        success = data.ReadSuccess();
        if (success)
            (userVarDefId, index, newValue) = (data.ReadDefId(), data.ReadInt(), data.ReadLong());
    }

    public bool success { get; }
    public string userVarDefId { get; } = "";
    public int index { get; }
    public long newValue { get; }

    public override void Write(INetMessageWriter fields)
    {
        if (success)
            fields.WriteString("true").WriteDefId(userVarDefId).WriteInt(index).WriteLong(newValue);
        else
            fields.WriteBool(false);
    }
}

/// <summary>The answer to several changed values.</summary>
public class UserVarSetBatchMessage : ServerMessage
{
    /// <summary>The server refused.</summary>
    public UserVarSetBatchMessage() { }

    /// <summary>
    /// The count and both arrays come from the same list, so place i in each belongs to the same
    /// change. Value2 isn't sent back.
    /// </summary>
    public UserVarSetBatchMessage(string defId, List<UserVarChange> changes) => (success, userVarDefId, updatedValueCount, indices, newValues) =
        (true, defId, changes.Count, [.. changes.Select(change => change.Index)], [.. changes.Select(change => change.Value)]);

    public UserVarSetBatchMessage(INetMessageReader data) : base(data)
    {
        success = data.ReadSuccess();
        // After a refusal the count stays 0 and the arrays stay empty, not null.
        if (!success)
            return;
        userVarDefId = data.ReadDefId();
        updatedValueCount = data.ReadInt();
        // Each value takes two fields, its index and itself, so 5 remaining fields allow at most
        // 2. The check must precede the arrays, whose size is the announced count.
        if (updatedValueCount < 0 || updatedValueCount > (data.Data.Length - data.cursor) / 2)
            throw new FormatException($"{updatedValueCount} values are announced where {data.Data.Length - data.cursor} fields are left.");
        (indices, newValues) = (new int[updatedValueCount], new long[updatedValueCount]);
        // Indices and values alternate, so they are read in pairs, not as one array after the
        // other.
        for (int i = 0; i < updatedValueCount; i++)
            (indices[i], newValues[i]) = (data.ReadInt(), data.ReadLong());
    }

    public bool success { get; }
    public string userVarDefId { get; } = "";
    public int updatedValueCount { get; }
    public int[] indices { get; } = [];
    public long[] newValues { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        if (!success)
        {
            fields.WriteBool(false);
            return;
        }
        fields.WriteString("true").WriteDefId(userVarDefId).WriteInt(updatedValueCount);
        // Relies on both arrays having updatedValueCount entries, which both constructors that
        // fill them ensure.
        for (int i = 0; i < updatedValueCount; i++)
            fields.WriteInt(indices[i]).WriteLong(newValues[i]);
    }
}
