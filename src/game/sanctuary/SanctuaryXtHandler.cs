/// <summary>What the server is asked about homes.</summary>
public static partial class SanctuaryXtHandler
{
    /// <summary>Takes the player home.</summary>
    /// <returns>Whether the server agrees.</returns>
    public static Task<bool> RequestJoinMySanctuary() => Task.FromResult(false);
}
