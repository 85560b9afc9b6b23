/// <summary>The movement of windows that grow out of the corner of the screen, and shrink into it again.</summary>
public static class WindowGliding
{
    private const float Seconds = 0.25f;

    /// <param name="window">The window.</param>
    /// <param name="body">Its visible part.</param>
    /// <param name="scale">The body's scale at the end: 1 when the window opens, 0 when it closes.</param>
    /// <param name="position">The body's position at the end.</param>
    /// <param name="ease">How the scale changes.</param>
    /// <param name="then">Called at the end, unless the window is gone.</param>
    public static void Glide(this UI_Window window, Rect body, float scale, Vector3 position, Ease ease, Action then)
    {
        Tweens.Kill(body);
        Tweens.Sequence(body)
            .Append(body.TweenScale(scale, Seconds).Eased(ease))
            .Join(body.TweenLocalPosition(position, Seconds))
            .OnComplete(() =>
            {
                if (window.Exists())
                    then();
            });
    }
}
