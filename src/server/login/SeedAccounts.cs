using System.Text.Json;

namespace Tamsel.Server;

/// <summary>
/// Accounts that every server has from its first start, so everything can be tried at once. Their passwords are only in the server's
/// settings file.
/// </summary>
public static class SeedAccounts
{
    /// <summary>A player who has a creature and some things of every kind.</summary>
    public const string Ready = "ready@tamsel.example";

    /// <summary>Another such player, for a second game on this machine.</summary>
    public const string Friend = "friend@tamsel.example";

    /// <summary>A player who has not chosen a creature yet.</summary>
    public const string New = "new@tamsel.example";

    /// <summary>A player who must choose another name before playing.</summary>
    public const string MustRename = "rename@tamsel.example";
    public const string Suspended = "suspended@tamsel.example";

    internal static readonly string[] Emails = [Ready, Friend, New, MustRename, Suspended];

    /// <summary>The password of one of these accounts, for tests and scripted players.</summary>
    public static string PasswordOf(string email, string serverFolder)
    {
        using var settings = JsonDocument.Parse(File.ReadAllText(Path.Combine(serverFolder, "settings.json")), Settings.Format);
        return settings.RootElement.GetProperty("Accounts").GetProperty(email).GetString()!;
    }
}

/// <summary>Makes the prepared accounts, and gives them the passwords of the settings whenever these have changed there.</summary>
[ServerPart]
internal sealed class SeedAccountMaker
{
    /// <summary>Names in the store: the last stamp of the settings, and the hash of the last password from there for each account.</summary>
    private const string Done = "seed accounts", Given = "password in the settings of ";

    public SeedAccountMaker(Turns turns, Store store, Accounts accounts, Items items, Starters starters, Settings settings, Passwords passwords)
    {
        string? last = turns.Take(() => Read(Done));
        string?[] given = turns.Take(() => Array.ConvertAll(SeedAccounts.Emails, email => Read(Given + email)));
        // Hashing five passwords at every start would take a second. A damaged file changes no password.
        bool isSameFile = last == settings.Stamp;
        if (isSameFile && !given.Contains(null) || last is not null && !settings.IsReadable)
            return;
        var passwordsInFile = settings.Accounts;
        var changed = SeedAccounts.Emails.Zip(given).AsParallel()
            .Where(account => account.Second is null || !Passwords.FitsHere(passwordsInFile[account.First], account.Second))
            .ToDictionary(static account => account.First, account => passwords.HashHere(passwordsInFile[account.First]));
        turns.Take(() =>
        {
            foreach (var (email, hash) in changed)
            {
                if (accounts.ByEmail(email) is not { } account)
                    Make(accounts, items, starters, email, hash);
                // Older versions of the game have not noted the passwords. Players may have chosen others since then.
                else if (!isSameFile)
                    accounts.SetPassword(account.Uuid, hash);
                Write(Given + email, hash);
            }
            Write(Done, settings.Stamp);
        });

        string? Read(string name) => store.First("SELECT value FROM settings WHERE name = ?", static row => row.GetString(0), name);
        void Write(string name, string value) => store.Run("INSERT OR REPLACE INTO settings (name, value) VALUES (?, ?)", name, value);
    }

    private static void Make(Accounts accounts, Items items, Starters starters, string email, string hash)
    {
        string name = email[..email.IndexOf('@')];
        var account = accounts.Add(email, hash, char.ToUpperInvariant(name[0]) + name[1..]);
        accounts.Restrict(account.Uuid, suspended: email == SeedAccounts.Suspended, mustRename: email == SeedAccounts.MustRename);
        if (email == SeedAccounts.New)
            return;
        starters.GiveCollectionTo(account.Uuid);
        string creature = email == SeedAccounts.Friend ? Starters.Cat : Starters.Fox;
        accounts.Wear(account.Uuid, items.FindByDef(account.Uuid, ItemType.AvatarLook, creature)!.Id);
        accounts.AddFlags(account.Uuid, AccountPendingFlag.CustomizationCompleted);
    }
}
