/*
 * Plays the server's part towards the client: it delivers commands through the message router and
 * fills the player's inventory at login. FakeServerConnection.Login calls OnLogin once the player
 * exists; the handlers for rooms, homes and gathering use the static Send methods. OnLogin first
 * hands out items by definition, then builds a creature look and a home look and makes them
 * active. The home is put together from items already in the bag, so that order matters.
 */
namespace Server.Fake;

/// <summary>Answers the client while there is no server, and gives the player something of everything.</summary>
public sealed class FakeServer
{
    private const int Riches = 999999;

    /// <summary>
    /// House and Land must stay in this set, because GiveHome looks for its house and island among
    /// the items given from it.
    /// </summary>
    private static readonly HashSet<ItemType> _given =
    [
        ItemType.AvatarClass, ItemType.BodyPart, ItemType.Decal, ItemType.Eye, ItemType.House, ItemType.Land, ItemType.AvatarAction,
        ItemType.Clothing, ItemType.Furniture, ItemType.Ingredient, ItemType.Currency, ItemType.Glamour, ItemType.Charm, ItemType.Recipe,
        ItemType.Pet, ItemType.Dye,
    ];

    /// <summary>Delivers a command to the client as if the game server had sent it.</summary>
    public static void Send(INetMessageWriter message) =>
        MessageRouter.OnServerMessage(new XtReader([message.Cmd, "", .. message.Data], XtReader.FirstField));

    /// <summary>
    /// The message is first written as a frame, so the client parses it from text fields as it
    /// would a real one.
    /// </summary>
    public static void Send(XtCmd cmd, ServerMessage message) => Send(XtFrame.Write(cmd, message));

    /// <summary>Fills the bag of the player who has just logged in.</summary>
    public void OnLogin()
    {
        // Login must have set UserManager.Me before this runs.
        var me = UserManager.Me!;
        foreach (var kind in CraftableItemChartData.GetDefsWithComponent<ItemDefComponent>())
        {
            // The rooms of a house are sold as furniture, but nobody carries them or the greenhouse in a bag.
            bool isBuilding = kind.itemType == ItemType.Furniture
                && kind.def.GetComponent<SanctuaryItemCategoryDefComponent>()?.category is null or SanctuaryItemCategory.GreenHouse;
            // Furniture without a category component reads as null above, counts as part of a
            // building and is left out.
            if (_given.Contains(kind.itemType) && !isBuilding)
                me.Inventory.AddClientOnlyItem(kind.itemType, kind.def, kind.itemType == ItemType.Currency ? Riches : Rng.Range(10, 1000));
        }
        // Both looks come after the loop: GiveHome finds nothing in a bag that isn't filled yet.
        me.ActiveAvatarLookItem = GiveLook(me.Inventory);
        me.ActiveSanctuaryLookItem = GiveHome(me.Inventory);
    }

    private static AvatarLookItemComponent GiveLook(Inventory inventory)
    {
        var species = CraftableItemChartData.GetDefWithDefID(CraftableItemDefDefines.CLASS00_REDFOX)!;
        var item = inventory.AddClientOnlyItem(ItemType.AvatarLook, null);
        item.AddComponent<PrimaryLookItemComponent>(isClientOnly: true);
        item.AddComponent<NameItemComponent>(isClientOnly: true);
        var look = item.AddComponent<AvatarLookItemComponent>(isClientOnly: true);
        look.info = species.GetComponent<ActorInfoDefComponent>()!.serializedActorInfo.Clone<ActorInfo>();
        look.Name = species.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? species.defName;
        // The components were added after the item entered the inventory, so they are indexed in a
        // step of their own.
        inventory.IndexComponents(item);
        return look;
    }

    /// <summary>Makes the first home of the game the player's own. It is empty.</summary>
    private static SanctuaryLookItemComponent? GiveHome(Inventory inventory)
    {
        var home = CraftableItemChartData.GetDefsWithComponent<SanctuaryClassDefComponent>().FirstOrDefault();
        // Without a home definition, or if its house or island isn't in the bag, there is no
        // active home, and SanctuaryHandler.ShowHome then sends nothing.
        if (home is null || inventory.GetItemByDefId(home.serializedSanctuaryInfo.houseDefID) is not { } house
            || inventory.GetItemByDefId(home.serializedSanctuaryInfo.islandDefID) is not { } island)
            return null;
        // One zero for each upgrade of the house: three upgrades give [0, 0, 0]. House and class
        // item each get their own copy, so a change to one doesn't reach the other.
        int[] noneEnlarged = [.. house.GetDefComponent<SanctuaryHouseDefComponent>()!.upgrades.Select(static _ => 0)];
        house.AddComponent<HouseItemComponent>(isClientOnly: true).enlargedAreas = [.. noneEnlarged];
        var owned = inventory.AddClientOnlyItem(ItemType.SanctuaryClass, home.def);
        owned.AddComponent<SanctuaryClassItemComponent>(isClientOnly: true).enlargedAreas = [.. noneEnlarged];
        var item = inventory.AddClientOnlyItem(ItemType.SanctuaryLook, CraftableItemChartData.GetDefWithDefID(home.sanctuaryLookDefID));
        item.AddComponent<PrimaryLookItemComponent>(isClientOnly: true);
        var look = item.AddComponent<SanctuaryLookItemComponent>(isClientOnly: true);
        // The look refers to house, island and class by inventory id, so all three items must
        // exist before the ids are filled in.
        look.info = home.serializedSanctuaryInfo.Clone<SanctuaryInfo>();
        (look.info.houseInvId, look.info.islandInvId, look.info.classInvId) = (house.Id, island.Id, owned.Id);
        // The island is missing here because it got no new component.
        foreach (var changed in (Item[])[house, owned, item])
            inventory.IndexComponents(changed);
        return look;
    }
}
