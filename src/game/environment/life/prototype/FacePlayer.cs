namespace Prototype;

/// <summary>Keeps turning its object to the player.</summary>
public class FacePlayer : ManagedBehaviour
{
    /// <summary>In radians a second.</summary>
    [Authored] private float _targetFacingRotationSpeed = 50;
    private Transform? _playerTransform;

    public Transform? playerTransform =>
        _playerTransform.Exists() ? _playerTransform : _playerTransform = Avatar_Local.instance.OrNull()?.Transform;

    /// <summary>The way to the player. Zero while there is none.</summary>
    public Vector3 _relativePosition => playerTransform.OrNull() is { } player ? player.Position - Transform.Position : Vector3.Zero;

    protected override void MUpdate()
    {
        base.MUpdate();
        var way = _relativePosition with { Y = 0 };
        if (way.LengthSquared() < 1e-6f)
            return;
        Transform.Rotation = Rotations.Look(
            Maths.RotateTowards(Transform.Forward, way.Normalized(), _targetFacingRotationSpeed * Clock.DeltaTime * Maths.ToDegrees));
    }
}
