namespace Tamsel.Engine;

// Compiles the variants of a shader when they are first needed.
public sealed partial class Shader
{
    private static int _count;

    private readonly SurfaceProgram?[] _programs = new SurfaceProgram?[8];

    /// <summary>A small unique number, for sorting draw calls.</summary>
    internal int Number { get; } = ++_count;

    /// <param name="skinned">For meshes that are moved by joints.</param>
    /// <param name="bare">For materials without textures. Faster, because no texture is read.</param>
    /// <param name="fades">For objects very near to the camera, which become partly transparent.</param>
    internal SurfaceProgram Program(bool skinned, bool bare = false, bool fades = false)
    {
        ref var program = ref _programs[(skinned ? 1 : 0) + (bare ? 2 : 0) + (fades ? 4 : 0)];
        if (program is { Program.IsAlive: true })
            return program;
        string defines = (skinned ? "#define SKINNED\n" : "") + (bare ? "#define BARE\n" : "") + (fades ? "#define FADES\n" : "");
        return program = new SurfaceProgram(_source, defines);
    }
}
