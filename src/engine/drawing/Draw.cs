using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Drawing without scene objects.</summary>
public static class Draw
{
    /// <summary>Shows a mesh in this frame only, to cameras that see the layer.</summary>
    public static void Mesh(Mesh mesh, in Matrix4x4 place, Material material, int layer = 0) => throw new NotImplementedException();

    /// <summary>
    /// Fills a target with a picture: as it is, or through a material, which sees it as "_MainTex".
    /// What is there stays where the material lets it through.
    /// </summary>
    public static void Picture(Texture from, RenderTarget into, Material? material = null) => throw new NotImplementedException();

    /// <summary>Draws a picture onto a part of a target, in pixels from the lower left.</summary>
    public static void Picture(Texture from, RenderTarget into, Area place, Material? material = null) => throw new NotImplementedException();
}
