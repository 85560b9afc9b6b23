/*
 * Defines how fields that hold object references or media are saved, copied and described. Their
 * values travel only through the binary record, as a reference or as media. Both kinds report
 * IsInJson as false, write null to JSON and skip what they read there, so a JSON pass leaves the
 * field's value as it was.
 */
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>Marks the kinds whose values are references to engine objects.</summary>
internal interface IReferenceKind;

/// <summary>Handles references to scene objects, components and assets.</summary>
internal sealed class ReferenceKind<T> : FieldKind<T?>, IReferenceKind where T : class
{
    internal override string Form => "Reference";
    internal override string Spelling => typeof(T).IsAssignableTo(typeof(Asset))
        ? $"the path of a {typeof(T).Name}, such as ui/panel"
        : "#id of an object in this file, or the path of a template";
    internal override bool IsInJson => false;

    /// <summary>
    /// The copier decides what the copy refers to, so the reference must go through Map instead of
    /// being assigned directly.
    /// </summary>
    internal override void Copy(ref T? from, ref T? to, Copier copier) => to = Copier.Map(from);
    internal override bool AreSame(ref T? a, ref T? b) => ReferenceEquals(a, b);
    /// <summary>
    /// T is only known to be a class, so a value that is no EngineObject is written as a null
    /// reference.
    /// </summary>
    internal override void Save(ref T? value, RecordWriter writer) => writer.WriteReference(value as EngineObject);
    internal override void Load(ref T? value, RecordReader reader) => value = (T?)(object?)reader.ReadReference(typeof(T));

    internal override void WriteJson(ref T? value, Utf8JsonWriter json) => json.WriteNullValue();
    internal override void ReadJson(ref T? value, ref Utf8JsonReader json) => json.Skip();
}

internal sealed class MediaKind : FieldKind<Media?>
{
    internal override string Form => "Media";
    internal override string Spelling => "the name of a file beside this one";
    internal override bool IsInJson => false;

    internal override void Save(ref Media? value, RecordWriter writer) => writer.WriteMedia(value);
    internal override void Load(ref Media? value, RecordReader reader) => value = reader.ReadMedia();

    internal override void WriteJson(ref Media? value, Utf8JsonWriter json) => json.WriteNullValue();
    internal override void ReadJson(ref Media? value, ref Utf8JsonReader json) => json.Skip();
}
