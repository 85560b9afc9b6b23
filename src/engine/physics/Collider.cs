using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A solid shape, or a trigger that only reports which colliders are inside. A collider belongs to the nearest
/// <see cref="RigidBody"/> on its object or above. Without one, the physics never moves it, but code may move, scale,
/// switch or change it at any time.
/// </summary>
public abstract class Collider : Component
{
    private static int _lastOrder;

    [Authored] private bool _isTrigger;

    /// <summary>Triggers block nothing. They report which colliders enter, stay and leave.</summary>
    public bool IsTrigger
    {
        get => _isTrigger;
        set
        {
            if (_isTrigger == value)
                return;
            _isTrigger = value;
            Renew();
        }
    }

    /// <summary>The body that this collider belongs to, or null.</summary>
    public RigidBody? Body => GetInParents<RigidBody>(inactive: true);

    /// <summary>The bounding box along the world's axes. Also valid while the collider is switched off.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>The physics world of this collider: interface elements have their own.</summary>
    internal PhysicsWorld World => Physics.WorldOf(SceneObject);

    /// <summary>The nearest point on the collider's surface. Points inside the collider are returned unchanged.</summary>
    public Vector3 Nearest(Vector3 point)
    {
        World.Sync();
        return Form is null ? Bounds.Nearest(point) : World.ToScene(Form.Nearest(World.ToLibrary(point)), point.Z);
    }

    /// <summary>True if a ray in the 3D world hits this collider. Other colliders in between don't matter.</summary>
    public bool Cast(Ray ray, out CastHit hit, float length = float.PositiveInfinity)
    {
        World.Sync();
        hit = default;
        var direction = ray.Direction.Normalized();
        if (Form is null || World.IsFlat || !Form.RayCast(ray.Origin, direction, out var normal, out float distance) || distance > length)
            return false;
        hit = new CastHit(Form, ray.Origin + direction * distance, normal, distance);
        return true;
    }

    /// <summary>Lets two colliders pass through each other without any reports. With false they collide again.</summary>
    public void Ignore(Collider other, bool ignore = true)
    {
        if (ignore)
        {
            (Ignored ??= []).Add(other);
            (other.Ignored ??= []).Add(this);
            World.Contacts.End(this, other);
        }
        else
        {
            Ignored?.Remove(other);
            other.Ignored?.Remove(this);
        }
        Reshape();
    }

    internal HashSet<Collider>? Ignored;

    /// <summary>The contacts of this collider with others; see <see cref="ContactTracker"/>.</summary>
    internal readonly List<ContactPair> Touching = [];

    /// <summary>Counts up each time a collider is switched on. Sorts search results.</summary>
    internal int Order { get; private set; }

    internal bool IsQueued, HasChanged;

    /// <summary>The live body that moves this collider. Null if there is none.</summary>
    internal RigidBody? Carrier;

    /// <summary>The collider's shape in the physics world.</summary>
    internal ColliderForm? Form;

    /// <summary>The matrix that the form was last built with. Tells whether the form must change.</summary>
    internal Matrix4x4 FormPlace;

    /// <summary>Number of the first physics step that includes this collider.</summary>
    internal int FirstStep;

    /// <summary>
    /// True once code has moved the collider after it appeared. Two colliders that never move can't enter each other, so
    /// triggers ignore such pairs.
    /// </summary>
    internal bool HasMoved;

    internal bool IsMobile => HasMoved || Carrier is not null || this is CharacterController;

    /// <summary>False if there is nothing to collide with, such as a mesh collider without triangles.</summary>
    internal virtual bool HasShape => true;

    /// <summary>Position and rotation of the collider in the physics world, if no body carries it.</summary>
    internal virtual Pose StandingPose => Transform.Pose;

    /// <summary>Creates the form, or updates the old one.</summary>
    /// <param name="place">Transforms from the object's axes to those of the body that carries the form.</param>
    internal abstract ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place);

    /// <summary>The bounds for a collider without a size: those of the object's mesh, or a cube with sides of 1.</summary>
    private protected Bounds ShownBounds() => Get<MeshVisual>()?.Mesh?.Bounds ?? new Bounds(new Vector3(-0.5f), new Vector3(0.5f));

    private protected override void SwitchedOn()
    {
        Order = ++_lastOrder;
        Transform.Watch(MoveChannels.Physics);
        World.Queue(this);
    }

    private protected override void SwitchedOff() => World.Remove(this);

    /// <summary>Call after a change of size or shape.</summary>
    private protected void Reshape()
    {
        FormPlace = default;
        if (IsOn)
            World.Queue(this);
    }

    /// <summary>Call after a change that needs a new form. Works like switching the collider off and on.</summary>
    private protected void Renew()
    {
        if (!IsOn)
            return;
        World.Remove(this);
        World.Queue(this);
    }

    private protected override void Left()
    {
        base.Left();
        if (Ignored is null)
            return;
        foreach (var other in Ignored)
            other.Ignored?.Remove(this);
    }
}
