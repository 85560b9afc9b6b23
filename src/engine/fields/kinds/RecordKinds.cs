/*
 * Lets classes and structs with authored fields be the values of fields themselves. RecordKind
 * goes by the class of the object, not of the field, and deals with null and with records that are
 * shared or contain themselves. StructKind works in place, through a reference to the struct's
 * memory, and calls the hooks itself: BeforeWrite before the fields are read, AfterRead once they
 * are set. Both leave the fields to a FieldTable, the record reader and writer, or FieldJson, and
 * both accept text only if there is a TextForm for the type.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>Common to classes and structs with authored fields.</summary>
internal interface IRecordKind
{
    /// <summary>A new record with the values from its constructor. Null for an abstract class.</summary>
    object? Fresh();
}

/// <summary>Handles authored classes. A field can also hold a derived class, with additional fields.</summary>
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
        // A record that was already copied gives the same copy again, so two fields that share a
        // record also share its copy.
        if (copier.TryGetRecord(from, out object? copied))
        {
            to = (T?)copied;
            return;
        }
        var table = FieldTable.Of(from.GetType());
        object copy = table.Create();
        // Must come before the fields are copied. A record that leads back to itself then finds
        // this copy, where it would otherwise be copied without end.
        copier.Add(from, copy);
        table.Copy(from, copy, copier);
        table.AfterRead(copy);
        to = (T)copy;
    }

    internal override bool AreSame(ref T? a, ref T? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        // Objects of different classes are never the same, even if their fields are equal.
        if (a is null || b is null || a.GetType() != b.GetType())
            return false;
        var table = FieldTable.Of(a.GetType());
        // The hooks may change the fields, so both must run before the comparison. Comparing can
        // therefore modify the two records.
        table.BeforeWrite(a);
        table.BeforeWrite(b);
        return table.AreSame(ref RawData.Of(a), ref RawData.Of(b));
    }

    internal override void Save(ref T? value, RecordWriter writer) => writer.WriteRecord(value);
    internal override void Load(ref T? value, RecordReader reader) => value = (T?)reader.ReadRecord(typeof(T));

    /// <summary>
    /// Writes null as a new record, so that readers find all fields. Classes that can contain themselves stay null, because that
    /// would never end.
    /// </summary>
    internal override void WriteJson(ref T? value, Utf8JsonWriter json)
    {
        // An existing record is written whatever its class. Only null needs the choice: a class
        // with a field of its own type would get a new record inside each new record.
        object? record = value ?? (typeof(T).IsAbstract || RecordCycles.CanHoldItself(typeof(T)) ? null : Fresh());
        if (record is null)
            json.WriteNullValue();
        else
            FieldJson.Write(json, record);
    }

    /// <summary>
    /// Reads into the existing record, so everything that refers to it sees the change. A JSON null
    /// leaves the field as it is.
    /// </summary>
    internal override void ReadJson(ref T? value, ref Utf8JsonReader json)
    {
        if (json.TokenType != JsonTokenType.StartObject)
        {
            json.Skip();
            return;
        }
        // Stays null if the class is abstract. There is nothing to read into then, so the object
        // is skipped to keep the reader in step.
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

/// <summary>Handles authored structs. Their hooks must work on the struct's own memory, not on a copy.</summary>
internal sealed class StructKind<T> : FieldKind<T>, IRecordKind where T : struct
{
    /// <summary>
    /// Takes the struct by reference. Casting it to IFieldHooks would box it, and the hook would
    /// change only the boxed copy.
    /// </summary>
    private delegate void Hook(ref T value);

    private static readonly TextForm<T>? _text = TextForm<T>.Find();
    private static readonly Hook? _beforeWrite, _afterRead;
    private FieldTable? _table;

    /// <summary>
    /// T is not constrained to IFieldHooks, so Before and After are closed over it by reflection.
    /// That throws for a struct without the interface, hence the early return, which leaves both
    /// hooks null.
    /// </summary>
    static StructKind()
    {
        if (!typeof(T).IsAssignableTo(typeof(IFieldHooks)))
            return;
        _beforeWrite = Bind(nameof(Before));
        _afterRead = Bind(nameof(After));

        static Hook Bind(string name) =>
            typeof(StructKind<T>).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(typeof(T)).CreateDelegate<Hook>();
    }

    private static void Before<TSelf>(ref TSelf value) where TSelf : struct, IFieldHooks => value.BeforeWrite();
    private static void After<TSelf>(ref TSelf value) where TSelf : struct, IFieldHooks => value.AfterRead();

    private FieldTable Table => _table ??= FieldTable.Of(typeof(T));

    internal override string Form => "Struct";
    internal override string Spelling => _text?.Spelling ?? $"an element <{typeof(T).Name} …/> inside";
    internal override bool IsPlain { get; } = HoldsOnlyValues(typeof(T));

    /// <summary>
    /// Looks at all instance fields, authored or not, so a private list makes the struct not plain.
    /// Strings are accepted because they can't change and copies can share them. Primitives must be
    /// tested before the fields, because an int has a field of type int and the search would not
    /// end.
    /// </summary>
    private static bool HoldsOnlyValues(Type type)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        return type == typeof(string) || type.IsPrimitive || type.IsEnum
            || type.IsValueType && type.GetFields(all).All(field => HoldsOnlyValues(field.FieldType));
    }

    /// <summary>
    /// Runs a parameterless constructor if the struct declares one, which default would not do.
    /// </summary>
    public object Fresh() => Activator.CreateInstance<T>();

    private static ref byte Place(ref T value) => ref Unsafe.As<T, byte>(ref value);

    internal override void Copy(ref T from, ref T to, Copier copier)
    {
        // A plain struct is copied whole, with the fields that are not authored, and without
        // hooks.
        if (IsPlain)
        {
            to = from;
            return;
        }
        _beforeWrite?.Invoke(ref from);
        // The copy starts from zeros, not from the constructor. What Table.Copy does not set stays
        // zero unless AfterRead fills it.
        to = default;
        Table.Copy(ref Place(ref from), ref Place(ref to), copier);
        _afterRead?.Invoke(ref to);
    }

    internal override bool AreSame(ref T a, ref T b)
    {
        _beforeWrite?.Invoke(ref a);
        _beforeWrite?.Invoke(ref b);
        return Table.AreSame(ref Place(ref a), ref Place(ref b));
    }

    internal override void Save(ref T value, RecordWriter writer)
    {
        _beforeWrite?.Invoke(ref value);
        writer.WriteFields(Table, ref Place(ref value));
    }

    internal override void Load(ref T value, RecordReader reader)
    {
        // Starts from the constructor's values, which stay in the fields that the reader does not
        // set.
        value = Activator.CreateInstance<T>();
        reader.ReadFields(typeof(T), ref Place(ref value));
        _afterRead?.Invoke(ref value);
    }

    internal override void WriteJson(ref T value, Utf8JsonWriter json)
    {
        _beforeWrite?.Invoke(ref value);
        FieldJson.WriteFields(json, Table, ref Place(ref value));
    }

    internal override void ReadJson(ref T value, ref Utf8JsonReader json)
    {
        if (json.TokenType != JsonTokenType.StartObject)
        {
            json.Skip();
            return;
        }
        // Reads over the current value, with no reset before. AfterRead follows only if there was
        // an object to read.
        FieldJson.ReadFields(Table, ref Place(ref value), ref json);
        _afterRead?.Invoke(ref value);
    }

    internal override bool TryParse(ref T value, string text)
    {
        if (_text is null || !_text.TryParse(text, out var read))
            return false;
        value = read;
        return true;
    }
}
