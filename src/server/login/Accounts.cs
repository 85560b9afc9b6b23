using System.Text;

namespace Tamsel.Server;

/// <summary>Who plays here.</summary>
[ServerPart]
internal sealed class Accounts(Store store, Starters starters, TimeProvider time)
{
    public Account? ByUuid(string? uuid) => store.First($"SELECT {Account.Columns} FROM accounts WHERE uuid = ?", Account.Read, uuid);

    public Account? ByEmail(string email) => store.First($"SELECT {Account.Columns} FROM accounts WHERE email = ?", Account.Read, EmailKey(email));

    public Account? ByName(string name) => store.First($"SELECT {Account.Columns} FROM accounts WHERE name_key = ?", Account.Read, NameKey(name));

    public bool IsNameTaken(string name, string? except = null) =>
        store.First("SELECT 1 FROM accounts WHERE name_key = ? AND uuid <> ?", row => true, NameKey(name), except ?? "");

    /// <summary>With everything that a new player owns.</summary>
    public Account Add(string email, string passwordHash, string name, string? birthday = null, string? gender = null, bool marketing = false)
    {
        string uuid = Guid.NewGuid().ToString();
        store.Run("""
            INSERT INTO accounts (uuid, email, password, name, name_key, birthday, gender, marketing, flags, made)
            VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
            """, uuid, EmailKey(email), passwordHash, name, NameKey(name), birthday, gender, marketing,
            (int)AccountPendingFlag.AccountRegistered, time.GetUtcNow().ToUnixTimeSeconds());
        starters.GiveTo(uuid);
        return ByUuid(uuid)!;
    }

    public void SetPassword(string uuid, string hash) => store.Run("UPDATE accounts SET password = ? WHERE uuid = ?", hash, uuid);

    public void Rename(string uuid, string name) =>
        store.Run("UPDATE accounts SET name = ?, name_key = ?, must_rename = 0 WHERE uuid = ?", name, NameKey(name), uuid);

    public void SetVoiceChat(string uuid, string who) => store.Run("UPDATE accounts SET voice_chat = ? WHERE uuid = ?", who, uuid);

    public void Wear(string uuid, string lookItem) => store.Run("UPDATE accounts SET look = ? WHERE uuid = ?", lookItem, uuid);

    public void AddFlags(string uuid, AccountPendingFlag flags) => store.Run("UPDATE accounts SET flags = flags | ? WHERE uuid = ?", (int)flags, uuid);

    public void Restrict(string uuid, bool suspended, bool mustRename) =>
        store.Run("UPDATE accounts SET suspended = ?, must_rename = ? WHERE uuid = ?", suspended, mustRename, uuid);

    private static string EmailKey(string email) => email.Trim().ToLowerInvariant();

    /// <summary>Names that look alike are one.</summary>
    private static string NameKey(string name) => name.Normalize(NormalizationForm.FormKC).ToLowerInvariant();
}
