using System.Text.Json.Nodes;

/// <summary>
/// Something that a player owns. Its components hold what is special about this item, such as its quantity or colours. What all items
/// of a kind share is in the definition.
/// </summary>
public partial class Item : ISoftReferable
{
    private readonly ComponentContainer _components = new();
    private BaseDef? _def;
    private bool _isDirty;

    /// <summary>Creates an item from the server's JSON.</summary>
    /// <exception cref="Exception">The JSON is not an item, or one of its components can't be read.</exception>
    public Item(JsonNode? data)
    {
        timeCreated = CoreDateUtils.Now;
        Id = "";
        Parse(data);
    }

    /// <summary>Creates an item that the server doesn't know.</summary>
    public Item(ItemType category, BaseDef? def) => (Id, ItemType, Def) = (Guid.NewGuid().ToString(), category, def);

    public DateTime timeCreated { get; private set; }
    public string Id { get; private set; }
    public ItemType ItemType { get; private set; }
    public string? defID { get; private set; }

    /// <summary>The item's definition. Null if it doesn't exist; <see cref="defID"/> becomes null then, too.</summary>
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

    [NotYetUsed("For definitions of a class of their own. Use GetDefComponent.")]
    public T? GetDef<T>() where T : BaseDef => Def as T;

    public T? GetDefComponent<T>() where T : class => Def?.GetComponent<T>();
    public bool HasDefComponent<T>() where T : class => Def?.HasComponent<T>() == true;

    /// <summary>Whether the item has left the inventory. References to it must search for the current one.</summary>
    public bool IsDirty
    {
        get => _isDirty;
        set
        {
            _isDirty = value;
            ForEachComponent(component => component.IsDirty = value);
        }
    }

    public ItemComponent AddComponent(Type ofType)
    {
        var component = (ItemComponent)_components.AddComponent(ofType);
        component.item = this;
        return component;
    }

    /// <param name="isClientOnly">Whether the component exists only in this client, not on the server.</param>
    public T AddComponent<T>(bool isClientOnly) where T : ItemComponent, new()
    {
        var component = _components.AddComponent<T>();
        component.IsClientOnly = isClientOnly;
        component.OnAdded(this);
        return component;
    }

    [NotYetUsed("Items get their components with their data from the server.")]
    public T AddComponent<T>(JsonNode? json) where T : ItemComponent, new()
    {
        var component = _components.AddComponent<T>();
        component.ParseJson(this, json);
        return component;
    }

    public ItemComponent? GetComponent(Type ofType) => (ItemComponent?)_components.GetComponent(ofType);
    public T? GetComponent<T>() where T : class => _components.GetComponent<T>();
    public bool HasComponent<T>() where T : class => _components.HasComponent<T>();

    [NotYetUsed("Items get their components with their data from the server.")]
    public void RemoveComponent<T>() where T : ItemComponent => _components.RemoveComponent<T>();

    public void ForEachComponent(Action<ItemComponent> action) => _components.Foreach(action);

    [NotYetUsed("The game goes through all components, whatever their class.")]
    public void ForEachComponent<T>(Action<T> action) where T : class => _components.Foreach(action);
}
