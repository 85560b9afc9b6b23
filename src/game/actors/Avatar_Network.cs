/// <summary>The creature of another player.</summary>
public partial class Avatar_Network : AvatarBase;
