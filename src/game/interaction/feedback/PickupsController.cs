/// <summary>Shows notifications about found items.</summary>
public static class PickupsController
{
    public static void Collect(string inDefId, bool inShowNotification, int inCount) => SendHudNotification(inDefId, inShowNotification, inCount);

    public static void SendHudNotification(string inDefId, bool inShowNotification, int inCount)
    {
        // Tested before the lookup, so a count of zero or less ends quietly even with an unknown
        // id.
        if (inCount < 1)
            return;
        // An unknown id is logged even if no notification is wanted.
        if (CraftableItemChartData.GetDefWithDefID(inDefId) is not { } found)
        {
            Dbg.LogError("cBaseDef is NULL");
            return;
        }
        if (inShowNotification)
        {
            // The manager is only required here, when there is something to show.
            NotificationManager.instance.OrFail().AddGameplayNotification(new Notification(found)
                .SetNotificationType(NotificationType.Pickup)
                .SetMessageText(StyleItemName(Rarity.Common, found.GetComponent<LocalizedNameDefComponent>()?.LocalizedName))
                .SetQuantity(inCount));
        }
    }

    /// <summary>
    /// The rarity has no influence on the result. A null name stays null instead of becoming an
    /// empty pair of tags.
    /// </summary>
    public static string? StyleItemName(Rarity inRarity, string? inName) => inName is null ? null : $"<b>{inName}</b>";
}
