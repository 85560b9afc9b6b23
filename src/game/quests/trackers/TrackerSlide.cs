/// <summary>Slides a quest tracker out, or in until only its left part is visible.</summary>
internal static class TrackerSlide
{
    private const float SlideSeconds = 0.25f;

    /// <summary>How far the tracker moves to the right when it slides in.</summary>
    private const float SlideWay = 208;
    private const float AlphaOut = 0.8f;

    internal static void Play(Rect tracker, Graphic back, bool isOut)
    {
        Tweens.Kill(tracker);
        Tweens.Kill(back);
        Tweens.To(tracker, static it => it.AnchoredPosition.X, static (it, x) => it.AnchoredPosition = it.AnchoredPosition with { X = x },
            isOut ? 0 : SlideWay, SlideSeconds);
        Tweens.To(back, static it => it.Color.A, static (it, alpha) => it.Color = it.Color with { A = alpha }, isOut ? AlphaOut : 1, SlideSeconds);
    }
}
