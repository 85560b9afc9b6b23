/// <summary>Sends commands about gifts to the game server.</summary>
public static class GiftXtHandler
{
    /// <param name="itemId">The gift's item.</param>
    /// <param name="accepted">False refuses the gift.</param>
    [MessageSender(XtCmd.GiftRedeem)]
    public static void RequestRedeemGift(string itemId, bool accepted) =>
        NetworkManager.SendServerMessage(XtCmd.GiftRedeem, new GiftRedeemRequest([itemId], accepted, isList: false));

    [MessageSender(XtCmd.GiftRedeemMulti)]
    public static void RequestRedeemGiftMulti(string[] itemIds, bool accepted) =>
        NetworkManager.SendServerMessage(XtCmd.GiftRedeemMulti, new GiftRedeemRequest(itemIds, accepted, isList: true));

    /// <summary>Gives a player something. Only developers may do this.</summary>
    [MessageSender(XtCmd.GiftGiveDEBUG)]
    public static void RequestGiveGiftDEBUG(string userId, string defId, ItemType itemType) =>
        NetworkManager.SendServerMessage(XtCmd.GiftGiveDEBUG, new GiftGiveDebugRequest(userId, defId, itemType));
}
