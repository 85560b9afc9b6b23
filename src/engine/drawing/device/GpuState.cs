using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>How new colours are mixed with the colours in the target.</summary>
internal enum Blend
{
    /// <summary>Replaces the old colours.</summary>
    None,

    /// <summary>Mixes by the alpha of the new colours.</summary>
    Alpha,

    /// <summary>Mixes by alpha. The new colours are already multiplied by it.</summary>
    Premultiplied,

    /// <summary>Adds the new colours, which makes the picture brighter.</summary>
    Add,

    /// <summary>Multiplies the old colours, which makes the picture darker.</summary>
    Multiply,
}

internal enum Culling { Back, Front, None }

/// <summary>
/// Changes the state of the graphics device, but only where something is really different. All drawing code uses this class.
/// So no code needs to restore the state that other code has set.
/// </summary>
internal static class GpuState
{
    private const int UnitCount = 16;

    private static readonly uint[] _textures = new uint[UnitCount];
    private static int _activeUnit = -1;
    private static uint _program, _array;
    private static GpuTarget? _target;
    private static bool _targetKnown;
    private static Blend? _blend;
    private static Culling? _culling;
    private static bool? _depthTest, _depthWrite;
    private static Area? _scissor;
    private static bool _scissorOn;

    internal static void Reset()
    {
        Array.Clear(_textures);
        _activeUnit = -1;
        _program = _array = 0;
        _target = null;
        _targetKnown = false;
        _blend = null;
        _culling = null;
        _depthTest = _depthWrite = null;
        _scissor = null;
        _scissorOn = false;
        // Triangles are visible from the side where their corners run clockwise.
        Gpu.Api.FrontFace(FrontFaceDirection.CW);
        Gpu.Api.DepthFunc(DepthFunction.Lequal);
    }

    /// <summary>Directs all following draw calls to a target.</summary>
    internal static void SetTarget(GpuTarget target)
    {
        if (_targetKnown && _target == target)
            return;
        (_target, _targetKnown) = (target, true);
        Gpu.Api.BindFramebuffer(FramebufferTarget.Framebuffer, target.DrawFrame);
        Gpu.Api.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
    }

    internal static void TargetChanged() => _targetKnown = false;

    /// <summary>Limits drawing to a part of the target, given in pixels. The picture is scaled to that part.</summary>
    internal static void SetViewport(Area area)
    {
        Gpu.Api.Viewport((int)area.Left, (int)area.Bottom, (uint)area.Width, (uint)area.Height);
        _targetKnown = false;
    }

    /// <summary>Protects all pixels outside an area of the target. Null removes the limit.</summary>
    internal static void SetScissor(Area? area)
    {
        if (area is { } limit)
        {
            if (_scissor != area)
                Gpu.Api.Scissor((int)limit.Left, (int)limit.Bottom, (uint)Math.Max(limit.Width, 0), (uint)Math.Max(limit.Height, 0));
            _scissor = area;
        }
        if (_scissorOn == area.HasValue)
            return;
        _scissorOn = area.HasValue;
        Switch(EnableCap.ScissorTest, _scissorOn);
    }

    internal static void Use(ShaderProgram program)
    {
        if (_program == program.Id)
            return;
        _program = program.Id;
        Gpu.Api.UseProgram(program.Id);
    }

    internal static void Use(VertexArray? array)
    {
        uint id = array?.Id ?? 0;
        if (_array == id)
            return;
        _array = id;
        Gpu.Api.BindVertexArray(id);
    }

    internal static void Bind(int unit, GpuTexture texture) => Bind(unit, TextureTarget.Texture2D, texture.Id);

    internal static void Bind(int unit, GpuTable table) => Bind(unit, TextureTarget.TextureBuffer, table.Id);

    internal static void Bind(int unit, ShadowMap map) => Bind(unit, TextureTarget.Texture2D, map.Texture);

    private static void Bind(int unit, TextureTarget target, uint id)
    {
        // Activate the unit even if its texture is already bound: the caller may change the texture of the active unit next.
        if (_activeUnit != unit)
            Gpu.Api.ActiveTexture(TextureUnit.Texture0 + unit);
        _activeUnit = unit;
        if (_textures[unit] == id)
            return;
        _textures[unit] = id;
        Gpu.Api.BindTexture(target, id);
    }

    internal static void Forget(GpuTexture texture) => ForgetTexture(texture.Id);
    internal static void Forget(GpuTable table) => ForgetTexture(table.Id);
    internal static void Forget(ShadowMap map) => ForgetTexture(map.Texture);

    /// <summary>Call before a texture is deleted. The device may give its number to a new texture.</summary>
    private static void ForgetTexture(uint id)
    {
        for (int unit = 0; unit < UnitCount; unit++)
        {
            if (_textures[unit] == id)
                _textures[unit] = 0;
        }
    }

    internal static void Forget(VertexArray array)
    {
        if (_array == array.Id)
            Use((VertexArray?)null);
    }

    internal static void Forget(ShaderProgram program)
    {
        if (_program == program.Id)
            _program = 0;
    }

    internal static void SetBlend(Blend blend)
    {
        if (_blend == blend)
            return;
        if (_blend is null || (_blend == Blend.None) != (blend == Blend.None))
            Switch(EnableCap.Blend, blend != Blend.None);
        _blend = blend;
        // Alpha is always added up. So the targets can be used as pictures.
        var gl = Gpu.Api;
        switch (blend)
        {
            case Blend.Alpha:
                gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
                break;
            case Blend.Premultiplied:
                gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
                break;
            case Blend.Add:
                gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One);
                break;
            case Blend.Multiply:
                gl.BlendFuncSeparate(BlendingFactor.Zero, BlendingFactor.SrcColor, BlendingFactor.Zero, BlendingFactor.One);
                break;
        }
    }

    internal static void SetDepth(bool test, bool write)
    {
        if (_depthTest != test)
            Switch(EnableCap.DepthTest, test);
        if (_depthWrite != write)
            Gpu.Api.DepthMask(write);
        (_depthTest, _depthWrite) = (test, write);
    }

    internal static void SetCulling(Culling culling)
    {
        if (_culling == culling)
            return;
        if (_culling is null || (_culling == Culling.None) != (culling == Culling.None))
            Switch(EnableCap.CullFace, culling != Culling.None);
        if (culling != Culling.None)
            Gpu.Api.CullFace(culling == Culling.Back ? TriangleFace.Back : TriangleFace.Front);
        _culling = culling;
    }

    private static void Switch(EnableCap capability, bool on)
    {
        if (on)
            Gpu.Api.Enable(capability);
        else
            Gpu.Api.Disable(capability);
    }
}
