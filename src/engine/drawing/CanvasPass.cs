using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What a canvas needs to know of the picture that it is drawn into.</summary>
/// <param name="Camera">None: the canvases that lie over everything in the window, in points.</param>
/// <param name="ViewProjection">From the world (points, without a camera) to clip space.</param>
/// <param name="Target">It is set already; the interface sets blending, depth, scissor and the rest through <see cref="GpuState"/>.</param>
internal readonly record struct CanvasPass(Camera? Camera, Matrix4x4 ViewProjection, GpuTarget Target);

/// <summary>Draws the canvases. The interface module hands itself to <see cref="DrawingModule.Canvases"/>.</summary>
internal interface ICanvasPainter
{
    /// <summary>Once for each camera after everything else that it shows, and once without a camera at the end of the frame.</summary>
    void Paint(in CanvasPass pass);
}
