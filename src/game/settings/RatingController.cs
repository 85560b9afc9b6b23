/// <summary>
/// Asks players once whether they want to say what they think of the game: when they have come far, or have bought a creature.
/// </summary>
public static class RatingController
{
    private const string _storeRatingSave = "storerating";
    private const int DefaultLevel = 42;

    /// <summary>Whether the question is open, or waits for its turn.</summary>
    [CoreResetTarget] private static bool _isAsked;

    /// <summary>Set as soon as the player has answered, whatever the answer was.</summary>
    private static bool _hasRated => Preferences.GetBool(_storeRatingSave);

    public static void OnXPGained(XPUpdateMessage message)
    {
        if (message.UUID == UserManager.Me?.UUID && message.CompletedLevels.Count > 0
            && message.CurLevel.LevelNumber >= GlobalChartData.GetIntWithDefID(GlobalDefDefines.RATINGLEVEL, DefaultLevel))
            TriggerReview();
    }

    public static void OnAstralShopPurchaseMessage(AstralShopPurchaseMessage message)
    {
        if (BaseDef.GetDefComponent<BundlePackDefComponent>(message.defId) is { } pack
            && pack.CraftableItems.Exists(static item => BaseDef.GetDefComponent<ActorClassDefComponent>(item.itemDefID) is not null))
            TriggerReview();
    }

    public static void TriggerReview()
    {
        if (!GlobalChartData.GetBoolWithDefID(GlobalDefDefines.RATINGENABLED) || _hasRated || _isAsked)
            return;
        _isAsked = true;
        UI_Window_YesNoPopup.QueueWindow(
            LocalizationChartData.GetString(LocalizationDefDefines.RATING_TITLE),
            LocalizationChartData.GetString(LocalizationDefDefines.RATING_QUESTION),
            inResponseCallback: static isWilling =>
            {
                Preferences.Set(_storeRatingSave, true);
                Preferences.Save();
                if (isWilling)
                    UI_Window_Feedback.OpenWindow(FeedbackCategory.Other);
            });
    }
}
