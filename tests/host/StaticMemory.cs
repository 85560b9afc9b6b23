using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tamsel.Tests;

/// <summary>
/// Remembers the static fields of classes, including the contents of their collections and plain objects,
/// and restores them. So each test finds the game as in a new process.
/// </summary>
public sealed class StaticMemory
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly List<(FieldInfo Field, object? Owner, object? Value)> _fields = [];
    private readonly List<(Array Array, Array Copy)> _arrays = [];
    private readonly HashSet<object> _seen = new(ReferenceEqualityComparer.Instance);
    private readonly HashSet<Assembly> _ours = [];

    public StaticMemory(params IEnumerable<Type> types)
    {
        var all = types.SelectMany(WithGenericBases).Distinct().ToArray();
        _ours.UnionWith(all.Select(type => type.Assembly));
        foreach (var type in all)
            Note(type);
        _seen.Clear();
    }

    /// <summary>Remembers the static fields of all game classes, and the engine's static events.</summary>
    internal static StaticMemory OfTheGame()
    {
        LocalPlayer.Current = new LocalPlayerAnswers();
        string[] game = ["Tamsel.Foundation", "Tamsel.Game", "Tamsel.Minigames", "Tamsel.Gallery"];
        var memory = new StaticMemory(game.SelectMany(name => Assembly.Load(name).GetTypes()));
        foreach (var field in typeof(GameLoop).Assembly.GetTypes().Where(type => !type.ContainsGenericParameters).SelectMany(StaticFields))
        {
            if (field.FieldType.IsSubclassOf(typeof(Delegate)) && !field.IsInitOnly)
                memory._fields.Add((field, null, field.GetValue(null)));
        }
        return memory;
    }

    public void Restore()
    {
        foreach (var (array, copy) in _arrays)
            Array.Copy(copy, array, copy.Length);
        foreach (var (field, owner, value) in _fields)
            field.SetValue(owner, value);
    }

    /// <summary>The type itself and its generic base classes. Singletons often keep their instance in such a base.</summary>
    private static IEnumerable<Type> WithGenericBases(Type type)
    {
        if (type.ContainsGenericParameters)
            yield break;
        yield return type;
        for (var at = type.BaseType; at is not null; at = at.BaseType)
        {
            if (at.IsGenericType && at.Assembly.GetName().Name!.StartsWith("Tamsel.") && at.Assembly != typeof(GameLoop).Assembly)
                yield return at;
        }
    }

    // Classes whose names start with '<' are caches made by the compiler. They need no restoring.
    private static IEnumerable<FieldInfo> StaticFields(Type type) => type.Name.StartsWith('<') ? []
        : type.GetFields(BindingFlags.Static | Own).Where(field => !field.IsLiteral);

    private void Note(Type type)
    {
        var fields = StaticFields(type).ToArray();
        if (fields.Length == 0)
            return;
        try
        {
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        }
        catch (TypeInitializationException failure)
        {
            throw new InvalidOperationException($"The static fields of {type} can't be set before the game runs: fill them on first use.",
                failure.InnerException);
        }
        foreach (var field in fields)
        {
            object? value = field.GetValue(null);
            if (!field.IsInitOnly)
                _fields.Add((field, null, value));
            NoteContents(value);
        }
    }

    private void NoteContents(object? value)
    {
        if (value is null || value.GetType() is not { IsPrimitive: false, IsEnum: false } type || !HasContents(type))
            return;
        if (!type.IsValueType && !_seen.Add(value))
            return;
        if (value is Array array)
        {
            _arrays.Add((array, (Array)array.Clone()));
            if (!type.GetElementType()!.IsPrimitive)
            {
                foreach (object? item in array)
                    NoteContents(item);
            }
            return;
        }
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            foreach (var field in at.GetFields(BindingFlags.Instance | Own))
            {
                object? part = field.GetValue(value);
                // Structs are copies here. The field that holds the struct restores all of it.
                if (!type.IsValueType)
                    _fields.Add((field, value, part));
                NoteContents(part);
            }
        }
    }

    /// <summary>True for collections and for the game's plain objects. Engine objects are destroyed with the engine.</summary>
    private bool HasContents(Type type) => type.IsArray
        || type.Namespace?.StartsWith("System.Collections") == true
        || type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(Lazy<>) || type.FullName!.StartsWith("System.ValueTuple"))
        || _ours.Contains(type.Assembly) && !type.IsAssignableTo(typeof(EngineObject)) && !type.IsAssignableTo(typeof(Delegate));
}
