/// <summary>Ids of the kinds of objects that the game server keeps track of.</summary>
public static class WorldObjectDefDefines
{
    public const string ACTOR_CUSTOMIZER = "851";
    public const string ACTOR_DUMMY = "850";
    public const string ACTOR_LOCAL = "840";
    public const string ACTOR_NETWORK = "852";
    [NotYetDefined] public const string NETWORKED_OBJECT = "978";
    [NotYetDefined] public const string NPC_ANIMTEST = "1787";
    [NotYetDefined] public const string NPC_GENERIC = "1401";
    public const string SANCTUARYOBJECTBASE = "1751";
}
