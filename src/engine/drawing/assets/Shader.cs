using System.Numerics;
using System.Reflection;

namespace Tamsel.Engine;

/// <summary>Draws surfaces. Shaders are files of the program, and are found by name.</summary>
public sealed partial class Shader : Asset
{
    private static readonly Lazy<Dictionary<string, Shader>> _all = new(ReadAll);

    private readonly ShaderSource _source;

    private Shader(ShaderSource source)
    {
        _source = source;
        Name = source.Name;
    }

    /// <summary>Null if there is no shader with this name.</summary>
    public static Shader? Find(string name) => _all.Value.GetValueOrDefault(name);

    /// <summary>The names of all shaders.</summary>
    public static IReadOnlyCollection<string> AllNames => _all.Value.Keys;

    /// <summary>The shader for materials whose own shader is missing.</summary>
    internal static Shader Fallback => Find("Tamsel/World")!;

    /// <summary>Limits the level of detail. Shaders may leave out refinements above it.</summary>
    public static int MaxDetail { get; set; } = int.MaxValue;

    internal int Queue => _source.Queue;
    internal ShaderSource Parsed => _source;

    public bool Declares(int id)
    {
        if (_source.Values.ContainsKey(id))
            return true;
        foreach (var texture in _source.Textures)
        {
            if (texture.Id == id)
                return true;
        }
        return false;
    }

    public bool Declares(string name) => Declares(Names.Id(name));

    internal Vector4 Default(int id) => _source.Values.TryGetValue(id, out var value) ? value.Default : default;

    private static Dictionary<string, Shader> ReadAll()
    {
        var all = new Dictionary<string, Shader>();
        foreach (string file in Assembly.GetExecutingAssembly().GetManifestResourceNames())
        {
            if (!file.EndsWith(".glsl"))
                continue;
            string text = ReadFile(file);
            if (!text.Contains("#shader "))
                continue;
            var source = new ShaderSource(file, text, static part => ReadFile($"shaders/{part}.glsl"));
            if (!all.TryAdd(source.Name, new Shader(source)))
                throw new InvalidDataException($"Two shader files have the name {source.Name}.");
        }
        return all;
    }

    private static string ReadFile(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name)
            ?? throw new InvalidDataException($"There is no shader file {name}.");
        return new StreamReader(stream).ReadToEnd().ReplaceLineEndings("\n");
    }

    private static readonly Dictionary<int, Vector4> _globals = [];

    /// <summary>Counts up with each change of a global value.</summary>
    internal static int GlobalVersion { get; private set; }

    /// <summary>Sets a value for all shaders that declare it. Until then they use their default, or zero.</summary>
    public static void SetGlobal(int id, Vector4 value)
    {
        if (_globals.TryGetValue(id, out var old) && old == value)
            return;
        _globals[id] = value;
        GlobalVersion++;
    }

    public static void SetGlobal(string name, Vector4 value) => SetGlobal(Names.Id(name), value);
    public static void SetGlobal(int id, float value) => SetGlobal(id, new Vector4(value, 0, 0, 0));
    public static void SetGlobal(string name, float value) => SetGlobal(Names.Id(name), value);

    public static Vector4 GetGlobal(int id)
    {
        if (_globals.TryGetValue(id, out var value))
            return value;
        foreach (var shader in _all.Value.Values)
        {
            foreach (var global in shader._source.Globals)
            {
                if (global.Id == id)
                    return global.Default;
            }
        }
        return default;
    }

    internal static bool TryGetGlobal(int id, out Vector4 value) => _globals.TryGetValue(id, out value);

    public static Vector4 GetGlobal(string name) => GetGlobal(Names.Id(name));

    internal static void ResetGlobals()
    {
        _globals.Clear();
        GlobalVersion++;
    }
}
