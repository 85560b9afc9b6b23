using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What one build leaves for the next.</summary>
[Authored]
internal sealed class BuildState
{
    private const int CurrentFormat = 4;

    /// <summary>Raised when the builder's own output changes: everything is built anew.</summary>
    public int format = CurrentFormat;

    /// <summary>The program that the content was built with.</summary>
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
            // Half written by a run that was killed: a full build makes a new one.
        }
        return new BuildState();
    }

    internal void Write(string file)
    {
        File.WriteAllText(file + ".new", FieldJson.Write(this));
        File.Move(file + ".new", file, overwrite: true);
    }
}

/// <summary>An archive as it was written last.</summary>
[Authored]
internal sealed class ArchiveState
{
    public string file = "";
    public string stamp = "";
}
