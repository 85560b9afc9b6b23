using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

// Physics steps, and the questions that the library asks during a step.
internal sealed partial class PhysicsWorld : IBroadPhaseFilter, INarrowPhaseFilter
{
    /// <summary>Runs before the fixed updates. Puts the objects where their bodies are in the physics world.</summary>
    internal void ShowCurrentPoses()
    {
        Sync();
        foreach (var body in _bodies)
            body.Show(1);
    }

    internal void Step(float seconds)
    {
        Sync();
        StepCount++;
        if ((Vector3)_library.Gravity != Gravity)
        {
            _library.Gravity = Gravity;
            foreach (var body in _bodies)
                body.Wake();
        }
        foreach (var joint in Joints)
            joint.Hold(_library, seconds);
        foreach (var body in _bodies)
            body.BeforeStep(seconds);
        _library.Step(seconds, multiThread: false);
        foreach (var body in _bodies)
        {
            if (!body.AfterStep())
                continue;
            foreach (var collider in body.Carried)
                QueueContactUpdate(collider);
        }
        Contacts.DropLostContacts();
        foreach (var collider in _changed)
        {
            collider.HasChanged = false;
            Contacts.UpdateContacts(collider);
        }
        _changed.Clear();
        Contacts.SendEvents();
    }

    /// <summary>
    /// Stops a fast body at the first mesh on its path. The physics library checks the path of fast bodies only against convex shapes.
    /// </summary>
    internal void StopAtMeshes(RigidBody body, Vector3 from)
    {
        Vector3 motion = (Vector3)body.Body!.Position - from;
        _fastCollider = body.Carried.Count > 0 ? body.Carried[0] : null;
        if (_fastCollider is null || motion == Vector3.Zero
            || !_library.DynamicTree.RayCast(from, motion, 1, _blocksFastBody, null, out _, out _, out float share))
            return;
        float length = motion.Length(), way = MathF.Max(0, share * length - 0.01f);
        body.Body.Position = from + motion * (way / length);
        // A sled can have a tree between its runners, so that none of its colliders stops it. Its speed would grow while it stands still.
        if (way < 0.001f)
            body.Body.Velocity = JVector.Zero;
    }

    private Collider? _fastCollider;
    private readonly DynamicTree.RayCastFilterPre _blocksFastBody;

    private bool BlocksFastBody(IDynamicTreeProxy proxy) =>
        proxy is MeshForm mesh && ContactTracker.KindOf(_fastCollider!, mesh.Owner) == ContactKind.Solved;

    /// <summary>Runs after the last physics step of a frame. Puts the objects between the last two poses of their bodies.</summary>
    /// <param name="share">0 shows the pose before the last step, 1 the pose after it.</param>
    internal void ShowInterpolatedPoses(float share)
    {
        // Code may have moved a body since the last step. In a frame without steps, that would otherwise be undone here.
        Sync();
        foreach (var body in _bodies)
            body.Show(share);
    }

    internal static bool IsAwake(ColliderForm form) => form.RigidBody is { IsActive: true, MotionType: not MotionType.Static };

    internal static Vector3 VelocityAt(JitterBody body, Vector3 point) =>
        (Vector3)body.Velocity + Vector3.Cross(body.AngularVelocity, point - (Vector3)body.Position);

    /// <summary>
    /// The library asks whether two shapes with overlapping boxes can touch. Contacts with meshes are found here instead, so the
    /// answer for them is no.
    /// </summary>
    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB)
    {
        var (a, b) = ((ColliderForm)proxyA, (ColliderForm)proxyB);
        if (ContactTracker.KindOf(a.Owner, b.Owner) != ContactKind.Solved)
            return false;
        if (a is MeshForm meshA)
        {
            meshA.Collide(_library, b, Contacts);
            return false;
        }
        if (b is MeshForm meshB)
        {
            meshB.Collide(_library, a, Contacts);
            return false;
        }
        return true;
    }

    bool INarrowPhaseFilter.Filter(
        RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
    {
        normal = WithoutTraces(normal);
        Contacts.Record((ColliderForm)shapeA, (ColliderForm)shapeB, pointA, normal);
        return true;
    }

    /// <summary>
    /// Removes the tiny numbers that rounding leaves along an axis, such as 1e-22. The physics library divides by their squares. A body
    /// that may not move along that axis would then have no place any more.
    /// </summary>
    internal static Vector3 WithoutTraces(Vector3 normal) => Vector3.ConditionalSelect(
        Vector3.LessThan(Vector3.Abs(normal), new Vector3(1e-6f)), Vector3.Zero, normal);
}
