using System.Text.Json;

namespace Tamsel.Server;

/// <summary>
/// The accounts that every server has, so that everything can be tried at once. Their passwords stand in the server's
/// settings and are shown nowhere.
/// </summary>
public static class SeedAccounts
{
    /// <summary>Has everything and may do everything.</summary>
    public const string Ready = "ready@tamsel.example";

    /// <summary>The same, for a second player on this machine.</summary>
    public const string Friend = "friend@tamsel.example";

    /// <summary>Has yet to choose a creature.</summary>
    public const string New = "new@tamsel.example";
    public const string MustRename = "rename@tamsel.example";
    public const string Suspended = "suspended@tamsel.example";

    internal static readonly string[] Emails = [Ready, Friend, New, MustRename, Suspended];

    /// <summary>For programs that play by themselves.</summary>
    public static string PasswordOf(string email, string serverFolder)
    {
        using var settings = JsonDocument.Parse(File.ReadAllText(Path.Combine(serverFolder, "settings.json")));
        return settings.RootElement.GetProperty("Accounts").GetProperty(email).GetString()!;
    }
}

/// <summary>Makes them, or gives them the passwords that the settings name now.</summary>
[ServerPart]
internal sealed class SeedAccountMaker
{
    private const string Done = "seed accounts";

    public SeedAccountMaker(Turns turns, Store store, Accounts accounts, Items items, Starters starters, Settings settings, ServerOptions options)
    {
        // Trying the passwords out at every start would take a second.
        if (turns.Take(() => store.First("SELECT value FROM settings WHERE name = ?", row => row.GetString(0), Done)) == settings.Stamp)
            return;
        var hashes = settings.Accounts.AsParallel().ToDictionary(entry => entry.Key, entry => Passwords.Hash(entry.Value, options.PasswordRounds));
        turns.Take(() =>
        {
            foreach (string email in SeedAccounts.Emails)
            {
                if (accounts.ByEmail(email) is { } account)
                    accounts.SetPassword(account.Uuid, hashes[email]);
                else
                    Make(accounts, items, starters, email, hashes[email]);
            }
            store.Run("INSERT OR REPLACE INTO settings (name, value) VALUES (?, ?)", Done, settings.Stamp);
        });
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
