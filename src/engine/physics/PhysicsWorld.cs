/*
 * Gives a collider with a shape a form in the library, fastened to the body of the nearest
 * switched-on RigidBody at or above it, its carrier, or else to a static body of its own. Queue
 * notes a collider, and Sync passes the queue to Place, which finds the carrier, builds or moves
 * the form, and notes which masses and contacts are out of date. Masses are computed after the
 * whole queue, contacts after the next step. Adding or removing a RigidBody queues the colliders
 * concerned, so that the next Sync finds their new carrier.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using JitterBody = Jitter2.Dynamics.RigidBody;

namespace Tamsel.Engine;

/// <summary>
/// Keeps the physics library's world up to date with the scene. Colliders and bodies report their changes, and all changes
/// are applied together before each physics step and each search.
/// </summary>
internal sealed partial class PhysicsWorld : IDisposable
{
    private readonly World _library;
    private readonly List<RigidBody> _bodies = [];
    private readonly List<Collider> _queue = [];
    /// <summary>
    /// Colliders whose contacts Step updates after the library's step. Their HasChanged flag keeps
    /// them from being listed twice.
    /// </summary>
    private readonly List<Collider> _changed = [];
    /// <summary>
    /// A body can be listed more than once. One that has left the world before the next Sync does
    /// no harm, because UpdateMass returns when there is no library body.
    /// </summary>
    private readonly List<RigidBody> _massChanged = [];

    /// <param name="isFlat">True for the world of interface elements.</param>
    internal PhysicsWorld(bool isFlat = false)
    {
        IsFlat = isFlat;
        Contacts = new ContactTracker(this);
        Obstacles = new NearbyObstacles(this);
        // The library keeps stacks of bodies stable only with steps below 1/60 s. So each step is split in two.
        _library = new World { SubstepCount = 2, BroadPhaseFilter = this, NarrowPhaseFilter = this };
        // The library shall find no contacts for triggers, nor between colliders of the same body,
        // which overlap freely.
        _library.DynamicTree.Filter = static (a, b) =>
            a is ColliderForm { Owner.IsTrigger: false } first && b is ColliderForm { Owner.IsTrigger: false } second
            && !ReferenceEquals(first.RigidBody, second.RigidBody);
        // Passing a method by name creates a new delegate each time, so these are kept to spare
        // each search that garbage.
        _countsForRay = Counts;
        _blocksFastBody = BlocksFastBody;
        _countsForSweep = Counts;
        _countsForNearest = Counts;
        _collectRay = CollectRay;
        _skipsOverlapped = SkipsOverlapped;
        _collectSweep = CollectSweep;
    }

    internal ContactTracker Contacts { get; }
    internal NearbyObstacles Obstacles { get; }
    internal List<Joint> Joints { get; } = [];
    /// <summary>
    /// Rises at the start of Step. Place compares it with a collider's FirstStep.
    /// </summary>
    internal int StepCount { get; private set; }

    public void Dispose() => _library.Dispose();

    /// <summary>Call when a collider has appeared or changed.</summary>
    internal void Queue(Collider collider)
    {
        // The flag spares a search through the list. A collider that is switched off while queued
        // stays listed, and Sync passes over it.
        if (collider.IsQueued)
            return;
        collider.IsQueued = true;
        _queue.Add(collider);
    }

    internal void Add(RigidBody body)
    {
        body.Enter(_library.CreateRigidBody());
        _bodies.Add(body);
        // These colliders may so far have hung on static bodies or on a RigidBody higher up.
        QueueCollidersBelow(body.SceneObject);
    }

    internal void Remove(RigidBody body)
    {
        // Runs backwards because Detach takes the collider out of this list.
        for (int i = body.Carried.Count - 1; i >= 0; i--)
        {
            var collider = body.Carried[i];
            Detach(collider);
            Queue(collider);
        }
        WakeAround(body.Body!);
        _library.Remove(body.Body!);
        // Clears the library body, so it must come after the calls that still need it.
        body.Leave();
        _bodies.Remove(body);
    }

    private void QueueCollidersBelow(SceneObject from)
    {
        using var lease = ListPool<Collider>.Take(out var colliders);
        from.GetAllInChildren(colliders);
        foreach (var collider in colliders)
            Queue(collider);
    }

    /// <summary>
    /// Setting FirstStep to 0 makes the collider count as new if it comes back. A mere change of
    /// carrier goes through Detach alone and keeps FirstStep, so that it can count as a movement.
    /// </summary>
    internal void Remove(Collider collider)
    {
        Contacts.EndAll(collider);
        Detach(collider);
        collider.HasMoved = false;
        collider.FirstStep = 0;
    }

    /// <summary>Applies all reported changes. Costs nothing when there are none.</summary>
    internal void Sync()
    {
        // Must come before the test of the queue, so that moves reported now are applied in this
        // same call.
        Physics.ReportMoves();
        if (_queue.Count == 0)
            return;
        // Nothing called from Place may queue a collider, because a list that changes during the
        // loop makes it throw.
        foreach (var collider in _queue)
        {
            collider.IsQueued = false;
            if (collider.IsOn)
                Place(collider);
        }
        _queue.Clear();
        // Only now are the lists of carried colliders complete, so a body that gained several is
        // weighed with all of them.
        foreach (var body in _massChanged)
            body.UpdateMass();
        _massChanged.Clear();
    }

    private void Place(Collider collider)
    {
        var carrier = CarrierOf(collider, IsFlat);
        // Detach needs the old carrier and then clears it, so the new one is set afterwards.
        if (collider.Form is not null && !ReferenceEquals(carrier, collider.Carrier))
            Detach(collider);
        collider.Carrier = carrier;
        if (!collider.HasShape)
            return;
        // Walkways must hear of the place that the collider leaves, and below of the one that it comes to.
        ReportToWalkways(collider);

        var pose = carrier is null ? collider.StandingPose : carrier.Transform.Pose;
        var place = collider.Transform.LocalToWorld;
        // Makes the matrix relative to the body by undoing its position and then its rotation. The
        // scale stays in the matrix, because the library's bodies have none. A collider at x = 5
        // on an unrotated body at x = 3 gets the offset 2.
        place.Translation -= pose.Position;
        place *= Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(pose.Rotation));
        // The difference above is in canvas units, so scaling comes after it: an offset of 250
        // becomes 2.5. M43 is the offset in depth, which the flat world ignores.
        if (IsFlat)
        {
            place *= Matrix4x4.CreateScale(1 / FlatUnit);
            place.M43 = 0;
            pose = ToLibrary(pose);
        }
        bool isNew = collider.Form is null;
        bool hasMoved = isNew;
        // When a body moves and carries its colliders along, their places relative to it stay the
        // same, and the forms needn't be rebuilt.
        if (isNew || !IsSame(place, collider.FormPlace))
        {
            // Kept without the shift by the centre of mass, so that RigidBody can subtract a new
            // centre later without adding up old ones.
            collider.FormPlace = place;
            if (carrier is not null)
            {
                // The library places a body by its centre of mass. With an offset of 2 and the
                // centre at 0.5, the form belongs at 1.5.
                place.Translation -= carrier.CenterOfMass;
                _massChanged.Add(carrier);
            }
            var form = collider.MakeForm(collider.Form, place);
            if (!isNew && !ReferenceEquals(form, collider.Form))
            {
                // The form has changed between triangles and hull, because its body became kinematic or stopped being so.
                Detach(collider);
                // Detach has cleared the carrier, and Attach reads it.
                collider.Carrier = carrier;
                isNew = true;
            }
            if (isNew)
                Attach(collider, form, carrier?.Body ?? CreateStaticBody(pose));
            else
                ShapeChanged(form);
            hasMoved = true;
        }
        // Without a carrier, the collider's own static body must follow it. Otherwise the
        // carrier's body does the moving.
        if (carrier is null && !isNew)
            hasMoved |= Move(collider.Form!.RigidBody!, pose);
        if (!hasMoved)
            return;
        ReportToWalkways(collider);
        // Changes before the first step that knows the collider are part of its placing, not
        // movement. If it appears at StepCount 7, FirstStep is 8: another change before that step
        // leaves HasMoved alone, one after it sets HasMoved.
        if (isNew && collider.FirstStep == 0)
            collider.FirstStep = StepCount + 1;
        else if (StepCount >= collider.FirstStep)
            collider.HasMoved = true;
        QueueContactUpdate(collider);
    }

    /// <summary>
    /// Starts at the collider's own object and climbs. Bodies that are switched off or belong to
    /// the other world are passed over, so a higher one can still be the carrier.
    /// </summary>
    private static RigidBody? CarrierOf(Collider collider, bool isFlat)
    {
        for (SceneObject? at = collider.SceneObject; at is not null; at = at.Parent)
        {
            if (at.Get<RigidBody>() is { IsOn: true } body && body.World.IsFlat == isFlat)
                return body;
        }
        return null;
    }

    /// <summary>Compares two matrices, and ignores rounding errors.</summary>
    private static bool IsSame(in Matrix4x4 a, in Matrix4x4 b)
    {
        const float AxisTolerance = 1e-5f, PositionTolerance = 1e-4f;
        return IsNear(a.X, b.X, AxisTolerance) && IsNear(a.Y, b.Y, AxisTolerance) && IsNear(a.Z, b.Z, AxisTolerance)
            && IsNear(a.W, b.W, PositionTolerance);

        // The tolerance grows with the length of the row, as rounding errors do. For a position
        // 100 units away it is about 0.01 instead of 0.0001.
        static bool IsNear(Vector4 a, Vector4 b, float tolerance) =>
            (a - b).LengthSquared() <= tolerance * tolerance * MathF.Max(1, a.LengthSquared());
    }

    private JitterBody CreateStaticBody(Pose pose)
    {
        var body = _library.CreateRigidBody();
        body.MotionType = MotionType.Static;
        body.Friction = RigidBody.UsualFriction;
        body.Position = pose.Position;
        body.Orientation = pose.Rotation;
        return body;
    }

    /// <summary>
    /// Writes only what differs, and the result tells Place whether walkways and contacts need an
    /// update.
    /// </summary>
    private static bool Move(JitterBody body, Pose pose)
    {
        bool moved = false;
        if ((Vector3)body.Position != pose.Position)
        {
            body.Position = pose.Position;
            moved = true;
        }
        if ((Quaternion)body.Orientation != pose.Rotation)
        {
            body.Orientation = pose.Rotation;
            moved = true;
        }
        return moved;
    }

    /// <summary>
    /// The collider's Carrier must be set before. Preserve leaves the mass alone, because
    /// UpdateMass computes it from all carried colliders.
    /// </summary>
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
        // Needs the form's box, so it must run before the form is cleared.
        ReportToWalkways(collider);
        collider.Form = null;
        var body = form.RigidBody!;
        // Must run before the form or body is removed, while the connections to its neighbours
        // still exist.
        WakeAround(body);
        if (collider.Carrier is { } carrier)
        {
            body.RemoveShape(form, MassInertiaUpdateMode.Preserve);
            carrier.Carried.Remove(collider);
            // The others must be weighed again without this collider.
            _massChanged.Add(carrier);
        }
        else
            _library.Remove(body);
        collider.Carrier = null;
    }

    private void ReportToWalkways(Collider collider)
    {
        if (!IsFlat && collider.Form is { WorldBoundingBox: var box })
            Walkways.Changed(collider, new Bounds(box.Min, box.Max));
    }

    /// <summary>Marks a collider whose contacts must be updated after the next step.</summary>
    private void QueueContactUpdate(Collider collider)
    {
        if (collider.HasChanged)
            return;
        collider.HasChanged = true;
        _changed.Add(collider);
    }

    /// <summary>
    /// The form must be attached to a body. RigidBody also calls this after a shift of its centre
    /// of mass.
    /// </summary>
    internal void ShapeChanged(ColliderForm form)
    {
        WakeAround(form.RigidBody!);
        UpdateBounds(form);
    }

    /// <summary>
    /// Refreshes only the form's box in the tree and wakes nobody, which suits a kinematic body
    /// that slides in each step.
    /// </summary>
    internal void UpdateBounds(ColliderForm form) => _library.DynamicTree.Update(form);

    /// <summary>Wakes the bodies that touch a body which changes or disappears. Otherwise they would go on sleeping in mid-air.</summary>
    private static void WakeAround(JitterBody body)
    {
        foreach (var neighbour in body.Connections)
        {
            if (neighbour.MotionType == MotionType.Dynamic)
                neighbour.SetActivationState(true);
        }
    }
}
