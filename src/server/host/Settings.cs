using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// What the owner of the machine decides, in the private file "settings.json" beside the server's data. It is read anew
/// whenever it has changed, so that a switch can be turned while the game runs.
/// </summary>
[ServerPart]
internal sealed class Settings
{
    private const int PasswordLength = 12;
    private static readonly JsonSerializerOptions _readable = new() { WriteIndented = true };

    private sealed record Values
    {
        /// <summary>Clients of any other version are refused; empty lets all in.</summary>
        public string RequiredClientVersion { get; init; } = "";

        /// <summary>Eleven characters that genuine clients know.</summary>
        public string ClientKey { get; init; } = "";

        /// <summary>Players who do nothing for so long lose their connection.</summary>
        public double IdleMinutes { get; init; } = 10;

        /// <summary>Id of a text that all players are told once it changes, with minutes for its placeholder: "7390|5".</summary>
        public string Announcement { get; init; } = "";

        /// <summary>Id of a text that opens at once for all players, also over a loading screen.</summary>
        public string Popup { get; init; } = "";

        /// <summary>Passwords of the accounts that every server has.</summary>
        public Dictionary<string, string> Accounts { get; init; } = [];
    }

    private readonly ILogger<Settings> _log;
    private readonly string _file;
    private DateTime _read;
    private Values _values = new();

    public Settings(ServerOptions options, ILogger<Settings> log)
    {
        _log = log;
        _file = Path.Combine(options.DataFolder, "settings.json");
        var given = Current;
        var complete = given with
        {
            ClientKey = given.ClientKey.Length > 0 ? given.ClientKey : RandomNumberGenerator.GetString("abcdefghijkmnpqrstuvwxyz23456789", 11),
            Accounts = SeedAccounts.Emails.ToDictionary(email => email, email => given.Accounts.GetValueOrDefault(email) ?? NewPassword()),
        };
        string text = JsonSerializer.Serialize(complete, _readable);
        if (!File.Exists(_file) || File.ReadAllText(_file) != text)
            PrivateFiles.Write(_file, text);
        log.LogInformation("Accounts to try, with their passwords, stand in \"{File}\"", _file);
    }

    private static string NewPassword() => RandomNumberGenerator.GetString("abcdefghijkmnpqrstuvwxyz23456789", PasswordLength);

    public string RequiredClientVersion => Current.RequiredClientVersion;
    public string ClientKey => Current.ClientKey;
    public TimeSpan IdleTime => TimeSpan.FromMinutes(Current.IdleMinutes);
    public string Announcement => Current.Announcement;
    public string Popup => Current.Popup;
    public IReadOnlyDictionary<string, string> Accounts => Current.Accounts;

    /// <summary>Changes whenever the file does.</summary>
    public string Stamp => File.GetLastWriteTimeUtc(_file).Ticks.ToString(CultureInfo.InvariantCulture);

    private Values Current
    {
        get
        {
            var changed = File.GetLastWriteTimeUtc(_file);
            if (!File.Exists(_file) || changed == _read)
                return _values;
            try
            {
                _values = JsonSerializer.Deserialize<Values>(File.ReadAllText(_file)) ?? new Values();
            }
            catch (JsonException problem)
            {
                _log.LogError("\"{File}\" cannot be read, so the last settings stay: {Problem}", _file, problem.Message);
            }
            _read = changed;
            return _values;
        }
    }
}
