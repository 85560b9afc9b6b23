using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Describes the picture that the canvases are drawn into.</summary>
/// <param name="Camera">Null for the canvases on top of the whole window. Their coordinates are points.</param>
/// <param name="ViewProjection">Transforms to clip space, from the world or, without a camera, from points.</param>
/// <param name="Target">The current drawing target. The interface sets blending, depth, scissor and so on with <see cref="GpuState"/>.</param>
internal readonly record struct CanvasPass(Camera? Camera, Matrix4x4 ViewProjection, GpuTarget Target);

/// <summary>Draws the canvases. The interface module registers itself in <see cref="DrawingModule.Canvases"/>.</summary>
internal interface ICanvasPainter
{
    /// <summary>Called for each camera after all other objects are drawn, and once without a camera at the end of the frame.</summary>
    void Paint(in CanvasPass pass);
}
