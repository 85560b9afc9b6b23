/*
 * Keeps the collider pairs that touch and turns changes among them into callbacks. Look finds
 * trigger and placed pairs by a search, while Record takes solved pairs from the library's step,
 * and DropLostContacts then ends those that the step no longer reported. From Begin to End a
 * meeting stands in _all and in the Touching lists of both colliders, which must stay in
 * agreement. Tell belongs after these, and returns ended meetings to the pool once nobody needs to
 * hear of them.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Who touches whom. Triggers and colliders that only code moves are looked at when one of them has changed; the contacts
/// of moving bodies come from the physics library. News go out after each step: all ends first, then all begins.
/// </summary>
internal sealed class Meetings(PhysicsWorld world)
{
    /// <summary>Bodies that rest on each other may part by this much without a word.</summary>
    private const float RestingGap = 0.02f;

    private readonly List<Meeting> _all = [];
    private readonly List<Meeting> _begun = [];
    private readonly List<Meeting> _ended = [];
    /// <summary>
    /// Working copy for Tell, because callbacks may change the other lists while it is being
    /// walked.
    /// </summary>
    private readonly List<Meeting> _telling = [];
    private readonly List<ColliderForm> _near = [];
    private readonly Stack<Meeting> _free = [];
    /// <summary>
    /// Stamp for Seen of trigger and placed meetings. Solved ones are compared with the world's
    /// StepCount instead, so check Kind before comparing.
    /// </summary>
    private int _search;

    internal static MeetingKind KindOf(Collider a, Collider b)
    {
        if (ReferenceEquals(a, b) || !Layers.Meet(a.SceneObject.Layer, b.SceneObject.Layer) || a.Ignored?.Contains(b) == true)
            return MeetingKind.None;
        if (a.Carrier is not null && ReferenceEquals(a.Carrier, b.Carrier))
            return MeetingKind.None;
        if (a.IsTrigger || b.IsTrigger)
            return a.IsMobile || b.IsMobile ? MeetingKind.Trigger : MeetingKind.None;
        if (a.Carrier is { IsKinematic: false } || b.Carrier is { IsKinematic: false })
            return MeetingKind.Solved;
        // Neither side is moved by the physics here. Two kinematic bodies give Placed, but a
        // kinematic body and a collider without a carrier give None.
        return a.Carrier is not null && b.Carrier is not null ? MeetingKind.Placed : MeetingKind.None;
    }

    // --- Finding ------------------------------------------------------------------------------------------------

    /// <summary>Looks anew at what a collider touches, after one that moved or changed.</summary>
    internal void Look(Collider collider)
    {
        if (collider.Form is not { } form)
            return;
        _search++;
        world.Near(form.WorldBoundingBox, _near);
        foreach (var other in _near)
        {
            var kind = KindOf(collider, other.Owner);
            if (kind is not (MeetingKind.Trigger or MeetingKind.Placed) || !form.Touches(other))
                continue;
            var meeting = Find(collider, other.Owner);
            if (meeting is null)
            {
                meeting = Begin(collider, other.Owner, kind);
                // Touches yields no contact point, so the centre of the collider's box and the
                // direction to the other box's centre are used. Velocity stays zero from Begin.
                meeting.Point = form.WorldBoundingBox.Center;
                meeting.Normal = ((Vector3)other.WorldBoundingBox.Center - meeting.Point).Normalized();
            }
            meeting.Seen = _search;
        }
        _near.Clear();
        // Backwards, because End removes the meeting from this list. In search 8, a meeting still
        // marked 7 was not found again and ends. Solved ones are left to DropLostContacts.
        for (int i = collider.Touching.Count - 1; i >= 0; i--)
        {
            var meeting = collider.Touching[i];
            if (meeting.Kind != MeetingKind.Solved && meeting.Seen != _search)
                End(meeting);
        }
    }

    /// <summary>The library has found a contact in the step that it works on.</summary>
    /// <param name="normal">From a to b.</param>
    internal void Record(ColliderForm a, ColliderForm b, Vector3 point, Vector3 normal)
    {
        var meeting = Find(a.Owner, b.Owner);
        if (meeting is null)
        {
            // Only the first contact of a pair sets point, normal and velocity. Later ones, in
            // this step or the next, just renew Seen.
            meeting = Begin(a.Owner, b.Owner, MeetingKind.Solved);
            meeting.Point = point;
            meeting.Normal = normal;
            meeting.Velocity = PhysicsWorld.VelocityAt(a.RigidBody!, point) - PhysicsWorld.VelocityAt(b.RigidBody!, point);
        }
        meeting.Seen = world.StepCount;
    }

    private static Meeting? Find(Collider a, Collider b)
    {
        // A meeting is in the lists of both its colliders, so walking the shorter one is enough.
        if (b.Touching.Count < a.Touching.Count)
            (a, b) = (b, a);
        foreach (var meeting in a.Touching)
        {
            if (ReferenceEquals(meeting.A, b) || ReferenceEquals(meeting.B, b))
                return meeting;
        }
        return null;
    }

    private Meeting Begin(Collider a, Collider b, MeetingKind kind)
    {
        // A pooled meeting still has its old Point, Normal and Seen, so the caller must set them.
        var meeting = _free.TryPop(out var pooled) ? pooled : new Meeting();
        (meeting.A, meeting.B, meeting.Kind, meeting.IsAnnounced, meeting.HasEnded, meeting.Velocity) = (a, b, kind, false, false, default);
        a.Touching.Add(meeting);
        b.Touching.Add(meeting);
        _all.Add(meeting);
        _begun.Add(meeting);
        return meeting;
    }

    private void End(Meeting meeting)
    {
        meeting.HasEnded = true;
        meeting.A.Touching.Remove(meeting);
        meeting.B.Touching.Remove(meeting);
        _all.Remove(meeting);
        // If nobody heard of the begin, nobody hears of the end. Such a meeting still waits among
        // the begun ones, where Tell skips and frees it.
        if (meeting.IsAnnounced)
            _ended.Add(meeting);
    }

    internal void End(Collider a, Collider b)
    {
        if (Find(a, b) is { } meeting)
            End(meeting);
    }

    internal void EndAll(Collider collider)
    {
        for (int i = collider.Touching.Count - 1; i >= 0; i--)
            End(collider.Touching[i]);
    }

    /// <summary>After a step: contacts that it no longer had are over, unless both sides sleep or merely tremble.</summary>
    internal void DropLostContacts()
    {
        for (int i = _all.Count - 1; i >= 0; i--)
        {
            var meeting = _all[i];
            if (meeting.Kind != MeetingKind.Solved || meeting.Seen == world.StepCount)
                continue;
            // Without a form, or once the pair is no longer Solved, the meeting ends even if both
            // sides sleep. Otherwise one side must be awake and the gap above RestingGap: 0.01
            // keeps the meeting, 0.03 ends it.
            if (meeting.A.Form is not { } a || meeting.B.Form is not { } b || KindOf(meeting.A, meeting.B) != MeetingKind.Solved)
                End(meeting);
            else if ((PhysicsWorld.IsAwake(a) || PhysicsWorld.IsAwake(b)) && a.Gap(b) > RestingGap)
                End(meeting);
        }
    }

    // --- Telling ------------------------------------------------------------------------------------------------

    internal void Tell()
    {
        // Ends caused by the exit callbacks wait in _ended for the next call, but begins caused by
        // them are still told below.
        TakeTurn(_ended);
        foreach (var meeting in _telling)
        {
            if (meeting.Kind == MeetingKind.Trigger)
                Tell<TriggerExitCall>(meeting);
            else
                Tell<CollisionExitCall>(meeting);
        }
        // Freed only after the last exit callback, since Free clears the colliders and lets Begin
        // reuse the meeting.
        foreach (var meeting in _telling)
            Free(meeting);

        TakeTurn(_begun);
        foreach (var meeting in _telling)
        {
            // A callback before this one may have ended it.
            if (meeting.HasEnded)
                continue;
            // Set before the callbacks, so that an End from within them puts the meeting in _ended
            // and both sides hear of it in the next call.
            meeting.IsAnnounced = true;
            (meeting.BodyA, meeting.BodyB) = (meeting.A.Carrier.OrNull()?.SceneObject, meeting.B.Carrier.OrNull()?.SceneObject);
            if (meeting.Kind == MeetingKind.Trigger)
                Tell<TriggerEnterCall>(meeting);
            else
                Tell<CollisionEnterCall>(meeting);
        }
        // Only meetings that ended before their turn are freed here. Announced ones that have
        // ended since are still in _ended and must not be reused yet.
        foreach (var meeting in _telling)
        {
            if (meeting.HasEnded && !meeting.IsAnnounced)
                Free(meeting);
        }

        // Copied, because a callback that begins or ends a meeting changes _all. Triggers
        // announced just above are included, so they get enter and stay in the same call.
        _telling.Clear();
        foreach (var meeting in _all)
        {
            if (meeting is { Kind: MeetingKind.Trigger, IsAnnounced: true })
                _telling.Add(meeting);
        }
        foreach (var meeting in _telling)
        {
            if (!meeting.HasEnded)
                Tell<TriggerStayCall>(meeting);
        }
        _telling.Clear();
    }

    private void TakeTurn(List<Meeting> news)
    {
        _telling.Clear();
        _telling.AddRange(news);
        // Emptied before any callback runs, so whatever the callbacks add is kept for a later
        // turn.
        news.Clear();
    }

    private void Free(Meeting meeting)
    {
        (meeting.A, meeting.B, meeting.BodyA, meeting.BodyB) = (null!, null!, null, null);
        _free.Push(meeting);
    }

    private static void Tell<TCall>(Meeting meeting) where TCall : struct, IMeetingCall
    {
        // Either side gets the normal that points towards itself and the other's velocity relative
        // to its own. If A moves at 3 towards a resting B, Velocity is 3 along that direction: B
        // is told 3, A is told -3.
        var (a, b) = (meeting.A, meeting.B);
        new MeetingNews(a, b, meeting.Point, -meeting.Normal, -meeting.Velocity).Tell<TCall>(meeting.BodyA);
        new MeetingNews(b, a, meeting.Point, meeting.Normal, meeting.Velocity).Tell<TCall>(meeting.BodyB);
    }
}
