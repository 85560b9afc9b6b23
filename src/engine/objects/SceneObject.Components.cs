using System.Diagnostics.CodeAnalysis;

namespace Tamsel.Engine;

public partial class SceneObject
{
    public IReadOnlyList<Component> Components => _components;

    /// <summary>Adds a component. On an active object, its create and enable callbacks run before this returns.</summary>
    /// <param name="setUp">Sets the component's fields before the first callback.</param>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        Join(component, setUp is null ? null : () => setUp(component));
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Join(component, null);
        return component;
    }

    private void Join(Component component, Action? setUp)
    {
        if (IsDead)
            Log.Error($"{component.GetType().Name} added to a destroyed object: {Path}");
        AddAsleep(component);
        setUp?.Invoke();
        component.Create();
        component.Refresh();
    }

    /// <summary>Adds a component without running its callbacks. They run when the object wakes.</summary>
    internal void AddAsleep(Component component)
    {
        foreach (var needed in ComponentType.Of(component.GetType()).Required)
        {
            if (Get(needed) is null)
                Add(needed);
        }
        component.Attach(this);
        _components.Add(component);
    }

    internal void Forget(Component component) => _components.Remove(component);

    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T match && !component.IsDead)
                return match;
        }
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDead)
                return component;
        }
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) is not null;

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The component on this object or its nearest parent that has one.</summary>
    public T? GetInParents<T>(bool inactive = false) where T : class
    {
        for (SceneObject? at = this; at is not null; at = at.Parent)
        {
            if ((inactive || at._activeInTree) && at.Get<T>() is { } match)
                return match;
        }
        return null;
    }

    /// <summary>The first such component on this object or below, depth first.</summary>
    public T? GetInChildren<T>(bool inactive = false) where T : class
    {
        if (!inactive && !_activeInTree)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in _children)
        {
            if (child.GetInChildren<T>(inactive) is { } match)
                return match;
        }
        return null;
    }

    public List<T> GetAllInChildren<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, inactive);
        return found;
    }

    /// <summary>Appends all such components on this object and below to the caller's list, depth first.</summary>
    public void GetAllInChildren<T>(List<T> into, bool inactive = false) where T : class
    {
        if (!inactive && !_activeInTree)
            return;
        GetAll(into);
        foreach (var child in _children)
            child.GetAllInChildren(into, inactive);
    }

    public void GetAll<T>(List<T> into) where T : class
    {
        foreach (var component in _components)
        {
            if (component is T match && !component.IsDead)
                into.Add(match);
        }
    }
}
