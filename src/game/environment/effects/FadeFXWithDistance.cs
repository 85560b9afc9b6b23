/// <summary>Makes an effect fainter when the player comes near or goes away. It can also glide along a collider, near the player.</summary>
public class FadeFXWithDistance : BehaviourBase
{
    /// <summary>The layer of the colliders on which the effect can lie.</summary>
    private const int SurfaceLayer = 15;

    private static readonly Vector3[] _steps =
        [Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];

    [Authored] private ParticleEffect _fx;

    /// <summary>Near and far end of the change, in metres from the player's creature.</summary>
    [Authored] private Vector2 _distanceRange = new(0, 10);

    /// <summary>The height of the player's eyes.</summary>
    [Authored] private float _heightOffset = 1;
    [Authored] private bool _opaqueWhenClose = true;
    [Authored] private bool _opaqueWhenFar;
    [Authored] private Collider? _stickToCollider;

    /// <summary>In degrees per frame of a sixtieth of a second.</summary>
    [Authored] private int _rotateSpeed = 2;

    private Color _startingColor;
    private float _previousClampedDistance;
    private Quaternion? _destinationRotation;

    protected override void OnCreate() => _startingColor = _fx.Color;

    protected override void OnUpdate()
    {
        if (Avatar_Local.instance.OrNull()?.Transform.Position is not { } player)
            return;
        if (_stickToCollider.Exists())
            Stick(_stickToCollider, player + Vector3.UnitY * _heightOffset);
        var transform = _fx.Transform;
        if (_destinationRotation is { } turned && transform.Rotation != turned)
            transform.Rotation = Rotations.RotateTowards(transform.Rotation, turned, _rotateSpeed * 60 * Clock.DeltaTime);

        float distance = Math.Clamp(Vector3.Distance(player, transform.Position), _distanceRange.X, _distanceRange.Y);
        if (distance == _previousClampedDistance)
            return;
        _previousClampedDistance = distance;
        float share = (distance - _distanceRange.X) / (_distanceRange.Y - _distanceRange.X);
        float alpha = (_opaqueWhenClose ? 1 - share : 0) + (_opaqueWhenFar ? share : 0);
        _fx.Color = _startingColor.WithAlpha(alpha);
    }

    private void Stick(Collider collider, Vector3 eye)
    {
        var nearest = collider.Nearest(eye);
        _fx.Transform.Position = nearest;
        // The line can just miss an edge. It then hits beside it.
        foreach (var step in _steps)
        {
            if (!Physics.Line(eye, nearest + step, out var hit, new LayerMask(1 << SurfaceLayer)))
                continue;
            _destinationRotation = Rotations.Look(hit.Normal);
            return;
        }
    }
}
