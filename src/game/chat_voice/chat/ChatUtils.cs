/// <summary>Chat commands: messages that begin with a slash. They start gestures, or do something with another player.</summary>
public static class ChatUtils
{
    /// <summary>
    /// The commands in the order in which they are looked for in a text. A command must come before others that are a part of it.
    /// </summary>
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

    /// <summary>
    /// Does at most one thing per text: the first gesture in the player's inventory whose localized
    /// command occurs in it, else the first match in _commands, else the notice about an unknown
    /// command. Gestures are tried first, so a gesture wins over an entry of the table with the
    /// same command.
    /// </summary>
    public static void Action(string chatText)
    {
        foreach (var item in UserManager.Me?.Inventory.GetAllOfType(ItemType.AvatarAction) ?? [])
        {
            if (item.Def?.GetComponent<AvatarActionDefComponent>() is not { } gesture)
                continue;
            string command = LocalizationChartData.GetDefWithDefID(gesture.localizedChatCommandDefId, true)?.localizedString ?? "";
            // Contains is true for an empty string, so without the length check a gesture that has
            // no command would answer to every text.
            if (command.Length == 0 || !chatText.Contains(command))
                continue;
            AvatarXtHandler.RequestAvatarAction(gesture);
            return;
        }
        // A command is found anywhere in the text, so the order of the table decides. "/givemeall"
        // also contains "/giveme" and has to be tried first. "/unfollow" does not contain
        // "/follow", since its slash stands before "un".
        foreach (var (command, run) in _commands)
        {
            if (!ParseAction(chatText, command, out string rest))
                continue;
            run(rest);
            return;
        }
        TellUnknownCommand();
    }

    /// <summary>
    /// Used both when nothing matches and by the commands without effect, so the player sees the
    /// same notice in either case.
    /// </summary>
    private static void TellUnknownCommand() => Tell(LocalizationDefDefines.CHAT_UNKNOWNCOMMAND);

    private static void Tell(string textId) =>
        NotificationManager.instance.OrFail().AddSystemNotification(new Notification(LocalizationChartData.GetString(textId), null));

    /// <summary>
    /// Removes the command wherever it occurs and takes a changed length as proof that it was
    /// there. "/block Ann" has 10 characters and leaves " Ann" with 4, so the result is true.
    /// Without a match, rest is the whole text. Case matters, and an empty command makes Replace
    /// throw.
    /// </summary>
    public static bool ParseAction(string chatText, string command, out string rest)
    {
        rest = chatText.Replace(command, "");
        return rest.Length != chatText.Length;
    }

    /// <summary>
    /// Tells the player itself when the search fails, so callers only have to stop on null. The
    /// name is trimmed because the space after the command is still in front of it.
    /// </summary>
    private static async Task<string?> Find(string name)
    {
        if (await RelationshipOnlineStatusXtHandler.RequestFindPlayerUUID(name.Trim()) is { success: true } found)
            return found.foundUUID;
        Tell(LocalizationDefDefines.CHAT_UNKNOWNPLAYER);
        return null;
    }

    public static async Task Sanctuary(string rest)
    {
        if (await Find(rest) is { } uuid)
            SanctuaryXtHandler.GoToSanctuary(uuid).FireAndForget();
    }

    /// <summary>
    /// The flag lets one method serve two entries of the table. The lookup of the name is the same
    /// for both.
    /// </summary>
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

    // These commands are known, but have no effect.
    public static void Goto(string text) => TellUnknownCommand();
    public static void GiveMeAll(string text) => TellUnknownCommand();
    public static void GiveMeLikes(string text) => TellUnknownCommand();
    public static void GiveMeLockpicks(string text) => TellUnknownCommand();
    public static void GiveMeStars(string text) => TellUnknownCommand();
    public static void GiveMe(string text) => TellUnknownCommand();
    public static void Party(string text) => TellUnknownCommand();
    public static void Help() => TellUnknownCommand();
}
