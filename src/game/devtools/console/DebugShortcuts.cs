/*
 * Gives the debug menu its buttons and switches for shops, groups, trading, gifts, windows and
 * picture quality. The attributes carry the label and the group of each; apart from OfferFirst, no
 * method here is called by another. Nearly all pass straight on to a manager, handler or window,
 * with the typed text as the argument where there is one. The class keeps no state: fields read
 * and write the settings of other classes. Methods that must look something up or take the text
 * apart log a warning when that fails.
 */
namespace Kx.Debug;

/// <summary>Debug buttons that open windows and ask the server for things, for methods that need more than a developer can type.</summary>
internal static class DebugShortcuts
{
    /// <summary>
    /// Group paths with "/" between the levels: "UI/Windows/Chat" is Chat within Windows within UI.
    /// Buttons with the same path end up in the same group, so changing a constant moves all
    /// buttons that use it.
    /// </summary>
    private const string Shop = "Shop", Party = "GroupTeamParties", Chat = "UI/Windows/Chat", Voice = "UI/Windows/VoiceChat", Trading = "Trading";
    private const string Sketches = "UI/Windows/Inspirations";

    /// <summary>
    /// Takes the thing first and the shop, if any, after it.
    /// </summary>
    [DebugButton("Buy/Craft", Shop, true)]
    private static void Buy(string thing)
    {
        // The console has one field for each button, so the shop may follow after a blank.
        string[] words = thing.Split(' ', 2);
        ShopManager.Instance.BuyItem_DEBUG(words[0], words.Length > 1 ? words[1] : "");
    }

    /// <summary>
    /// This and the other shop buttons that pass null open the window without choosing anything for
    /// it. To open a shop by its id or name, use OpenShop.
    /// </summary>
    [DebugButton("Open Black Market Shop", Shop, true, true)] private static void BlackMarket() => UI_Window_Shop_BlackMarket.OpenWindow(null);
    [DebugButton("Open Clothing Shop", Shop, true, true)] private static void Clothing() => UI_Window_Shop_Clothing.OpenWindow(null);
    [DebugButton("Open Dye Shop", Shop, true, true)] private static void Dyes() => UI_Window_Shop_Dye.OpenWindow(null);
    [DebugButton("Open Furniture Shop", Shop, true, true)] private static void Furniture() => UI_Window_Shop_Furniture.OpenWindow(null);
    [DebugButton("Open Ingredient Shop", Shop, true, true)] private static void Ingredients() => UI_Window_Shop_Ingredient.OpenWindow(null);

    [DebugButton("Open Sky Merchant Clothing Shop", Shop, true, true)]
    private static void SkyClothing() => UI_Window_Shop_SkyMerchant_Clothing.OpenWindow(null);

    [DebugButton("Open Sky Merchant Dye Shop", Shop, true, true)] private static void SkyDyes() => UI_Window_Shop_SkyMerchant_Dye.OpenWindow(null);

    [DebugButton("Open Sky Merchant Furniture Shop", Shop, true, true)]
    private static void SkyFurniture() => UI_Window_Shop_SkyMerchant_Furniture.OpenWindow(null);

    /// <summary>
    /// Sends the request and returns without waiting, so the button itself shows no result. The
    /// same goes for the other calls that end in FireAndForget.
    /// </summary>
    [DebugButton("Request List", Shop, true)] private static void RequestShop(string shop) => ShopXtHandler.RequestShopList(shop).FireAndForget();
    [DebugButton("Open Uncrafting Shop", Shop, true, true)] private static void Uncrafting() => UI_Window_Shop_Uncrafting.OpenWindow();

    /// <summary>
    /// The brackets in these labels say who has to press the button: the one who creates the group,
    /// another player, or anybody in it. Trying out an invitation therefore takes two players, one
    /// to add and one to accept or reject.
    /// </summary>
    [DebugButton("[Group Creator] Create Group", Party, true)] private static void CreateGroup(string quest) => GroupTeamManager.CreateGroup(quest);
    [DebugButton("[Group Creator] Add Player To Group", Party, true)]
    private static void AddToGroup(string player) => GroupTeamManager.AddPlayerToGroup(player);

    [DebugButton("[Other Players] Accept Group Invite", Party, true)]
    private static void AcceptGroupInvite(string leader) => GroupTeamManager.AcceptGroupTeamInvitation(leader).FireAndForget();

    [DebugButton("[Other Players] Reject Group Invite", Party, true)]
    private static void RejectGroupInvite(string leader) => GroupTeamManager.RejectGroupInvite(leader);

    [DebugButton("[Other Players] Join Group", Party, true)] private static void JoinGroup(string host) => GroupTeamManager.GroupTeamJoin(host);
    [DebugButton("[Any Player In Group] Leave Group", Party, true)] private static void LeaveGroup() => GroupTeamManager.GroupTeamLeave();

    [DebugButton("[Group Creator] Group Quest (start quest with current party)", Party, true)]
    private static void StartGroupQuest() => GroupTeamManager.GroupQuest();

    /// <summary>
    /// The kind of lobby is fixed to QUEST_ROOM_JOIN, so only the quest has to be typed.
    /// </summary>
    [DebugButton("[Group Creator] Group Announce (pull in all in radius)", Party, true)]
    private static void AnnounceGroup(string quest) => GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, quest);

    [DebugButton("Open Trade Request", Trading, true, true)]
    private static void OpenTrade(string player) => UI_Window_SendTradeRequest.OpenWindow(player);

    [DebugButton("Request Trade List", Trading, true)]
    private static void RequestTradeList(string player) => TradeXtHandler.TradeListRequest(player).FireAndForget();

    /// <summary>
    /// Adding and removing share the overload with the bool below, which has no attribute and so is
    /// no button itself.
    /// </summary>
    [DebugButton("Add first item Request", Trading, true, true)] private static void OfferFirst() => OfferFirst(true);
    [DebugButton("Remove first item Request", Trading, true, true)] private static void TakeBackFirst() => OfferFirst(false);

    private static void OfferFirst(bool isAdding)
    {
        // Takes the first inventory item that has a TradableItemComponent, looked up anew at each
        // click. Without a user, Me?. gives null and the pattern fails, so the same warning
        // appears as for an inventory with nothing to trade.
        if (UserManager.Me?.Inventory.GetAllWithComponentAs<TradableItemComponent>().FirstOrDefault()?.item is { } first)
            TradeXtHandler.TradeAddRemoveItemRequest(first, isAdding);
        else
            Dbg.LogWarning("The player has nothing to trade.");
    }

    [DebugButton("PrintAllLooks", "Inventory", true)]
    private static void PrintLooks()
    {
        // Without a user the empty list takes the place of the inventory, and nothing is printed.
        // Otherwise each look gets a line of its own with its id and its JSON.
        foreach (var look in UserManager.Me?.Inventory.GetAllOfType(ItemType.AvatarLook) ?? [])
            Log.Info($"{look.Id} {look.ToJson().ToJsonString()}");
    }

    /// <param name="playerAndThing">The player's id, a space, and the id of the thing's definition.</param>
    [DebugButton("Gift Item To Player", "Inventory", true)]
    private static void GiveGift(string playerAndThing)
    {
        // The pattern wants exactly two parts. "p1 t1" fits, while "p1" alone or "p1 t1 x" leads
        // to the warning. Unlike in Buy, the second part can't contain a blank.
        if (playerAndThing.Split(' ') is [var player, var thing])
            GiftXtHandler.RequestGiveGiftDEBUG(player, thing, ItemType.None);
        else
            Dbg.LogWarning("Give the player's id, a space, and the id of the thing's definition.");
    }

    [DebugButton("Save My Sanctuary State", "Sanctuary", true)]
    private static void SaveHome() => SanctuaryController.instance.OrNull()?.SaveMySanctuaryState();

    /// <summary>
    /// The labels Open and Close come back for each of the three windows; only the group path tells
    /// them apart, so each pair needs a path of its own.
    /// </summary>
    [DebugButton("Open", Chat, true)] private static void OpenChat() => UI_Window_Chat.OpenWindow();
    [DebugButton("Close", Chat, true)] private static void CloseChat() => UI_Window_Chat.CloseWindow();
    [DebugButton("Open", Voice, true)] private static void OpenVoice() => UI_Window_VoiceChat.OpenWindow();
    [DebugButton("Close", Voice, true)] private static void CloseVoice() => UI_Window_VoiceChat.CloseWindow();
    [DebugButton("Open", Sketches, true)] private static void OpenSketches() => UI_Window_Inspirations.OpenWindow();
    [DebugButton("Close", Sketches, true)] private static void CloseSketches() => UI_Window_Inspirations.CloseWindow();

    [DebugButton("RoomJoinPrevious", "Minigame", true)] private static void JoinPreviousRoom() => RoomXtHandler.RequestJoinPreviousRoom();
    [DebugButton("Open Accessory Viewer", "QA", true, true)] private static void OpenViewer() => UI_Window_AvatarAccessoryViewer.OpenWindow();

    /// <param name="shop">The id or the name of its definition.</param>
    [DebugButton("Open Shop", "UI", true, true)]
    private static void OpenShop(string shop)
    {
        // Takes the first definition whose id or name equals the text exactly, capitals included.
        // The warning also appears if that definition exists but has no ShopContentDefComponent,
        // since the search doesn't go on to a later match.
        if (ShopChartData.AllDefs.Find(def => def.defID == shop || def.defName == shop)?.GetComponent<ShopContentDefComponent>() is { } known)
            OpenShopActionTask.Open(known);
        else
            Dbg.LogWarning($"There is no shop \"{shop}\": give the id or the name of its definition.");
    }

    /// <summary>
    /// This and the switches below hold no value of their own. Reading gives the present setting,
    /// even if other code has changed it, and writing takes effect through the setter of the class
    /// that owns it.
    /// </summary>
    [DebugField("Occlusion", "Quality", false, true)]
    private static bool Occlusion { get => CorePlatformManager.ToggleOcclusion; set => CorePlatformManager.ToggleOcclusion = value; }

    [DebugField("Bloom", "Quality", false, true)]
    private static bool Bloom { get => CorePlatformManager.ToggleBloom; set => CorePlatformManager.ToggleBloom = value; }

    [DebugField("Shadows", "Quality", false, true)]
    private static bool Shadows { get => CorePlatformManager.ToggleShadows; set => CorePlatformManager.ToggleShadows = value; }

    [DebugField("AA", "Quality", false, true)]
    private static bool SmoothEdges { get => CorePlatformManager.ToggleAA; set => CorePlatformManager.ToggleAA = value; }

    /// <summary>
    /// Static, so it applies to actor bubbles in general and not to a single one.
    /// </summary>
    [DebugField("Show Actor Bubbles", "UI", false, true)]
    private static bool ActorBubbles { get => UI_ActorBubble.actorBubblesEnabled; set => UI_ActorBubble.actorBubblesEnabled = value; }
}
