/*
 * Lets one generic sender deliver every physics callback. ContactEvent.SendTo takes one of these
 * structs as its type argument and uses only its two static members, so no instance is made.
 * IsOverriddenBy filters the receiver's behaviours by a flag of their component type, and Call
 * then runs the matching method on those that are left. Both members of a struct must therefore
 * refer to the same callback, or behaviours are skipped or called for nothing.
 */
namespace Tamsel.Engine;

/// <summary>One of the physics callbacks of behaviours.</summary>
internal interface IContactCall
{
    static abstract bool IsOverriddenBy(ComponentType type);
    static abstract void Call(Behaviour behaviour, in ContactEvent contact);
}

internal readonly struct TriggerEnterCall : IContactCall
{
    public static bool IsOverriddenBy(ComponentType type) => type.HasTriggerEnter;
    public static void Call(Behaviour behaviour, in ContactEvent contact) => behaviour.OnTriggerEnter(contact.Other);
}

internal readonly struct TriggerStayCall : IContactCall
{
    public static bool IsOverriddenBy(ComponentType type) => type.HasTriggerStay;
    public static void Call(Behaviour behaviour, in ContactEvent contact) => behaviour.OnTriggerStay(contact.Other);
}

internal readonly struct TriggerExitCall : IContactCall
{
    public static bool IsOverriddenBy(ComponentType type) => type.HasTriggerExit;
    public static void Call(Behaviour behaviour, in ContactEvent contact) => behaviour.OnTriggerExit(contact.Other);
}

internal readonly struct CollisionEnterCall : IContactCall
{
    public static bool IsOverriddenBy(ComponentType type) => type.HasCollisionEnter;
    public static void Call(Behaviour behaviour, in ContactEvent contact) => behaviour.OnCollisionEnter(contact.Collision);
}

internal readonly struct CollisionExitCall : IContactCall
{
    public static bool IsOverriddenBy(ComponentType type) => type.HasCollisionExit;
    public static void Call(Behaviour behaviour, in ContactEvent contact) => behaviour.OnCollisionExit(contact.Collision);
}

internal readonly struct ControllerContactCall : IContactCall
{
    public static bool IsOverriddenBy(ComponentType type) => type.HasControllerContact;
    /// <summary>
    /// The event's own side must be the controller. With another kind of collider the cast throws,
    /// and SendTo logs the exception instead of reaching the behaviour.
    /// </summary>
    public static void Call(Behaviour behaviour, in ContactEvent contact) =>
        behaviour.OnControllerContact(new ControllerContact(
            (CharacterController)contact.Own, contact.Other, contact.Point, contact.Normal, contact.Velocity));
}
