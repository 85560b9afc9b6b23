using System.Text;

namespace Tamsel.Engine;

/// <summary>An asset that is just bytes to the engine: a sound bank, a table, a text.</summary>
public sealed class DataFile : Asset
{
    [Authored] private Media _data;

    public DataFile(Media data) => _data = data;

    private DataFile() { }

    /// <exception cref="InvalidDataException">Its bundle is damaged.</exception>
    public byte[] Read() => _data.Read();

    public string ReadText() => Encoding.UTF8.GetString(Read());
}
