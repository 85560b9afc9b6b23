using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What the last build learned about one source file: whether it is still good, and how it fits to others.</summary>
[Authored]
internal sealed class BuiltFile
{
    /// <summary>Below "assets", with extension.</summary>
    public string source = "";

    /// <summary>What content calls it.</summary>
    public string path = "";
    public string importer = "";
    public int version;

    /// <summary>The file itself and all others that went into it.</summary>
    public List<BuiltInput> inputs = [];

    /// <summary>Classes whose fields are stored in it, with their state then.</summary>
    public List<BuiltClass> classes = [];

    public List<BuiltExport> exports = [];
    public List<BuiltReference> references = [];

    /// <summary>Definitions that it names, such as the texts that it shows. They are checked against the charts.</summary>
    public List<BuiltName> names = [];

    /// <summary>Names of its raw data.</summary>
    public List<string> media = [];

    /// <summary>The name of the scene that it is; empty for all others.</summary>
    public string scene = "";

    /// <summary>What the server must know of the scene.</summary>
    public LevelPlaces places = new();

    /// <summary>A bundle id of its own choice.</summary>
    public string bundle = "";

    /// <summary>For a file that only puts others into one bundle: their paths.</summary>
    public List<string> listed = [];

    /// <summary>Tells one result from another, for the archives that it lies in.</summary>
    public string stamp = "";
}

[Authored]
internal sealed class BuiltInput
{
    public string source = "";

    /// <summary>Empty for a file that was looked for and did not exist.</summary>
    public string hash = "";
}

[Authored]
internal sealed class BuiltClass
{
    public string name = "";
    public string stamp = "";
}

/// <summary>A definition that a file names, and where.</summary>
[Authored]
internal sealed class BuiltName
{
    /// <summary>The chart's name without "Chart". Empty if definitions of all charts are allowed.</summary>
    public string chart = "";
    public string id = "";
    public string source = "";
    public int line;
}

/// <summary>An object that others can refer to.</summary>
[Authored]
internal sealed class BuiltExport
{
    public string name = "";
    public string type = "";

    /// <summary>For a template the classes of its root's components: it can stand for each of them.</summary>
    public List<string> parts = [];

    internal bool CanBe(Type asked) => Is(type, asked) || parts.Exists(part => Is(part, asked));

    private static bool Is(string name, Type asked) => TypeRegistry.Find(name) is { } type && type.IsAssignableTo(asked);
}

/// <summary>A reference to another file and where it stands, so that it can be checked again when that file changes.</summary>
[Authored]
internal sealed class BuiltReference
{
    public string path = "";
    public string name = "";
    public string type = "";
    public string source = "";
    public int line;

    /// <summary>Only listed for a bundle, not referred to by a field.</summary>
    public bool isListing;
}
