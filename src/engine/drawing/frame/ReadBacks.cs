/*
 * Reads pixels back through a buffer in graphics memory and a fence. Start queues the copy and
 * adds it to the shared list, and Step, which has to be called repeatedly, hands over those whose
 * fence has been reached. Clear cancels the rest.
 */
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>Copies render targets from graphics memory without waiting for them.</summary>
internal static unsafe class ReadBacks
{
    private static readonly List<Copy> _running = [];

    private sealed record Copy(uint Buffer, nint Done, byte[] Into, Action Arrived, Action Cancelled);

    internal static Task<Texture> Start(RenderTarget target)
    {
        if (!Gpu.IsReady)
            return Task.FromResult(target.Read());
        var (width, height) = (target.Width, target.Height);
        var pixels = new byte[width * height * 4];
        // Code that awaits the task must not run inside Step, where it could change the list
        // during the loop.
        var result = new TaskCompletionSource<Texture>(TaskCreationOptions.RunContinuationsAsynchronously);
        Start(target, pixels, () => result.SetResult(Texture.FromPixels(pixels, width, height)), () => result.TrySetCanceled());
        return result.Task;
    }

    /// <summary>Fills an array with the pixels of a target, some frames later.</summary>
    internal static void Start(RenderTarget target, byte[] into, Action arrived, Action cancelled)
    {
        var gl = Gpu.Api;
        int size = target.Width * target.Height * 4;
        uint buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, buffer);
        gl.BufferData(BufferTargetARB.PixelPackBuffer, (nuint)size, null, BufferUsageARB.StreamRead);
        target.Target.Bind();
        // While a pack buffer is bound, the last argument is an offset into it, so the call
        // needn't wait for the pixels.
        gl.ReadPixels(0, 0, (uint)target.Width, (uint)target.Height, Silk.NET.OpenGL.PixelFormat.Rgba, PixelType.UnsignedByte, null);
        GpuState.TargetChanged();
        // Otherwise later reads would also go into this buffer.
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        nint done = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        _running.Add(new Copy(buffer, done, into, arrived, cancelled));
    }

    /// <summary>Completes the copies that have arrived.</summary>
    internal static void Step()
    {
        var gl = Gpu.Api;
        for (int i = 0; i < _running.Count; i++)
        {
            var copy = _running[i];
            // A timeout of 0 only asks. The flag flushes the commands, so that the fence is
            // reached eventually.
            if (gl.ClientWaitSync(copy.Done, SyncObjectMask.Bit, 0) is not (GLEnum.AlreadySignaled or GLEnum.ConditionSatisfied))
                continue;
            // The next copy moves into this index, so i steps back. Removing comes before Arrived,
            // which may then start another copy.
            _running.RemoveAt(i--);
            gl.BindBuffer(BufferTargetARB.PixelPackBuffer, copy.Buffer);
            fixed (byte* into = copy.Into)
                gl.GetBufferSubData(BufferTargetARB.PixelPackBuffer, 0, (nuint)copy.Into.Length, into);
            gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
            gl.DeleteSync(copy.Done);
            gl.DeleteBuffer(copy.Buffer);
            copy.Arrived();
        }
    }

    /// <summary>Cancels all copies, because the graphics device is about to close.</summary>
    internal static void Clear()
    {
        // Cancelled must not start a copy: changing the list here would make the loop throw.
        foreach (var copy in _running)
            copy.Cancelled();
        _running.Clear();
    }
}
