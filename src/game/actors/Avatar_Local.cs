/// <summary>The creature of the player who sits here.</summary>
public partial class Avatar_Local : AvatarBase
{
    public static Avatar_Local? instance { get; protected set; }
}
