using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tamsel.Engine;

/// <summary>Writes objects in their stored form. Fields that still have the value from the constructor are left out.</summary>
internal sealed class RecordWriter
{
    private readonly Func<EngineObject, FileReference?> _external;
    private readonly Dictionary<EngineObject, int> _numbers = new(ReferenceEqualityComparer.Instance);
    private readonly List<EngineObject> _objects = [];
    private readonly Dictionary<FileReference, int> _externals = [];
    private readonly Dictionary<Type, int> _classes = [];
    private readonly List<Type> _classList = [];
    private readonly Dictionary<object, int> _records = new(ReferenceEqualityComparer.Instance);
    private readonly List<Media> _media = [];
    private byte[] _data = new byte[4096];
    private int _length;

    private RecordWriter(Func<EngineObject, FileReference?> external) => _external = external;

    /// <summary>All classes whose objects are stored in the file.</summary>
    internal IReadOnlyList<Type> Types => _classList;

    /// <param name="exports">The objects that code and other files can ask for, the main object first. Scene objects include their children.</param>
    /// <param name="external">Returns a reference for objects that belong to another file, and null for all others.</param>
    internal static StoredFile Write(
        IReadOnlyList<(string Name, EngineObject Object)> exports, Func<EngineObject, FileReference?> external, out RecordWriter writer)
    {
        writer = new RecordWriter(external);
        return writer.Write(exports);
    }

    private StoredFile Write(IReadOnlyList<(string Name, EngineObject Object)> exports)
    {
        foreach (var (_, root) in exports)
            Number(root);

        // Assets that only occur in fields are added to the list during this loop.
        for (int i = 0; i < _objects.Count; i++)
        {
            if (_objects[i] is SceneObject)
                continue;
            var table = FieldTable.Of(_objects[i].GetType());
            if (_objects[i] is Asset)
                table.BeforeWrite(_objects[i]);
            int block = BeginBlock();
            WriteFields(table, ref RawData.Of(_objects[i]));
            EndBlock(block);
        }
        byte[] fields = _data.AsSpan(0, _length).ToArray();
        _length = 0;

        // The list of objects is also written before the table of classes, because it adds classes. The file has the table first.
        WriteObjects(exports);
        byte[] objects = _data.AsSpan(0, _length).ToArray();
        _length = 0;

        WriteRaw(RecordFormat.Magic);
        WriteClasses();
        WriteCount(_externals.Count);
        foreach (var reference in _externals.Keys)
        {
            WriteText(reference.Path);
            WriteText(reference.Name);
        }
        WriteBytes(objects);
        WriteBytes(fields);
        return new StoredFile(_data.AsSpan(0, _length).ToArray(), _media);
    }

    private void WriteClasses()
    {
        WriteCount(_classList.Count);
        foreach (var type in _classList)
        {
            var fields = FieldTable.Of(type).Fields;
            WriteText(type.FullName);
            WriteCount(fields.Count);
            foreach (var field in fields)
            {
                WriteText(field.Name);
                WriteText(field.Kind.Form);
            }
        }
    }

    private void WriteObjects(IReadOnlyList<(string Name, EngineObject Object)> exports)
    {
        WriteCount(_objects.Count);
        foreach (var entry in _objects)
        {
            switch (entry)
            {
                case SceneObject o:
                    WriteRaw(RecordFormat.Entry.SceneObject);
                    WriteRaw((o.Transform is Rect ? RecordFormat.ObjectFlags.Rect : 0) | (o.ActiveSelf ? 0 : RecordFormat.ObjectFlags.Inactive)
                        | (o.IsStatic ? RecordFormat.ObjectFlags.Static : 0) | (o.IsHidden ? RecordFormat.ObjectFlags.Hidden : 0));
                    WriteCount(o.Parent is null ? 0 : _numbers[o.Parent] + 1);
                    WriteText(o.Name);
                    WriteCount(o.Layer);
                    WriteText(o.Tag);
                    break;
                case Component component:
                    WriteRaw(RecordFormat.Entry.Component);
                    WriteCount(ClassOf(component.GetType()));
                    WriteCount(_numbers[component.SceneObject]);
                    WriteRaw(component.Enabled);
                    break;
                default:
                    WriteRaw(RecordFormat.Entry.Asset);
                    WriteCount(ClassOf(entry.GetType()));
                    WriteText(entry.Name);
                    break;
            }
        }
        WriteCount(exports.Count);
        foreach (var (name, root) in exports)
        {
            WriteText(name);
            WriteCount(_numbers[root]);
        }
    }

    /// <summary>Gives an object the next number, and then its components and children.</summary>
    private void Number(EngineObject entry)
    {
        if (!_numbers.TryAdd(entry, _objects.Count))
            return;
        _objects.Add(entry);
        if (entry is not SceneObject root)
            return;
        foreach (var component in root.Components)
            Number(component);
        foreach (var child in root.Children)
            Number(child);
    }

    /// <summary>The number of a class in the table of classes.</summary>
    private int ClassOf(Type type)
    {
        if (_classes.TryGetValue(type, out int number))
            return number;
        _classes.Add(type, _classList.Count);
        _classList.Add(type);
        return _classList.Count - 1;
    }

    /// <summary>Writes the changed fields of an object, each as its number and a block. A 0 marks the end.</summary>
    internal void WriteFields(FieldTable table, ref byte at)
    {
        ClassOf(table.Type);
        ref byte original = ref RawData.Of(table.Prototype);
        for (int i = 0; i < table.Fields.Count; i++)
        {
            var field = table.Fields[i];
            ref byte value = ref Unsafe.AddByteOffset(ref at, field.Offset);
            if (field.Kind.AreSame(ref value, ref Unsafe.AddByteOffset(ref original, field.Offset)))
                continue;
            WriteCount(i + 1);
            int block = BeginBlock();
            field.Kind.Save(ref value, this);
            EndBlock(block);
        }
        WriteCount(0);
    }

    /// <summary>
    /// Writes a record once, and then refers to it by number. Null is 0. A known record is 1 and its number. A new one is its class
    /// plus 2, its number and its fields.
    /// </summary>
    internal void WriteRecord(object? record)
    {
        if (record is null)
        {
            WriteCount(0);
            return;
        }
        if (_records.TryGetValue(record, out int number))
        {
            WriteCount(1);
            WriteCount(number);
            return;
        }
        var table = FieldTable.Of(record.GetType());
        table.BeforeWrite(record);
        WriteCount(ClassOf(record.GetType()) + 2);
        WriteCount(_records.Count);
        _records.Add(record, _records.Count);
        int block = BeginBlock();
        WriteFields(table, ref RawData.Of(record));
        EndBlock(block);
    }

    /// <summary>Writes a reference: 0 for null, odd numbers for objects in this file, even numbers for those in other files.</summary>
    internal void WriteReference(EngineObject? to)
    {
        if (!to.Exists())
        {
            WriteCount(0);
            return;
        }
        if (_external(to) is { } reference)
        {
            if (!_externals.TryGetValue(reference, out int index))
                _externals.Add(reference, index = _externals.Count);
            WriteCount(index * 2 + 2);
            return;
        }
        if (to is Asset)
            Number(to);
        if (!_numbers.TryGetValue(to, out int number))
            throw new InvalidOperationException($"{to} belongs to no file and cannot be referred to.");
        WriteCount(number * 2 + 1);
    }

    internal void WriteMedia(Media? media)
    {
        if (media is null)
        {
            WriteCount(0);
            return;
        }
        if (!_media.Contains(media))
            _media.Add(media);
        WriteCount(_media.IndexOf(media) + 1);
    }

    internal void WriteText(string? text)
    {
        if (text is null)
        {
            WriteCount(0);
            return;
        }
        int length = Encoding.UTF8.GetByteCount(text);
        WriteCount(length + 1);
        Encoding.UTF8.GetBytes(text, Take(length));
    }

    internal void WriteCount(int count)
    {
        for (uint rest = (uint)count; ; rest >>= 7)
        {
            Take(1)[0] = (byte)(rest < 128 ? rest : rest | 128);
            if (rest < 128)
                return;
        }
    }

    internal void WriteRaw<T>(T value) where T : unmanaged => MemoryMarshal.Write(Take(Unsafe.SizeOf<T>()), in value);

    internal void WriteBytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));

    private Span<byte> Take(int count)
    {
        if (_length + count > _data.Length)
            Array.Resize(ref _data, Math.Max(_data.Length * 2, _length + count));
        _length += count;
        return _data.AsSpan(_length - count, count);
    }

    // A block starts with its length. So the reader can skip a block that it does not understand.
    private int BeginBlock()
    {
        Take(4);
        return _length;
    }

    private void EndBlock(int start) => BinaryPrimitives.WriteInt32LittleEndian(_data.AsSpan(start - 4), _length - start);
}
