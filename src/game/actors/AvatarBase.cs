/// <summary>The creature of a player.</summary>
public partial class AvatarBase : ActorBase;
