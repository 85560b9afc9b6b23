using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Copies objects, given one of their components; see <see cref="SceneObject.Copy(SceneObject?, bool, bool?)"/>.</summary>
public static class Copies
{
    /// <summary>Copies the whole object of a component, and returns the same component of the copy.</summary>
    public static T Copy<T>(this T original, SceneObject? parent = null, bool keepWorld = false, bool? active = null)
        where T : Component =>
        TwinIn(original.SceneObject.Copy(parent, keepWorld, active), original);

    public static T Copy<T>(this T original, Vector3 position, Quaternion rotation, SceneObject? parent = null, bool? active = null)
        where T : Component =>
        TwinIn(original.SceneObject.Copy(position, rotation, parent, active), original);

    private static T TwinIn<T>(SceneObject copy, T original) where T : Component
    {
        // The object can have several components of this class. Count which of them it is.
        int before = 0;
        foreach (var component in original.SceneObject.Components)
        {
            if (ReferenceEquals(component, original))
                break;
            if (component.GetType() == original.GetType())
                before++;
        }
        foreach (var component in copy.Components)
        {
            if (component.GetType() == original.GetType() && before-- == 0)
                return (T)component;
        }
        throw new InvalidOperationException($"{original.GetType().Name} of {original.Path} has been destroyed and cannot be copied.");
    }

    /// <summary>Copies all authored fields of a component or record to another one of the same class.</summary>
    public static void CopyFields<T>(T from, T to) where T : class
    {
        var table = FieldTable.Of(from.GetType());
        if (to.GetType() != from.GetType())
            throw new ArgumentException($"A {from.GetType().Name} cannot be copied onto a {to.GetType().Name}.");
        var copier = Copier.Take();
        try
        {
            table.Copy(from, to, copier);
            if (to is Component component)
                component.OnCopied((Component)(object)from);
            table.AfterRead(to);
        }
        finally
        {
            copier.Return();
        }
    }
}
