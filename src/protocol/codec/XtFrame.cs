using System.Globalization;
using System.Text;

namespace Server;

/// <summary>
/// The text forms of a command. Client to server: <c>%xt%o%rj%-1%A%B%</c>, or "$" and the same compressed.
/// Server to client: <c>%xt%rj%-1%A%B%</c>. A frame is such a text in UTF-8 with a NUL byte after it.
/// </summary>
public static class XtFrame
{
    public const char Separator = '%';
    public const char Compressed = '$';

    /// <summary>The part of the game server that all commands are addressed to.</summary>
    public const string Extension = "o";

    private const string Header = "%xt%";
    private const string HeaderNoReset = "%xt|n%";

    /// <summary>A command that carries a message, ready to be sent.</summary>
    public static XtWriter Write(XtCmd cmd, ServerMessage message)
    {
        var command = new XtWriter(cmd) { NoReset = message.NoReset, Compress = message.Compress };
        message.Write(command);
        return command;
    }

    public static void AppendRequest(StringBuilder text, string extension, string cmd, IReadOnlyList<string> fields, int room, bool noReset)
    {
        text.Append(noReset ? HeaderNoReset : Header).Append(extension).Append(Separator);
        AppendCommand(text, cmd, fields, room);
    }

    public static string Compress(string request) => Compressed + XtText.Pack(request);

    /// <summary>Returns the text of a client's command, which may travel compressed.</summary>
    /// <param name="limit">The most bytes that a compressed command may unpack to.</param>
    public static string Unpack(string request, int limit) =>
        request.StartsWith(Compressed) ? XtText.Unpack(request.AsSpan(1), limit) : request;

    /// <summary>Reads a client's command after <see cref="Unpack"/>. Returns null if the text is no command.</summary>
    public static XtReader? ReadRequest(string text, out bool noReset)
    {
        noReset = text.StartsWith(HeaderNoReset, StringComparison.Ordinal);
        string header = (noReset ? HeaderNoReset : Header) + Extension + Separator;
        if (!text.StartsWith(header, StringComparison.Ordinal) || text[^1] != Separator || text.Length <= header.Length)
            return null;
        string[] data = text[header.Length..^1].Split(Separator);
        return data.Length >= XtReader.FirstField ? new XtReader(data, XtReader.FirstField) : null;
    }

    /// <param name="room">The format has a place for it, but no client reads it.</param>
    public static string Reply(XtWriter command, int room = -1)
    {
        var text = new StringBuilder(Header, 256);
        AppendCommand(text, command.Cmd, command.Fields, room);
        return text.ToString();
    }

    private static void AppendCommand(StringBuilder text, string cmd, IReadOnlyList<string> fields, int room)
    {
        text.Append(cmd).Append(Separator).Append(CultureInfo.InvariantCulture, $"{room}").Append(Separator);
        for (int i = 0; i < fields.Count; i++)
            text.Append(fields[i]).Append(Separator);
    }
}
