/*
 * Paints the canvases that belong to one pass. Paint walks Canvases.Layers in order and sets up
 * the GPU state at the first canvas shown. For each canvas it sends the sheet's buffers and makes
 * one indexed draw call per range, using a CanvasShader variant picked from the range. A range
 * that holds a nested canvas is painted by recursion at that point, which keeps the drawing order.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Draws the canvases of one camera, or those on the screen, back to front.</summary>
internal sealed class CanvasPainter : ICanvasPainter
{
    private readonly CanvasShader?[] _shaders = new CanvasShader?[8];

    /// <summary>The number of draw calls for canvases in the last frame. For tests and measurements.</summary>
    internal int Calls { get; private set; }

    public void Paint(in CanvasPass pass)
    {
        // Only a pass without a camera resets the count. Passes with a camera add to it.
        if (pass.Camera is null)
            Calls = 0;
        bool any = false;
        foreach (var layer in Canvases.Layers)
        {
            if (!IsShownBy(layer, pass.Camera))
                continue;
            if (!any)
                Begin(pass.Target, inWorld: pass.Camera is not null);
            any = true;
            // A canvas that throws is reported and the next ones are still painted. Clipping is
            // still switched off below, because any was set before.
            try
            {
                Paint(layer, pass);
            }
            catch (Exception exception)
            {
                DrawFailures.Report(exception, layer);
            }
        }
        if (any)
            SwitchClipping(false);
    }

    internal static bool IsShownBy(Canvas canvas, Camera? camera) => canvas.Kind switch
    {
        CanvasKind.Screen => camera is null,
        CanvasKind.Camera => camera is not null && canvas.Camera == camera && camera.Layers.Has(canvas.Outermost.SceneObject.Layer),
        _ => camera is not null && camera.Layers.Has(canvas.SceneObject.Layer),
    };

    private static void Begin(GpuTarget target, bool inWorld)
    {
        GpuState.SetTarget(target);
        // Fits the shader, whose results are already multiplied by alpha.
        GpuState.SetBlend(Blend.Premultiplied);
        GpuState.SetCulling(Culling.None);
        GpuState.SetScissor(null);
        // In the world, objects in front of a canvas cover it. Canvases cover each other only by their drawing order.
        GpuState.SetDepth(test: inWorld, write: false);
        SwitchClipping(true);
    }

    /// <summary>
    /// The four planes match gl_ClipDistance[0] to [3] in the vertex shader. They must be off for
    /// shaders that don't write these values, or clipping is undefined.
    /// </summary>
    private static void SwitchClipping(bool on)
    {
        for (int plane = 0; plane < 4; plane++)
        {
            if (on)
                Gpu.Api.Enable(EnableCap.ClipDistance0 + plane);
            else
                Gpu.Api.Disable(EnableCap.ClipDistance0 + plane);
        }
    }

    private unsafe void Paint(Canvas canvas, in CanvasPass pass)
    {
        var sheet = canvas.Sheet!;
        bool isNew = sheet.Buffers is not { IsAlive: true };
        if (isNew)
            sheet.Buffers = new SheetBuffers();
        var buffers = sheet.Buffers!;
        buffers.Send(sheet, isNew);
        var toClip = canvas.Rect.LocalToWorld * pass.ViewProjection;
        foreach (ref readonly var range in sheet.Ranges)
        {
            if (range.Nested is { } nested)
            {
                if (nested.IsOn)
                    Paint(nested, pass);
                continue;
            }
            var texture = range.Page >= 0 ? Atlas.TextureOf(range.Page) : range.Texture.OrNull()?.Uploaded;
            if (texture is null)
                continue;
            // Only a range's own texture, unless it is a RenderTarget, still needs its colour
            // multiplied by alpha in the shader.
            bool isStraight = range.Page < 0 && range.Texture is not RenderTarget;
            ShaderFor(range, isStraight).Use(toClip, new Vector2(pass.Target.Width, pass.Target.Height), range.Effect);
            GpuState.Bind(0, texture);
            GpuState.Bind(1, buffers.Records);
            GpuState.Use(buffers.Array);
            // The offset is in bytes: First = 6 starts at byte 24.
            Gpu.Api.DrawElements(PrimitiveType.Triangles, (uint)range.Count, DrawElementsType.UnsignedInt, (void*)(range.First * sizeof(int)));
            DrawStats.DrawCalls++;
            DrawStats.Triangles += range.Count / 3;
            Calls++;
        }
    }

    private CanvasShader ShaderFor(in DrawRange range, bool isStraight)
    {
        bool hasEffect = range.Effect != EffectKind.None;
        // One bit per feature gives 0 to 7. Round and straight without an effect is 5.
        int variant = (range.IsRound ? 1 : 0) | (hasEffect ? 2 : 0) | (isStraight ? 4 : 0);
        return _shaders[variant] ??= new CanvasShader(range.IsRound, hasEffect, isStraight);
    }

    internal void Free()
    {
        foreach (var shader in _shaders)
            shader?.Free();
        Array.Clear(_shaders);
    }
}
