/*
 * Reads and changes the rows of the "accounts" table, and decides which names are free. Each
 * lookup goes through Read, which adds the suspensions from the settings to what the table says.
 * E-mail addresses and names are compared by normalized keys, so whatever writes or searches them
 * must use EmailKey and AccountRules.NameKey. The methods that write don't check their values;
 * callers such as AccountCreation do that first, in the same turn.
 */
using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>The accounts of all players.</summary>
[ServerPart]
internal sealed class Accounts(Store store, Starters starters, WorldFacts facts, Settings settings, ChatFilter filter, TimeProvider time)
{
    /// <summary>Players must not pass for residents, and could not be found by such a name.</summary>
    private readonly HashSet<string> _residentNames =
        [.. facts.Levels.Values.SelectMany(level => level.Residents).Select(resident => AccountRules.NameKey(resident.Name))];

    /// <summary>
    /// A null id finds nobody, since a comparison with NULL is not true in SQL.
    /// </summary>
    public Account? ByUuid(string? uuid) => store.First($"SELECT {Account.Columns} FROM accounts WHERE uuid = ?", Read, uuid);

    public Account? ByEmail(string email) => store.First($"SELECT {Account.Columns} FROM accounts WHERE email = ?", Read, EmailKey(email));

    public Account? ByName(string name) =>
        store.First($"SELECT {Account.Columns} FROM accounts WHERE name_key = ?", Read, AccountRules.NameKey(name));

    private Account Read(SqliteDataReader row)
    {
        var account = Account.Read(row);
        // An entry in the settings may be an id, an e-mail address or a name. The suspension is
        // set only on the returned copy, not in the table, so Restrict can't lift it.
        return account.IsSuspended || !settings.Suspended.Any(entry => entry.Trim() == account.Uuid || EmailKey(entry) == account.Email
            || AccountRules.NameKey(entry) == AccountRules.NameKey(account.Name)) ? account : account with { IsSuspended = true };
    }

    /// <summary>
    /// Returns the key of what is wrong with a new name; null if nothing is. Everybody reads names, also players who have the chat hide rude
    /// words.
    /// </summary>
    public string? CheckName(string name) =>
        AccountRules.CheckName(name) ?? (filter.Judge(name) is ("", true) ? null : "display_name_profanity_check_failed");

    /// <param name="except">The id of a player who may keep the name.</param>
    public bool IsNameTaken(string name, string except = "") => _residentNames.Contains(AccountRules.NameKey(name))
        || store.First("SELECT 1 FROM accounts WHERE name_key = ? AND uuid <> ?", row => true, AccountRules.NameKey(name), except);

    /// <summary>Makes an account, with everything that a new player owns.</summary>
    public Account Add(string email, string passwordHash, string name, string? birthday = null, string? gender = null, bool marketing = false)
    {
        string uuid = Guid.NewGuid().ToString();
        // Language, country and voice chat are not given here. Account.Read fails on NULL in them,
        // so the table must supply defaults.
        store.Run("""
            INSERT INTO accounts (uuid, email, password, name, name_key, birthday, gender, marketing, flags, made)
            VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
            """, uuid, EmailKey(email), passwordHash, name, AccountRules.NameKey(name), birthday, gender, marketing,
            (int)AccountPendingFlag.AccountRegistered, time.GetUtcNow().ToUnixTimeSeconds());
        starters.GiveTo(uuid);
        // Read back because the database fills in the number and the columns left out above.
        return ByUuid(uuid)!;
    }

    public void SetPassword(string uuid, string hash) => store.Run("UPDATE accounts SET password = ? WHERE uuid = ?", hash, uuid);

    /// <summary>
    /// Name and key change together; otherwise ByName and IsNameTaken would still go by the old
    /// name. This also ends a demand to rename.
    /// </summary>
    public void Rename(string uuid, string name) =>
        store.Run("UPDATE accounts SET name = ?, name_key = ?, must_rename = 0 WHERE uuid = ?", name, AccountRules.NameKey(name), uuid);

    public void SetVoiceChat(string uuid, string audience) => store.Run("UPDATE accounts SET voice_chat = ? WHERE uuid = ?", audience, uuid);

    public void Wear(string uuid, string lookItem) => store.Run("UPDATE accounts SET look = ? WHERE uuid = ?", lookItem, uuid);

    public void MoveInto(string uuid, string homeLook) => store.Run("UPDATE accounts SET home_look = ? WHERE uuid = ?", homeLook, uuid);

    /// <summary>
    /// Joins the bits in SQL, so flags that are already set stay: 1 with 4 gives 5.
    /// </summary>
    public void AddFlags(string uuid, AccountPendingFlag flags) =>
        store.Run("UPDATE accounts SET flags = flags | ? WHERE uuid = ?", (int)flags, uuid);

    /// <summary>
    /// Writes both columns, so a caller who wants to change one must pass the present value of the
    /// other.
    /// </summary>
    public void Restrict(string uuid, bool suspended, bool mustRename) =>
        store.Run("UPDATE accounts SET suspended = ?, must_rename = ? WHERE uuid = ?", suspended, mustRename, uuid);

    /// <summary>
    /// Applying it twice changes nothing, so text that is already a key may be passed again. Codes
    /// for new accounts are stored under this key too.
    /// </summary>
    internal static string EmailKey(string email) => email.Trim().ToLowerInvariant();
}
