using System.Text;

namespace Tamsel.Engine;

/// <summary>An asset with data that the engine does not interpret, such as a sound bank, a table or a text.</summary>
public sealed class DataFile : Asset
{
    [Authored] private Media _data;

    public DataFile(Media data) => _data = data;

    private DataFile() { }

    /// <exception cref="InvalidDataException">The bundle with the data is damaged.</exception>
    public byte[] Read() => _data.Read();

    public string ReadText() => Encoding.UTF8.GetString(Read());
}
