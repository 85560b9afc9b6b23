/*
 * Holds a square depth texture and the framebuffer that draws into it. The constructor creates
 * both and clears them through Begin, which callers repeat before each new drawing.
 * SunLight.DrawMap then draws the casters, and shaders compare distances with the result through
 * the shadow unit.
 */
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>The distances of everything that the sun shines on. Points behind it are in the shadow.</summary>
internal sealed unsafe class ShadowMap : GpuResource
{
    private readonly uint _frame;
    internal readonly uint Texture;
    internal readonly int Side;

    internal ShadowMap(int side)
    {
        Side = side;
        var gl = Gpu.Api;
        Texture = gl.GenTexture();
        // The texture calls below act on whatever is bound, so this comes first.
        GpuState.Bind(ShaderSource.ShadowUnit, this);
        gl.TexImage2D(TextureTarget.Texture2D, 0, (int)InternalFormat.DepthComponent16, (uint)side, (uint)side, 0,
            Silk.NET.OpenGL.PixelFormat.DepthComponent, PixelType.UnsignedShort, null);
        Set(TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear);
        Set(TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        // Sampling returns the result of a comparison, not the depth: 1 where the point is no
        // farther than the stored depth, else 0.
        Set(TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture);
        Set(TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        // Everything outside the map is lit.
        Set(TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToBorder);
        Set(TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToBorder);
        ReadOnlySpan<float> lit = [1, 1, 1, 1];
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, lit);

        _frame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Texture, 0);
        // There is no colour attachment, so colour output is switched off.
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        GpuState.TargetChanged();
        // Two bytes per pixel: a side of 2048 gives 8388608.
        SetSize(side * side * 2L);
        // The texture starts with undefined content. The map of side 1 in SunLight is never drawn
        // into, so this is its only clearing.
        Begin();

        void Set(TextureParameterName what, int value) => gl.TexParameter(TextureTarget.Texture2D, what, value);
    }

    /// <summary>Clears the map and makes it the drawing target.</summary>
    internal void Begin()
    {
        var gl = Gpu.Api;
        // Clearing obeys the scissor and the depth write mask, so both are set before it.
        GpuState.SetScissor(null);
        GpuState.SetDepth(test: true, write: true);
        GpuState.TargetChanged();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.Viewport(0, 0, (uint)Side, (uint)Side);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    private protected override void Free()
    {
        GpuState.Forget(this);
        Gpu.Api.DeleteFramebuffer(_frame);
        Gpu.Api.DeleteTexture(Texture);
    }
}
