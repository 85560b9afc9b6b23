/*
 * Handles the XML frames that a client sends before it has a player. Handle checks the nesting
 * first, then loads the frame and chooses by the action attribute of its body: it answers the
 * version check and the key request itself and passes the login element to GameLogin. Only a wrong
 * version returns false; malformed or unknown messages throw a FormatException or an XmlException,
 * which ends the connection too. LoginName splits the name field of a login into its typed parts.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Server;

namespace Tamsel.Server;

/// <summary>Answers the XML messages of a new connection: version check, key and login.</summary>
[ServerPart]
internal sealed class Greeting(GameLogin login)
{
    private const string Version = "165";
    private const int MaxDepth = 8;
    private static readonly XmlReaderSettings _safeSettings = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    /// <returns>False if the connection must end.</returns>
    public async Task<bool> Handle(Session session, string frame)
    {
        if (session.Player is not null)
            throw new FormatException("A system message after the login.");
        // This must come before XDocument.Load, which would already spend the time that the check
        // is meant to save.
        CheckDepth(frame);
        using var reader = XmlReader.Create(new StringReader(frame), _safeSettings);
        var body = XDocument.Load(reader).Root?.Element("body") ?? throw new FormatException("A system message without a body.");
        switch (body.Attribute("action")?.Value)
        {
            case "verChk":
                bool isSupported = body.Element("ver")?.Attribute("v")?.Value == Version;
                // The client gets its answer even when it is refused; the false result ends the
                // connection only afterwards.
                session.Post(SystemMessage.Text(isSupported ? "apiOK" : "apiKO", 0, ""));
                return isSupported;
            case "rndK":
                session.Post(SystemMessage.Text("rndK", 0, $"<k>{Guid.NewGuid():N}</k>"));
                return true;
            case "login":
                await login.Handle(session, body.Element("login") ?? throw new FormatException("A login without content."));
                return true;
            default:
                throw new FormatException("An unknown system message.");
        }
    }

    /// <summary>The time to load XML grows with the square of its depth.</summary>
    private static void CheckDepth(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml), _safeSettings);
        while (reader.Read())
        {
            // The root has depth 0, so an element at depth 8 still passes, and anything inside it
            // throws.
            if (reader.Depth > MaxDepth)
                throw new FormatException($"A system message with more than {MaxDepth} levels.");
        }
    }
}

/// <summary>What a client tells about itself in the name field of its login.</summary>
internal sealed record LoginName(string Uuid, LanguageId Language, string Version, string Platform, int DeviceType, string Device, int SessionId)
{
    /// <summary>
    /// The name must split at "%" into exactly seven parts, so a "%" within a part makes eight and
    /// is refused. Empty parts count, but the three numeric ones then fail in ToNumber.
    /// </summary>
    public static LoginName Read(string name) =>
        name.Split('%') is [var uuid, var language, var version, var platform, var type, var device, var session]
        ? new LoginName(uuid, (LanguageId)ToNumber(language), version, platform, ToNumber(type), device, ToNumber(session))
        : throw new FormatException("The name of a login has seven parts.");

    public string LanguageCode => TextLanguages.CodeOf(Language);

    /// <summary>
    /// Takes "-5" but not " 5" or "1,000", whatever the culture of the machine. A number beyond the
    /// range of int throws an OverflowException.
    /// </summary>
    private static int ToNumber(string text) => int.Parse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);
}
