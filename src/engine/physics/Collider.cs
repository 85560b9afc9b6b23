using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A solid shape, or a trigger that only reports who is inside. It belongs to the nearest <see cref="RigidBody"/> on its
/// object or above; without one it stands still, but code may move, turn, scale, switch or change it at any time.
/// </summary>
public abstract partial class Collider : Component
{
    private static int _lastOrder;

    [Authored] private bool _isTrigger;

    /// <summary>Nothing bumps into a trigger; it reports what enters, stays and leaves.</summary>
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

    /// <summary>The body that carries it, if there is one.</summary>
    public RigidBody? Body => GetInParents<RigidBody>(inactive: true);

    /// <summary>The box along the world's axes around it, also while it is off.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>The nearest point of its surface, or the given point itself if that lies inside.</summary>
    public Vector3 Nearest(Vector3 point)
    {
        Physics.World.Sync();
        return Form is null ? Bounds.Nearest(point) : Form.Nearest(point);
    }

    /// <summary>Whether a ray meets this collider, whatever else stands in the way.</summary>
    public bool Cast(Ray ray, out CastHit hit, float length = float.PositiveInfinity)
    {
        Physics.World.Sync();
        hit = default;
        var way = ray.Direction.Normalized();
        if (Form is null || !Form.RayCast(ray.Origin, way, out var normal, out float distance) || distance > length)
            return false;
        hit = new CastHit(Form, ray.Origin + way * distance, normal, distance);
        return true;
    }

    /// <summary>From now on these two pass through each other and report nothing, until it is taken back.</summary>
    public void Ignore(Collider other, bool ignore = true)
    {
        if (ignore)
        {
            (Ignored ??= []).Add(other);
            (other.Ignored ??= []).Add(this);
            Physics.World.Meetings.End(this, other);
        }
        else
        {
            Ignored?.Remove(other);
            other.Ignored?.Remove(this);
        }
        Reshape();
    }

    // --- In the physics world -----------------------------------------------------------------------------------

    internal HashSet<Collider>? Ignored;

    /// <summary>What it touches now; see <see cref="Meetings"/>.</summary>
    internal readonly List<Meeting> Touching = [];

    /// <summary>Later ones were switched on later.</summary>
    internal int Order { get; private set; }

    internal bool IsQueued, HasChanged;

    /// <summary>The body that moves its form; none while it stands alone.</summary>
    internal RigidBody? Carrier;

    internal ColliderForm? Form;

    /// <summary>What its form was made from.</summary>
    internal Matrix4x4 FormPlace;

    /// <summary>The physics step before which it appeared.</summary>
    internal int FirstStep;

    /// <summary>Code has moved it since it appeared: from then on triggers watch it as they watch bodies.</summary>
    internal bool HasMoved;

    internal bool IsMobile => HasMoved || Carrier is not null || this is CharacterController;

    internal virtual bool HasShape => true;

    /// <summary>Where its form's own axes stand while no body carries it.</summary>
    internal virtual Pose Stand => Transform.Pose;

    /// <summary>Makes the form, or brings the old one up to date.</summary>
    /// <param name="place">From the object's axes to those that the form is given in.</param>
    internal abstract ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place);

    /// <summary>What a shape without a size wraps: the mesh of its object, or a cube of side 1.</summary>
    private protected Bounds ShownBounds() => Get<MeshVisual>()?.Mesh?.Bounds ?? new Bounds(new Vector3(-0.5f), new Vector3(0.5f));

    private protected override void SwitchedOn()
    {
        Order = ++_lastOrder;
        Transform.Watch(MoveChannels.Physics);
        Physics.World.Queue(this);
    }

    private protected override void SwitchedOff() => Physics.World.Remove(this);

    /// <summary>After a change of its shape.</summary>
    private protected void Reshape()
    {
        FormPlace = default;
        if (IsOn)
            Physics.World.Queue(this);
    }

    /// <summary>After a change of its kind: as if switched off and on.</summary>
    private protected void Renew()
    {
        if (!IsOn)
            return;
        Physics.World.Remove(this);
        Physics.World.Queue(this);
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
