namespace Tamsel.Engine;

/// <summary>
/// Raw data of an asset that is kept beside its fields: pixels, samples, vertices. Read from any thread, each time anew.
/// Importers make one from bytes; a field of this type is authored.
/// </summary>
[Authored]
public sealed class Media
{
    public Media() { }

    /// <param name="extension">What it holds: ".png", ".wav"; ".raw" for data of our own.</param>
    public Media(byte[] bytes, string extension) => throw new NotImplementedException();

    public string Extension => throw new NotImplementedException();

    /// <exception cref="InvalidDataException">The bundle is damaged or gone.</exception>
    public byte[] Read() => throw new NotImplementedException();
}
