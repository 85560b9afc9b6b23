/// <summary>Sends commands about the season to the game server.</summary>
public static class SeasonPassXtHandler
{
    /// <summary>Buys the missing points for a tier and all tiers before it.</summary>
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.SeasonPassPurchaseTier)]
    public static async Task<SeasonPassPurchaseTierResponse?> PurchaseTierRequest(int tierToPurchase, int expectedStarFragmentCost,
        int expectedAuraPointCost, string tierDefId, string seasonDefId)
    {
        NetworkManager.SendServerMessage(XtCmd.SeasonPassPurchaseTier,
            new SeasonPassPurchaseTierRequest(tierToPurchase, expectedAuraPointCost, expectedStarFragmentCost, tierDefId, seasonDefId));
        var response = await ServerAnswers.Await<SeasonPassPurchaseTierResponse>();
        if (response is { Success: true })
            CoreMessageManager.SendMessage(new SeasonPassTierPurchasedMessage(expectedAuraPointCost));
        return response;
    }
}
