using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A soft dark spot on the ground below a creature. It shows where the creature stands, and fades when it jumps.
/// </summary>
public sealed class ContactShadow : Visual
{
    private const float SearchStart = 0.6f, UsualLift = 0.03f;

    /// <summary>The shadow is longer along the rays of the sun, and lies a part of its size behind the creature.</summary>
    private const float Stretch = 1.45f, Shift = 0.2f;

    /// <summary>In metres. The shadow ends where the ground is lower by more than this drop. Far from the camera, nobody would see that.</summary>
    private const float Drop = 0.1f, FarthestEdge = 8;

    /// <summary>The shadow lies on slopes whose normal is at least this high: up to 44 degrees. Bevelled edges of steps are steeper.</summary>
    private const float Steepest = 0.72f;

    /// <summary>Surfaces whose normal is lower than this are sides of walls, not ground. They are steeper than 60 degrees.</summary>
    private const float SideNormal = 0.5f;

    private static readonly Material _defaultMaterial = new("Hidden/ContactShadow");
    private static readonly CastHit[] _hits = new CastHit[8];

    [Authored] private float _radius = 0.5f;
    [Authored] private float _strength = 1;
    [Authored] private float _reach = 3;

    /// <summary>The distance from flat ground. Small things, such as dice, need less, or one sees the shadow through them.</summary>
    [Authored] private float _lift = UsualLift;
    [Authored] private LayerMask _ground = LayerMask.All;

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
        if (!FindGround(feet, out var hit))
            return;
        float height = MathF.Max(feet.Y - hit.Point.Y, 0) / _reach;
        float size = _radius * 2 * Transform.WorldScale.X * (1 + height * 0.5f);
        // On the edge of a step, the shadow would tip over for a moment while the creature walks across one.
        var up = hit.Normal.Y < Steepest ? Vector3.UnitY : hit.Normal;
        // The square lies on the slope, slightly above the ground, with one side along the rays of the sun.
        var along = (list.SunRays - up * Vector3.Dot(list.SunRays, up)).Normalized();
        bool isSlanted = along != Vector3.Zero;
        if (!isSlanted)
            along = Vector3.Cross(up, MathF.Abs(up.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ).Normalized();
        var (length, across) = (along * size * (isSlanted ? Stretch : 1), Vector3.Cross(up, along) * size);
        var shift = along * (isSlanted ? size * Shift : 0);
        var middle = hit.Point + up * _lift;
        if (Vector3.Distance(feet, list.Eye) < FarthestEdge)
        {
            Vector3 front = KeepOnGround(middle, shift + length / 2), back = KeepOnGround(middle, shift - length / 2);
            Vector3 right = KeepOnGround(middle, across / 2), left = KeepOnGround(middle, across / -2);
            (length, across, shift) = (front - back, right - left, (front + back + right + left) / 2);
        }
        middle += shift;
        var place = new Matrix4x4(length.X, length.Y, length.Z, 0, across.X, across.Y, across.Z, 0,
            -up.X, -up.Y, -up.Z, 0, middle.X, middle.Y, middle.Z, 1);
        var instance = new Instance(place, new Color(1, _lift / UsualLift, 1, _strength * (1 - height)));
        list.Add(Mesh.Quad.Uploaded, Mesh.Quad.Data.Part(0), Material ?? _defaultMaterial, instance);
    }

    /// <summary>Shortens the way from the feet to a side of the shadow, so that the shadow doesn't hang over the edge of a dock or step.</summary>
    private Vector3 KeepOnGround(Vector3 feet, Vector3 way)
    {
        if (HasGround(feet + way))
            return way;
        float near = 0, far = 1;
        for (int i = 0; i < 5; i++)
        {
            float between = (near + far) / 2;
            (near, far) = HasGround(feet + way * between) ? (between, far) : (near, between);
        }
        return way * near;

        bool HasGround(Vector3 place) => FindGround(place, out var hit) && hit.Point.Y > place.Y - Drop;
    }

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
            // Ground counts before walls. A wall that leans a little lies above the ground, but the shadow should fall past it.
            bool isSide = hit.Normal.Y < SideNormal, wasSide = ground.Normal.Y < SideNormal;
            bool isBetter = isSide == wasSide ? hit.Distance < ground.Distance : wasSide;
            if (found && !isBetter || other.IsBelowOrSame(SceneObject) || SceneObject.IsBelowOrSame(other))
                continue;
            // A sled or a boat moves with its rider. The shadow falls on what is below.
            if (hit.Collider.Body is { } body && SceneObject.IsBelowOrSame(body.SceneObject))
                continue;
            // While decals are placed, the skin of a creature has a collider. It is no ground.
            if (other.Get<SkinVisual>().Exists())
                continue;
            (ground, found) = (hit, true);
        }
        return found;
    }
}
