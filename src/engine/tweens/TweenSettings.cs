namespace Tamsel.Engine;

/// <summary>What a tween is told when it is made; each returns the tween.</summary>
public static class TweenSettings
{
    /// <param name="overshoot">How far the Back kinds swing; about 10 % usually.</param>
    public static T Eased<T>(this T tween, Ease ease, float overshoot = Eases.UsualOvershoot) where T : Tween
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

    /// <summary>Waits before it starts, once.</summary>
    public static T After<T>(this T tween, float seconds) where T : Tween
    {
        tween.Delay = MathF.Max(0, seconds);
        return tween;
    }

    /// <param name="loops">How many rounds; -1 without end.</param>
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

    /// <summary>It stays after its end and can be played again, until it is killed or its target is destroyed.</summary>
    public static T Kept<T>(this T tween, bool kept = true) where T : Tween
    {
        tween.IsKept = kept;
        return tween;
    }

    /// <summary>Turns it round: it jumps to its end value now and runs to the value that there was.</summary>
    public static T From<T>(this T tween, bool relative = false) where T : Tween
    {
        tween.StartAtEnd(relative);
        return tween;
    }

    /// <summary>Its end value is a change of the value that it starts from.</summary>
    public static T Relative<T>(this T tween, bool relative = true) where T : Tween
    {
        tween.SetRelative(relative);
        return tween;
    }

    /// <summary>Each time it begins to move: at first, after a pause, and when it turns back.</summary>
    public static T OnPlay<T>(this T tween, Action callback) where T : Tween
    {
        tween.PlayCalls += callback;
        return tween;
    }

    /// <summary>Once, after the delay.</summary>
    public static T OnStart<T>(this T tween, Action callback) where T : Tween
    {
        tween.StartCalls += callback;
        return tween;
    }

    /// <summary>After each change of the value.</summary>
    public static T OnUpdate<T>(this T tween, Action callback) where T : Tween
    {
        tween.UpdateCalls += callback;
        return tween;
    }

    /// <summary>At the end of each round.</summary>
    public static T OnLoop<T>(this T tween, Action callback) where T : Tween
    {
        tween.LoopCalls += callback;
        return tween;
    }

    /// <summary>When it has reached its end, playing forward.</summary>
    public static T OnComplete<T>(this T tween, Action callback) where T : Tween
    {
        tween.CompleteCalls += callback;
        return tween;
    }

    /// <summary>Once, however it ends: after its normal end too, unless it is kept, and when its target is gone.</summary>
    public static T OnKill<T>(this T tween, Action callback) where T : Tween
    {
        tween.KillCalls += callback;
        return tween;
    }
}
