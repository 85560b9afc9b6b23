/// <summary>Something that catches the player. A graph then brings them back, and tells this object how far it is.</summary>
public interface IPlayerTrap : IComponent
{
    /// <summary>The variable of the graph that names the object.</summary>
    const string Caller = "caller";

    /// <summary>Called when the player has been moved to the place where they start again.</summary>
    void TeleportFinished() { }

    /// <summary>Called when the player can move again.</summary>
    void RespawnFinished() { }

    /// <summary>Starts the graph. Meanwhile the player's creature shows that it is scared.</summary>
    static void Begin(GraphOwner graph, SceneObject caller)
    {
        graph.Board.Set(Caller, caller);
        graph.StartGraph();
        var gesture = UserManager.Me?.Inventory.GetItemByDefId(CraftableItemDefDefines.GESTURE_SCARED);
        if (gesture?.Def?.GetComponent<AvatarActionDefComponent>() is { } action)
            AvatarXtHandler.RequestAvatarAction(action);
    }
}
