using System.Globalization;
using System.Numerics;
using System.Text;

namespace Tamsel.Engine;

/// <summary>
/// Reads a shader file. Lines starting with # have the shader's name, the values, textures and keywords of its materials, and how
/// it is mixed with the picture. The rest is GLSL code. It belongs to both stages, or only to one after "#vertex" or "#fragment".
/// </summary>
internal sealed class ShaderSource
{
    /// <summary>Texture units of the tables and maps that all shaders use. The textures of the material come after them.</summary>
    internal const int InstanceUnit = 0, MaterialUnit = 1, JointUnit = 2, ShadowUnit = 3, FirstTextureUnit = 4;

    internal string Name = "";
    internal int Queue = 2000;
    internal Blend Blend = Blend.None;
    internal Culling Culling = Culling.Back;

    /// <summary>True for objects that become partly transparent when they are very near to the camera.</summary>
    internal bool Fades;

    internal bool DepthTest = true, DepthWrite = true;

    /// <summary>The values that materials can set, with their rows in the <see cref="MaterialTable"/>.</summary>
    internal readonly Dictionary<int, (int Row, Vector4 Default)> Values = [];

    /// <summary>The textures, with the name of the default texture and the row for offset and tiling.</summary>
    internal readonly List<(int Id, string Name, string Plain, int Row)> Textures = [];

    internal readonly List<string> Keywords = [];
    internal readonly List<(int Id, string Name, Vector4 Default)> Globals = [];

    /// <summary>The number of rows that a material needs. The first one holds the keywords.</summary>
    internal int Rows = 1;

    private readonly StringBuilder _both = new(), _vertex = new(), _fragment = new();
    private readonly Func<string, string> _include;
    private StringBuilder _part;

    internal ShaderSource(string file, string text, Func<string, string> include)
    {
        _include = include;
        _part = _both;
        Read(file, text);
    }

    private void Read(string file, string text)
    {
        const StringSplitOptions clean = StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries;
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            if (!line.StartsWith('#') || !Command(line.Split(' ', clean), file, number))
                _part.Append(line).Append('\n');
        }
    }

    /// <summary>Runs a line that starts with #. False if it belongs to the GLSL code.</summary>
    private bool Command(string[] words, string file, int line)
    {
        switch (words[0])
        {
            case "#shader":
                Name = string.Join(' ', words[1..]);
                return true;
            case "#queue":
                Queue = int.Parse(words[1], CultureInfo.InvariantCulture);
                return true;
            case "#fades":
                Fades = true;
                return true;
            case "#blend":
                Blend = Enum.Parse<Blend>(words[1], ignoreCase: true);
                return true;
            case "#cull":
                Culling = Enum.Parse<Culling>(words[1], ignoreCase: true);
                return true;
            case "#depth":
                (DepthTest, DepthWrite) = (words[1] != "off", words[1] == "write");
                return true;
            case "#value":
                AddValue(words[1], Numbers(words), words.Length - 2);
                return true;
            case "#texture":
                int row = Rows++;
                Textures.Add((Names.Id(words[1]), words[1], words.Length > 2 ? words[2] : "white", row));
                _both.Append($"uniform sampler2D {words[1]};\n#define place{words[1]} value({row})\n");
                return true;
            case "#keyword":
                _both.Append($"#define {words[1]} keyword({Keywords.Count})\n");
                Keywords.Add(words[1]);
                return true;
            case "#global":
                Globals.Add((Names.Id(words[1]), words[1], Numbers(words)));
                _both.Append($"uniform vec4 {words[1]};\n");
                return true;
            case "#include":
                var part = _part;
                Read(words[1], _include(words[1]));
                _part = part;
                return true;
            case "#both":
                _part = _both;
                return true;
            case "#vertex":
                _part = _vertex;
                return true;
            case "#fragment":
                _part = _fragment;
                return true;
            case "#define" or "#if" or "#ifdef" or "#ifndef" or "#else" or "#endif":
                return false;
            default:
                throw new InvalidDataException($"{file}, line {line}: {words[0]} is no command of a shader file.");
        }
    }

    private void AddValue(string name, Vector4 value, int numbers)
    {
        string part = numbers switch { 1 => ".x", 2 => ".xy", 3 => ".xyz", _ => "" };
        _both.Append($"#define {name} value({Rows}){part}\n");
        Values.Add(Names.Id(name), (Rows++, value));
    }

    private static Vector4 Numbers(string[] words)
    {
        var value = Vector4.Zero;
        for (int i = 2; i < words.Length && i < 6; i++)
            value[i - 2] = float.Parse(words[i], CultureInfo.InvariantCulture);
        return value;
    }

    internal string Vertex(string defines) => $"#version 330 core\n#define VERTEX\n#define varying out\n{defines}{_both}{_vertex}";

    internal string Fragment(string defines) => $"#version 330 core\n#define FRAGMENT\n#define varying in\n{defines}{_both}{_fragment}";
}
