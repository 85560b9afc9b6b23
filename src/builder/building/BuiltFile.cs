using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What the last build found out about one source file. The next build sees from it whether the file must be built again.</summary>
[Authored]
internal sealed class BuiltFile
{
    /// <summary>The path below "assets", with extension.</summary>
    public string source = "";

    /// <summary>The path by which other content refers to the file: below "assets", without extension.</summary>
    public string path = "";
    public string importer = "";
    public int version;

    /// <summary>The file itself and all others that went into it.</summary>
    public List<BuiltInput> inputs = [];

    /// <summary>Classes whose fields are stored in the file. It is built again when one of them changes.</summary>
    public List<BuiltClass> classes = [];

    public List<BuiltExport> exports = [];
    public List<BuiltReference> references = [];

    /// <summary>Definitions that the file names, such as the texts that it shows. They are checked against the charts.</summary>
    public List<BuiltName> names = [];

    /// <summary>Sounds that the file mentions, such as "event:/UI/Press". The build checks that they exist.</summary>
    public List<BuiltName> sounds = [];

    /// <summary>File names of its raw data, such as pictures and sounds.</summary>
    public List<string> media = [];

    /// <summary>The scene's name. Empty if the file is no scene.</summary>
    public string scene = "";

    /// <summary>For a scene: what the server must know of it.</summary>
    public LevelPlaces places = new();

    /// <summary>For a scene: the script that the server runs for its objects, as JSON, and the definition that gets the script.</summary>
    public string script = "", scriptOwner = "";

    /// <summary>The bundle id that the file asks for. Empty if the builder chooses one.</summary>
    public string bundle = "";

    /// <summary>For a file that only puts others into one bundle: their paths.</summary>
    public List<string> listed = [];

    /// <summary>A hash of the result. The archive of this file is written again when it changes.</summary>
    public string stamp = "";
}

[Authored]
internal sealed class BuiltInput
{
    public string source = "";

    /// <summary>Empty if the file did not exist. It is an input all the same: the result changes when somebody adds it.</summary>
    public string hash = "";
}

[Authored]
internal sealed class BuiltClass
{
    public string name = "";
    public string stamp = "";
}

/// <summary>A definition that a file names, with the line.</summary>
[Authored]
internal sealed class BuiltName
{
    /// <summary>The chart's name without "Chart". Empty if definitions of all charts are allowed.</summary>
    public string chart = "";
    public string id = "";

    /// <summary>See <see cref="ChartDefAttribute.Needs"/>.</summary>
    public string needs = "";
    public string source = "";
    public int line;
}

/// <summary>An object of a file that other files can refer to.</summary>
[Authored]
internal sealed class BuiltExport
{
    public string name = "";
    public string type = "";

    /// <summary>For a template: the classes of its root's components. A reference may ask for each of them.</summary>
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

    /// <summary>True if a bundle lists the file, false if a field refers to it.</summary>
    public bool isListing;
}
