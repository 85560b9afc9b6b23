/// <summary>A creature that no player steers.</summary>
public partial class NPCBase : ActorBase;
