/// <summary>Whom the player follows and blocks.</summary>
public partial class RelationshipManager : SingletonManagerBase<RelationshipManager>
{
    /// <summary>The player whom this one is on the way to.</summary>
    public static string? userToJoin;

    /// <returns>Whether the way was taken.</returns>
    public static bool GoToPlayer(string inUserUUID) => false;
}
