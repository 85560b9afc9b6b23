/// <summary>Ids of the creatures shown in icons in place of real players.</summary>
public static class ActorNPCDefDefines
{
    public const string ACTOR_ICON_HUD = "2509";
    public const string ACTOR_ICON_COMBINED = "19607";
    public const string ACTOR_ICON_UNCOMBINED = "19608";
}
