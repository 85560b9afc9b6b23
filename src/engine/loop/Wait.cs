namespace Tamsel.Engine;

/// <summary>Something a routine can wait for.</summary>
public interface IWait
{
    bool IsOver { get; }
}

/// <summary>
/// What a routine can yield. <c>yield return null</c> waits for the next frame. Yielding a nested routine, a <see cref="Routine"/>,
/// a task or an <see cref="IWait"/> waits for its end.
/// </summary>
public static class Wait
{
    /// <summary>Waits until this frame has been drawn.</summary>
    public static readonly object EndOfFrame = new EndOfFrame();

    /// <summary>Waits in game time, at least until the next frame.</summary>
    public static object Seconds(float seconds) => SecondsWait.Take(seconds, real: false);

    /// <summary>Waits in real time, which also passes while the game is paused.</summary>
    public static object RealSeconds(float seconds) => SecondsWait.Take(seconds, real: true);

    /// <summary>Waits until the condition is true; it is checked once a frame.</summary>
    public static object Until(Func<bool> condition) => new ConditionWait(condition);

    private sealed class ConditionWait(Func<bool> condition) : IWait
    {
        public bool IsOver => condition();
    }
}

internal sealed class EndOfFrame;

/// <summary>A wait that is used again after it has ended, to save allocations.</summary>
internal abstract class PooledWait : IWait
{
    public abstract bool IsOver { get; }
    internal abstract void Return();
}

internal sealed class SecondsWait : PooledWait
{
    private static readonly Stack<SecondsWait> _free = new();
    private bool _real;
    private double _end;

    internal static SecondsWait Take(float seconds, bool real)
    {
        var wait = _free.TryPop(out var free) ? free : new SecondsWait();
        wait._real = real;
        wait._end = (real ? Clock.UnscaledTime : Clock.Time) + seconds;
        return wait;
    }

    // Adding up frame times rounds. Without the tolerance, a wait of exactly n frames could last n + 1.
    public override bool IsOver => (_real ? Clock.UnscaledTime : Clock.Time) >= _end - 1e-6;

    internal override void Return() => _free.Push(this);
}
