/// <summary>What the player types with a slash in front: gestures, and orders about other players by their names.</summary>
public static class ChatUtils
{
    /// <summary>The first that a text holds is carried out. What holds another one must come before it.</summary>
    private static readonly (string Command, Action<string> Run)[] _commands =
    [
        ("/goto", Goto),
        ("/sanctuary", static name => Sanctuary(name).FireAndForget()),
        ("/follow", static name => Follow(name, true).FireAndForget()),
        ("/unfollow", static name => Follow(name, false).FireAndForget()),
        ("/favorite", static name => Favorite(name, true).FireAndForget()),
        ("/unfavorite", static name => Favorite(name, false).FireAndForget()),
        ("/block", static name => Block(name, true).FireAndForget()),
        ("/unblock", static name => Block(name, false).FireAndForget()),
        ("/givemeall", GiveMeAll),
        ("/givemelikes", GiveMeLikes),
        ("/givemelockpicks", GiveMeLockpicks),
        ("/givemestarfrags", GiveMeStars),
        ("/giveme", GiveMe),
        ("/party", Party),
        ("/help", static _ => Help()),
    ];

    public static void Action(string chatText)
    {
        foreach (var item in UserManager.Me?.Inventory.GetAllOfType(ItemType.AvatarAction) ?? [])
        {
            if (item.Def?.GetComponent<AvatarActionDefComponent>() is not { } gesture)
                continue;
            string command = LocalizationChartData.GetDefWithDefID(gesture.localizedChatCommandDefId, true)?.localizedString ?? "";
            if (command.Length == 0 || !chatText.Contains(command))
                continue;
            AvatarXtHandler.RequestAvatarAction(gesture);
            return;
        }
        foreach (var (command, run) in _commands)
        {
            if (!ParseAction(chatText, command, out string rest))
                continue;
            run(rest);
            return;
        }
    }

    public static bool ParseAction(string chatText, string command, out string rest)
    {
        rest = chatText.Replace(command, "");
        return rest.Length != chatText.Length;
    }

    // --- Other players ------------------------------------------------------------------------------------------

    private static async Task<string?> Find(string name) =>
        await RelationshipOnlineStatusXtHandler.RequestFindPlayerUUID(name.Trim()) is { success: true } found ? found.foundUUID : null;

    public static async Task Sanctuary(string rest)
    {
        if (await Find(rest) is { } uuid)
            SanctuaryXtHandler.GoToSanctuary(uuid);
    }

    public static async Task Follow(string rest, bool follow)
    {
        if (await Find(rest) is { } uuid)
            await (follow ? RelationshipManager.FollowUser(uuid) : RelationshipManager.UnfollowUser(uuid));
    }

    public static async Task Favorite(string rest, bool favorite)
    {
        if (await Find(rest) is { } uuid)
            await (favorite ? RelationshipManager.FavoriteUser(uuid) : RelationshipManager.UnfavoriteUser(uuid));
    }

    public static async Task Block(string rest, bool block)
    {
        if (await Find(rest) is { } uuid)
            await (block ? RelationshipManager.BlockUser(uuid) : RelationshipManager.UnblockUser(uuid));
    }

    // --- Taken out of the chat, without effect ------------------------------------------------------------------

    public static void Goto(string text) { }
    public static void GiveMeAll(string text) { }
    public static void GiveMeLikes(string text) { }
    public static void GiveMeLockpicks(string text) { }
    public static void GiveMeStars(string text) { }
    public static void GiveMe(string text) { }
    public static void Party(string text) { }
    public static void Help() { }
}
