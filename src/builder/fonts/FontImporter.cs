using System.Reflection;
using System.Text;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Imports font files.</summary>
internal sealed class FontImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".ttf", ".otf"];

    public override void Import(ImportFile file) => file.Add(new Font(new Media(file.Read(), Path.GetExtension(file.FullPath).ToLowerInvariant())));
}

/// <summary>
/// Imports a face of the font package that comes with the builder:
/// <c>&lt;Face name="Inter-Medium" bold="fonts/Inter-Bold"/&gt;</c>.
/// </summary>
internal sealed class FaceImporter : Importer
{
    private static readonly Lazy<Dictionary<string, byte[]>> _faces = new(ReadPackage);

    private sealed class Face
    {
        public string name = "";
        public Font? bold;
        public Font? italic;
    }

    public override IReadOnlyList<string> Extensions => [".face"];

    public override void Import(ImportFile file)
    {
        var face = file.Record(new Face());
        if (!_faces.Value.TryGetValue(face.name, out byte[]? data))
            throw file.Fail($"There is no face \"{face.name}\".{Hints.For(face.name, _faces.Value.Keys, "There are:")}", 1);
        file.Add(new Font(new Media(data, ".ttf"), face.bold, face.italic));
    }

    /// <summary>
    /// Reads all faces of the package. They lie in one resource, which begins with a list of their names, positions and lengths.
    /// </summary>
    private static Dictionary<string, byte[]> ReadPackage()
    {
        string package = Path.Combine(AppContext.BaseDirectory, "fonts", "Avalonia.Fonts.Inter.dll");
        using var resource = Assembly.LoadFile(package).GetManifestResourceStream("!AvaloniaResources")!;
        using var reader = new BinaryReader(resource, Encoding.UTF8);
        long start = reader.ReadInt32() + sizeof(int);
        reader.ReadInt32(); // version
        var files = new (string Name, int At, int Length)[reader.ReadInt32()];
        for (int i = 0; i < files.Length; i++)
            files[i] = (reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
        var faces = new Dictionary<string, byte[]>();
        foreach (var (name, at, length) in files.Where(file => file.Name.EndsWith(".ttf", StringComparison.Ordinal)))
        {
            resource.Position = start + at;
            faces[Path.GetFileNameWithoutExtension(name)] = reader.ReadBytes(length);
        }
        return faces;
    }
}
