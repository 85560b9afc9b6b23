/*
 * Reflects over a component class on first request and caches the result, so later lookups cost
 * one dictionary read. SceneObject reads Required when it adds a component, while ComponentIndex
 * keeps Live up to date and searches by walking All.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tamsel.Engine;

/// <summary>What the engine must know about a component class: the callbacks it overrides and its attributes. Read once per class.</summary>
internal sealed class ComponentType
{
    private static readonly ConcurrentDictionary<Type, ComponentType> _known = new();

    internal readonly Type Type;
    internal readonly Type[] Required;
    internal readonly int LateOrder;
    internal readonly bool HasStart, HasFixedUpdate, HasUpdate, HasLateUpdate;
    internal readonly bool HasTriggerEnter, HasTriggerStay, HasTriggerExit, HasCollisionEnter, HasCollisionExit, HasControllerContact;

    /// <summary>The living components of exactly this class, in the order of their creation; see <see cref="ComponentIndex"/>.</summary>
    internal readonly OrderedSet<Component> Live = new();

    private ComponentType(Type type)
    {
        // Must be set before the Overrides calls below, which read it.
        Type = type;
        Required = [.. type.GetCustomAttributes<RequiresAttribute>(true).Select(r => r.Component)];
        LateOrder = type.GetCustomAttribute<LateOrderAttribute>(true)?.Order ?? 0;
        HasStart = Overrides(nameof(Behaviour.OnStart));
        HasFixedUpdate = Overrides(nameof(Behaviour.OnFixedUpdate));
        HasUpdate = Overrides(nameof(Behaviour.OnUpdate));
        HasLateUpdate = Overrides(nameof(Behaviour.OnLateUpdate));
        HasTriggerEnter = Overrides(nameof(Behaviour.OnTriggerEnter), typeof(Collider));
        HasTriggerStay = Overrides(nameof(Behaviour.OnTriggerStay), typeof(Collider));
        HasTriggerExit = Overrides(nameof(Behaviour.OnTriggerExit), typeof(Collider));
        HasCollisionEnter = Overrides(nameof(Behaviour.OnCollisionEnter), typeof(Collision));
        HasCollisionExit = Overrides(nameof(Behaviour.OnCollisionExit), typeof(Collision));
        HasControllerContact = Overrides(nameof(Behaviour.OnControllerContact), typeof(ControllerContact));
    }

    /// <summary>
    /// Two threads may both build an entry for a new class, but GetOrAdd hands both the stored one,
    /// so they share one Live set.
    /// </summary>
    internal static ComponentType Of(Type type) => _known.TryGetValue(type, out var known) ? known : _known.GetOrAdd(type, t => new ComponentType(t));

    /// <summary>
    /// A snapshot in no fixed order, which is why ComponentIndex.Find sorts by Id once more than
    /// one class matches.
    /// </summary>
    internal static IEnumerable<ComponentType> All => _known.Values;

    private bool Overrides(string callback, params Type[] parameters)
    {
        var method = Type.GetMethod(callback, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, parameters);
        // GetMethod returns the most derived declaration, so an override in an intermediate base
        // class counts too. A component that doesn't derive from Behaviour and declares no such
        // method gives null, hence false.
        return method is not null && method.DeclaringType != typeof(Behaviour);
    }
}
