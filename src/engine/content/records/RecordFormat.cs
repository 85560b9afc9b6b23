namespace Tamsel.Engine;

/// <summary>
/// The stored form of a source file. It starts with tables of the classes and of the references to other files. Then follow all
/// objects with their kinds, and then the fields of each object. Objects are numbered in this order, and refer to each other
/// by number.
/// </summary>
internal static class RecordFormat
{
    internal const uint Magic = 0x31435354; // "TSC1"

    internal enum Entry : byte { SceneObject, Component, Asset }

    [Flags]
    internal enum ObjectFlags : byte { None = 0, Rect = 1, Inactive = 2, Static = 4, Hidden = 8 }
}

/// <summary>Refers to an object in another source file, by path and name. The name is empty for the file's main object.</summary>
internal readonly record struct FileReference(string Path, string Name = "");

/// <summary>A source file in its stored form.</summary>
/// <param name="Media">The raw data of its assets. They refer to it by number.</param>
internal sealed record StoredFile(byte[] Data, IReadOnlyList<Media> Media);
