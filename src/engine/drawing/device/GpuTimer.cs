/*
 * Times the drawing between Begin and End with an OpenGL query. Queries wait in a queue, oldest
 * first, and End collects those that are done, so the newest finished result stays in DrawStats.
 * Begin and End must alternate, because OpenGL allows only one running query of this kind.
 */
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Measures how long the graphics device works on a frame. The result is some frames old.</summary>
internal static class GpuTimer
{
    private static readonly Queue<uint> _running = new();
    private static bool _isTiming;

    internal static void Begin()
    {
        if (!DrawStats.TimesGraphics || !Gpu.IsReady)
            return;
        uint query = Gpu.Api.GenQuery();
        Gpu.Api.BeginQuery(QueryTarget.TimeElapsed, query);
        _running.Enqueue(query);
        _isTiming = true;
    }

    internal static void End()
    {
        if (!_isTiming)
            return;
        // Depends on Begin having started a query, not on the setting, which may change in
        // between.
        _isTiming = false;
        Gpu.Api.EndQuery(QueryTarget.TimeElapsed);
        while (_running.TryPeek(out uint query))
        {
            Gpu.Api.GetQueryObject(query, QueryObjectParameterName.ResultAvailable, out int isDone);
            // Asking for an unfinished result would block, so it waits for a later End.
            if (isDone == 0)
                return;
            Gpu.Api.GetQueryObject(query, QueryObjectParameterName.Result, out ulong nanoseconds);
            DrawStats.GraphicsMilliseconds = nanoseconds / 1e6;
            Gpu.Api.DeleteQuery(query);
            _running.Dequeue();
        }
    }

    /// <summary>Forgets all measurements, because the graphics device closes.</summary>
    internal static void Clear()
    {
        _running.Clear();
        _isTiming = false;
    }
}
