/// <summary>Lowers the body in water until it wades or swims. The creature itself always stands on the surface.</summary>
internal sealed class ActorWater(ActorBase actor)
{
    private const float NoHeight = -1_000_000;

    /// <summary>Swimming creatures stand on the surface. The sea farther below can lie under land that has not loaded yet.</summary>
    private const float FarBelow = 0.5f;

    private readonly CastHit[] _hits = new CastHit[20];
    private bool _wasSwimming;
    private float _depth = -1, _swimLineHeight = -1;
    private Transform? _lineNode;
    private bool _lineNodeChecked;

    internal bool IsSwimming { get; private set; }

    /// <summary>True in shallow water, where the feet reach the ground.</summary>
    internal bool IsWading { get; private set; }

    internal Transform? LineNode
    {
        get
        {
            if (!_lineNodeChecked)
                (_lineNodeChecked, _lineNode) = (true, actor.Transform.FindChildByName("Water_Line"));
            return _lineNode.OrNull();
        }
    }

    /// <summary>Measures a new body.</summary>
    internal void Reset()
    {
        IsSwimming = _wasSwimming = IsWading = false;
        _lineNode = null;
        _lineNodeChecked = false;
        var swimLine = actor.Transform.FindChildByName("Swim_Line");
        _swimLineHeight = swimLine.Exists() ? swimLine.Position.Y - actor.Transform.Position.Y : -1;
    }

    /// <param name="isGrounded">Whether the creature stands on the surface or on the ground.</param>
    /// <param name="hasMoved">Whether the depth has to be measured again.</param>
    /// <param name="maxDepth">In deeper water, creatures don't swim.</param>
    /// <returns>The height at which the body belongs. Null while the creature is in the air.</returns>
    internal float? Update(bool isGrounded, bool hasMoved, float maxDepth)
    {
        if (hasMoved)
            _depth = Measure(actor.Transform.Position, maxDepth);
        IsSwimming = isGrounded && _depth > 0 && _swimLineHeight > 0 && _depth >= _swimLineHeight;
        IsWading = isGrounded && _depth > 0 && !IsSwimming;
        if (IsSwimming != _wasSwimming)
        {
            _wasSwimming = IsSwimming;
            actor.AnimationBoolSwim(IsSwimming, false);
        }
        if (actor.AnimationInDiving || actor.AnimationInFalling || actor.AnimationInJumping)
            return null;
        return _depth <= 0 || !isGrounded ? 0 : IsSwimming ? -LineHeight() : -_depth;
    }

    /// <returns>The depth of the water. -1 if there is no water or no ground.</returns>
    private float Measure(Vector3 position, float maxDepth)
    {
        int count = Physics.CastAll(new Ray(position + Vector3.UnitY * 0.1f, -Vector3.UnitY), _hits, maxDepth,
            ~GetLayer.Actor(true), TriggerRule.Ignore);
        float water = NoHeight, ground = NoHeight;
        for (int i = 0; i < count; i++)
        {
            float height = _hits[i].Point.Y;
            if (_hits[i].SceneObject.Name.Contains("water", StringComparison.OrdinalIgnoreCase))
                water = MathF.Max(water, height);
            else
                ground = MathF.Max(ground, height);
        }
        return water < position.Y - FarBelow || ground <= NoHeight ? -1 : water - ground;
    }

    /// <summary>The height of <see cref="LineNode"/> above the creature's feet.</summary>
    private float LineHeight() => LineNode.Exists()
        ? LineNode.Position.Y - actor.Transform.Position.Y - actor.OffsetTransform.Transform.LocalPosition.Y
        : 0;
}
