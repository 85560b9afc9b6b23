using Ardmoth;

/// <summary>
/// Stands over the object that the camera follows. A creature climbs steps and lands in a single frame; here that becomes a
/// short way up or down.
/// </summary>
[LateOrder(CameraOrder.Target)]
public class CameraTargetHeight : BehaviourBase
{
    /// <summary>Beyond this the object was put somewhere else.</summary>
    private const float FarthestWay = 3;

    /// <summary>Above the object's own place.</summary>
    public float height = 1.2f;
    public float smoothTime = 0.1f;

    /// <summary>It never lags behind more than this.</summary>
    public float mostLag = 0.45f;

    private float _ground, _velocity;
    private Vector3 _lastPlace = new(float.PositiveInfinity);

    protected override void OnLateUpdate()
    {
        if (!SceneObject.Parent.Exists())
            return;
        var place = SceneObject.Parent.Transform.Position;
        if (Vector3.Distance(place, _lastPlace) < FarthestWay)
            _ground = Math.Clamp(Maths.SmoothDamp(_ground, place.Y, ref _velocity, smoothTime, Clock.DeltaTime), place.Y - mostLag, place.Y + mostLag);
        else
            (_ground, _velocity) = (place.Y, 0);
        _lastPlace = place;
        Transform.Position = place with { Y = _ground + height };
    }
}
