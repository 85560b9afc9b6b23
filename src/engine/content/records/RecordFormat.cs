namespace Tamsel.Engine;

/// <summary>
/// The stored form of one source file: tables of classes, of references to other files and of media, then every object
/// with its kind, then the fields of each. Objects are numbered in this order and refer to each other by number.
/// </summary>
internal static class RecordFormat
{
    internal const uint Magic = 0x31435354; // "TSC1"

    internal enum Entry : byte { SceneObject, Component, Asset }

    [Flags]
    internal enum ObjectFlags : byte { None = 0, Rect = 1, Inactive = 2, Static = 4, Hidden = 8 }
}

/// <summary>An object of another source file: its path, and its name there unless it is the file's main object.</summary>
internal readonly record struct FileReference(string Path, string Name = "");

/// <summary>One source file as it is stored.</summary>
/// <param name="Media">Raw data that its assets refer to by number.</param>
internal sealed record StoredFile(byte[] Data, IReadOnlyList<Media> Media);
