using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Server;

namespace Tamsel.Server;

/// <summary>The handshake of a new connection, and the login that it leads to.</summary>
[ServerPart]
internal sealed class Greeting(GameLogin login)
{
    private const string Version = "165";
    private static readonly XmlReaderSettings _closed = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    /// <returns>Whether the connection goes on.</returns>
    public async Task<bool> Handle(Session session, string frame)
    {
        using var reader = XmlReader.Create(new StringReader(frame), _closed);
        var body = XDocument.Load(reader).Root?.Element("body") ?? throw new FormatException("A system message has no body.");
        string action = body.Attribute("action")?.Value ?? "";
        switch (action)
        {
            case "verChk":
                bool fits = body.Element("ver")?.Attribute("v")?.Value == Version;
                session.Post(SystemMessage.Text(fits ? "apiOK" : "apiKO", 0, ""));
                return fits;
            case "rndK":
                session.Post(SystemMessage.Text("rndK", 0, $"<k>{Guid.NewGuid():N}</k>"));
                return true;
            case "login":
                return await login.Handle(session, body.Element("login") ?? throw new FormatException("A login without content."));
            default:
                throw new FormatException($"A system message \"{action[..Math.Min(action.Length, 40)]}\".");
        }
    }
}

/// <summary>What a client says of itself in the name of its login.</summary>
internal sealed record LoginName(string Uuid, int Language, string Version, string Platform, int DeviceType, string Device, int SessionId)
{
    public static LoginName Read(string name) => name.Split('%') is [var uuid, var language, var version, var platform, var type, var device, var session]
        ? new LoginName(uuid, Number(language), version, platform, Number(type), device, Number(session))
        : throw new FormatException("The name of a login has seven parts.");

    public string LanguageCode => Language switch { 1 => "es", 2 => "pt", 3 => "fr", 4 => "de", _ => "en" };

    private static int Number(string text) => int.Parse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);
}
