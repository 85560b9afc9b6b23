using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Numbers that the server saves for the player. Each has an index.</summary>
public class UserVarItemComponent : ItemComponent
{
    private const string Key = "values";

    /// <summary>The numbers by their indexes. Updates change this dictionary, so other code can keep a reference to it.</summary>
    public Dictionary<int, long> values { get; } = [];

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        values.Clear();
        if (!ReadValues(jsonData?[Key]))
            Dbg.LogError("UserVar itemComponent has a null values field");
        return this;
    }

    /// <returns>False if the numbers can't be read. The player keeps the item then, without numbers.</returns>
    private bool ReadValues(JsonNode? given)
    {
        try
        {
            if (given?.GetValueKind() == JsonValueKind.String)
                given = JsonNode.Parse((string)given!);
            if (given is not JsonObject table)
                return false;
            foreach (var (index, value) in table)
                values.Add(int.Parse(index, CultureInfo.InvariantCulture), (long)value!);
            return true;
        }
        catch (Exception)
        {
            values.Clear();
            return false;
        }
    }

    public override JsonNode ToJsonOverride() =>
        new JsonObject { [Key] = new JsonObject(values.Select(static entry => KeyValuePair.Create($"{entry.Key}", (JsonNode?)entry.Value))) };
}

public class UserVarBitfieldItemComponent : UserVarItemComponent;

public class UserVarCounterItemComponent : UserVarItemComponent;

public class UserVarCustomItemComponent : UserVarItemComponent;

public class UserVarHighestItemComponent : UserVarItemComponent;

public class UserVarLowestItemComponent : UserVarItemComponent;
