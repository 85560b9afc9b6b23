/*
 * Brings one physics callback to the behaviours on one side of a meeting. Meetings makes a
 * MeetingNews for either side and calls Tell with a call type, which passes the news to the
 * collider's object and then to that of its body. The call types are structs that pair a flag of
 * ComponentType with a callback, so one loop serves triggers, collisions and controller contacts
 * alike. Hearers are gathered before the first of them is called.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What one side of a meeting is told.</summary>
internal readonly record struct MeetingNews(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Velocity)
{
    internal Collision Collision => new(Own, Other, Point, Normal, Velocity);

    /// <summary>Tells the behaviours of the collider's object and of the body that carries it.</summary>
    internal void Tell<TCall>(SceneObject? body = null) where TCall : struct, IMeetingCall
    {
        TellOne<TCall>(Own.SceneObject);
        // With collider and body on one object, a second round would call the same behaviours
        // twice.
        if (body.Exists() && !ReferenceEquals(body, Own.SceneObject))
            TellOne<TCall>(body);
    }

    private void TellOne<TCall>(SceneObject to) where TCall : struct, IMeetingCall
    {
        if (!to.IsLive)
            return;
        // Callbacks may add or remove components, so they run over this pooled copy and not over
        // the object's own list.
        using var lease = ListPool<Behaviour>.Take(out var hearers);
        var components = to.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is Behaviour { IsCreated: true } behaviour && TCall.IsHeard(ComponentType.Of(behaviour.GetType())))
                hearers.Add(behaviour);
        }
        foreach (var behaviour in hearers)
        {
            // A hearer called earlier may have destroyed this one.
            if (behaviour.IsDead)
                continue;
            try
            {
                // An exception ends only this hearer's call. It is logged, and the rest still hear
                // the news.
                TCall.Call(behaviour, this);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, behaviour);
            }
        }
    }
}

/// <summary>One physics callback of behaviours.</summary>
internal interface IMeetingCall
{
    static abstract bool IsHeard(ComponentType by);
    static abstract void Call(Behaviour behaviour, in MeetingNews news);
}

internal readonly struct TriggerEnterCall : IMeetingCall
{
    public static bool IsHeard(ComponentType by) => by.HasTriggerEnter;
    public static void Call(Behaviour behaviour, in MeetingNews news) => behaviour.OnTriggerEnter(news.Other);
}

internal readonly struct TriggerStayCall : IMeetingCall
{
    public static bool IsHeard(ComponentType by) => by.HasTriggerStay;
    public static void Call(Behaviour behaviour, in MeetingNews news) => behaviour.OnTriggerStay(news.Other);
}

internal readonly struct TriggerExitCall : IMeetingCall
{
    public static bool IsHeard(ComponentType by) => by.HasTriggerExit;
    public static void Call(Behaviour behaviour, in MeetingNews news) => behaviour.OnTriggerExit(news.Other);
}

internal readonly struct CollisionEnterCall : IMeetingCall
{
    public static bool IsHeard(ComponentType by) => by.HasCollisionEnter;
    public static void Call(Behaviour behaviour, in MeetingNews news) => behaviour.OnCollisionEnter(news.Collision);
}

internal readonly struct CollisionExitCall : IMeetingCall
{
    public static bool IsHeard(ComponentType by) => by.HasCollisionExit;
    public static void Call(Behaviour behaviour, in MeetingNews news) => behaviour.OnCollisionExit(news.Collision);
}

internal readonly struct ControllerContactCall : IMeetingCall
{
    public static bool IsHeard(ComponentType by) => by.HasControllerContact;
    /// <summary>
    /// Own must be a CharacterController here, or the cast throws and TellOne logs that instead of
    /// the callback running.
    /// </summary>
    public static void Call(Behaviour behaviour, in MeetingNews news) =>
        behaviour.OnControllerContact(new ControllerContact((CharacterController)news.Own, news.Other, news.Point, news.Normal, news.Velocity));
}
