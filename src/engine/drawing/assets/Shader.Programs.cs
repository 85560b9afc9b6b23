using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The compiled forms of a shader, made when something is first drawn with them.</summary>
public sealed partial class Shader
{
    private static int _count;

    private readonly SurfaceProgram?[] _programs = new SurfaceProgram?[8];

    /// <summary>Small and unique, for sorting.</summary>
    internal int Number { get; } = ++_count;

    /// <param name="skinned">For meshes that joints move.</param>
    /// <param name="bare">For materials without any texture: a look-up less for each pixel.</param>
    /// <param name="fades">For things right before the eye.</param>
    internal SurfaceProgram Program(bool skinned, bool bare = false, bool fades = false)
    {
        ref var program = ref _programs[(skinned ? 1 : 0) + (bare ? 2 : 0) + (fades ? 4 : 0)];
        if (program is not { Program.IsAlive: true })
            program = new SurfaceProgram(_source, (skinned ? "#define SKINNED\n" : "") + (bare ? "#define BARE\n" : "") + (fades ? "#define FADES\n" : ""));
        return program;
    }
}

/// <summary>A shader program together with the places of what changes between draw calls.</summary>
internal sealed class SurfaceProgram
{
    internal readonly ShaderProgram Program;
    private readonly int _firstInstance;
    private readonly (int Place, int Id, Vector4 Default)[] _globals;
    private int _globalVersion = -1;

    internal SurfaceProgram(ShaderSource source, string defines)
    {
        string[] samplers = ["Instances", "Materials", "Joints", "ShadowMap", .. source.Textures.Select(texture => texture.Name)];
        Program = new ShaderProgram(source.Name, source.Vertex(defines), source.Fragment(defines), samplers);
        _firstInstance = Program.Find("FirstInstance");
        _globals = [.. source.Globals.Select(global => (Program.Find(global.Name), global.Id, global.Default))];
    }

    /// <summary>Makes it the one that draws, from this row of the instance table on.</summary>
    internal void Use(int firstInstance)
    {
        GpuState.Use(Program);
        Program.Set(_firstInstance, firstInstance);
        if (_globalVersion == Shader.GlobalVersion)
            return;
        _globalVersion = Shader.GlobalVersion;
        foreach (var (place, id, plain) in _globals)
            Program.Set(place, Shader.TryGetGlobal(id, out var value) ? value : plain);
    }
}
