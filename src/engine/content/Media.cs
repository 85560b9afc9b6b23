namespace Tamsel.Engine;

/// <summary>
/// Raw data of an asset that is kept beside its fields: pixels, samples, vertices. Read from any thread, each time anew.
/// Importers make one from bytes; a field of this type is authored.
/// </summary>
public sealed class Media
{
    private readonly byte[]? _bytes;
    private readonly Archive? _archive;
    private readonly string _entry = "";

    /// <param name="extension">What it holds: ".png", ".wav"; ".raw" for data of our own.</param>
    public Media(byte[] bytes, string extension) => (_bytes, Extension) = (bytes, extension);

    internal Media(Archive archive, string entry) => (_archive, _entry, Extension) = (archive, entry, Path.GetExtension(entry));

    public string Extension { get; }

    /// <exception cref="InvalidDataException">The bundle is damaged.</exception>
    public byte[] Read() => _bytes ?? _archive!.Read(_entry);
}
