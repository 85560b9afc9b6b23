/// <summary>An account that was used on this device.</summary>
public class SavedAccountData
{
    public enum SortOrder { None = 0, LastPlayed = 1, DateCreated = 2 }

    public string Email = "";

    /// <summary>For logging in again. It is worth as much as the password, so it is not written down.</summary>
    [System.Text.Json.Serialization.JsonIgnore] public string Token = "";
    public bool IsGuest;
    public DateTime LastSeen = CoreDateUtils.Now;
    public DateTime Created;

    public SavedAccountData() => Created = LastSeen;

    /// <summary>A guest has nothing else to come back with.</summary>
    public void ClearToken()
    {
        if (!IsGuest)
            Token = "";
    }

    // The newest first.
    public static int SortByLastPlayed(SavedAccountData a, SavedAccountData b) => b.LastSeen.CompareTo(a.LastSeen);
    public static int SortByDateCreated(SavedAccountData a, SavedAccountData b) => b.Created.CompareTo(a.Created);
}
