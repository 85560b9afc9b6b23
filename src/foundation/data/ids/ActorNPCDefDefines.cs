/// <summary>Ids of the creatures that stand for players in icons.</summary>
public static class ActorNPCDefDefines
{
    public const string ACTOR_ICON_HUD = "2509";
    public const string ACTOR_ICON_COMBINED = "19607";
    public const string ACTOR_ICON_UNCOMBINED = "19608";
}
