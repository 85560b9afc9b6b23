/*
 * Implements lists and arrays once, on spans over their items, and leaves to two small subclasses
 * how to get that span and how to make room for a new count. Items go through the kind of their
 * type, except where they can be moved as one block. Resize discards the old content, so the
 * readers of JSON and text collect all items first and call it last. FieldKind.Of makes no kind
 * for a list of lists, so Item is never a list itself.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>Handles lists and arrays, item by item.</summary>
internal abstract class SequenceKind<TList, T> : FieldKind<TList?>, ISequenceKind where TList : class
{
    protected readonly FieldKind<T> Item = (FieldKind<T>)Of(typeof(T))!;

    FieldKind ISequenceKind.Item => Item;

    internal override string Form => Item.Form + "[]";
    internal override string Spelling => $"a list of {Item.Spelling}";
    internal override bool IsList => true;
    internal override bool IsInJson => Item.IsInJson;

    /// <summary>Access to the items in the list's own memory.</summary>
    protected abstract Span<T> Items(TList list);

    /// <summary>Gives the field a list with this number of empty items. Reuses the old list if possible.</summary>
    protected abstract Span<T> Resize(ref TList? list, int count);

    /// <summary>
    /// The two fields must not hold the same List object, because Resize clears the target before
    /// the items are copied.
    /// </summary>
    internal override void Copy(ref TList? from, ref TList? to, Copier copier)
    {
        if (from is null)
        {
            to = null;
            return;
        }
        var source = Items(from);
        var target = Resize(ref to, source.Length);
        if (Item.IsPlain)
        {
            source.CopyTo(target);
            return;
        }
        for (int i = 0; i < source.Length; i++)
            Item.Copy(ref source[i], ref target[i], copier);
    }

    internal override bool AreSame(ref TList? a, ref TList? b)
    {
        // Null equals only null, so a null list and an empty one count as different.
        if (a is null || b is null)
            return ReferenceEquals(a, b);
        var left = Items(a);
        var right = Items(b);
        if (left.Length != right.Length)
            return false;
        for (int i = 0; i < left.Length; i++)
        {
            if (!Item.AreSame(ref left[i], ref right[i]))
                return false;
        }
        return true;
    }

    /// <summary>
    /// Decides the stored layout, so Save and Load must both follow it. Enums and authored structs
    /// are not included and are stored one by one, even if they are plain.
    /// </summary>
    private static bool IsStoredAsBytes => typeof(T).IsPrimitive || typeof(T).Namespace == "System.Numerics" || typeof(T) == typeof(Color);

    internal override void Save(ref TList? value, RecordWriter writer)
    {
        if (value is null)
        {
            writer.WriteCount(0);
            return;
        }
        var items = Items(value);
        // The count is stored plus one, to tell null from empty: 0 is null, 1 is an empty list, 4
        // is a list of three items.
        writer.WriteCount(items.Length + 1);
        if (IsStoredAsBytes)
        {
            writer.WriteBytes(Bytes(items));
            return;
        }
        for (int i = 0; i < items.Length; i++)
            Item.Save(ref items[i], writer);
    }

    internal override void Load(ref TList? value, RecordReader reader)
    {
        int count = reader.ReadCount() - 1;
        if (count < 0)
        {
            value = null;
            return;
        }
        if (IsStoredAsBytes)
        {
            // The product is computed as a long, because an int would overflow: 600,000,000 floats
            // take 2,400,000,000 bytes. The bytes are read before Resize, so if that throws, the
            // old list is still there.
            var bytes = reader.ReadBytes((long)count * Unsafe.SizeOf<T>());
            bytes.CopyTo(Bytes(Resize(ref value, count)));
            return;
        }
        reader.CheckCount(count);
        var items = Resize(ref value, count);
        // The next free slot. If the second of three records loads as null, the third is loaded
        // into the same slot, and kept ends at 2.
        int kept = 0;
        for (int i = 0; i < count; i++)
        {
            Item.Load(ref items[kept], reader);
            // Records of a class that the program does not have are left out of the list.
            if (Item is not IRecordKind || items[kept] is not null)
                kept++;
        }
        // The kept items are copied to an array first, because Resize may clear the very memory
        // they are in.
        if (kept < count)
            items[..kept].ToArray().CopyTo(Resize(ref value, kept));
    }

    /// <summary>
    /// A view of the same memory, not a copy, so Load can write through it. Only for items without
    /// references.
    /// </summary>
    private static Span<byte> Bytes(Span<T> items) =>
        MemoryMarshal.CreateSpan(ref Unsafe.As<T, byte>(ref MemoryMarshal.GetReference(items)), items.Length * Unsafe.SizeOf<T>());

    /// <summary>
    /// Null is written as an empty array, so JSON does not keep the difference that Save keeps.
    /// </summary>
    internal override void WriteJson(ref TList? value, Utf8JsonWriter json)
    {
        json.WriteStartArray();
        if (value is not null)
        {
            foreach (ref var item in Items(value))
                Item.WriteJson(ref item, json);
        }
        json.WriteEndArray();
    }

    internal override void ReadJson(ref TList? value, ref Utf8JsonReader json)
    {
        if (json.TokenType != JsonTokenType.StartArray)
        {
            json.Skip();
            return;
        }
        // The field keeps its old list until the whole array is read. Each item must leave the
        // reader on its own last token, because the loop then reads on from there.
        var read = new List<T>();
        while (json.Read() && json.TokenType != JsonTokenType.EndArray)
        {
            // Start with a new record from its constructor. Fields that are not in the JSON keep those values.
            var item = Item is IRecordKind records ? (T)records.Fresh()! : default!;
            Item.ReadJson(ref item, ref json);
            read.Add(item);
        }
        CollectionsMarshal.AsSpan(read).CopyTo(Resize(ref value, read.Count));
    }

    /// <summary>Reads items separated by spaces, as in "a b c". If items contain spaces, use bars: "first one | second one".</summary>
    internal override bool TryParse(ref TList? value, string text)
    {
        // Text with nothing but separators gives an empty list, not null. If one item fails, the
        // field does not change.
        string[] parts = SplitItems(text);
        var read = new T[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            if (!Item.TryParse(ref read[i], parts[i]))
                return false;
        }
        read.CopyTo(Resize(ref value, read.Length));
        return true;
    }

    /// <summary>
    /// One bar anywhere turns off the other separators. For a list of Vector3, "1 2 3" is three
    /// vectors with equal parts, while "1 2 3 |" is a single vector, because the empty piece after
    /// the bar is dropped.
    /// </summary>
    internal static string[] SplitItems(string text) => text.Split(
        text.Contains('|') ? ['|'] : [' ', ',', '\t', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    /// <summary>
    /// The reference must be to a field of type TList, and each item must be a T. Null is possible
    /// only if T is a reference type.
    /// </summary>
    void ISequenceKind.Fill(ref byte at, IReadOnlyList<object?> items)
    {
        var target = Resize(ref Unsafe.As<byte, TList?>(ref at), items.Count);
        for (int i = 0; i < items.Count; i++)
            target[i] = (T)items[i]!;
    }
}

/// <summary>The members of <see cref="SequenceKind{TList, T}"/> that don't need its type parameters.</summary>
internal interface ISequenceKind
{
    FieldKind Item { get; }
    void Fill(ref byte at, IReadOnlyList<object?> items);
}

internal sealed class ListKind<T> : SequenceKind<List<T>, T>
{
    protected override Span<T> Items(List<T> list) => CollectionsMarshal.AsSpan(list);

    protected override Span<T> Resize(ref List<T>? list, int count)
    {
        list ??= new List<T>(count);
        // Clearing before the count is set means that no old items are copied if the list has to
        // grow.
        list.Clear();
        CollectionsMarshal.SetCount(list, count);
        var items = CollectionsMarshal.AsSpan(list);
        // SetCount can expose what was in the memory before, so the items are reset to their
        // defaults here.
        items.Clear();
        return items;
    }
}

internal sealed class ArrayKind<T> : SequenceKind<T[], T>
{
    protected override Span<T> Items(T[] list) => list;
    /// <summary>
    /// Always assigns another array, so code that holds the old one keeps its content.
    /// </summary>
    protected override Span<T> Resize(ref T[]? list, int count) => list = count == 0 ? [] : new T[count];
}
