namespace Server;

/// <summary>The XML messages of handshake and login, in both directions.</summary>
public static class SystemMessage
{
    public static string Text(string action, int room, string content) =>
        $"<msg t='sys'><body action='{action}' r='{room}'>{content}</body></msg>";
}
