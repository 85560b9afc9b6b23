using System.Globalization;
using System.Text.Json.Nodes;

/// <summary>
/// A set of items. Finds them by id, type, definition and component without searching all of them. Callers must not change the
/// sets that they get.
/// </summary>
public class Inventory
{
    private readonly Dictionary<string, Item> _itemsById = [];
    private readonly Dictionary<ItemType, HashSet<Item>> _itemsByType = [];
    private readonly Dictionary<Type, HashSet<ItemComponent>> _itemsByComponent = [];
    private readonly Dictionary<string, HashSet<Item>> _itemsByDefId = [];
    private readonly Dictionary<ItemType, int> _itemCountByType = [];
    private readonly Dictionary<ItemType, int> _maxItemsByType = [];

    /// <summary>How much each item added to the count of its type. Needed to remove it again, since its quantity can change.</summary>
    private readonly Dictionary<Item, int> _counted = [];

    public Inventory() { }

    public Inventory(JsonNode? jsonData)
    {
        if (jsonData?["maxes"] is { } maxes)
            ParseItemMaxes(maxes);
        foreach (var item in jsonData?["items"]?.AsArray() ?? [])
            AddFromServer(new Item(item));
    }

    public JsonObject ToJson()
    {
        var json = new JsonObject();
        if (_maxItemsByType.Count > 0)
            json["maxes"] = new JsonObject(_maxItemsByType.Select(static max => KeyValuePair.Create($"{(int)max.Key}", (JsonNode?)max.Value)));
        if (_itemsById.Count > 0)
            json["items"] = new JsonArray([.. _itemsById.Values.Select(static item => item.ToJson())]);
        return json;
    }

    public void ParseItemMaxes(JsonNode jsonData)
    {
        foreach (var (type, max) in jsonData.AsObject())
            SetItemMax((ItemType)int.Parse(type, CultureInfo.InvariantCulture), (int)max!);
    }

    /// <summary>Sets how many items of a type the player may have. Only the server enforces this.</summary>
    public void SetItemMax(ItemType itemType, int max) => _maxItemsByType[itemType] = max;

    [NotYetUsed("For a bag that shows how much fits into it.")]
    public int GetMaxItems(ItemType type) => _maxItemsByType.GetValueOrDefault(type, int.MaxValue);

    /// <summary>Adds an item. It replaces an item with the same id.</summary>
    public Item AddFromServer(Item item)
    {
        Remove(item.Id);
        // Takes the place of a quest that the client has added in advance.
        if (item.ItemType == ItemType.Quest && item.defID is { } quest && FindEarlyQuest(quest) is { } early)
            Remove(early.Id);
        _itemsById[item.Id] = item;
        int quantity = QuantityOf(item);
        _counted[item] = quantity;
        _itemCountByType[item.ItemType] = GetItemCount(item.ItemType) + quantity;
        SetOf(_itemsByType, item.ItemType).Add(item);
        if (item.defID is not null)
            SetOf(_itemsByDefId, item.defID).Add(item);
        IndexComponents(item);
        return item;
    }

    /// <summary>Makes an item's components findable. Call this again after the item has got new ones.</summary>
    internal void IndexComponents(Item item) => item.ForEachComponent(component => SetOf(_itemsByComponent, component.GetType()).Add(component));

    /// <summary>Adds a new item that the server doesn't know, with the components that its definition gives to new items.</summary>
    /// <param name="quantity">How many pieces there are, if the item can be counted.</param>
    public Item AddClientOnlyItem(ItemType category, BaseDef? def, int quantity = 0)
    {
        var item = new Item(category, def);
        def?.ForeachComponent<IItemDefComponent>(component => component.OnClientOnlyItemCreated(item));
        item.GetComponent<QuantityItemComponent>()?.value = quantity;
        return AddFromServer(item);
    }

    public Item? Remove(string id)
    {
        if (!_itemsById.Remove(id, out var item))
            return null;
        item.IsDirty = true;
        _counted.Remove(item, out int quantity);
        _itemCountByType[item.ItemType] -= quantity;
        SetOf(_itemsByType, item.ItemType).Remove(item);
        if (item.defID is not null)
            SetOf(_itemsByDefId, item.defID).Remove(item);
        else
        {
            // The item lost its definition when that turned out to be missing, so its old id is unknown.
            foreach (var items in _itemsByDefId.Values)
                items.Remove(item);
        }
        item.ForEachComponent(component => SetOf(_itemsByComponent, component.GetType()).Remove(component));
        return item;
    }

    private static HashSet<T> SetOf<TKey, T>(Dictionary<TKey, HashSet<T>> index, TKey key) where TKey : notnull =>
        index.TryGetValue(key, out var known) ? known : index[key] = [];

    private static int QuantityOf(Item item) => item.GetComponent<QuantityItemComponent>()?.value ?? 1;

    public IReadOnlyCollection<Item> All => _itemsById.Values;

    public bool Contains(string id) => _itemsById.ContainsKey(id);
    public Item? GetById(string id) => _itemsById.GetValueOrDefault(id);
    public Item? GetItemById(string id) => GetById(id);
    public HashSet<Item> GetAllOfType(ItemType type) => SetOf(_itemsByType, type);
    public HashSet<Item> GetItemsByDefId(string defId) => SetOf(_itemsByDefId, defId);

    /// <summary>One of the items with this definition. Quests ask in every frame, so this doesn't allocate.</summary>
    public Item? GetItemByDefId(string defId)
    {
        using var items = GetItemsByDefId(defId).GetEnumerator();
        return items.MoveNext() ? items.Current : null;
    }

    /// <summary>Finds the components of exactly this class. Derived classes don't count.</summary>
    public HashSet<ItemComponent> GetAllWithComponent<T>() where T : ItemComponent => SetOf(_itemsByComponent, typeof(T));

    public IEnumerable<T> GetAllWithComponentAs<T>() where T : ItemComponent => GetAllWithComponent<T>().Cast<T>();

    /// <summary>Finds the items that have all of these components.</summary>
    [NotYetUsed("The game asks for one component at a time.")]
    public List<Item> GetAllWithComponents(Type[] components)
    {
        if (components.Length == 0)
            return [];
        var byItem = new ComponentItemComparer();
        var found = SetOf(_itemsByComponent, components[0]).Distinct(byItem);
        foreach (var further in components.Skip(1))
            found = found.Intersect(SetOf(_itemsByComponent, further), byItem);
        return [.. found.Select(static component => component.item)];
    }

    public int GetItemCount(ItemType type) => _itemCountByType.GetValueOrDefault(type);

    public int GetItemCount(string inDefId) => GetItemsByDefId(inDefId).Sum(QuantityOf);

    /// <summary>
    /// Adds a quest before the server has said so, so that players see it at once over a slow line too. If the server doesn't confirm it,
    /// it must go again: see <see cref="RemoveEarlyQuest"/>.
    /// </summary>
    public void AddTestQuest(string inQuestDefId)
    {
        if (GetItemByDefId(inQuestDefId) is not null || QuestChartData.GetDefWithDefID(inQuestDefId, true) is not { } def)
            return;
        var item = AddClientOnlyItem(ItemType.Quest, def);
        item.AddComponent<QuestItemComponent>(isClientOnly: true);
        IndexComponents(item);
        CoreMessageManager.SendMessage(new InventoryListResponse([item]));
    }

    public void RemoveEarlyQuest(string inQuestDefId)
    {
        if (FindEarlyQuest(inQuestDefId) is { } early)
            Remove(early.Id);
    }

    private Item? FindEarlyQuest(string questDefId) =>
        GetItemByDefId(questDefId) is { } item && item.GetComponent<QuestItemComponent>() is { IsClientOnly: true } ? item : null;

    private QuestItemComponent? FindQuest(string inQuestDefId) => GetItemByDefId(inQuestDefId)?.GetComponent<QuestItemComponent>();

    public void CompleteQuest(string inQuestDefId, QuestSummary inSummary)
    {
        if (FindQuest(inQuestDefId) is { } quest)
            CompleteQuest(quest, inSummary);
    }

    /// <summary>Marks a quest as completed. If the player has completed it before, the better result is kept.</summary>
    public void CompleteQuest(QuestItemComponent inQuest, QuestSummary inSummary)
    {
        bool isWorse = inQuest.best is { } best && inSummary.GetNormalizedProgress(true) < best.GetNormalizedProgress(true);
        inQuest.CompleteQuest(isWorse ? inQuest.best! : inSummary);
        CoreMessageManager.SendMessage(new QuestCompletedMessage(inQuest));
    }

    public void ReopenQuest(string inQuestDefId) => FindQuest(inQuestDefId)?.ReopenQuest();

    /// <summary>Completes a developer's first quest, without a result. The server doesn't hear of it.</summary>
    public void CompleteTestQuest()
    {
        if (GetAllWithComponentAs<QuestItemComponent>().FirstOrDefault() is { } quest)
            CompleteQuest(quest, new QuestSummary());
    }

    /// <summary>Gives a developer one of each piece of furniture. The server doesn't know them.</summary>
    public void AddAllSanctuaryItemsToInventory()
    {
        var added = CraftableItemChartData.GetDefsWithComponent<SanctuaryItemDefComponent>()
            .Select(thing => AddClientOnlyItem(ItemType.Furniture, thing.def)).ToList();
        CoreMessageManager.SendMessage(new InventoryListResponse(added));
    }
}

/// <summary>Compares components by their items. Two components of the same item are equal.</summary>
[NotYetUsed("Belongs to Inventory.GetAllWithComponents.")]
public class ComponentItemComparer : IEqualityComparer<ItemComponent>
{
    public bool Equals(ItemComponent? a, ItemComponent? b) => ReferenceEquals(a?.item, b?.item);
    public int GetHashCode(ItemComponent component) => component.item.GetHashCode();
}
