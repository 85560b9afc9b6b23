using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Copies of templates and of live objects: authored fields deeply, everything else fresh. References inside the tree
/// point into the copy, other objects and assets are shared. The copy is whole before its first callback runs; its
/// creation and enable callbacks run inside the call.
/// </summary>
public static class Copies
{
    /// <param name="parent">The new parent; without one the copy becomes a root of the active scene, at the original's place.</param>
    /// <param name="keepWorld">Keeps the original's place in the world instead of its place below its parent.</param>
    /// <param name="active">Its own switch; left out, as the original's. Inactive copies get their callbacks when they are switched on.</param>
    public static SceneObject Copy(this SceneObject original, SceneObject? parent = null, bool keepWorld = false, bool? active = null) => throw new NotImplementedException();

    /// <summary>A copy at a place in the world.</summary>
    public static SceneObject Copy(this SceneObject original, Vector3 position, Quaternion rotation, SceneObject? parent = null, bool? active = null) => throw new NotImplementedException();

    /// <summary>Copies the component's whole object and answers the component's twin there.</summary>
    public static T Copy<T>(this T original, SceneObject? parent = null, bool keepWorld = false, bool? active = null) where T : Component => throw new NotImplementedException();

    public static T Copy<T>(this T original, Vector3 position, Quaternion rotation, SceneObject? parent = null, bool? active = null) where T : Component => throw new NotImplementedException();

    /// <summary>Sets all authored fields of a component or record to copies of another one's.</summary>
    public static void CopyFields<T>(T from, T to) where T : class => throw new NotImplementedException();
}
