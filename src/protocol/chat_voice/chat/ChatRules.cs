/// <summary>Limits for chat messages.</summary>
public static class ChatRules
{
    /// <summary>The server refuses longer messages.</summary>
    public const int LongestMessage = 1000;

    /// <summary>Clients drop what their player writes faster than this. The server reads faster clients more slowly.</summary>
    public const double MessagesPerSecond = 3;
}
