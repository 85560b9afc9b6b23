namespace Tamsel.Engine;

/// <summary>The table of contents of an archive. Stored as JSON in the archive's first entry.</summary>
[Authored]
internal sealed class ArchiveIndex
{
    internal const string EntryName = "index.json";

    /// <summary>The id of the bundle. Empty for the base set.</summary>
    public string id = "";
    public List<ArchiveFile> files = [];
}

/// <summary>One source file in an archive. The entries of the archive contain its built form.</summary>
[Authored]
internal sealed class ArchiveFile
{
    /// <summary>The path below "assets". Other files refer to it by this path.</summary>
    public string path = "";

    /// <summary>The name for loading it by code. Empty for files that only other files in the archive refer to.</summary>
    public string name = "";

    /// <summary>The name of the scene in this file. Empty if it has none.</summary>
    public string scene = "";

    /// <summary>True if the base set contains the file, and this archive only mentions it.</summary>
    public bool inBaseSet;

    /// <summary>The entries with the raw data of this file's assets.</summary>
    public List<string> media = [];
}
