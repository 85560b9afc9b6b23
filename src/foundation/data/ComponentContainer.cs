/// <summary>
/// Holds the components of a def or an item, in one list per class. A component may be added under a base class of its own.
/// </summary>
public class ComponentContainer
{
    private readonly List<(Type Type, List<ComponentBase> Components)> _components = [];
    /// <summary>How many loops over <see cref="All"/> are running.</summary>
    private int _enumerations;

    /// <summary>All components. New ones may be added during a loop over them, but none removed.</summary>
    public IEnumerable<ComponentBase> All
    {
        get
        {
            _enumerations++;
            try
            {
                for (int i = 0; i < _components.Count; i++)
                {
                    var list = _components[i].Components;
                    for (int j = 0; j < list.Count; j++)
                        yield return list[j];
                }
            }
            finally
            {
                _enumerations--;
            }
        }
    }

    public IEnumerable<T> AllOf<T>() where T : class => All.OfType<T>();

    /// <summary>The components added under exactly this class. Creates an empty list if there are none.</summary>
    public List<ComponentBase> GetComponentListForType(Type inType)
    {
        if (Find(inType) is { } known)
            return known;
        _components.Add((inType, []));
        return _components[^1].Components;
    }

    public List<ComponentBase> GetComponentListForType<T>() => GetComponentListForType(typeof(T));

    private List<ComponentBase>? Find(Type type)
    {
        foreach (var (known, components) in _components)
        {
            if (known == type)
                return components;
        }
        return null;
    }

    public T AddComponent<T>() where T : ComponentBase, new()
    {
        var component = new T();
        AddComponent(component);
        return component;
    }

    public void AddComponent<T>(T inComponent) where T : ComponentBase => GetComponentListForType<T>().Add(inComponent);

    /// <summary>Adds a component under <typeparamref name="T"/>, even if its own class is a derived one.</summary>
    public void AddComponentByTypeof<T>(T inComponent) where T : ComponentBase => AddComponent(inComponent);

    public ComponentBase AddComponent(Type ofType)
    {
        CheckType(ofType);
        var component = (ComponentBase)Activator.CreateInstance(ofType, nonPublic: true)!;
        GetComponentListForType(ofType).Add(component);
        return component;
    }

    [NotYetUsed("For tools that change definitions and items.")]
    public void RemoveComponent<T>() where T : ComponentBase
    {
        Find(typeof(T))?.Clear();
        if (_enumerations > 0)
            throw new InvalidOperationException("Collection was modified; enumeration operation may not execute.");
    }

    /// <summary>
    /// The first component of class <typeparamref name="T"/>. Those added under exactly this class come before derived ones.
    /// </summary>
    public T? GetComponent<T>() where T : class
    {
        if (Find(typeof(T)) is [var first, ..])
            return first as T;
        foreach (var (_, components) in _components)
        {
            foreach (var component in components)
            {
                if (component is T found)
                    return found;
            }
        }
        return null;
    }

    public bool HasComponent<T>() where T : class => GetComponent<T>() is not null;

    /// <summary>
    /// Finds a component of an item. If none was added under this class, one of its base classes will do, but not a derived
    /// class.
    /// </summary>
    public ComponentBase? GetComponent(Type ofType)
    {
        CheckType(ofType);
        return Find(ofType) is [var first, ..] ? first : All.FirstOrDefault(component => component.GetType().IsAssignableFrom(ofType));
    }

    public void Foreach<T>(Action<T> action) where T : class
    {
        foreach (var component in AllOf<T>())
            action(component);
    }

    private static void CheckType(Type type)
    {
        if (!type.IsAssignableTo(typeof(ComponentBase)))
            throw new InvalidCastException($"Component ({type.Name}) is not of type ComponentBase");
    }
}
