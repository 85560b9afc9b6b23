using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>A compiled pair of vertex and fragment shader.</summary>
internal sealed unsafe class ShaderProgram : GpuResource
{
    internal readonly uint Id;

    /// <param name="name">What error lines call it.</param>
    /// <param name="samplers">Names of its textures and tables; their places are the units that they are bound to.</param>
    internal ShaderProgram(string name, string vertex, string fragment, ReadOnlySpan<string> samplers)
    {
        var gl = Gpu.Api;
        uint vertexPart = Compile(name, ShaderType.VertexShader, vertex), fragmentPart = Compile(name, ShaderType.FragmentShader, fragment);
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
            int place = Find(samplers[unit]);
            if (place >= 0)
                gl.Uniform1(place, unit);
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

    /// <summary>The place of a uniform, to be kept; -1 if the shader does not use it.</summary>
    internal int Find(string uniform) => Gpu.Api.GetUniformLocation(Id, uniform);

    internal void Set(int place, int value)
    {
        GpuState.Use(this);
        Gpu.Api.Uniform1(place, value);
    }

    internal void Set(int place, float value)
    {
        GpuState.Use(this);
        Gpu.Api.Uniform1(place, value);
    }

    internal void Set(int place, Vector4 value)
    {
        GpuState.Use(this);
        Gpu.Api.Uniform4(place, value.X, value.Y, value.Z, value.W);
    }

    /// <summary>Rows of ours are columns there: <c>matrix * vec4(position, 1)</c> does what <c>Vector4.Transform</c> does.</summary>
    internal void Set(int place, in Matrix4x4 value)
    {
        GpuState.Use(this);
        fixed (Matrix4x4* start = &value)
            Gpu.Api.UniformMatrix4(place, 1, false, (float*)start);
    }

    private protected override void Free()
    {
        GpuState.Forget(this);
        Gpu.Api.DeleteProgram(Id);
    }
}
