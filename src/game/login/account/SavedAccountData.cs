/// <summary>An account that was used on this device.</summary>
public class SavedAccountData
{
    public enum SortOrder { None = 0, LastPlayed = 1, DateCreated = 2 }

    public string Email = "";

    /// <summary>Allows another login without the password. That's why it is never saved.</summary>
    [System.Text.Json.Serialization.JsonIgnore] public string Token = "";
    public bool IsGuest;
    public DateTime LastSeen = CoreDateUtils.Now;
    public DateTime Created;

    public SavedAccountData() => Created = LastSeen;

    /// <summary>Removes the token. Guests keep it, because they have no other way to log in.</summary>
    [NotYetUsed("For a list of accounts at the login.")]
    public void ClearToken()
    {
        if (!IsGuest)
            Token = "";
    }

    // The account that was played last comes first.

    [NotYetUsed("For a list of accounts at the login.")]
    public static int SortByLastPlayed(SavedAccountData a, SavedAccountData b) => b.LastSeen.CompareTo(a.LastSeen);

    [NotYetUsed("For a list of accounts at the login.")]
    public static int SortByDateCreated(SavedAccountData a, SavedAccountData b) => b.Created.CompareTo(a.Created);
}
