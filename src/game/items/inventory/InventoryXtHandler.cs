/// <summary>Sends requests about the player's items to the game server, and handles its messages.</summary>
[MessageRouteHandler]
public static class InventoryXtHandler
{
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.ItemListOfTypeRequest)]
    public static Task<InventoryListResponse?> RequestItemsOfCategory(ItemType category) =>
        RequestList(XtCmd.ItemListOfTypeRequest, new ItemsOfTypeRequest(category));

    /// <summary>
    /// The type argument is turned into the component's JSON key, and that key is what the server
    /// gets in place of an item id.
    /// </summary>
    [MessageSender(XtCmd.ItemListWithComponentRequest)]
    public static Task<InventoryListResponse?> RequestItemsWithComponent<T>() where T : ItemComponent =>
        RequestList(XtCmd.ItemListWithComponentRequest, new ItemsRequest(ItemComponent.GetJsonKeyFromType(typeof(T))));

    [MessageSender(XtCmd.ItemInfoRequest)]
    public static Task<InventoryListResponse?> RequestItemById(string itemId) =>
        RequestList(XtCmd.ItemInfoRequest, new ItemsRequest(itemId));

    /// <summary>Asks once more if the server has failed with the list. Without it, the player would miss what they own.</summary>
    private static async Task<InventoryListResponse?> RequestList(XtCmd command, ServerMessage request) =>
        await Ask(command, request) ?? (NetworkManager.IsLoggedIn ? await Ask(command, request) : null);

    /// <summary>
    /// One attempt: sends the request and returns the task for the next list. The result is null if
    /// no answer comes, which makes RequestList try a second time while the player is still logged
    /// in.
    /// </summary>
    private static Task<InventoryListResponse?> Ask(XtCmd command, ServerMessage request)
    {
        NetworkManager.SendServerMessage(command, request);
        return ServerAnswers.Await<InventoryListResponse>();
    }

    /// <summary>
    /// Sends the ids of the definitions, not those of the player's items, in the order of the list
    /// and with duplicates kept. Each inspiration must have its InspirationDefComponent. Without
    /// one, this throws before anything is sent.
    /// </summary>
    [MessageSender(XtCmd.ItemInspirationCombine)]
    public static Task<InspirationCombineResponse?> RequestInspirationCombine(List<InspirationItemComponent> inInspirations)
    {
        NetworkManager.SendServerMessage(XtCmd.ItemInspirationCombine,
            new InspirationCombineRequest([.. inInspirations.Select(inspiration => inspiration.InspirationDefComponent!.defID)]));
        return ServerAnswers.Await<InspirationCombineResponse>();
    }

    /// <summary>Asks the server to dye an item.</summary>
    /// <param name="itemId">The item.</param>
    /// <param name="dyeItemIds">The dyes to use up.</param>
    /// <param name="channelIndexes">The area for each dye.</param>
    /// <param name="undyedChannelIndexes">The areas that get their original colour back.</param>
    [MessageSender(XtCmd.ItemUseDye)]
    public static Task<ItemDyeResponse?> RequestDyeItem(string itemId, string[] dyeItemIds, int[] channelIndexes, int[] undyedChannelIndexes)
    {
        NetworkManager.SendServerMessage(XtCmd.ItemUseDye, new ItemDyeRequest(itemId, dyeItemIds, channelIndexes, undyedChannelIndexes));
        // Only an answer about the same item completes the task. If items A and B are being dyed
        // at once, the answer for B leaves the task for A waiting.
        return ServerAnswers.Await<ItemDyeResponse>(answer => answer.ItemId == itemId);
    }

    /// <summary>
    /// Returns as soon as the request is sent, so the caller learns nothing here about whether it
    /// worked.
    /// </summary>
    [MessageSender(XtCmd.ItemUncraft)]
    public static void RequestUncraftItem(string itemId, int count) =>
        NetworkManager.SendServerMessage(XtCmd.ItemUncraft, new ItemCountRequest(itemId, count));

    // Only developers can use the following requests.
    [MessageSender(XtCmd.ItemAdd_DEBUG)]
    public static void RequestAddItem(BaseDef craftableDef, int amount) => RequestAdd(XtCmd.ItemAdd_DEBUG, craftableDef, amount);

    [MessageSender(XtCmd.ItemAdd_ENIGMA)]
    public static void RequestAddEnigmaItem(BaseDef craftableDef, int amount) => RequestAdd(XtCmd.ItemAdd_ENIGMA, craftableDef, amount);

    private static void RequestAdd(XtCmd command, BaseDef def, int amount) =>
        NetworkManager.SendServerMessage(command, new ItemCountRequest(def.defID, amount));

    /// <summary>
    /// Adds a single item. An unknown id is logged by FindCraftable, and nothing is sent.
    /// </summary>
    public static void AddItem(string defId)
    {
        if (FindCraftable(defId) is { } def)
            RequestAddItem(def, 1);
    }

    public static void AddEnigmaItem(string defId)
    {
        if (FindCraftable(defId) is { } def)
            RequestAddEnigmaItem(def, 1);
    }

    private static BaseDef? FindCraftable(string defId)
    {
        var def = CraftableItemChartData.GetDefWithDefID(defId, true);
        if (def is null)
            Dbg.LogError($"DebugCraftItem: CraftableDefComponent not found on def {defId}");
        return def;
    }

    /// <summary>
    /// The inventory is updated before the message goes on, because lists and panels that listen
    /// for it redraw from the updated items.
    /// </summary>
    [MessageRoute(XtCmd.ItemListResponse, QueueMessageMode.NotLoggedIn)]
    public static void HandleInventoryList(InventoryListResponse res)
    {
        UpdateInventory(res.Items);
        CoreMessageManager.SendMessage(res);
    }

    /// <summary>
    /// The list itself isn't passed on to listeners here. They learn of these items through the
    /// added and changed events that UpdateInventory sends.
    /// </summary>
    [MessageRoute(XtCmd.ItemListMoreResponse, QueueMessageMode.NotLoggedIn)]
    public static void HandleInventoryListMore(InventoryListMoreResponse res) => UpdateInventory(res.Items);

    /// <summary>
    /// Merges items into the inventory by id. A known item keeps its object and takes over the new
    /// values, so rows and panels that hold it stay valid. Without a logged-in user's inventory,
    /// nothing is stored and no event is sent.
    /// </summary>
    private static void UpdateInventory(List<Item> items)
    {
        if (UserManager.Me?.Inventory is not { } inventory)
            return;
        // During the login, the server sends what the player has had before. Those items are not new.
        bool isQuiet = LoginHelper.instance.OrNull()?.loginStartupItemRequestsComplete == false;
        foreach (var item in items)
        {
            if (inventory.GetById(item.Id) is { } known)
            {
                // The copy goes through JSON and has to be made before the update, which changes
                // the known item in place. Otherwise both states in the event would be equal, and
                // HasNewColors could never find a difference.
                var before = new Item(known.ToJson());
                known.UpdateFromServer(item);
                // Has to follow the update, so that the index is built from the components the
                // item has now.
                inventory.IndexComponents(known);
                CoreMessageManager.SendTaggedMessage(new InventoryItemChangedEvent(known, before));
            }
            else
            {
                inventory.AddFromServer(item);
                // Only this event is held back during the login; changed events are sent even
                // then. The quantity comes from the item: a value of 5 is reported as 5, and an
                // item without a QuantityItemComponent as 1.
                if (!isQuiet)
                    CoreMessageManager.SendMessage(InventoryItemAddedEvent.Create(item, item.GetComponent<QuantityItemComponent>()?.value ?? 1));
            }
        }
    }

    [MessageRoute(XtCmd.ItemListRemovedResponse, QueueMessageMode.NotLoggedIn)]
    public static void HandleInventoryListRemoved(InventoryListRemovedResponse res)
    {
        foreach (string id in res.RemovedItemIds)
        {
            // Remove hands back the item it took out, or null if the id isn't there. An unknown
            // id, or the second of two equal ones, is therefore skipped without an event.
            if (UserManager.Me is not { } me || me.Inventory.Remove(id) is not { } item)
                continue;
            if (item.ItemType == ItemType.Clothing)
                RemoveFromAllLooks(item, me);
            CoreMessageManager.SendTaggedMessage(new InventoryItemRemovedEvent(item, 1, isFullyRemoved: true));
        }
        // Goes out last, when the items have left the inventory and the looks.
        CoreMessageManager.SendMessage(res);
    }

    /// <summary>
    /// Goes through every look in the inventory, not just the one being worn, so that none still
    /// refers to clothing the player no longer has.
    /// </summary>
    private static void RemoveFromAllLooks(Item clothing, MyUserInfo me)
    {
        foreach (var look in me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>())
        {
            if (look.info.ClothingItemIsEquipped(clothing))
                look.info.RemoveClothingItem(clothing);
        }
    }
}
