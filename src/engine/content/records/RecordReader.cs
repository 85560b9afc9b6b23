using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tamsel.Engine;

/// <summary>
/// Creates the objects of a stored file. First all objects are created, then their fields are set, so that each reference finds
/// its object. Can run on any thread. Damaged data causes an <see cref="InvalidDataException"/>. Classes and fields that the
/// program does not know are skipped, with one message in the log.
/// </summary>
internal sealed class RecordReader
{
    private readonly byte[] _data;
    private readonly IReadOnlyList<Media> _media;
    private readonly Func<FileReference, Type, object?> _external;
    private readonly string _name;
    private readonly Dictionary<int, object> _records = [];
    private readonly Dictionary<Type, Field?[]> _fields = [];
    private readonly List<EngineObject?> _objects = [];
    private StoredClass[] _classes = [];
    private FileReference[] _externals = [];
    private int _at;

    /// <param name="external">Finds an object of another file, as the type that a field needs.</param>
    /// <param name="name">The name of the file in log messages.</param>
    internal RecordReader(byte[] data, IReadOnlyList<Media> media, Func<FileReference, Type, object?> external, string name) =>
        (_data, _media, _external, _name) = (data, media, external, name);

    /// <summary>The objects that code and other files can ask for. The main object comes first.</summary>
    internal List<(string Name, EngineObject? Object)> Exports { get; } = [];

    /// <summary>All assets of the file.</summary>
    internal IEnumerable<Asset> Assets => _objects.OfType<Asset>();

    /// <summary>The first pass: creates all objects.</summary>
    internal void Create()
    {
        if (_data.Length < 4 || ReadRaw<uint>() != RecordFormat.Magic)
            throw new InvalidDataException("it is no content of this version");
        _classes = new StoredClass[CheckCount(ReadCount())];
        for (int i = 0; i < _classes.Length; i++)
            _classes[i] = ReadClass();
        _externals = new FileReference[CheckCount(ReadCount())];
        for (int i = 0; i < _externals.Length; i++)
            _externals[i] = new FileReference(ReadText() ?? "", ReadText() ?? "");

        int count = CheckCount(ReadCount());
        for (int i = 0; i < count; i++)
            _objects.Add(ReadObject());
        count = CheckCount(ReadCount());
        for (int i = 0; i < count; i++)
            Exports.Add((ReadText() ?? "", ObjectAt(ReadCount())));
    }

    private EngineObject? ReadObject()
    {
        switch (ReadRaw<RecordFormat.Entry>())
        {
            case RecordFormat.Entry.SceneObject:
                var flags = ReadRaw<RecordFormat.ObjectFlags>();
                int parent = ReadCount();
                var made = SceneObject.Asleep(ReadText() ?? "", flags.HasFlag(RecordFormat.ObjectFlags.Rect));
                made.Layer = ReadCount();
                made.Tag = ReadText() ?? "";
                made.IsStatic = flags.HasFlag(RecordFormat.ObjectFlags.Static);
                made.IsHidden = flags.HasFlag(RecordFormat.ObjectFlags.Hidden);
                made.SetActiveQuietly(!flags.HasFlag(RecordFormat.ObjectFlags.Inactive));
                if (parent > 0)
                {
                    if (ObjectAt(parent - 1) is not SceneObject above)
                        throw new InvalidDataException("an object has no parent");
                    made.LinkTo(above, above.ChildCount);
                }
                return made;
            case RecordFormat.Entry.Component:
                var type = ClassAt(ReadCount()).Find(typeof(Component), _name);
                var owner = ObjectAt(ReadCount()) as SceneObject ?? throw new InvalidDataException("a component has no object");
                bool enabled = ReadRaw<byte>() != 0;
                if (type is not null && type.IsAssignableTo(typeof(Transform)))
                    return owner.Transform;
                if (Make(type) is not Component component)
                    return null;
                component.SetEnabledQuietly(enabled);
                owner.AddAsleep(component);
                return component;
            case RecordFormat.Entry.Asset:
                var assetType = ClassAt(ReadCount()).Find(typeof(Asset), _name);
                string name = ReadText() ?? "";
                if (Make(assetType) is not Asset asset)
                    return null;
                asset.Name = name;
                return asset;
            default:
                throw new InvalidDataException("an entry is of no known kind");
        }
    }

    private object? Make(Type? type)
    {
        try
        {
            return type is null ? null : FieldTable.Of(type).Create();
        }
        catch (Exception failure)
        {
            Log.Error($"{_name}: a {type!.Name} cannot be made: {(failure.InnerException ?? failure).Message}");
            return null;
        }
    }

    private StoredClass ReadClass()
    {
        string name = ReadText() ?? "";
        var fields = new (string, string)[CheckCount(ReadCount())];
        for (int i = 0; i < fields.Length; i++)
            fields[i] = (ReadText() ?? "", ReadText() ?? "");
        return new StoredClass(name, fields);
    }

    private StoredClass ClassAt(int index) =>
        (uint)index < (uint)_classes.Length ? _classes[index] : throw new InvalidDataException("a class number is wrong");

    private EngineObject? ObjectAt(int index) =>
        (uint)index < (uint)_objects.Count ? _objects[index] : throw new InvalidDataException("an object number is wrong");

    /// <summary>The second pass: sets the fields of all objects.</summary>
    internal void Fill()
    {
        int count = _objects.Count;
        for (int i = 0; i < count; i++)
        {
            if (_objects[i] is SceneObject)
                continue;
            int end = ReadBlock();
            if (_objects[i] is { } known)
                Guard(known, static (reader, known) => reader.ReadFields(known.GetType(), ref RawData.Of(known)));
            _at = end;
        }
        foreach (var asset in Assets)
            Guard(asset, static (_, asset) => FieldTable.Of(asset.GetType()).AfterRead(asset));
    }

    /// <summary>The last pass, on the main thread: lets components use the values of their fields.</summary>
    internal void FinishComponents()
    {
        foreach (var created in _objects)
        {
            if (created is Component and IFieldHooks)
                Guard(created, static (_, created) => ((IFieldHooks)created).AfterRead());
        }
    }

    /// <summary>Logs exceptions of a class that can't handle its fields. Only that object is affected.</summary>
    private void Guard(EngineObject about, Action<RecordReader, EngineObject> step)
    {
        try
        {
            step(this, about);
        }
        catch (Exception failure) when (failure is not InvalidDataException)
        {
            Log.Error($"{_name}: the {about.GetType().Name} of {about.Path} could not take its fields: {failure.Message}", about);
        }
    }

    internal void ReadFields(Type type, ref byte at)
    {
        Field?[]? fields = null;
        for (int index = ReadCount(); index != 0; index = ReadCount())
        {
            fields ??= FieldsOf(type);
            int end = ReadBlock();
            if (index > fields.Length)
                throw new InvalidDataException($"a field number of {type.Name} is wrong");
            if (fields[index - 1] is { } field)
                field.Kind.Load(ref Unsafe.AddByteOffset(ref at, field.Offset), this);
            _at = end;
        }
    }

    /// <summary>The fields in the order of the stored class, null where the program no longer has the field.</summary>
    private Field?[] FieldsOf(Type type)
    {
        if (_fields.TryGetValue(type, out var cached))
            return cached;
        var stored = Array.Find(_classes, stored => stored.Is(type))
            ?? throw new InvalidDataException($"the fields of {type.Name} are not described");
        return _fields[type] = stored.FieldsOf(type, _name);
    }

    /// <summary>Reads what <see cref="RecordWriter.WriteRecord"/> has written.</summary>
    internal object? ReadRecord(Type declared)
    {
        int tag = ReadCount();
        if (tag == 0)
            return null;
        if (tag == 1)
            return _records.GetValueOrDefault(ReadCount());
        var type = ClassAt(tag - 2).Find(declared, _name);
        int number = ReadCount();
        int end = ReadBlock();
        if (Make(type) is not { } record)
        {
            _at = end;
            return null;
        }
        _records[number] = record;
        ReadFields(record.GetType(), ref RawData.Of(record));
        FieldTable.Of(record.GetType()).AfterRead(record);
        return record;
    }

    /// <summary>Reads a reference as the type that a field needs. For a component type, a scene object gives its component.</summary>
    internal object? ReadReference(Type type)
    {
        int tag = ReadCount();
        if (tag == 0)
            return null;
        int number = (tag - 1) / 2;
        if ((tag & 1) != 0)
            return As(ObjectAt(number), type);
        if (number >= _externals.Length)
            throw new InvalidDataException("a reference number is wrong");
        return _external(_externals[number], type);
    }

    internal static object? As(EngineObject? found, Type type) =>
        type.IsInstanceOfType(found) ? found : found is SceneObject root ? root.Get(type) : null;

    internal Media? ReadMedia()
    {
        int number = ReadCount();
        if (number == 0)
            return null;
        return number <= _media.Count ? _media[number - 1] : throw new InvalidDataException("raw data is missing");
    }

    /// <summary>Reads a text, or null.</summary>
    internal string? ReadText()
    {
        int length = ReadCount() - 1;
        return length switch
        {
            < 0 => null,
            0 => "",
            _ => Encoding.UTF8.GetString(ReadBytes(length)),
        };
    }

    /// <summary>Reads a number with 7 bits per byte, so that small numbers need one byte only.</summary>
    internal int ReadCount()
    {
        uint count = 0;
        for (int shift = 0; shift < 35; shift += 7)
        {
            byte next = ReadRaw<byte>();
            count |= (uint)(next & 127) << shift;
            if (next < 128)
                return (int)count;
        }
        throw new InvalidDataException("a number is too long");
    }

    internal T ReadRaw<T>() where T : unmanaged => MemoryMarshal.Read<T>(ReadBytes(Unsafe.SizeOf<T>()));

    internal ReadOnlySpan<byte> ReadBytes(long count)
    {
        if (count < 0 || count > _data.Length - _at)
            throw new InvalidDataException("it ends too early");
        _at += (int)count;
        return _data.AsSpan(_at - (int)count, (int)count);
    }

    /// <summary>Checks the length of a list before memory is reserved for it. Each item needs at least one byte of the remaining data.</summary>
    internal int CheckCount(int count) =>
        (uint)count <= (uint)(_data.Length - _at) ? count : throw new InvalidDataException("a count is wrong");

    /// <summary>Reads the length of the next block.</summary>
    /// <returns>The position after the block.</returns>
    private int ReadBlock()
    {
        int length = BinaryPrimitives.ReadInt32LittleEndian(ReadBytes(4));
        if (length < 0 || length > _data.Length - _at)
            throw new InvalidDataException("it ends too early");
        return _at + length;
    }
}
