/// <summary>
/// What the game showed of a room when the connection was lost. After the return, the server describes the whole room once more, and what it
/// doesn't mention is gone. Whatever shows something that the server says about rooms adds it here when it hears of a
/// <see cref="RoomJoinSuccessMessage"/> that is a return.
/// </summary>
public sealed class FormerRoom
{
    /// <summary>If another program runs the server now, the other players come back a moment later.</summary>
    private const float SecondsForOthersToReturn = 4;

    private static FormerRoom? _current;

    private readonly Dictionary<(XtCmd Command, string Id), Action> _unmentioned = [];

    /// <summary>Call this before the player joins the room again.</summary>
    internal static void Begin() => _current = new FormerRoom();

    /// <param name="command">The message with which the server would tell of it.</param>
    /// <param name="id">What the message is about.</param>
    /// <param name="forget">Shows that it is gone.</param>
    public static void Add(XtCmd command, string id, Action forget) => _current?._unmentioned[(command, id)] = forget;

    /// <summary>The server has told of something in the room.</summary>
    public static void Mention(XtCmd command, string id) => _current?._unmentioned.Remove((command, id));

    /// <summary>The level is no longer there, or the player has gone.</summary>
    internal static void Clear() => _current = null;

    /// <summary>Waits for the server's description, and then takes away what isn't in it.</summary>
    internal static async Task End()
    {
        var room = _current;
        // The description comes at once after its first message.
        if (await CoreMessageManager.AwaitMessage<WorldObjectInfoAvatarLocalMessage>(RoomXtHandler.LongestWaitForJourney) is null)
            return;
        await Pause.Seconds(SecondsForOthersToReturn);
        // The connection may have been lost once more.
        if (room is null || room != _current)
            return;
        _current = null;
        foreach (var forget in room._unmentioned.Values)
            forget();
    }
}
