using System.Text.Json.Nodes;

/// <summary>
/// One aspect of an item: a quantity, a name, a look. It travels under its class name without "ItemComponent", as the JSON
/// of its authored fields unless it has a form of its own.
/// </summary>
[Authored]
public abstract class ItemComponent : ComponentBase, ISoftReferable
{
    private const string Suffix = "ItemComponent";
    private static Dictionary<string, Type>? _typesByKey;

    /// <summary>The one that it belongs to.</summary>
    public Item item { get; internal set; } = null!;

    /// <summary>The server does not know of it.</summary>
    public bool IsClientOnly { get; set; }

    public virtual bool IsDirty { get; set; }

    // --- What kinds can do their own way ------------------------------------------------------------------------

    /// <summary>The game's own code has added it.</summary>
    public virtual void OnAdded(Item item) => this.item = item;

    /// <returns>Itself if it has read the JSON; none asks for its fields to be filled.</returns>
    public virtual ItemComponent? ParseJsonOverride(JsonNode? jsonData) => null;

    /// <returns>Its own form; none asks for its fields.</returns>
    public virtual JsonNode? ToJsonOverride() => null;

    /// <summary>All components of the item are there.</summary>
    public virtual void OnLoaded() { }

    /// <returns>Itself if it has taken over the newer state; none asks for all to be copied.</returns>
    public virtual ItemComponent? UpdateFromServerOverride(ItemComponent fromServer) => null;

    public virtual void OnAddedFromUpdate(ItemComponent fromUpdate) { }

    /// <summary>A newer copy of the item has been merged that does not keep this one as the client's own.</summary>
    public virtual void OnRemovedFromUpdate() { }

    public virtual void OnCopiedFrom(ItemComponent from) { }

    // --- JSON ---------------------------------------------------------------------------------------------------

    public void ParseJson(Item item, JsonNode? jsonData)
    {
        this.item = item;
        if (ParseJsonOverride(jsonData) is null)
            ReadFields(jsonData);
    }

    /// <summary>Sets the authored fields that the JSON names.</summary>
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

    // --- Keys ---------------------------------------------------------------------------------------------------

    public static Type? GetTypeFromJsonKey(string key)
    {
        _typesByKey ??= TypeRegistry.All
            .Where(static type => type.IsAssignableTo(typeof(ItemComponent)) && !type.IsAbstract)
            .ToDictionary(GetJsonKeyFromType);
        return _typesByKey.GetValueOrDefault(key);
    }

    public static string GetJsonKeyFromType(Type type) => type.Name.Replace(Suffix, "");
}
