namespace Tamsel.Engine;

/// <summary>Something a routine can wait for.</summary>
public interface IWait
{
    bool IsOver { get; }
}

/// <summary>
/// What a routine yields: <c>yield return null</c> waits for the next frame; a nested routine, a <see cref="Routine"/>,
/// a task or an operation for its end.
/// </summary>
public static class Wait
{
    /// <summary>Until everything of this frame is drawn.</summary>
    public static readonly object EndOfFrame = new EndOfFrame();

    /// <summary>Game seconds, counted from the next frame on.</summary>
    public static object Seconds(float seconds) => SecondsWait.Take(seconds, real: false);

    /// <summary>Seconds that run on while game time stands still.</summary>
    public static object RealSeconds(float seconds) => SecondsWait.Take(seconds, real: true);

    /// <summary>Until the condition holds; asked once a frame.</summary>
    public static object Until(Func<bool> condition) => new ConditionWait(condition);

    private sealed class ConditionWait(Func<bool> condition) : IWait
    {
        public bool IsOver => condition();
    }
}

internal sealed class EndOfFrame;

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
        wait._end = (real ? Clock.ExactUnscaledTime : Clock.ExactTime) + seconds;
        return wait;
    }

    // Steps of a clock add up with rounding; a wait of n steps must not need one more.
    public override bool IsOver => (_real ? Clock.ExactUnscaledTime : Clock.ExactTime) >= _end - 1e-6;

    internal override void Return() => _free.Push(this);
}
