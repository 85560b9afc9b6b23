using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Draws without scene objects.</summary>
public static class Draw
{
    private static readonly List<(Mesh Mesh, Matrix4x4 Place, Material Material, int Layer)> _meshes = [];

    /// <summary>Shows a mesh for this frame only, in all cameras that see the layer.</summary>
    public static void Mesh(Mesh mesh, in Matrix4x4 place, Material material, int layer = 0)
    {
        if (mesh.Exists() && material.Exists())
            _meshes.Add((mesh, place, material, layer));
    }

    internal static void Collect(DrawList list, in Frustum frustum, LayerMask layers)
    {
        foreach (var (mesh, place, material, layer) in _meshes)
        {
            if (!layers.Has(layer) || !frustum.Sees(mesh.Bounds.Transform(place)))
                continue;
            for (int part = 0; part < mesh.PartCount; part++)
                list.Add(mesh.Uploaded, mesh.Data.Part(part), material, new Instance(place));
        }
    }

    internal static void EndFrame() => _meshes.Clear();

    /// <summary>Copies a picture to a target, stretched to the target's size.</summary>
    public static void Picture(Texture from, RenderTarget into) => Cover(from, into, null, _copy);

    /// <summary>
    /// Draws a picture over a whole target, using a material. Its shader gets the picture as "_MainTex" and decides how it is
    /// mixed with the old content.
    /// </summary>
    public static void Picture(Texture from, RenderTarget into, Material material) => Cover(from, into, null, material);

    /// <summary>Draws a picture over a part of a target, given in pixels from the lower left corner. Respects transparency.</summary>
    public static void Picture(Texture from, RenderTarget into, Area place) =>
        Cover(from, into, place, from is RenderTarget ? _layOver : _layOverStraight);

    private static readonly Material _copy = new("Hidden/Copy");
    private static readonly Material _layOver = new("Hidden/LayOver");
    private static readonly Material _layOverStraight = new("Hidden/LayOverStraight");

    private static void Cover(Texture from, RenderTarget into, Area? place, Material material)
    {
        if (!Gpu.IsReady)
            return;
        var target = into.Target;
        GpuState.SetTarget(target);
        if (place is { } area)
            GpuState.SetViewport(area);
        GpuState.SetScissor(null);
        material.Prepare();
        DrawList.SetUp(material);
        GpuState.Bind(ShaderSource.FirstTextureUnit, from.Uploaded);
        DrawScreen(material, 3, 1);
        target.Resolve();
    }

    /// <summary>Runs a shader that computes its own corners, so that it needs no mesh; see screen.glsl.</summary>
    internal static void DrawScreen(Material material, uint corners, uint strips)
    {
        GpuState.Bind(ShaderSource.MaterialUnit, MaterialTable.Uploaded);
        material.Shader.Program(skinned: false).Use(material.Row);
        GpuState.Use(ScreenPicture.NoVertices);
        Gpu.Api.DrawArraysInstanced(strips > 1 ? PrimitiveType.TriangleStrip : PrimitiveType.Triangles, 0, corners, strips);
        DrawStats.DrawCalls++;
    }
}
