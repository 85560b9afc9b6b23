/// <summary>Looks after many registered components with one scan in place of many.</summary>
public abstract class ControllerBase : Behaviour
{
    private static ActorBase? _localActor;
    private static Transform? _localActorTransform, _playerCameraTransform;

    /// <summary>Only in frames whose number it divides.</summary>
    public int updateInterval = 1;

    public static ActorBase? localActor => _localActor.Exists() ? _localActor : _localActor = Avatar_Local.instance;

    public static Transform? cachedLocalActorTransform =>
        _localActorTransform.Exists() ? _localActorTransform : _localActorTransform = localActor.OrNull()?.Transform;

    /// <summary>Until there is a camera of the player, the place of the app root.</summary>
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

    /// <summary>Whether it is the player's own body that touches something.</summary>
    public static bool IsLocalActor(Collider collider) => cachedLocalActorTransform is var player && player.Exists() && collider.Transform == player;

    protected bool IsTurn => Clock.FrameCount % updateInterval == 0;
}
