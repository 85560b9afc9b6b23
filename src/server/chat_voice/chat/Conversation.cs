namespace Tamsel.Server;

internal enum ConversationType
{
    /// <summary>Between two players. It is stored.</summary>
    Private,

    /// <summary>Everybody in a room. It ends with the room.</summary>
    Room,

    /// <summary>Some players, such as two who trade. It ends with the server, or when its maker has opened many others.</summary>
    Transient,
}

/// <summary>A chat, with the players who take part in it.</summary>
/// <param name="Messages">The newest messages, the oldest of them first. Those of private conversations are in the store instead.</param>
internal sealed record Conversation(string Id, string Title, ConversationType Type, List<string> Participants, List<ChatMessage> Messages)
{
    /// <summary>The type as clients know it.</summary>
    public string TypeName => TypeNameOf(Type);

    public static string TypeNameOf(ConversationType type) => type switch
    {
        ConversationType.Private => "private",
        ConversationType.Room => "room",
        _ => "transient",
    };
}
