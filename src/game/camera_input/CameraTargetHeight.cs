using Ardmoth;

/// <summary>
/// Follows the height of the creature smoothly, so that the camera doesn't jump when the creature climbs a step or lands in a single
/// frame.
/// </summary>
[LateOrder(CameraOrder.Target)]
public class CameraTargetHeight : BehaviourBase
{
    /// <summary>Longer distances within one frame are teleports. The height isn't smoothed then.</summary>
    private const float FarthestWay = 3;

    /// <summary>The height above the creature's position.</summary>
    public float height = 1.2f;
    public float smoothTime = 0.1f;

    /// <summary>The largest difference to the creature's real height.</summary>
    public float mostLag = 0.45f;

    private float _ground, _velocity;
    private Vector3 _lastPlace = new(float.PositiveInfinity);

    protected override void OnLateUpdate()
    {
        if (!SceneObject.Parent.Exists())
            return;
        var place = SceneObject.Parent.Transform.Position;
        if (Vector3.Distance(place, _lastPlace) < FarthestWay)
        {
            float smoothed = Maths.SmoothDamp(_ground, place.Y, ref _velocity, smoothTime, Clock.DeltaTime);
            _ground = Math.Clamp(smoothed, place.Y - mostLag, place.Y + mostLag);
        }
        else
            (_ground, _velocity) = (place.Y, 0);
        _lastPlace = place;
        Transform.Position = place with { Y = _ground + height };
    }
}
