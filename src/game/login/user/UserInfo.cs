/// <summary>The id and the name of a player.</summary>
public class UserInfo(string uuid, string name)
{
    public string UUID { get; } = uuid;
    public string Name { get; set; } = name;

    /// <summary>The player's creature, if it is in this room.</summary>
    public AvatarBase? Avatar { get; set; }

    public static implicit operator bool(UserInfo? user) => user is not null;
}
