using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What a build stores so that the next one only builds what changed.</summary>
[Authored]
internal sealed class BuildState
{
    private const int CurrentFormat = 6;

    /// <summary>Raise <see cref="CurrentFormat"/> when the builder's own output changes. Then everything is built anew.</summary>
    public int format = CurrentFormat;

    /// <summary>The version of the program that built the content. See <see cref="ClassStamps.OfCode"/>.</summary>
    public string code = "";

    /// <summary>The last build ended without an error.</summary>
    public bool isGood;
    public List<SourceState> sources = [];
    public List<BuiltFile> files = [];
    public List<ArchiveState> archives = [];

    /// <summary>The definition databases.</summary>
    public List<ArchiveState> databases = [];

    internal static BuildState Read(string file)
    {
        try
        {
            if (File.Exists(file) && FieldJson.Read<BuildState>(File.ReadAllText(file)) is { format: CurrentFormat } state)
                return state;
        }
        catch (System.Text.Json.JsonException)
        {
            // A killed build left half a file. A full build writes a new one.
        }
        return new BuildState();
    }

    internal void Write(string file)
    {
        File.WriteAllText(file + ".new", FieldJson.Write(this));
        File.Move(file + ".new", file, overwrite: true);
    }
}

/// <summary>An archive that was written, with a stamp of its content.</summary>
[Authored]
internal sealed class ArchiveState
{
    public string file = "";
    public string stamp = "";

    /// <summary>The hash of the archive itself, by which the game knows it. Databases have none here.</summary>
    public string hash = "";
}
