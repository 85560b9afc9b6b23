using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

/// <summary>
/// Keeps the physics library's world in line with the scene: colliders and bodies announce their changes, and before each
/// step and search all of them are brought over at once.
/// </summary>
internal sealed partial class PhysicsWorld : IBroadPhaseFilter, INarrowPhaseFilter, IDisposable
{
    private readonly World _library;
    private readonly List<RigidBody> _bodies = [];
    private readonly List<Transform> _moved = [];
    private readonly List<Collider> _queue = [];
    private readonly List<Collider> _changed = [];
    private readonly List<RigidBody> _unbalanced = [];

    internal PhysicsWorld()
    {
        Meetings = new Meetings(this);
        Surroundings = new Surroundings(this);
        // Two half steps each: the library keeps stacks quiet only with steps below 1/60 s.
        _library = new World { SubstepCount = 2, BroadPhaseFilter = this, NarrowPhaseFilter = this };
        _library.DynamicTree.Filter = static (a, b) => a is ColliderForm { Owner.IsTrigger: false } first && b is ColliderForm { Owner.IsTrigger: false } second
            && !ReferenceEquals(first.RigidBody, second.RigidBody);
        _countsForRay = Counts;
        _stopsFast = StopsFast;
        _countsForSweep = Counts;
        _countsForNearest = Counts;
        _collectRay = CollectRay;
        _leavesStart = LeavesStart;
        _collectSweep = CollectSweep;
    }

    internal Meetings Meetings { get; }
    internal Surroundings Surroundings { get; }
    internal List<FixedJoint> Joints { get; } = [];
    internal int StepCount { get; private set; }

    public void Dispose() => _library.Dispose();

    // --- Keeping up with the scene ------------------------------------------------------------------------------

    /// <summary>This collider has appeared or changed.</summary>
    internal void Queue(Collider collider)
    {
        if (collider.IsQueued)
            return;
        collider.IsQueued = true;
        _queue.Add(collider);
    }

    internal void Add(RigidBody body)
    {
        body.Enter(_library.CreateRigidBody());
        _bodies.Add(body);
        QueueBelow(body.SceneObject);
    }

    internal void Remove(RigidBody body)
    {
        for (int i = body.Carried.Count - 1; i >= 0; i--)
        {
            var collider = body.Carried[i];
            Detach(collider);
            Queue(collider);
        }
        WakeAround(body.Body!);
        _library.Remove(body.Body!);
        body.Leave();
        _bodies.Remove(body);
    }

    private void QueueBelow(SceneObject from)
    {
        using var lease = ListPool<Collider>.Take(out var colliders);
        from.GetAllInChildren(colliders);
        foreach (var collider in colliders)
            Queue(collider);
    }

    internal void Remove(Collider collider)
    {
        Meetings.EndAll(collider);
        Detach(collider);
        collider.HasMoved = false;
        collider.FirstStep = 0;
    }

    /// <summary>Brings all changes over. Costs nothing when there are none.</summary>
    internal void Sync()
    {
        MoveReports.Drain(MoveChannels.Physics, _moved);
        if (_moved.Count == 0 && _queue.Count == 0)
            return;
        foreach (var transform in _moved)
        {
            var components = transform.SceneObject.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is RigidBody { IsOn: true } body)
                    body.Follow();
                else if (components[i] is Collider collider)
                    Queue(collider);
            }
        }
        _moved.Clear();
        foreach (var collider in _queue)
        {
            collider.IsQueued = false;
            if (collider.IsOn)
                Place(collider);
        }
        _queue.Clear();
        foreach (var body in _unbalanced)
            body.Balance();
        _unbalanced.Clear();
    }

    private void Place(Collider collider)
    {
        var carrier = CarrierOf(collider);
        if (collider.Form is not null && !ReferenceEquals(carrier, collider.Carrier))
            Detach(collider);
        collider.Carrier = carrier;
        if (!collider.HasShape)
            return;

        var stand = carrier is null ? collider.Stand : carrier.Transform.Pose;
        var place = collider.Transform.LocalToWorld;
        place.Translation -= stand.Position;
        place *= Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(stand.Rotation));
        bool isNew = collider.Form is null;
        bool hasMoved = isNew;
        if (isNew || !IsSame(place, collider.FormPlace))
        {
            collider.FormPlace = place;
            if (carrier is not null)
            {
                place.Translation -= carrier.Middle;
                _unbalanced.Add(carrier);
            }
            var form = collider.MakeForm(collider.Form, place);
            if (!isNew && !ReferenceEquals(form, collider.Form))
            {
                // A mesh whose body now moves by itself is wrapped, and the other way round.
                Detach(collider);
                collider.Carrier = carrier;
                isNew = true;
            }
            if (isNew)
                Attach(collider, form, carrier?.Body ?? StandingBody(stand));
            else
                Reshaped(form);
            hasMoved = true;
        }
        if (carrier is null && !isNew)
            hasMoved |= Stand(collider.Form!.RigidBody!, stand);
        if (!hasMoved)
            return;
        if (isNew && collider.FirstStep == 0)
            collider.FirstStep = StepCount + 1;
        else if (StepCount >= collider.FirstStep)
            collider.HasMoved = true;
        Changed(collider);
    }

    private static RigidBody? CarrierOf(Collider collider)
    {
        for (SceneObject? at = collider.SceneObject; at is not null; at = at.Parent)
        {
            if (at.Get<RigidBody>() is { IsOn: true } body)
                return body;
        }
        return null;
    }

    /// <summary>Leaves out what is only rounding.</summary>
    private static bool IsSame(in Matrix4x4 a, in Matrix4x4 b)
    {
        const float Turn = 1e-5f, Way = 1e-4f;
        return IsNear(a.X, b.X, Turn) && IsNear(a.Y, b.Y, Turn) && IsNear(a.Z, b.Z, Turn) && IsNear(a.W, b.W, Way);

        static bool IsNear(Vector4 a, Vector4 b, float tolerance) => (a - b).LengthSquared() <= tolerance * tolerance * MathF.Max(1, a.LengthSquared());
    }

    private JitterBody StandingBody(Pose stand)
    {
        var body = _library.CreateRigidBody();
        body.MotionType = MotionType.Static;
        body.Friction = RigidBody.UsualFriction;
        body.Position = stand.Position;
        body.Orientation = stand.Rotation;
        return body;
    }

    private static bool Stand(JitterBody body, Pose stand)
    {
        bool moved = false;
        if ((Vector3)body.Position != stand.Position)
        {
            body.Position = stand.Position;
            moved = true;
        }
        if ((Quaternion)body.Orientation != stand.Rotation)
        {
            body.Orientation = stand.Rotation;
            moved = true;
        }
        return moved;
    }

    private static void Attach(Collider collider, ColliderForm form, JitterBody to)
    {
        to.AddShape(form, MassInertiaUpdateMode.Preserve);
        collider.Form = form;
        collider.Carrier?.Carried.Add(collider);
    }

    private void Detach(Collider collider)
    {
        if (collider.Form is not { } form)
            return;
        collider.Form = null;
        var body = form.RigidBody!;
        WakeAround(body);
        if (collider.Carrier is { } carrier)
        {
            body.RemoveShape(form, MassInertiaUpdateMode.Preserve);
            carrier.Carried.Remove(collider);
            _unbalanced.Add(carrier);
        }
        else
            _library.Remove(body);
        collider.Carrier = null;
    }

    /// <summary>After the next step it is looked at what this one touches now.</summary>
    private void Changed(Collider collider)
    {
        if (collider.HasChanged)
            return;
        collider.HasChanged = true;
        _changed.Add(collider);
    }

    internal void Reshaped(ColliderForm form)
    {
        WakeAround(form.RigidBody!);
        Reboxed(form);
    }

    internal void Reboxed(ColliderForm form) => _library.DynamicTree.Update(form);

    /// <summary>What leans on a body that changes or goes must not sleep on in mid-air.</summary>
    private static void WakeAround(JitterBody body)
    {
        foreach (var neighbour in body.Connections)
        {
            if (neighbour.MotionType == MotionType.Dynamic)
                neighbour.SetActivationState(true);
        }
    }

    // --- Steps --------------------------------------------------------------------------------------------------

    /// <summary>Before the fixed updates: objects stand where their bodies truly are.</summary>
    internal void ShowTruth()
    {
        Sync();
        foreach (var body in _bodies)
            body.Show(1);
    }

    internal void Step(float seconds)
    {
        Sync();
        StepCount++;
        if ((Vector3)_library.Gravity != Physics.Gravity)
        {
            _library.Gravity = Physics.Gravity;
            foreach (var body in _bodies)
                body.Wake();
        }
        foreach (var joint in Joints)
            joint.Hold(_library);
        foreach (var body in _bodies)
            body.BeforeStep(seconds);
        _library.Step(seconds, multiThread: false);
        foreach (var body in _bodies)
        {
            if (!body.AfterStep())
                continue;
            foreach (var collider in body.Carried)
                Changed(collider);
        }
        Meetings.DropLostContacts();
        foreach (var collider in _changed)
        {
            collider.HasChanged = false;
            Meetings.Look(collider);
        }
        _changed.Clear();
        Meetings.Tell();
    }

    /// <summary>The library looks along the way of fast bodies for convex shapes only.</summary>
    internal void StopAtMeshes(RigidBody body, Vector3 from)
    {
        Vector3 way = (Vector3)body.Body!.Position - from;
        _fast = body.Carried.Count > 0 ? body.Carried[0] : null;
        if (_fast is not null && way != Vector3.Zero
            && _library.DynamicTree.RayCast(from, way, 1, _stopsFast, null, out _, out _, out float share))
            body.Body.Position = from + way * MathF.Max(0, share - 0.01f / way.Length());
    }

    private Collider? _fast;
    private readonly DynamicTree.RayCastFilterPre _stopsFast;

    private bool StopsFast(IDynamicTreeProxy proxy) => proxy is MeshForm mesh && Meetings.KindOf(_fast!, mesh.Owner) == MeetingKind.Solved;

    /// <summary>After the last step of a frame: objects stand between the last two places of their bodies.</summary>
    internal void ShowBetween(float share)
    {
        foreach (var body in _bodies)
            body.Show(share);
    }

    internal static bool IsAwake(ColliderForm form) => form.RigidBody is { IsActive: true, MotionType: not MotionType.Static };

    internal static Vector3 VelocityAt(JitterBody body, Vector3 point) =>
        (Vector3)body.Velocity + Vector3.Cross(body.AngularVelocity, point - (Vector3)body.Position);

    // --- What the library asks ----------------------------------------------------------------------------------

    /// <summary>Whether two shapes with overlapping boxes are to be tested. Meshes make their contacts here themselves.</summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB)
    {
        var (a, b) = ((ColliderForm)proxyA, (ColliderForm)proxyB);
        if (Meetings.KindOf(a.Owner, b.Owner) != MeetingKind.Solved)
            return false;
        if (a is MeshForm meshA)
        {
            meshA.Collide(_library, b, Meetings);
            return false;
        }
        if (b is MeshForm meshB)
        {
            meshB.Collide(_library, a, Meetings);
            return false;
        }
        return true;
    }

    bool INarrowPhaseFilter.Filter(RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
    {
        Meetings.Record((ColliderForm)shapeA, (ColliderForm)shapeB, pointA, normal);
        return true;
    }
}
