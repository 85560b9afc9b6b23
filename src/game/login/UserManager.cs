/// <summary>Knows the player and other users.</summary>
public partial class UserManager : SingletonManagerBase<UserManager>
{
    /// <summary>The player who is logged in; none before the login.</summary>
    public static MyUserInfo? Me { get; set; }
}
