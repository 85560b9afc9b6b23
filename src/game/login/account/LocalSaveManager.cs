/*
 * Keeps a list of accounts as one JSON text under a single key of the inherited save store. Saving
 * wraps the list in a small record and replaces the whole text; loading parses it anew and sorts
 * the result on request. The token of an account is excluded from the JSON, so loaded accounts
 * come back with an empty one.
 */
using System.Text.Json;

/// <summary>Adds the list of accounts on this device to <see cref="CoreLocalSaveManager"/>.</summary>
public class LocalSaveManager : CoreLocalSaveManager
{
    private const string AccountsKey = "SavedAccounts";
    /// <summary>
    /// The serializer skips public fields by default, and the saved records consist of fields.
    /// Without this option the list would be neither written nor read.
    /// </summary>
    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true };

    /// <summary>The list of accounts as it is saved.</summary>
    private sealed class SavedAccounts
    {
        public List<SavedAccountData> Accounts = [];
    }

    public static new CoreLocalSaveManager instance => CoreLocalSaveManager.instance;

    /// <returns>Null if no accounts were saved yet.</returns>
    [NotYetUsed("For a list of accounts at the login.")]
    public static List<SavedAccountData>? GetSavedAccounts(SavedAccountData.SortOrder sorting)
    {
        if (instance.GetString(AccountsKey) is not { Length: > 0 } json)
            return null;
        // Each call builds new objects, so changes to them are lost unless the list is passed to
        // SaveAccountData.
        var accounts = JsonSerializer.Deserialize<SavedAccounts>(json, _withFields)!.Accounts;
        // With SortOrder.None the accounts stay in the order in which they were saved.
        if (sorting == SavedAccountData.SortOrder.LastPlayed)
            accounts.Sort(SavedAccountData.SortByLastPlayed);
        else if (sorting == SavedAccountData.SortOrder.DateCreated)
            accounts.Sort(SavedAccountData.SortByDateCreated);
        return accounts;
    }

    [NotYetUsed("For a list of accounts at the login.")]
    public static void SaveAccountData(List<SavedAccountData> accounts) =>
        instance.SetString(AccountsKey, JsonSerializer.Serialize(new SavedAccounts { Accounts = accounts }, _withFields));

    /// <summary>
    /// Null both if nothing was saved and if the saved list is empty.
    /// </summary>
    [NotYetUsed("For a list of accounts at the login.")]
    public static SavedAccountData? GetLastPlayedSavedAccount() => GetSavedAccounts(SavedAccountData.SortOrder.LastPlayed)?.FirstOrDefault();
}
