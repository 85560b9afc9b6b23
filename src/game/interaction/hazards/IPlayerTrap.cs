/// <summary>Something that catches the player. A graph then brings them back, and tells this object how far it is.</summary>
public interface IPlayerTrap : IComponent
{
    /// <summary>The variable of the graph that names the object.</summary>
    const string Caller = "caller";

    /// <summary>Called when the player has been moved to the place where they start again.</summary>
    void TeleportFinished();

    /// <summary>Called when the player can move again.</summary>
    void RespawnFinished();

    /// <summary>Starts the graph. The player's creature also does what it has learned for such cases.</summary>
    static void Begin(GraphOwner graph, SceneObject caller)
    {
        graph.Board.Set(Caller, caller);
        graph.StartGraph();
        var gesture = UserManager.Me?.Inventory.GetItemByDefId(CraftableItemDefDefines.TRAPPEDACTION);
        if (gesture?.Def?.GetComponent<AvatarActionDefComponent>() is { } action)
            AvatarXtHandler.RequestAvatarAction(action);
    }
}
