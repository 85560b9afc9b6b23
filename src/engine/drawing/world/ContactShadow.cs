using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A soft dark spot on the ground below a creature. It shows where the creature stands, and fades when it jumps.
/// </summary>
public sealed class ContactShadow : Visual
{
    private const float SearchStart = 0.6f, HighestStep = 0.22f;

    /// <summary>The shadow is longer along the rays of the sun, and lies a part of its size behind the creature.</summary>
    private const float Stretch = 1.45f, Shift = 0.2f;

    /// <summary>The upward part of the normal of the steepest ground on which the shadow lies slanted: 60 degrees.</summary>
    private const float SteepestGround = 0.5f;

    /// <summary>
    /// A shadow that doesn't move looks for its ground again after this many frames, since furniture or a bridge below it can move.
    /// </summary>
    private const int GroundPeriod = 12;

    private static readonly Material _defaultMaterial = new("Hidden/ContactShadow");
    private static readonly CastHit[] _hits = new CastHit[8];

    [Authored] private float _radius = 0.5f;
    [Authored] private float _strength = 1;
    [Authored] private float _reach = 3;
    [Authored] private LayerMask _ground = LayerMask.All;

    // Where the shadow lay when its ground was last searched.
    private (Vector3 Feet, Vector3 Rays, float Scale, bool IsNear) _drawnFor;
    private int _searchAgainAt;
    private Instance _whole;
    private bool _hasGround, _isBent;
    private BentShadow? _bent;

    public float Radius
    {
        get => _radius;
        set => _radius = value;
    }

    /// <summary>From 0 to 1.</summary>
    public float Strength
    {
        get => _strength;
        set => _strength = value;
    }

    /// <summary>At this height above the ground, the shadow is gone.</summary>
    public float Reach
    {
        get => _reach;
        set => _reach = value;
    }

    /// <summary>The layers on which the shadow is visible. The creature's own colliders are ignored.</summary>
    public LayerMask Ground
    {
        get => _ground;
        set => _ground = value;
    }

    public override Bounds LocalBounds =>
        new(new Vector3(-_radius * 2, -_reach, -_radius * 2), new Vector3(_radius * 2, SearchStart, _radius * 2));

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows)
            return;
        var feet = Transform.Position;
        var wanted = (Feet: feet, Rays: list.SunRays, Scale: Transform.WorldScale.X, IsNear: Vector3.Distance(feet, list.Eye) < BentShadow.Farthest);
        if (wanted != _drawnFor || VisualWorld.FrameNumber >= _searchAgainAt)
        {
            // The index spreads the searches of a crowd over several frames.
            (_drawnFor, _searchAgainAt) = (wanted, VisualWorld.FrameNumber + GroundPeriod - (VisualWorld.FrameNumber + Index) % GroundPeriod);
            _hasGround = Lay(wanted.Feet, wanted.Rays, wanted.Scale, wanted.IsNear);
        }
        if (!_hasGround)
            return;
        var material = Material ?? _defaultMaterial;
        if (_isBent)
            _bent!.Collect(list, material);
        else
            list.Add(Mesh.Quad.Uploaded, Mesh.Quad.Data.Part(0), material, _whole);
    }

    /// <summary>Puts the shadow on the ground.</summary>
    /// <returns>False if there is no ground within reach.</returns>
    private bool Lay(Vector3 feet, Vector3 rays, float scale, bool isNear)
    {
        if (!FindGround(feet, out var hit))
            return false;
        // Creatures jump past the sides of walls and steps. A shadow along such a side would be almost upright, and torn at the ground.
        var normal = hit.Normal.Y < SteepestGround ? Vector3.UnitY : hit.Normal;
        float height = MathF.Max(feet.Y - hit.Point.Y, 0) / _reach;
        float size = _radius * 2 * scale * (1 + height * 0.5f);
        // The square lies on the slope, slightly above the ground, with one side along the rays of the sun.
        var along = (rays - normal * Vector3.Dot(rays, normal)).Normalized();
        bool isSlanted = along != Vector3.Zero;
        if (!isSlanted)
            along = Vector3.Cross(normal, MathF.Abs(normal.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ).Normalized();
        var (length, across) = (along * size * (isSlanted ? Stretch : 1), Vector3.Cross(normal, along) * size);
        var middle = hit.Point + along * (isSlanted ? size * Shift : 0);
        float alpha = _strength * (1 - height);
        _isBent = isNear && IsBentBelow(middle, length, across);
        if (_isBent)
        {
            (_bent ??= new BentShadow(this)).Lay(middle, length, across, alpha);
            return true;
        }
        middle += normal * BentShadow.Lift;
        var place = new Matrix4x4(length.X, length.Y, length.Z, 0, across.X, across.Y, across.Z, 0,
            -normal.X, -normal.Y, -normal.Z, 0, middle.X, middle.Y, middle.Z, 1);
        _whole = new Instance(place, Color.White.WithAlpha(alpha));
        return true;
    }

    /// <summary>Whether the ground leaves the plane of the shadow, as on stairs or at the foot of a hill.</summary>
    private bool IsBentBelow(Vector3 middle, Vector3 length, Vector3 across)
    {
        const float edge = 0.42f, flat = 0.03f;
        return IsOff(length * edge) || IsOff(length * -edge) || IsOff(across * edge) || IsOff(across * -edge);

        bool IsOff(Vector3 way) => !(MathF.Abs(HeightAt(middle + way) - middle.Y - way.Y) < flat);
    }

    /// <summary>
    /// The height of the ground near a place beside the feet. Minus infinity if there is none within reach. What is higher than a step, such
    /// as a post or a rope, doesn't count.
    /// </summary>
    internal float HeightAt(Vector3 place) =>
        FindGround(place with { Y = place.Y + HighestStep - SearchStart }, out var hit) ? hit.Point.Y : float.NegativeInfinity;

    private bool FindGround(Vector3 feet, out CastHit ground)
    {
        ground = default;
        var start = feet + new Vector3(0, SearchStart, 0);
        int count = Physics.CastAll(new Ray(start, -Vector3.UnitY), _hits, SearchStart + _reach, _ground, TriggerRule.Ignore);
        bool found = false;
        for (int i = 0; i < count; i++)
        {
            var hit = _hits[i];
            var other = hit.Collider.SceneObject;
            // The side of a wall can lean a little. The shadow falls past it to the ground.
            bool isSide = hit.Normal.Y < SteepestGround, wasSide = ground.Normal.Y < SteepestGround;
            bool isBetter = isSide == wasSide ? hit.Distance < ground.Distance : wasSide;
            if (found && !isBetter || other.IsBelowOrSame(SceneObject) || SceneObject.IsBelowOrSame(other))
                continue;
            // While decals are placed, the skin of a creature has a collider. It is no ground.
            if (other.Get<SkinVisual>().Exists())
                continue;
            (ground, found) = (hit, true);
        }
        return found;
    }
}
