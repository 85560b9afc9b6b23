/// <summary>A creature that belongs to no player.</summary>
public class NPCBase : ActorBase;
