using System.Text.Json.Nodes;

/// <summary>
/// One aspect of an item, such as a quantity, a name or a look. The server sends it under its class name without "ItemComponent", as
/// the JSON of its authored fields. Some classes have JSON of their own.
/// </summary>
[Authored]
public abstract class ItemComponent : ComponentBase, ISoftReferable
{
    private const string Suffix = "ItemComponent";
    private static Dictionary<string, Type>? _typesByKey;

    /// <summary>The item to which the component belongs.</summary>
    public Item item { get; internal set; } = null!;

    /// <summary>Whether the component exists only in this client, not on the server.</summary>
    public bool IsClientOnly { get; set; }

    public virtual bool IsDirty { get; set; }

    /// <summary>Called when the client has added the component.</summary>
    public virtual void OnAdded(Item item) => this.item = item;

    /// <summary>Lets a class read its own JSON.</summary>
    /// <returns>The component itself if it has read the JSON. Null to fill the authored fields.</returns>
    public virtual ItemComponent? ParseJsonOverride(JsonNode? jsonData) => null;

    /// <summary>Lets a class write its own JSON.</summary>
    /// <returns>The JSON. Null to write the authored fields.</returns>
    public virtual JsonNode? ToJsonOverride() => null;

    /// <summary>Called when all components of the item have been loaded.</summary>
    public virtual void OnLoaded() { }

    /// <summary>Lets a class update itself from a newer copy, for example to notice what has changed.</summary>
    /// <returns>The component itself if it has updated itself. Null to copy everything.</returns>
    public virtual ItemComponent? UpdateFromServerOverride(ItemComponent fromServer) => null;

    public virtual void OnAddedFromUpdate(ItemComponent fromUpdate) { }

    /// <summary>
    /// Called after each update of the item, even if the component still exists. Not called if the newer copy has the component as one
    /// of the client's own.
    /// </summary>
    public virtual void OnRemovedFromUpdate() { }

    public virtual void OnCopiedFrom(ItemComponent from) { }

    public void ParseJson(Item item, JsonNode? jsonData)
    {
        this.item = item;
        if (ParseJsonOverride(jsonData) is null)
            ReadFields(jsonData);
    }

    /// <summary>Sets the authored fields that are in the JSON.</summary>
    protected void ReadFields(JsonNode? jsonData)
    {
        if (jsonData is not null)
            FieldJson.ReadOver(this, jsonData.ToJsonString());
    }

    protected JsonObject WriteFields() => (JsonObject)JsonNode.Parse(FieldJson.Write(this))!;

    public JsonNode ToJson() => ToJsonOverride() ?? WriteFields();

    public void CopyInto(ItemComponent overwriteMe)
    {
        overwriteMe.ParseJson(overwriteMe.item, ToJson());
        overwriteMe.IsClientOnly = IsClientOnly;
        overwriteMe.OnCopiedFrom(this);
    }

    public void UpdateFromServer(ItemComponent fromServer)
    {
        if (UpdateFromServerOverride(fromServer) is null)
            fromServer.CopyInto(this);
    }

    public static Type? GetTypeFromJsonKey(string key)
    {
        _typesByKey ??= TypeRegistry.All
            .Where(static type => type.IsAssignableTo(typeof(ItemComponent)) && !type.IsAbstract)
            .ToDictionary(GetJsonKeyFromType);
        return _typesByKey.GetValueOrDefault(key);
    }

    public static string GetJsonKeyFromType(Type type) => type.Name.Replace(Suffix, "");
}
