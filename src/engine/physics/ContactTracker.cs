/*
 * Keeps one shared pair object for two touching colliders, listed in both colliders and in _all
 * until it ends. UpdateContacts finds trigger and placed pairs by searching around a collider,
 * while Record and DropLostContacts keep the solved ones in step with the physics library.
 * Beginning or ending a pair only queues it. SendEvents later empties the queues, runs the
 * behaviours' callbacks and returns finished pairs to a pool. Callbacks may begin or end contacts
 * themselves, so events are sent from a separate list.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Knows which colliders touch, and tells their behaviours. Triggers, and colliders that only code moves, are checked when
/// one of them has changed. Contacts of moving bodies come from the physics library. Events are sent after each physics
/// step: first all ends, then all begins.
/// </summary>
internal sealed class ContactTracker(PhysicsWorld world)
{
    /// <summary>Bodies that rest on each other may drift apart this far before their contact ends.</summary>
    private const float RestingGap = 0.02f;

    private readonly List<ContactPair> _all = [];
    private readonly List<ContactPair> _begun = [];
    private readonly List<ContactPair> _ended = [];
    private readonly List<ContactPair> _sending = [];
    private readonly List<ColliderForm> _near = [];
    private readonly Stack<ContactPair> _pool = [];
    /// <summary>
    /// Trigger and placed pairs store this number in LastFound, solved pairs store the step count.
    /// Check a pair's kind before comparing.
    /// </summary>
    private int _searchNumber;

    internal static ContactKind KindOf(Collider a, Collider b)
    {
        // One side's set is enough, because Ignore enters each collider in the other's set.
        if (ReferenceEquals(a, b) || !Layers.Meet(a.SceneObject.Layer, b.SceneObject.Layer) || a.Ignored?.Contains(b) == true)
            return ContactKind.None;
        if (a.Carrier is not null && ReferenceEquals(a.Carrier, b.Carrier))
            return ContactKind.None;
        if (a.IsTrigger || b.IsTrigger)
            return a.IsMobile || b.IsMobile ? ContactKind.Trigger : ContactKind.None;
        if (a.Carrier is { IsKinematic: false } || b.Carrier is { IsKinematic: false })
            return ContactKind.Solved;
        // Any carrier that gets this far is kinematic. Two kinematic bodies give Placed, but a
        // kinematic body against a collider without a carrier gives None.
        return a.Carrier is not null && b.Carrier is not null ? ContactKind.Placed : ContactKind.None;
    }

    /// <summary>Updates the contacts of a collider that has moved or changed, except those that the physics library reports.</summary>
    internal void UpdateContacts(Collider collider)
    {
        if (collider.Form is not { } form)
            return;
        _searchNumber++;
        world.Near(form.WorldBoundingBox, _near);
        foreach (var other in _near)
        {
            var kind = KindOf(collider, other.Owner);
            // The search goes by bounding boxes, so the exact shapes are tested here. KindOf also
            // drops the collider itself if the search returns it.
            if (kind is not (ContactKind.Trigger or ContactKind.Placed) || !form.Touches(other))
                continue;
            var pair = Find(collider, other.Owner);
            if (pair is null)
            {
                pair = Begin(collider, other.Owner, kind);
                Vector3 center = form.WorldBoundingBox.Center;
                pair.Point = world.ToScene(center);
                // An approximation from the box centres: with A at height 0 and B straight above
                // at height 2, the normal is (0, 1, 0).
                pair.Normal = ((Vector3)other.WorldBoundingBox.Center - center).Normalized();
            }
            pair.LastFound = _searchNumber;
        }
        _near.Clear();
        // Pairs without this search's number no longer touch or have changed their kind. The loop
        // runs backwards because End removes the entry from this list.
        for (int i = collider.Touching.Count - 1; i >= 0; i--)
        {
            var pair = collider.Touching[i];
            if (pair.Kind != ContactKind.Solved && pair.LastFound != _searchNumber)
                End(pair);
        }
    }

    /// <summary>Called by the physics library for each contact in the current step.</summary>
    /// <param name="normal">Points from a to b.</param>
    internal void Record(ColliderForm a, ColliderForm b, Vector3 point, Vector3 normal)
    {
        var pair = Find(a.Owner, b.Owner);
        if (pair is null)
        {
            // Point, normal and velocity are taken only when the contact begins. Later calls just
            // renew LastFound, so the normal still fits A and B if the forms arrive in the other
            // order.
            pair = Begin(a.Owner, b.Owner, ContactKind.Solved);
            pair.Point = world.ToScene(point);
            pair.Normal = normal;
            pair.Velocity = world.ToScene(PhysicsWorld.VelocityAt(a.RigidBody!, point) - PhysicsWorld.VelocityAt(b.RigidBody!, point));
        }
        pair.LastFound = world.StepCount;
    }

    private static ContactPair? Find(Collider a, Collider b)
    {
        // A pair is listed in both colliders, so searching the shorter list is enough.
        if (b.Touching.Count < a.Touching.Count)
            (a, b) = (b, a);
        foreach (var pair in a.Touching)
        {
            if (ReferenceEquals(pair.A, b) || ReferenceEquals(pair.B, b))
                return pair;
        }
        return null;
    }

    /// <summary>
    /// A pooled pair still has its old Point, Normal and LastFound. Callers must set all three.
    /// </summary>
    private ContactPair Begin(Collider a, Collider b, ContactKind kind)
    {
        var pair = _pool.TryPop(out var pooled) ? pooled : new ContactPair();
        (pair.A, pair.B, pair.Kind, pair.IsAnnounced, pair.HasEnded, pair.Velocity) = (a, b, kind, false, false, default);
        a.Touching.Add(pair);
        b.Touching.Add(pair);
        _all.Add(pair);
        _begun.Add(pair);
        return pair;
    }

    private void End(ContactPair pair)
    {
        pair.HasEnded = true;
        pair.A.Touching.Remove(pair);
        pair.B.Touching.Remove(pair);
        _all.Remove(pair);
        // A pair that ends before its begin event gets no end event. It is still in _begun or
        // _sending, and SendEvents frees it from there.
        if (pair.IsAnnounced)
            _ended.Add(pair);
    }

    internal void End(Collider a, Collider b)
    {
        if (Find(a, b) is { } pair)
            End(pair);
    }

    internal void EndAll(Collider collider)
    {
        for (int i = collider.Touching.Count - 1; i >= 0; i--)
            End(collider.Touching[i]);
    }

    /// <summary>
    /// Ends the contacts that were missing in the last step. Those of sleeping bodies and of bodies that only tremble go on.
    /// </summary>
    internal void DropLostContacts()
    {
        for (int i = _all.Count - 1; i >= 0; i--)
        {
            var pair = _all[i];
            if (pair.Kind != ContactKind.Solved || pair.LastFound == world.StepCount)
                continue;
            // A missing pair ends at once if a form is gone or the kind has changed. Otherwise one
            // body must be awake and the gap too wide: 0.01 keeps the contact, 0.03 ends it.
            if (pair.A.Form is not { } a || pair.B.Form is not { } b || KindOf(pair.A, pair.B) != ContactKind.Solved)
                End(pair);
            else if ((PhysicsWorld.IsAwake(a) || PhysicsWorld.IsAwake(b)) && a.Gap(b) > RestingGap)
                End(pair);
        }
    }

    internal void SendEvents()
    {
        StartSending(_ended);
        foreach (var pair in _sending)
        {
            if (pair.Kind == ContactKind.Trigger)
                Send<TriggerExitCall>(pair);
            else
                Send<CollisionExitCall>(pair);
        }
        foreach (var pair in _sending)
            Free(pair);

        // Taken only now, so contacts that began during the end callbacks are still announced in
        // this call.
        StartSending(_begun);
        foreach (var pair in _sending)
        {
            // An earlier callback may have ended this contact.
            if (pair.HasEnded)
                continue;
            // Set before sending, so that a callback which ends this very contact still queues its
            // end event.
            pair.IsAnnounced = true;
            (pair.BodyA, pair.BodyB) = (pair.A.Carrier.OrNull()?.SceneObject, pair.B.Carrier.OrNull()?.SceneObject);
            if (pair.Kind == ContactKind.Trigger)
                Send<TriggerEnterCall>(pair);
            else
                Send<CollisionEnterCall>(pair);
        }
        foreach (var pair in _sending)
        {
            // Announced pairs that have ended are in _ended and are freed after their end event.
            // Freeing them here too would put them into the pool twice.
            if (pair.HasEnded && !pair.IsAnnounced)
                Free(pair);
        }

        _sending.Clear();
        // Copied because callbacks may change _all. Triggers announced just above are included, so
        // they get enter and stay in the same call.
        foreach (var pair in _all)
        {
            if (pair is { Kind: ContactKind.Trigger, IsAnnounced: true })
                _sending.Add(pair);
        }
        foreach (var pair in _sending)
        {
            if (!pair.HasEnded)
                Send<TriggerStayCall>(pair);
        }
        _sending.Clear();
    }

    /// <summary>
    /// Moves the queue into _sending. Whatever callbacks add to the emptied queue waits until it is
    /// next taken.
    /// </summary>
    private void StartSending(List<ContactPair> contacts)
    {
        _sending.Clear();
        _sending.AddRange(contacts);
        contacts.Clear();
    }

    private void Free(ContactPair pair)
    {
        (pair.A, pair.B, pair.BodyA, pair.BodyB) = (null!, null!, null, null);
        _pool.Push(pair);
    }

    /// <summary>
    /// The pair stores its values from B's view, so A's side gets them negated. If A falls at (0,
    /// -3, 0) onto a resting B, A is told (0, 3, 0) and B (0, -3, 0).
    /// </summary>
    private static void Send<TCall>(ContactPair pair) where TCall : struct, IContactCall
    {
        var (a, b) = (pair.A, pair.B);
        new ContactEvent(a, b, pair.Point, -pair.Normal, -pair.Velocity).Send<TCall>(pair.BodyA);
        new ContactEvent(b, a, pair.Point, pair.Normal, pair.Velocity).Send<TCall>(pair.BodyB);
    }
}
