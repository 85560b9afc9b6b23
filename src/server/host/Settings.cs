using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// The settings of the machine's owner, in the private file "settings.json" beside the server's data. Changes count at once, also while
/// the game runs. The server only writes the file to add settings that are missing in it.
/// </summary>
[ServerPart]
internal sealed class Settings
{
    private const int PasswordLength = 12, ClientKeyLength = 11;
    private const string Letters = "abcdefghijkmnpqrstuvwxyz23456789";
    private const double MaxIdleMinutes = 60 * 24 * 365;

    /// <summary>The owner may leave comments and a last comma in the file.</summary>
    internal static readonly JsonDocumentOptions Format = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    private static readonly JsonSerializerOptions _strict = new()
    {
        WriteIndented = true, AllowTrailingCommas = Format.AllowTrailingCommas, ReadCommentHandling = Format.CommentHandling,
        RespectNullableAnnotations = true, UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        AllowDuplicateProperties = false,
    };

    private sealed record Values
    {
        /// <summary>Only clients of this version may log in; empty allows all.</summary>
        public string RequiredClientVersion { get; init; } = "";

        /// <summary>Eleven characters that genuine clients know.</summary>
        public string ClientKey { get; init; } = "";

        /// <summary>Players who do nothing for this time lose their connection. 0 for never.</summary>
        public double IdleMinutes { get; init; } = 10;

        /// <summary>Words or the id of a text, shown to all players once changed. Minutes for its placeholder may follow: "7390|5".</summary>
        public string Announcement { get; init; } = "";

        /// <summary>A text that opens at once for all players, even over a loading screen: its id, or the words themselves.</summary>
        public string Popup { get; init; } = "";

        /// <summary>Start of the links in e-mails, such as "https://play.example". Empty stands for this server on this machine.</summary>
        public string WebAddress { get; init; } = "";

        /// <summary>E-mail addresses of players who may change what only developers should.</summary>
        public string[] Developers { get; init; } = [];

        /// <summary>Players who may not play: their names, e-mail addresses or ids. Reports about players contain the ids.</summary>
        public string[] Suspended { get; init; } = [];

        /// <summary>Passwords of the prepared accounts, by e-mail address.</summary>
        public Dictionary<string, string> Accounts { get; init; } = [];
    }

    private readonly Lock _gate = new();
    private readonly ILogger<Settings> _log;
    private readonly string _file;
    private readonly bool _isForDevelopers;
    private DateTime _lastRead;
    private bool _hasBeenRead;
    private Values _values = new();

    public Settings(ServerOptions options, ILogger<Settings> log)
    {
        (_log, _isForDevelopers) = (log, options.IsForDevelopers);
        _file = Path.Combine(options.DataFolder, "settings.json");
        var stored = Current;
        _values = stored with
        {
            ClientKey = stored.ClientKey.Length > 0 ? stored.ClientKey : RandomNumberGenerator.GetString(Letters, ClientKeyLength),
            Accounts = SeedAccounts.Emails.ToDictionary(email => email,
                email => stored.Accounts.GetValueOrDefault(email) ?? RandomNumberGenerator.GetString(Letters, PasswordLength)),
        };
        ClientKey = options.GoesOnAs is { ClientKey.Length: > 0 } former ? former.ClientKey : _values.ClientKey;
        if (IsReadable && !IsComplete(stored))
        {
            PrivateFiles.Write(_file, JsonSerializer.Serialize(_values, _strict));
            (_lastRead, _hasBeenRead) = (File.GetLastWriteTimeUtc(_file), true);
        }
        log.LogInformation("The prepared accounts and their passwords are in \"{File}\"", _file);
    }

    /// <summary>False while the file has a mistake or can't be read. The server then runs with the last settings, or with defaults.</summary>
    public bool IsReadable { get; private set; } = true;

    public string RequiredClientVersion => Current.RequiredClientVersion;

    /// <summary>
    /// Running games know no other key. A new one in the file counts from the next start, but not if this server goes on for another one.
    /// </summary>
    public string ClientKey { get; }

    public TimeSpan IdleTime => TimeSpan.FromMinutes(Current.IdleMinutes is > 0 and < MaxIdleMinutes and var minutes ? minutes : MaxIdleMinutes);
    public string Announcement => Current.Announcement;
    public string Popup => Current.Popup;
    public string WebAddress => Current.WebAddress;
    public IReadOnlyList<string> Suspended => Current.Suspended;
    public IReadOnlyDictionary<string, string> Accounts => Current.Accounts;

    /// <summary>Whether the account may do what only developers should. Everybody may if a developer started the program.</summary>
    public bool IsDeveloper(string email) => _isForDevelopers || Current.Developers.Contains(email, StringComparer.OrdinalIgnoreCase);

    /// <summary>Changes whenever the file does.</summary>
    public string Stamp => File.GetLastWriteTimeUtc(_file).Ticks.ToString(CultureInfo.InvariantCulture);

    private Values Current
    {
        get
        {
            lock (_gate)
            {
                var changed = File.GetLastWriteTimeUtc(_file);
                if (changed != _lastRead && File.Exists(_file))
                    Read(changed);
                return _values;
            }
        }
    }

    private void Read(DateTime changed)
    {
        try
        {
            var read = JsonSerializer.Deserialize<Values>(File.ReadAllText(_file), _strict) ?? new Values();
            _values = read with
            {
                // The format allows null in lists.
                Suspended = [.. read.Suspended.OfType<string>()],
            };
            (IsReadable, _hasBeenRead, _lastRead) = (true, true, changed);
        }
        catch (JsonException problem)
        {
            string rest = _hasBeenRead ? "the last readable settings stay"
                : "all settings have their defaults, and players in \"Suspended\" can play";
            (IsReadable, _lastRead) = (false, changed);
            _log.LogError("\"{File}\" has a mistake in line {Line}. Until it is corrected, {Rest}: {Problem}",
                _file, problem.LineNumber + 1, rest, problem.Message);
        }
        catch (IOException)
        {
            // An editor is writing the file: the next look reads it. Until then, nobody knows what is in it, so it must not be replaced.
            IsReadable = false;
        }
    }

    /// <summary>
    /// Whether the file can stay as it is. Writing it removes the owner's comments. A file with comments only needs the key and the passwords.
    /// </summary>
    private bool IsComplete(Values stored)
    {
        if (!File.Exists(_file))
            return false;
        string text = File.ReadAllText(_file);
        return HasComments(text) ? stored.ClientKey == _values.ClientKey && !_values.Accounts.Except(stored.Accounts).Any()
            : JsonNode.DeepEquals(JsonNode.Parse(text, documentOptions: Format), JsonSerializer.SerializeToNode(_values));
    }

    private static bool HasComments(string json)
    {
        var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(json),
            new JsonReaderOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Allow });
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.Comment)
                return true;
        }
        return false;
    }
}
