using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A compiled variant of a shader, with the uniforms that change between draw calls.</summary>
internal sealed class SurfaceProgram
{
    internal readonly ShaderProgram Program;
    private readonly int _firstInstance;
    private readonly (int Location, int Id, Vector4 Default)[] _globals;
    private int _globalVersion = -1;

    internal SurfaceProgram(ShaderSource source, string defines)
    {
        string[] samplers = ["Instances", "Materials", "Joints", "ShadowMap", .. source.Textures.Select(texture => texture.Name)];
        Program = new ShaderProgram(source.Name, source.Vertex(defines), source.Fragment(defines), samplers);
        _firstInstance = Program.Find("FirstInstance");
        _globals = [.. source.Globals.Select(global => (Program.Find(global.Name), global.Id, global.Default))];
    }

    /// <summary>Uses this program for the next draw call.</summary>
    /// <param name="firstInstance">The row in the table of instances at which the draw call starts.</param>
    internal void Use(int firstInstance)
    {
        GpuState.Use(Program);
        Program.Set(_firstInstance, firstInstance);
        if (_globalVersion == Shader.GlobalVersion)
            return;
        _globalVersion = Shader.GlobalVersion;
        foreach (var (location, id, defaultValue) in _globals)
            Program.Set(location, Shader.TryGetGlobal(id, out var value) ? value : defaultValue);
    }
}
