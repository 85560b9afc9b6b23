// What the authoring service answers. The fields have the names of the JSON members.

public class DataServerResponseBase<T>
{
    /// <summary>
    /// Stays null if the answer lacks this member, which DataServerFastRequest reports as failure.
    /// </summary>
    public T? reply;
}

public class GTSResponseReply
{
    /// <summary>
    /// The empty list remains if the member is absent, so RefreshProjectsRoutine then ends with no
    /// projects instead of failing.
    /// </summary>
    public List<GTSResponseReplyProject> projects = [];
}

public class GTSResponseReplyProject
{
    public int id;
    public string name = "";
    public string label = "";

    /// <summary>The project's charts.</summary>
    public List<GTSResponseReplyProjectDef> defs = [];
}

public class GTSResponseReplyProjectDef
{
    public string name = "";
    public string label = "";
}

/// <summary>
/// Put together by DataServerRequestDataJSONGetCharts, which sets the command itself and takes only
/// the reply from the service.
/// </summary>
public class DataJSONGAXResponse
{
    public string cmd = "";
    public DataJSONGAXResponseReply? reply;
}

public class DataJSONGAXResponseReply
{
    public int projId;
    public List<DataJSONGAXResponseReplyRecord> records = [];
}

/// <summary>A chart with its definitions.</summary>
public class DataJSONGAXResponseReplyRecord
{
    public string defName = "";
    public List<DataJSONGAXResponseReplyDefRecord> defRecords = [];
}

public class DataJSONGAXResponseReplyDefRecord
{
    /// <summary>
    /// A negative id or one above 4294967295 doesn't fit, and the whole answer then fails to
    /// deserialize.
    /// </summary>
    public uint _id;
    public string DefName = "";
    public string DataJSON = "";
}

[NotYetUsed("For tools that read answers as records. PropertyEditor reads the same fields from the JSON.")]
public class DataServerResponseReplyStatus
{
    /// <summary>
    /// Stays false if the member is absent, whereas DataServerRequest treats an absent status as no
    /// refusal.
    /// </summary>
    public bool status;
    public List<DataServerResponseReplyStatusReason> reason = [];
}

[NotYetUsed("Belongs to DataServerResponseReplyStatus.")]
public class DataServerResponseReplyStatusReason
{
    public string message = "";
}

/// <summary>One change of a definition.</summary>
public class HistoryEntry
{
    public string user = "";

    /// <summary>Milliseconds since 1970, in UTC.</summary>
    public long dtStamp;
    public string command = "";
    public string comment = "";
    public HistoryEntryData? data;
    public HistoryEntryData? original;
    public HistoryEntryData? newData;

    /// <summary>
    /// Filled on first use; changing dtStamp afterwards doesn't alter the text.
    /// </summary>
    private string? _prettyDate;

    /// <summary>
    /// The pattern only names the converted time and always matches. Stamp 3600000 is 01:00:00 UTC
    /// on 1 January 1970, shown as 03:00:00 where local time is two hours ahead.
    /// </summary>
    public string PrettyDate => _prettyDate ??= DateTimeOffset.FromUnixTimeMilliseconds(dtStamp).LocalDateTime is var time
        ? $"{time:D} ({time:T})" : "";
}

public class HistoryEntryData
{
    public long _id;
    public string DefName = "";
    public string DataJSON = "";
    public long modified;
}
