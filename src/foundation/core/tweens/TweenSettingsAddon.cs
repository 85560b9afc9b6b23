/// <summary>Sets options of a tween from configured values.</summary>
public static class TweenSettingsAddon
{
    /// <summary>The custom ease without a curve leaves the tween unchanged.</summary>
    public static T SetEase<T>(this T tween, Ease ease, Curve? curve) where T : Tween =>
        ease != Ease.Custom ? tween.Eased(ease) : curve is null ? tween : tween.Eased(curve);

    public static T Pause<T>(this T tween, bool doPause) where T : Tween
    {
        if (doPause)
            tween.Pause();
        return tween;
    }

    public static T SetFrom<T>(this T tween, bool isFrom, bool isRelative) where T : Tween =>
        isFrom ? tween.From(isRelative) : tween.Relative(isRelative);
}
