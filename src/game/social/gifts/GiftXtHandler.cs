/// <summary>Sends commands about gifts to the game server.</summary>
public static class GiftXtHandler
{
    /// <summary>Gifts that the player has opened, while the server hasn't confirmed it.</summary>
    private static readonly HashSet<string> _unanswered = [];

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<GiftRedeemResponse>(static answer => _unanswered.Remove(answer.ItemId));
        // The request or its answer was lost together with a connection. The server opens each gift only once.
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static _ =>
        {
            if (_unanswered.Count > 0)
                RequestRedeemGiftMulti([.. _unanswered], true);
        });
    }

    /// <summary>The next player on this machine has other gifts.</summary>
    [CoreResetTarget]
    private static void Clear() => _unanswered.Clear();

    /// <param name="itemId">The gift's item.</param>
    /// <param name="accepted">False refuses the gift.</param>
    [MessageSender(XtCmd.GiftRedeem)]
    public static void RequestRedeemGift(string itemId, bool accepted)
    {
        if (accepted)
            _unanswered.Add(itemId);
        NetworkManager.SendServerMessage(XtCmd.GiftRedeem, new GiftRedeemRequest([itemId], accepted, isList: false));
    }

    [MessageSender(XtCmd.GiftRedeemMulti)]
    public static void RequestRedeemGiftMulti(string[] itemIds, bool accepted)
    {
        if (accepted)
            _unanswered.UnionWith(itemIds);
        foreach (string[] some in itemIds.Chunk(GiftRedeemRequest.MostAtOnce))
            NetworkManager.SendServerMessage(XtCmd.GiftRedeemMulti, new GiftRedeemRequest(some, accepted, isList: true));
    }

    /// <summary>Gives a player something. Only developers may do this.</summary>
    [MessageSender(XtCmd.GiftGiveDEBUG)]
    public static void RequestGiveGiftDEBUG(string userId, string defId, ItemType itemType) =>
        NetworkManager.SendServerMessage(XtCmd.GiftGiveDEBUG, new GiftGiveDebugRequest(userId, defId, itemType));
}
