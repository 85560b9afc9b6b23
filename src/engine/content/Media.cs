namespace Tamsel.Engine;

/// <summary>
/// Raw data of an asset, such as pixels, sound samples or vertices. It is stored beside the asset's fields, and each call reads
/// it again. Can be used from any thread. Importers create it from bytes, and assets have it as an authored field.
/// </summary>
public sealed class Media
{
    private readonly byte[]? _bytes;
    private readonly Archive? _archive;
    private readonly string _entry = "";

    /// <param name="extension">The format of the data, such as ".png" or ".wav". Formats of our own use ".raw".</param>
    public Media(byte[] bytes, string extension) => (_bytes, Extension) = (bytes, extension);

    internal Media(Archive archive, string entry) => (_archive, _entry, Extension) = (archive, entry, Path.GetExtension(entry));

    public string Extension { get; }

    /// <exception cref="InvalidDataException">The bundle is damaged.</exception>
    public byte[] Read() => _bytes ?? _archive!.Read(_entry);
}
