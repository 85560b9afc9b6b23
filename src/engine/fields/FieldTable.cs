using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// The authored fields of a class or struct, base class first, in declaration order. Made once per type; content, copies
/// and JSON all go through it.
/// </summary>
public sealed class FieldTable
{
    private static readonly ConcurrentDictionary<Type, FieldTable> _known = new();

    private readonly bool _hooks;
    private object? _prototype;

    private FieldTable(Type type)
    {
        Type = type;
        _hooks = type.IsAssignableTo(typeof(IFieldHooks));
        var found = Collect(type);
        var offsets = FieldOffsets.Of(type, found);
        var fields = new Field[found.Count];
        for (int i = 0; i < fields.Length; i++)
            fields[i] = new Field(found[i], offsets[i]);
        Fields = fields;
    }

    public Type Type { get; }
    public IReadOnlyList<Field> Fields { get; }

    public static FieldTable Of(Type type) => _known.TryGetValue(type, out var known) ? known : _known.GetOrAdd(type, static t => new FieldTable(t));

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
        // Interfaces of components can hold references too, but a public field of one is mostly set by code.
        if (FieldKind.Of(field.FieldType) is { } kind && (marked || !field.FieldType.IsInterface))
            return true;
        if (marked)
            Log.Error($"{field.DeclaringType!.Name}.{field.Name} is marked [Authored], but content cannot hold a {field.FieldType.Name}. Mark its class [Authored] too, or use a list instead of another collection.");
        return false;
    }

    /// <summary>A field by its exact name or a former one.</summary>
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

    /// <summary>A field as content may write it: without the underscore of a private one, its letters small or not.</summary>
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

    // --- For the engine -----------------------------------------------------------------------------------------

    internal object Create() => Activator.CreateInstance(Type, nonPublic: true)!;

    /// <summary>An instance as its constructor leaves it: what needs not be stored.</summary>
    internal object Prototype => _prototype ??= Create();

    /// <summary>Copies all fields; <see cref="IFieldHooks.AfterRead"/> is left to the caller.</summary>
    internal void Copy(object from, object to, Copier copier)
    {
        if (_hooks)
            ((IFieldHooks)from).BeforeWrite();
        Copy(ref RawData.Of(from), ref RawData.Of(to), copier);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Copy(ref byte from, ref byte to, Copier copier)
    {
        foreach (var field in (Field[])Fields)
            field.Kind.Copy(ref Unsafe.AddByteOffset(ref from, field.Offset), ref Unsafe.AddByteOffset(ref to, field.Offset), copier);
    }

    internal void Read(object instance)
    {
        if (_hooks)
            ((IFieldHooks)instance).AfterRead();
    }

    internal void Write(object instance)
    {
        if (_hooks)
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
