/// <summary>A known player.</summary>
public partial class UserInfo(string uuid, string name)
{
    public string UUID { get; } = uuid;
    public string Name { get; set; } = name;
}

/// <summary>The player who sits here.</summary>
public partial class MyUserInfo(string uuid, string name) : UserInfo(uuid, name)
{
    /// <summary>Takes over what the game server said at the login.</summary>
    public void ParseLoginData(LoginData data) { }
}
