// The server hears five times a second where the player's creature is and what it does, and where it goes at once.
public partial class Avatar_Local
{
    private const float MovementSampleInterval = MovePace.Interval;
    private const float RespawnPause = 0.25f;

    private Vector3 _lastSentPosition;
    private WorldObjectMoverNodeType _lastSentNodeType = WorldObjectMoverNodeType.Move;
    private ActorActionType _lastSentActionType;
    private float _sendTimer;

    public void SendLatestMovement()
    {
        if (!UI_ProgressScreen.instance.Exists() || UI_ProgressScreen.instance.IsVisibleOrFading)
            return;
        _sendTimer = 0;
        var position = transform.Position;
        var rotation = transform.Rotation;
        if (position == _lastSentPosition && MoverLastGoodRotation == rotation && MoverLastGoodNodeType == _lastSentNodeType && MoverLastGoodActionType == _lastSentActionType)
            return;
        _lastSentPosition = position;
        if (MoverDontAllowMovement)
            _sendTimer -= RespawnPause;
        else
            WorldXtHandler.RequestUpdate(MoverLastGoodNodeType, position, MoverMoveInputVector, rotation, MoverVelocityMagnitude, MoverLastGoodActionType);
        MoverResetNodeAndPositionData();
        (_lastSentNodeType, _lastSentActionType) = (MoverLastGoodNodeType, MoverLastGoodActionType);
    }

    /// <summary>Tells the server at once where the creature stands. The others see it there without a walk.</summary>
    internal void SendPlace()
    {
        _lastSentPosition = transform.Position;
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Teleporter, transform.Position, Vector3.Zero, transform.Rotation, 0, ActorActionType.None);
    }

    // --- Elsewhere at once --------------------------------------------------------------------------------------

    public override void Teleport(Vector3 inPosition, Quaternion inRotation, string? inUniqueMapId, string? userToGoToId)
    {
        base.Teleport(inPosition, inRotation, inUniqueMapId, userToGoToId);
        if (!string.IsNullOrEmpty(inUniqueMapId) || !string.IsNullOrEmpty(userToGoToId))
            WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Teleporter, ActorActionType.None, inUniqueMapId, userToGoToId);
    }

    /// <summary>No splash of the old place comes along.</summary>
    public void ClearEffectsForTeleport()
    {
        foreach (var node in SceneObject.GetAllInChildren<SurfaceFXWaterNode>())
            node.DestroyBuiltFX();
    }

    public void TeleportFromMap(WorldMapLocation? location)
    {
        if (location.Exists())
            TeleportFromMap(location.uniqueMapId);
    }

    public void TeleportFromMap(Transform? place) => TeleportFromMap(place.OrNull()?.Get<WorldMapLocation>());

    /// <summary>To a place of the loaded level; without one of that id it stays where it is.</summary>
    public void TeleportFromMap(string uniqueMapId)
    {
        foreach (var location in Objects.All<WorldMapLocation>())
        {
            if (location.uniqueMapId != uniqueMapId)
                continue;
            Teleport(location.Transform.Position + Vector3.UnitY, location.Transform.Rotation, uniqueMapId, null);
            TamselCamera.ForceSnapRecenter();
            return;
        }
        LogError($"There is no place \"{uniqueMapId}\" in this level to teleport to");
    }
}
