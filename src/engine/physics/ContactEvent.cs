using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The data of a contact from the view of one of its sides. Sends it to the behaviours of that side.</summary>
internal readonly record struct ContactEvent(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 Velocity)
{
    internal Collision Collision => new(Own, Other, Point, Normal, Velocity);

    /// <summary>Calls the behaviours on the collider's object, and those on the object of its body.</summary>
    internal void Send<TCall>(SceneObject? body = null) where TCall : struct, IContactCall
    {
        SendTo<TCall>(Own.SceneObject);
        if (body.Exists() && !ReferenceEquals(body, Own.SceneObject))
            SendTo<TCall>(body);
    }

    private void SendTo<TCall>(SceneObject receiver) where TCall : struct, IContactCall
    {
        if (!receiver.IsLive)
            return;
        using var lease = ListPool<Behaviour>.Take(out var listeners);
        var components = receiver.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is Behaviour { IsCreated: true } behaviour && TCall.IsOverriddenBy(ComponentType.Of(behaviour.GetType())))
                listeners.Add(behaviour);
        }
        foreach (var behaviour in listeners)
        {
            if (behaviour.IsDead)
                continue;
            try
            {
                TCall.Call(behaviour, this);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, behaviour);
            }
        }
    }
}
