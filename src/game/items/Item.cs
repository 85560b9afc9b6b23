using System.Text.Json.Nodes;

/// <summary>
/// Something that a player owns. Its components say what is special about this one; what is the same for all of its kind
/// stands in its def.
/// </summary>
public partial class Item : ISoftReferable
{
    private readonly ComponentContainer _components = new();
    private BaseDef? _def;
    private bool _isDirty;

    /// <summary>As the server sends it.</summary>
    /// <exception cref="Exception">The JSON describes no item, or one of its components cannot be read.</exception>
    public Item(JsonNode? data)
    {
        timeCreated = CoreDateUtils.Now;
        Id = "";
        Parse(data);
    }

    /// <summary>An item that only this client knows.</summary>
    public Item(ItemType category, BaseDef? def) => (Id, ItemType, Def) = (Guid.NewGuid().ToString(), category, def);

    public DateTime timeCreated { get; private set; }
    public string Id { get; private set; }
    public ItemType ItemType { get; private set; }
    public string? defID { get; private set; }

    /// <summary>Looked up when it is first asked for; an item whose def nobody knows has none from then on.</summary>
    public BaseDef? Def
    {
        get
        {
            if (_def is null && defID is not null && (_def = FindDef(defID)) is null)
            {
                Dbg.LogError($"Def not found for item defId='{defID}' itemType={ItemType} itemId={Id}");
                defID = null;
            }
            return _def;
        }
        private set => (_def, defID) = (value, value?.defID);
    }

    private BaseDef? FindDef(string id) => ItemType switch
    {
        ItemType.Quest or ItemType.LinearQuestCompletion => QuestChartData.GetDefWithDefID(id, true),
        ItemType.RoomScript => LevelChartData.GetDefWithDefID(id, true),
        ItemType.Objective => ObjectiveChartData.GetDefWithDefID(id, true),
        ItemType.Task => TaskChartData.GetDefWithDefID(id, true),
        _ => null,
    } ?? CraftableItemChartData.GetDefWithDefID(id, true);

    public T? GetDef<T>() where T : BaseDef => Def as T;
    public T? GetDefComponent<T>() where T : class => Def?.GetComponent<T>();
    public bool HasDefComponent<T>() where T : class => Def?.HasComponent<T>() == true;

    /// <summary>It has left the inventory: whoever refers to it looks it up again.</summary>
    public bool IsDirty
    {
        get => _isDirty;
        set
        {
            _isDirty = value;
            ForEachComponent(component => component.IsDirty = value);
        }
    }

    // --- Components ---------------------------------------------------------------------------------------------

    public ItemComponent AddComponent(Type ofType)
    {
        var component = (ItemComponent)_components.AddComponent(ofType);
        component.item = this;
        return component;
    }

    /// <param name="isClientOnly">The server does not know of it.</param>
    public T AddComponent<T>(bool isClientOnly) where T : ItemComponent, new()
    {
        var component = _components.AddComponent<T>();
        component.IsClientOnly = isClientOnly;
        component.OnAdded(this);
        return component;
    }

    public T AddComponent<T>(JsonNode? json) where T : ItemComponent, new()
    {
        var component = _components.AddComponent<T>();
        component.ParseJson(this, json);
        return component;
    }

    public ItemComponent? GetComponent(Type ofType) => (ItemComponent?)_components.GetComponent(ofType);
    public T? GetComponent<T>() where T : class => _components.GetComponent<T>();
    public bool HasComponent<T>() where T : class => _components.HasComponent<T>();
    public void RemoveComponent<T>() where T : ItemComponent => _components.RemoveComponent<T>();
    public void ForEachComponent(Action<ItemComponent> action) => _components.Foreach(action);
    public void ForEachComponent<T>(Action<T> action) where T : class => _components.Foreach(action);
}
