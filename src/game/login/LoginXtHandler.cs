/// <summary>Tells the game server that the player has finished their first creature.</summary>
[MessageRouteHandler]
public static class LoginXtHandler
{
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.TutorialComplete)]
    public static Task<TutorialCompleteResponse?> RequestCompleteTutorial(string lookName, int gender, ActorInfo lookAppearanceInfo)
    {
        // A missing look is not an error here: the request goes out first, then the caller waits
        // for the answer.
        NetworkManager.SendServerMessage(XtCmd.TutorialComplete, new LookRequest(null, lookName, gender, lookAppearanceInfo.WriteForServer()));
        return ServerAnswers.Await<TutorialCompleteResponse>();
    }

    [MessageSender(XtCmd.TutorialComplete_DEBUG)]
    public static void RequestCompleteTutorial_DEBUG() => NetworkManager.SendServerMessage(XtCmd.TutorialComplete_DEBUG);

    [MessageRoute(XtCmd.TutorialComplete)]
    public static void HandleTutorialCompleteResponse(TutorialCompleteResponse response)
    {
        // The look is found by its id in the inventory, so the item must be there already. If it
        // isn't, or has no look component, the active look becomes null.
        if (UserManager.Me is { } me)
            me.ActiveAvatarLookItem = me.Inventory.GetItemById(response.AvatarLookItemId)?.GetComponent<AvatarLookItemComponent>();
        // Goes out after the assignment, so that listeners already find the new look on the
        // player.
        CoreMessageManager.SendMessage(response);
    }
}
