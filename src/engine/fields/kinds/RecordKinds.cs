using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>What the reader of authored content needs to know of records.</summary>
internal interface IRecordKind
{
    /// <summary>A new record as its constructor leaves it; none for an abstract class.</summary>
    object? Fresh();
}

/// <summary>Authored classes. The value's own class decides which fields it has, not the field's.</summary>
internal sealed class RecordKind<T> : FieldKind<T?>, IRecordKind where T : class
{
    private static readonly TextForm<T>? _text = TextForm<T>.Find();
    private static readonly bool _isWiring = typeof(T).IsAssignableTo(typeof(WiredCalls));

    internal override string Form => "Record";
    internal override string Spelling => _text?.Spelling ?? $"an element <{typeof(T).Name} …/> inside";
    internal override bool IsInJson => !_isWiring;

    public object? Fresh() => typeof(T).IsAbstract ? null : FieldTable.Of(typeof(T)).Create();

    internal override void Copy(ref T? from, ref T? to, Copier copier)
    {
        if (from is null)
        {
            to = null;
            return;
        }
        if (copier.TryGetRecord(from, out object? known))
        {
            to = (T?)known;
            return;
        }
        var table = FieldTable.Of(from.GetType());
        object copy = table.Create();
        copier.Add(from, copy);
        table.Copy(from, copy, copier);
        table.Read(copy);
        to = (T)copy;
    }

    internal override bool AreSame(ref T? a, ref T? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        if (a is null || b is null || a.GetType() != b.GetType())
            return false;
        var table = FieldTable.Of(a.GetType());
        table.Write(a);
        table.Write(b);
        return table.AreSame(ref RawData.Of(a), ref RawData.Of(b));
    }

    internal override void Save(ref T? value, RecordWriter writer) => writer.WriteRecord(value);
    internal override void Load(ref T? value, RecordReader reader) => value = (T?)reader.ReadRecord(typeof(T));

    /// <summary>No record is written as a fresh one, so that every reader finds all fields; only where that would never end as null.</summary>
    internal override void WriteJson(ref T? value, Utf8JsonWriter json)
    {
        object? record = value ?? (typeof(T).IsAbstract || RecordCycles.CanHoldItself(typeof(T)) ? null : Fresh());
        if (record is null)
            json.WriteNullValue();
        else
            FieldJson.Write(json, record);
    }

    internal override void ReadJson(ref T? value, ref Utf8JsonReader json)
    {
        if (json.TokenType != JsonTokenType.StartObject)
        {
            json.Skip();
            return;
        }
        value ??= (T?)Fresh();
        if (value is null)
            json.Skip();
        else
            FieldJson.ReadOver(value, ref json);
    }

    internal override bool TryParse(ref T? value, string text)
    {
        if (_text is null || !_text.TryParse(text, out var read))
            return false;
        value = read;
        return true;
    }
}

/// <summary>Authored structs. They lie inside their owner, so that hooks have to work on them in place.</summary>
internal sealed class StructKind<T> : FieldKind<T>, IRecordKind where T : struct
{
    private delegate void Hook(ref T value);

    private static readonly TextForm<T>? _text = TextForm<T>.Find();
    private static readonly Hook? _before, _after;
    private FieldTable? _table;

    static StructKind()
    {
        if (!typeof(T).IsAssignableTo(typeof(IFieldHooks)))
            return;
        _before = Bind(nameof(Before));
        _after = Bind(nameof(After));

        static Hook Bind(string name) =>
            typeof(StructKind<T>).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(typeof(T)).CreateDelegate<Hook>();
    }

    private static void Before<TSelf>(ref TSelf value) where TSelf : struct, IFieldHooks => value.BeforeWrite();
    private static void After<TSelf>(ref TSelf value) where TSelf : struct, IFieldHooks => value.AfterRead();

    private FieldTable Table => _table ??= FieldTable.Of(typeof(T));

    internal override string Form => "Struct";
    internal override string Spelling => _text?.Spelling ?? $"an element <{typeof(T).Name} …/> inside";
    internal override bool IsPlain { get; } = HoldsOnlyValues(typeof(T));

    private static bool HoldsOnlyValues(Type type) => type == typeof(string) || type.IsPrimitive || type.IsEnum || type.IsValueType
        && type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).All(field => HoldsOnlyValues(field.FieldType));

    public object Fresh() => Activator.CreateInstance<T>();

    private static ref byte Place(ref T value) => ref Unsafe.As<T, byte>(ref value);

    internal override void Copy(ref T from, ref T to, Copier copier)
    {
        if (IsPlain)
        {
            to = from;
            return;
        }
        _before?.Invoke(ref from);
        to = default;
        Table.Copy(ref Place(ref from), ref Place(ref to), copier);
        _after?.Invoke(ref to);
    }

    internal override bool AreSame(ref T a, ref T b)
    {
        _before?.Invoke(ref a);
        _before?.Invoke(ref b);
        return Table.AreSame(ref Place(ref a), ref Place(ref b));
    }

    internal override void Save(ref T value, RecordWriter writer)
    {
        _before?.Invoke(ref value);
        writer.WriteFields(Table, ref Place(ref value));
    }

    internal override void Load(ref T value, RecordReader reader)
    {
        value = Activator.CreateInstance<T>();
        reader.ReadFields(typeof(T), ref Place(ref value));
        _after?.Invoke(ref value);
    }

    internal override void WriteJson(ref T value, Utf8JsonWriter json)
    {
        _before?.Invoke(ref value);
        FieldJson.WriteFields(json, Table, ref Place(ref value));
    }

    internal override void ReadJson(ref T value, ref Utf8JsonReader json)
    {
        if (json.TokenType != JsonTokenType.StartObject)
        {
            json.Skip();
            return;
        }
        FieldJson.ReadFields(Table, ref Place(ref value), ref json);
        _after?.Invoke(ref value);
    }

    internal override bool TryParse(ref T value, string text)
    {
        if (_text is null || !_text.TryParse(text, out var read))
            return false;
        value = read;
        return true;
    }
}

/// <summary>Reaches the static members of <see cref="ITextForm{TSelf}"/> where the type has them.</summary>
internal abstract class TextForm<T>
{
    internal abstract string Spelling { get; }
    internal abstract bool TryParse(string text, out T value);

    internal static TextForm<T>? Find() =>
        typeof(T).GetInterfaces().Any(i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(ITextForm<>) && i.GenericTypeArguments[0] == typeof(T))
            ? (TextForm<T>)Activator.CreateInstance(typeof(OwnTextForm<>).MakeGenericType(typeof(T)))!
            : null;
}

internal sealed class OwnTextForm<T> : TextForm<T> where T : ITextForm<T>
{
    internal override string Spelling => T.Spelling;
    internal override bool TryParse(string text, out T value) => T.TryParse(text, out value!);
}

/// <summary>Tells the classes whose records can hold further records of the same class.</summary>
internal static class RecordCycles
{
    private static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, bool> _known = new();

    internal static bool CanHoldItself(Type type) => _known.GetOrAdd(type, static t => Reaches(t, t, []));

    private static bool Reaches(Type from, Type target, HashSet<Type> seen)
    {
        if (!seen.Add(from))
            return false;
        foreach (var field in FieldTable.Of(from).Fields)
        {
            var kind = field.Kind is ISequenceKind sequence ? sequence.Item : field.Kind;
            if (kind is IRecordKind && kind.IsInJson && (kind.Type.IsAssignableFrom(target) || Reaches(kind.Type, target, seen)))
                return true;
        }
        return false;
    }
}
