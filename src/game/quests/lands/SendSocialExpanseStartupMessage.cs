/// <summary>
/// Tells the objects of a large outdoor land what the player has done there before. Happens once the land has loaded, behind the loading screen.
/// </summary>
public sealed class SendSocialExpanseStartupMessage : ActionTask
{
    /// <summary>How long to wait for what the player owns, in seconds. It comes with the login.</summary>
    private const float Timeout = 15;

    private float _left;

    protected override void OnExecute() => _left = Timeout;

    protected override void OnUpdate()
    {
        if (RoomManager.instance.OrNull() is not { IsLevelFinishedLoading: true, CurrentLevelDefID: { } level })
            return;
        _left -= Clock.DeltaTime;
        if (TryToTell(level) || _left > 0)
            return;
        Dbg.LogError($"{Owner.Path}: The server hasn't told what the player has done in this land, so some of its objects stay as they are.");
        EndAction(false);
    }

    private bool TryToTell(string level)
    {
        if (UserManager.Me?.Inventory is not { } inventory
            || inventory.GetItemByDefId(ListDefDefines.QUESTLOG)?.GetComponent<SocialExpanseLinearGenericQuestsCompletionItemComponent>()
                is not { } quests
            || inventory.GetItemByDefId(level)?.GetComponent<SocialExpanseGroupLinearObjectsProgressItemComponent>() is not { } progress)
            return false;
        CoreMessageManager.SendMessage(new SocialExpanseStartupMessage(quests, progress));
        EndAction();
        return true;
    }
}
