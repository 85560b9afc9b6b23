using System.Globalization;
using System.IO.Compression;
using System.Numerics;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

/// <summary>
/// The script of a level: the commands that the game server runs for its objects. The asset builder makes it from the objects' graphs and
/// stores it as a compressed text.
/// </summary>
public sealed class QuestExportObject
{
    private static readonly JsonSerializerOptions _form = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        Converters = { new PlainFloat() },
    };

    public List<CompileNetworkObjectInfo> actors = [];
    public List<string> stringTable = [];
    public JsonArray questTrackableItemDetails = [];
    public int numLockpicksAvailable;
    public int numBronzeChestsAvailable;
    public int numSilverChestsAvailable;
    public int numGoldChestsAvailable;
    public int numRockFlipsAvailable;
    public int numDigSpotsAvailable;
    public string version = "153293313";

    public string ToJson() => JsonSerializer.Serialize(this, _form);

    public static QuestExportObject FromJson(string json) =>
        JsonSerializer.Deserialize<QuestExportObject>(json, _form) ?? throw new FormatException("The script of a level is empty.");

    /// <summary>Compresses a script to the text that stands in the definition of the level's objects.</summary>
    public static string Pack(string json)
    {
        var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            zip.Write(Encoding.UTF8.GetBytes(json));
        return Convert.ToBase64String(packed.ToArray());
    }

    public static string Unpack(string text)
    {
        using var zip = new GZipStream(new MemoryStream(Convert.FromBase64String(text)), CompressionMode.Decompress);
        return new StreamReader(zip, Encoding.UTF8).ReadToEnd();
    }

    /// <summary>Writes numbers with all their digits, and whole ones with ".0".</summary>
    private sealed class PlainFloat : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetSingle();

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options)
        {
            string text = ((double)value).ToString("G15", CultureInfo.InvariantCulture);
            writer.WriteRawValue(text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0");
        }
    }
}

/// <summary>An object of a level. The members at the end exist only for some kinds of objects.</summary>
public sealed class CompileNetworkObjectInfo
{
    public string name = "";

    /// <summary>The definition of what players can do with the object, or "0".</summary>
    public string defId = "0";

    /// <summary>The kind of object, as scenes number them.</summary>
    public string type = "0";

    /// <summary>The definition of the character or the harvest point, or "0".</summary>
    public string subDefId = "0";
    public string subType = "0";

    /// <summary>A value that only the server reads. For a timer, its seconds.</summary>
    public string local = "0";
    public string uuid = "";
    public Vector3 position;
    public Quaternion rotation;

    /// <summary>The commands for each state. Null for objects without commands.</summary>
    public List<NetworkObjectState>? states;

    /// <summary>The group of things of which only some are there at the same time, and how many. Only for things whose number is limited.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? groupUuid;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? groupCount;

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? radius;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? halfWidthX;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? halfWidthY;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? halfWidthZ;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? playerCount;
}

/// <summary>The commands of one state of an object, or of one branch of a command.</summary>
public sealed class NetworkObjectState
{
    public List<NetworkObjectCmd> cmds = [];

    /// <summary>The number of the state. For a branch, the answer that leads to it.</summary>
    public string name = "";
}

public sealed class NetworkObjectCmd
{
    /// <summary>The object that the command changes or asks, or "0".</summary>
    public string actor = "0";

    /// <summary>One of <see cref="QuestScriptCommands"/>.</summary>
    public string cmd = "";
    public List<string> cmdParams = [];

    /// <summary>Null for a command that doesn't choose between others.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public List<NetworkObjectState>? branches;
}

/// <summary>The commands in the scripts of levels.</summary>
public static class QuestScriptCommands
{
    public const string SetState = "1", AddOne = "12", SubtractOne = "13";
    public const string Start = "26", Stop = "27";
    public const string Ask = "3", AskAll = "51";
    public const string IsEqual = "52", IsAtLeast = "53", IsAtMost = "54";
    public const string CheckGlobal = "83", IsOwned = "35", Draw = "29";
    public const string GiveLikes = "9", GiveExperience = "36", GiveLoot = "41";
    public const string UpdateTask = "20", GiveObjective = "81", UpdateTally = "82";
    public const string AddQuest = "80", ExitQuest = "19";

    /// <summary>Checks how far the player is in a quest of their own.</summary>
    public const string CheckObjective = "86";

    /// <summary>For things in a level that only one player at a time can play with.</summary>
    public const string TakeTurn = "90", HasTurn = "91", GivePrize = "92";
    public const string Notify = "38", PostMessage = "67", UpdateItem = "84", OpenShop = "85";

    /// <summary>The first parameter of <see cref="UpdateItem"/>: the player has found something, or used it up.</summary>
    public const string Unlock = "1", Decrement = "3";

    /// <summary>The second parameter of <see cref="UpdateItem"/>: what kind of thing it is. All others are objects of the level.</summary>
    public const string Riddle = "1", Lockpick = "2", Sketch = "4", DigSpot = "6";
}
