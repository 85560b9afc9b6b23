using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A compiled pair of vertex and fragment shader.</summary>
internal sealed unsafe class ShaderProgram : GpuResource
{
    internal readonly uint Id;

    /// <param name="name">The name in error messages.</param>
    /// <param name="samplers">Names of the textures and tables. Their order gives the texture units that they are bound to.</param>
    internal ShaderProgram(string name, string vertex, string fragment, ReadOnlySpan<string> samplers)
    {
        var gl = Gpu.Api;
        uint vertexPart = Compile(name, ShaderType.VertexShader, vertex);
        uint fragmentPart = Compile(name, ShaderType.FragmentShader, fragment);
        Id = gl.CreateProgram();
        gl.AttachShader(Id, vertexPart);
        gl.AttachShader(Id, fragmentPart);
        gl.LinkProgram(Id);
        gl.DeleteShader(vertexPart);
        gl.DeleteShader(fragmentPart);
        if (gl.GetProgram(Id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidDataException($"The shader {name} does not link: {gl.GetProgramInfoLog(Id)}");

        GpuState.Use(this);
        for (int unit = 0; unit < samplers.Length; unit++)
        {
            int location = Find(samplers[unit]);
            if (location >= 0)
                gl.Uniform1(location, unit);
        }
        uint view = gl.GetUniformBlockIndex(Id, "View");
        if (view != uint.MaxValue)
            gl.UniformBlockBinding(Id, view, 0);
    }

    private static uint Compile(string name, ShaderType type, string source)
    {
        var gl = Gpu.Api;
        uint part = gl.CreateShader(type);
        gl.ShaderSource(part, source);
        gl.CompileShader(part);
        if (gl.GetShader(part, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidDataException($"The {type} of {name} does not compile: {gl.GetShaderInfoLog(part)}");
        return part;
    }

    /// <summary>Finds the location of a uniform. -1 if the shader does not use it. Keep the result, because the search is slow.</summary>
    internal int Find(string uniform) => Gpu.Api.GetUniformLocation(Id, uniform);

    internal void Set(int location, int value)
    {
        GpuState.Use(this);
        Gpu.Api.Uniform1(location, value);
    }

    internal void Set(int location, float value)
    {
        GpuState.Use(this);
        Gpu.Api.Uniform1(location, value);
    }

    internal void Set(int location, Vector4 value)
    {
        GpuState.Use(this);
        Gpu.Api.Uniform4(location, value.X, value.Y, value.Z, value.W);
    }

    /// <summary>
    /// Sets a matrix. Its rows become columns in the shader, so <c>matrix * vec4(position, 1)</c> there gives the same result as
    /// <c>Vector4.Transform</c> here.
    /// </summary>
    internal void Set(int location, in Matrix4x4 value)
    {
        GpuState.Use(this);
        fixed (Matrix4x4* start = &value)
            Gpu.Api.UniformMatrix4(location, 1, false, (float*)start);
    }

    private protected override void Free()
    {
        GpuState.Forget(this);
        Gpu.Api.DeleteProgram(Id);
    }
}
