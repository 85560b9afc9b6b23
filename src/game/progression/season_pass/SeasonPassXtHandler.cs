/// <summary>Sends commands about the season to the game server.</summary>
public static class SeasonPassXtHandler
{
    private const int Timeout = 10_000;

    /// <summary>Buys the missing points for a tier and all tiers before it.</summary>
    /// <returns>Null if no answer came in time.</returns>
    [MessageSender(XtCmd.SeasonPassPurchaseTier)]
    public static async Task<SeasonPassPurchaseTierResponse?> PurchaseTierRequest(int tierToPurchase, int expectedStarFragmentCost,
        int expectedAuraPointCost, string tierDefId, string seasonDefId)
    {
        NetworkManager.SendServerMessage(XtCmd.SeasonPassPurchaseTier,
            new SeasonPassPurchaseTierRequest(tierToPurchase, expectedAuraPointCost, expectedStarFragmentCost, tierDefId, seasonDefId));
        var response = await CoreMessageManager.AwaitMessage<SeasonPassPurchaseTierResponse>(Timeout);
        if (response is { Success: true })
            CoreMessageManager.SendMessage(new SeasonPassTierPurchasedMessage(expectedAuraPointCost));
        return response;
    }
}
