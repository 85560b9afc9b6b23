/// <summary>Base of controllers that check many components in one update, instead of one update for each component.</summary>
public abstract class ControllerBase : Behaviour
{
    private static ActorBase? _localActor;
    private static Transform? _localActorTransform, _playerCameraTransform;

    /// <summary>How often the controller checks: 30 means in every 30th frame.</summary>
    public int updateInterval = 1;

    public static ActorBase? localActor => _localActor.Exists() ? _localActor : _localActor = Avatar_Local.instance;

    public static Transform? cachedLocalActorTransform =>
        _localActorTransform.Exists() ? _localActorTransform : _localActorTransform = localActor.OrNull()?.Transform;

    /// <summary>The player's camera. Before there is one, the root object of the app.</summary>
    public static Transform cachedPlayerCameraTransform
    {
        get
        {
            if (_playerCameraTransform.Exists())
                return _playerCameraTransform;
            var camera = PlayerCamera.instance.OrNull()?.CachedCamera;
            return camera.Exists() ? _playerCameraTransform = camera.Transform : Core.instance!.Transform;
        }
    }

    /// <summary>True if a collider belongs to the player's own creature.</summary>
    public static bool IsLocalActor(Collider collider) => cachedLocalActorTransform is var player && player.Exists() && collider.Transform == player;

    protected bool IsTurn => Clock.FrameCount % updateInterval == 0;
}
