using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// The authored fields of a class or struct, in the order of declaration, those of the base class first. Created once per type.
/// Content, copies and JSON all use these tables.
/// </summary>
public sealed class FieldTable
{
    private static readonly ConcurrentDictionary<Type, FieldTable> _cache = new();

    private readonly bool _hasHooks;
    private object? _prototype;

    private FieldTable(Type type)
    {
        Type = type;
        _hasHooks = type.IsAssignableTo(typeof(IFieldHooks));
        var found = Collect(type);
        var offsets = FieldOffsets.Of(type, found);
        var fields = new Field[found.Count];
        for (int i = 0; i < fields.Length; i++)
            fields[i] = new Field(found[i], offsets[i]);
        Fields = fields;
    }

    public Type Type { get; }
    public IReadOnlyList<Field> Fields { get; }

    public static FieldTable Of(Type type) =>
        _cache.TryGetValue(type, out var cached) ? cached : _cache.GetOrAdd(type, static t => new FieldTable(t));

    private static List<FieldInfo> Collect(Type type)
    {
        var fields = new List<FieldInfo>();
        for (var at = type; at is not null && at != typeof(object) && at != typeof(ValueType); at = at.BaseType)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            fields.InsertRange(0, at.GetFields(own).Where(IsAuthored).OrderBy(field => field.MetadataToken));
        }
        return fields;
    }

    private static bool IsAuthored(FieldInfo field)
    {
        bool marked = field.IsDefined(typeof(AuthoredAttribute), false);
        if (!marked && (!field.IsPublic || field.IsInitOnly || field.IsDefined(typeof(RuntimeAttribute), false)))
            return false;
        // Fields with the type of a component interface only count if they are marked. Public ones are mostly set by code.
        if (FieldKind.Of(field.FieldType) is { } kind && (marked || !field.FieldType.IsInterface))
            return true;
        if (marked)
            Log.Error($"{field.DeclaringType!.Name}.{field.Name} is marked [Authored], but content cannot hold a {field.FieldType.Name}. "
                + "Mark its class [Authored] too, or use a list instead of another collection.");
        return false;
    }

    /// <summary>Finds a field by its exact name or by a former name.</summary>
    public Field? Find(string name)
    {
        foreach (var field in Fields)
        {
            if (field.Name == name)
                return field;
        }
        foreach (var field in Fields)
        {
            if (field.FormerNames.Contains(name))
                return field;
        }
        return null;
    }

    /// <summary>Finds a field by the name that content uses: upper and lower case and a leading underscore don't matter.</summary>
    internal Field? FindLoosely(string name)
    {
        if (Find(name) is { } exact)
            return exact;
        foreach (var field in Fields)
        {
            if (field.Name.AsSpan().TrimStart('_').Equals(name.AsSpan().TrimStart('_'), StringComparison.OrdinalIgnoreCase))
                return field;
        }
        return null;
    }

    internal object Create() => Activator.CreateInstance(Type, nonPublic: true)!;

    /// <summary>An instance with the values from the constructor. Fields with these values need not be stored.</summary>
    internal object Prototype => _prototype ??= Create();

    /// <summary>Copies all fields. The caller must call <see cref="AfterRead"/> on the copy afterwards.</summary>
    internal void Copy(object from, object to, Copier copier)
    {
        if (_hasHooks)
            ((IFieldHooks)from).BeforeWrite();
        Copy(ref RawData.Of(from), ref RawData.Of(to), copier);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Copy(ref byte from, ref byte to, Copier copier)
    {
        foreach (var field in (Field[])Fields)
            field.Kind.Copy(ref Unsafe.AddByteOffset(ref from, field.Offset), ref Unsafe.AddByteOffset(ref to, field.Offset), copier);
    }

    /// <summary>Call after the fields of an instance were set.</summary>
    internal void AfterRead(object instance)
    {
        if (_hasHooks)
            ((IFieldHooks)instance).AfterRead();
    }

    /// <summary>Call before the fields of an instance are read.</summary>
    internal void BeforeWrite(object instance)
    {
        if (_hasHooks)
            ((IFieldHooks)instance).BeforeWrite();
    }

    internal bool AreSame(ref byte a, ref byte b)
    {
        foreach (var field in Fields)
        {
            if (!field.Kind.AreSame(ref Unsafe.AddByteOffset(ref a, field.Offset), ref Unsafe.AddByteOffset(ref b, field.Offset)))
                return false;
        }
        return true;
    }
}
