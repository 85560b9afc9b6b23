using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Copies of templates and of live objects: authored fields deeply, everything else fresh. References inside the tree
/// point into the copy, other objects and assets are shared. The copy is whole before its first callback runs; its
/// creation and enable callbacks run inside the call.
/// </summary>
public sealed partial class SceneObject
{
    private readonly record struct CopiedComponent(Component From, Component To, FieldTable Table);

    /// <param name="parent">The new parent; without one the copy becomes a root of the active scene, at the original's place.</param>
    /// <param name="keepWorld">Keeps the original's place in the world instead of its place below its parent.</param>
    /// <param name="active">Its own switch; left out, as the original's. Inactive copies get their callbacks when they are switched on.</param>
    public SceneObject Copy(SceneObject? parent = null, bool keepWorld = false, bool? active = null)
    {
        keepWorld |= !parent.Exists() && Parent is not null;
        var pose = keepWorld ? Transform.Pose : default;
        var scale = keepWorld ? Transform.WorldScale : default;
        var copy = Place(parent, active);
        if (keepWorld)
            copy.Transform.SetWorld(pose, scale);
        copy.Wake();
        return copy;
    }

    /// <summary>A copy at a place in the world.</summary>
    public SceneObject Copy(Vector3 position, Quaternion rotation, SceneObject? parent = null, bool? active = null)
    {
        var copy = Place(parent, active);
        copy.Transform.Pose = new Pose(position, rotation);
        copy.Wake();
        return copy;
    }

    private SceneObject Place(SceneObject? parent, bool? active)
    {
        if (parent is { IsDead: true })
            Log.Error($"{Name} was copied below a destroyed object: {parent.Path}. The copy stands in the active scene.", this);
        var copy = CopyAsleep();
        if (active is { } on)
            copy._activeSelf = on;
        if (parent.Exists())
            copy.Enter(parent.Scene, parent);
        else
            copy.Enter(Scenes.Active, null);
        return copy;
    }

    /// <summary>The whole copy, without scene and parent.</summary>
    internal SceneObject CopyAsleep()
    {
        if (IsDead)
            throw new InvalidOperationException($"{Path} has been destroyed and cannot be copied.");
        using var lease = ListPool<CopiedComponent>.Take(out var components);
        var copier = Copier.Take();
        try
        {
            var copy = MakeTwin(components);
            foreach (var (from, to, table) in components)
                table.Copy(from, to, copier);
            foreach (var (from, to, table) in components)
            {
                to.OnCopied(from);
                table.Read(to);
            }
            return copy;
        }
        finally
        {
            ForgetTwins();
            copier.Return();
        }
    }

    private SceneObject MakeTwin(List<CopiedComponent> components)
    {
        var copy = new SceneObject(Name, Transform is Rect, null)
        {
            Layer = Layer, Tag = Tag, IsStatic = IsStatic, IsHidden = IsHidden, _activeSelf = _activeSelf,
        };
        Twin = copy;
        for (int i = 0; i < _components.Count; i++)
        {
            var component = _components[i];
            if (component.IsDead)
                continue;
            var table = FieldTable.Of(component.GetType());
            var twin = copy.Transform;
            if (i > 0)
            {
                // What it requires stands among the original's components and is copied like all others.
                var made = (Component)table.Create();
                made.SetEnabledQuietly(component.Enabled);
                made.Attach(copy);
                copy._components.Add(made);
                component.Twin = made;
                components.Add(new CopiedComponent(component, made, table));
                continue;
            }
            component.Twin = twin;
            components.Add(new CopiedComponent(component, twin, table));
        }
        foreach (var child in _children)
        {
            var below = child.MakeTwin(components);
            below.Parent = copy;
            copy._children.Add(below);
        }
        return copy;
    }

    private void ForgetTwins()
    {
        Twin = null;
        foreach (var component in _components)
            component.Twin = null;
        foreach (var child in _children)
            child.ForgetTwins();
    }
}
