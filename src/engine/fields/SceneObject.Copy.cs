using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Copies templates and live objects. The copy gets deep copies of the authored fields, and starts anew with all others.
/// References within the copied tree point to the copies. Other objects and assets are shared. The copy is complete before
/// its first callback runs, and its creation and enable callbacks run before Copy returns.
/// </summary>
public sealed partial class SceneObject
{
    private readonly record struct CopiedComponent(Component From, Component To, FieldTable Table);

    /// <param name="parent">The new parent. If null, the copy goes to the top of the active scene, at the original's position.</param>
    /// <param name="keepWorld">Keeps the original's position in the world, instead of its position relative to the parent.</param>
    /// <param name="active">Null copies the original's state. Inactive copies get their callbacks when they are activated.</param>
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

    /// <summary>Copies the object to a position in the world.</summary>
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

    /// <summary>Copies the object without a scene or parent, and without callbacks. The copy can serve as a template for others.</summary>
    public SceneObject CopyAsleep()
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
                table.AfterRead(to);
            }
            return copy;
        }
        finally
        {
            ClearTwins();
            copier.Return();
        }
    }

    /// <summary>Creates the copy of this object and of all below it, still without field values. Originals know their copy as Twin.</summary>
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
                // Don't add the components that this one requires: the original has them too, and they are copied like all others.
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

    private void ClearTwins()
    {
        Twin = null;
        foreach (var component in _components)
            component.Twin = null;
        foreach (var child in _children)
            child.ClearTwins();
    }
}
