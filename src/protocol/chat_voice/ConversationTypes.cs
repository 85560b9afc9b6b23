/// <summary>The types of conversations, as client and server name them.</summary>
public static class ConversationTypes
{
    /// <summary>Between two players. It is stored.</summary>
    public const string Private = "private";

    /// <summary>Everybody in a room. It ends with the room.</summary>
    public const string Room = "room";

    /// <summary>Some players, such as two who trade. It ends with the server, or when its maker has opened many others.</summary>
    public const string Transient = "transient";
}
