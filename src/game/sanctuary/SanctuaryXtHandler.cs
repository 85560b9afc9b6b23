/// <summary>What the server is asked about homes.</summary>
public static class SanctuaryXtHandler
{
    /// <summary>Whose home the player is on the way to.</summary>
    public static string? sanctuaryJoinOwnerUUID;

    /// <returns>Whether the way was taken.</returns>
    public static bool GoToSanctuary(string inOwnerUUID) => false;

    /// <summary>Takes the player home.</summary>
    /// <returns>Whether the server agrees.</returns>
    public static Task<bool> RequestJoinMySanctuary() => Task.FromResult(false);
}
