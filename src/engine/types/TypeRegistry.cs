using System.Reflection;

namespace Tamsel.Engine;

/// <summary>
/// Finds classes of our own assemblies by name. Content and downloaded data can name only these classes.
/// </summary>
public static class TypeRegistry
{
    /// <summary>The names of all our own assemblies begin with this.</summary>
    private const string Product = "Tamsel";

    private static readonly Lock _gate = new();
    private static Dictionary<string, Type>? _byName;
    private static List<Type> _types = [];
    private static readonly Dictionary<Type, MethodInfo[]> _marked = [];

    static TypeRegistry() => AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) =>
    {
        if (IsOurs(loaded.LoadedAssembly))
        {
            lock (_gate)
                _byName = null;
        }
    };

    /// <summary>Finds a class by its full or short name. Null if there is none.</summary>
    public static Type? Find(string name)
    {
        lock (_gate)
            return Names().GetValueOrDefault(name);
    }

    /// <summary>Finds a class that is, or derives from, <typeparamref name="T"/>. Null if there is none.</summary>
    public static Type? Find<T>(string name) => Find(name) is { } type && typeof(T).IsAssignableFrom(type) ? type : null;

    public static IReadOnlyList<Type> All
    {
        get
        {
            lock (_gate)
            {
                Names();
                return _types;
            }
        }
    }

    /// <summary>All static methods with an attribute, in an order that does not change between runs.</summary>
    public static IReadOnlyList<MethodInfo> MarkedMethods<TAttribute>() where TAttribute : Attribute
    {
        lock (_gate)
        {
            Names();
            if (_marked.TryGetValue(typeof(TAttribute), out var cached))
                return cached;
            const BindingFlags statics = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            return _marked[typeof(TAttribute)] = [.. _types
                .Where(type => !type.ContainsGenericParameters)
                .SelectMany(type => type.GetMethods(statics))
                .Where(method => method.IsDefined(typeof(TAttribute), false))];
        }
    }

    /// <summary>All static fields with an attribute.</summary>
    public static IEnumerable<(FieldInfo Field, TAttribute Mark)> MarkedFields<TAttribute>() where TAttribute : Attribute
    {
        const BindingFlags statics = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var field in All.Where(static type => !type.ContainsGenericParameters).SelectMany(static type => type.GetFields(statics)))
        {
            if (field.GetCustomAttribute<TAttribute>() is { } mark)
                yield return (field, mark);
        }
    }

    private static Dictionary<string, Type> Names()
    {
        if (_byName is not null)
            return _byName;
        _marked.Clear();
        _types = [.. AppDomain.CurrentDomain.GetAssemblies().Where(IsOurs)
            .OrderBy(assembly => assembly.GetName().Name, StringComparer.Ordinal)
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => !type.Name.Contains('<'))];
        var names = new Dictionary<string, Type>(_types.Count * 2);
        foreach (var type in _types)
            names[type.FullName!] = type;
        foreach (var type in _types)
            names.TryAdd(type.Name, type);
        return _byName = names;
    }

    /// <summary>The compiler leaves out references that an assembly doesn't use, so only the name tells.</summary>
    private static bool IsOurs(Assembly assembly) =>
        !assembly.IsDynamic && assembly.GetName().Name is { } name && (name == Product || name.StartsWith(Product + '.', StringComparison.Ordinal));
}
