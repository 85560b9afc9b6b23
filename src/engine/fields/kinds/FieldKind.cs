using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>
/// Handles the values of one type: copies and compares them, stores them in content, and converts them to JSON and from text.
/// A value is passed as a reference to its memory, which may be in an object, a list or a struct.
/// </summary>
internal abstract class FieldKind
{
    private static readonly ConcurrentDictionary<Type, FieldKind?> _cache = new();

    internal abstract Type Type { get; }

    /// <summary>The name of the stored form. Content that was stored in another form is not read.</summary>
    internal abstract string Form { get; }

    /// <summary>Describes how content writes the value, for error messages: "three numbers, such as 1 2 3".</summary>
    internal abstract string Spelling { get; }

    /// <summary>True for values without references, which can be copied byte by byte.</summary>
    internal virtual bool IsPlain => false;

    /// <summary>False for references to engine objects, because they have no meaning outside this process.</summary>
    internal virtual bool IsInJson => true;

    internal abstract void Copy(ref byte from, ref byte to, Copier copier);
    internal abstract bool AreSame(ref byte a, ref byte b);
    internal abstract void Save(ref byte at, RecordWriter writer);
    internal abstract void Load(ref byte at, RecordReader reader);
    internal abstract void WriteJson(ref byte at, Utf8JsonWriter json);

    /// <summary>Reads the current value of the JSON reader. If it has an unsuitable type, the field does not change.</summary>
    internal abstract void ReadJson(ref byte at, ref Utf8JsonReader json);

    /// <summary>Reads the text of an attribute. False if the text is not valid.</summary>
    internal abstract bool TryParse(ref byte at, string text);

    internal abstract object? Get(ref byte at);
    internal abstract void Set(ref byte at, object? value);

    /// <summary>The kind for a type. Null if content can't hold such values.</summary>
    internal static FieldKind? Of(Type type) => _cache.TryGetValue(type, out var cached) ? cached : _cache.GetOrAdd(type, Make);

    private static FieldKind? Make(Type type)
    {
        if (type == typeof(string))
            return new TextKind();
        if (type == typeof(bool))
            return new BoolKind();
        if (type == typeof(Vector2))
            return new FloatsKind<Vector2>("x", "y");
        if (type == typeof(Vector3))
            return new FloatsKind<Vector3>("x", "y", "z");
        if (type == typeof(Vector4))
            return new FloatsKind<Vector4>("x", "y", "z", "w");
        if (type == typeof(Quaternion))
            return new RotationKind();
        if (type == typeof(Color))
            return new ColorKind();
        if (type == typeof(Media))
            return new MediaKind();
        if (type.IsEnum)
            return Make(typeof(EnumKind<>), type);
        if (type.IsPrimitive && type != typeof(char) && type != typeof(nint) && type != typeof(nuint))
            return Make(typeof(NumberKind<>), type);
        if (type.IsSZArray)
            return Of(type.GetElementType()!) is { IsList: false } ? Make(typeof(ArrayKind<>), type.GetElementType()!) : null;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Of(type.GenericTypeArguments[0]) is { IsList: false } ? Make(typeof(ListKind<>), type.GenericTypeArguments[0]) : null;
        if (type.IsAssignableTo(typeof(EngineObject)) || type.IsInterface && type.IsAssignableTo(typeof(IComponent)))
            return Make(typeof(ReferenceKind<>), type);
        if (!type.IsDefined(typeof(AuthoredAttribute), true))
            return null;
        return Make(type.IsValueType ? typeof(StructKind<>) : typeof(RecordKind<>), type);
    }

    internal virtual bool IsList => false;

    private static FieldKind Make(Type kind, Type of)
    {
        const BindingFlags constructors = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;
        return (FieldKind)Activator.CreateInstance(kind.MakeGenericType(of), constructors, null, null, null)!;
    }
}

/// <summary>Base of the kinds for a known type. Turns references to memory into references to values of that type.</summary>
internal abstract class FieldKind<T> : FieldKind
{
    internal sealed override Type Type => typeof(T);

    internal sealed override void Copy(ref byte from, ref byte to, Copier copier) => Copy(ref At(ref from), ref At(ref to), copier);
    internal sealed override bool AreSame(ref byte a, ref byte b) => AreSame(ref At(ref a), ref At(ref b));
    internal sealed override void Save(ref byte at, RecordWriter writer) => Save(ref At(ref at), writer);
    internal sealed override void Load(ref byte at, RecordReader reader) => Load(ref At(ref at), reader);
    internal sealed override void WriteJson(ref byte at, Utf8JsonWriter json) => WriteJson(ref At(ref at), json);
    internal sealed override void ReadJson(ref byte at, ref Utf8JsonReader json) => ReadJson(ref At(ref at), ref json);
    internal sealed override bool TryParse(ref byte at, string text) => TryParse(ref At(ref at), text);
    internal sealed override object? Get(ref byte at) => At(ref at);
    internal sealed override void Set(ref byte at, object? value) => At(ref at) = (T)value!;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ref T At(ref byte place) => ref Unsafe.As<byte, T>(ref place);

    internal virtual void Copy(ref T from, ref T to, Copier copier) => to = from;
    internal virtual bool AreSame(ref T a, ref T b) => EqualityComparer<T>.Default.Equals(a, b);
    internal abstract void Save(ref T value, RecordWriter writer);
    internal abstract void Load(ref T value, RecordReader reader);
    internal abstract void WriteJson(ref T value, Utf8JsonWriter json);
    internal abstract void ReadJson(ref T value, ref Utf8JsonReader json);
    internal virtual bool TryParse(ref T value, string text) => false;
}
