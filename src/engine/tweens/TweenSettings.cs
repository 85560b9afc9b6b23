namespace Tamsel.Engine;

/// <summary>Settings for a new tween. Each method returns the tween, so that calls can be chained.</summary>
public static class TweenSettings
{
    /// <param name="overshoot">How far the Back eases swing beyond the ends. The default is about 10 % of the way.</param>
    public static T Eased<T>(this T tween, Ease ease, float overshoot = Eases.DefaultOvershoot) where T : Tween
    {
        tween.Ease = ease;
        tween.Overshoot = overshoot;
        return tween;
    }

    public static T Eased<T>(this T tween, Curve curve) where T : Tween
    {
        tween.Ease = Ease.Custom;
        tween.Curve = curve;
        return tween;
    }

    /// <summary>Delays the start. Only the first round waits.</summary>
    public static T After<T>(this T tween, float seconds) where T : Tween
    {
        tween.Delay = MathF.Max(0, seconds);
        return tween;
    }

    /// <param name="loops">The number of rounds; -1 for endless.</param>
    public static T Looped<T>(this T tween, int loops = -1, LoopKind kind = LoopKind.Restart) where T : Tween
    {
        tween.Loops = loops == 0 ? 1 : Math.Max(-1, loops);
        tween.LoopKind = kind;
        return tween;
    }

    public static T On<T>(this T tween, TweenTime time) where T : Tween
    {
        tween.Time = time;
        return tween;
    }

    public static T WithId<T>(this T tween, object? id) where T : Tween
    {
        tween.Id = id;
        return tween;
    }

    /// <summary>Keeps the tween after its end, so that it can be played again until it is killed or its target is destroyed.</summary>
    public static T Kept<T>(this T tween, bool kept = true) where T : Tween
    {
        tween.IsKept = kept;
        return tween;
    }

    /// <summary>Reverses the tween: it jumps to the end value now and runs back to the current value.</summary>
    public static T From<T>(this T tween, bool relative = false) where T : Tween
    {
        tween.StartAtEnd(relative);
        return tween;
    }

    /// <summary>Adds the end value to the start value instead of running to it.</summary>
    public static T Relative<T>(this T tween, bool relative = true) where T : Tween
    {
        tween.SetRelative(relative);
        return tween;
    }

    /// <summary>Runs each time the tween begins to move: at first, after a pause, and when it changes direction.</summary>
    public static T OnPlay<T>(this T tween, Action callback) where T : Tween
    {
        tween.PlayCalls += callback;
        return tween;
    }

    /// <summary>Runs once, after the delay.</summary>
    public static T OnStart<T>(this T tween, Action callback) where T : Tween
    {
        tween.StartCalls += callback;
        return tween;
    }

    /// <summary>Runs after each change of the value.</summary>
    public static T OnUpdate<T>(this T tween, Action callback) where T : Tween
    {
        tween.UpdateCalls += callback;
        return tween;
    }

    /// <summary>Runs at the end of each round.</summary>
    public static T OnLoop<T>(this T tween, Action callback) where T : Tween
    {
        tween.LoopCalls += callback;
        return tween;
    }

    /// <summary>Runs when the tween has reached its end while playing forward.</summary>
    public static T OnComplete<T>(this T tween, Action callback) where T : Tween
    {
        tween.CompleteCalls += callback;
        return tween;
    }

    /// <summary>
    /// Runs once when the tween is over: it was killed, its target was destroyed, or it has reached its end and isn't kept.
    /// </summary>
    public static T OnKill<T>(this T tween, Action callback) where T : Tween
    {
        tween.KillCalls += callback;
        return tween;
    }
}
