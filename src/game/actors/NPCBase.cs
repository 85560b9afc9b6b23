/// <summary>A creature that no player steers.</summary>
public class NPCBase : ActorBase;
