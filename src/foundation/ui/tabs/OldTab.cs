/// <summary>A tab in a <see cref="TabGroup"/>.</summary>
[NotYetUsed("Belongs to TabGroup.")]
[Authored]
public class OldTab
{
    private const float FadeSeconds = 0.25f;

    public Picture? tabHighlight;
    public Button tabBtn;
    public AlphaGroup? linkedGroup;

    /// <summary>The canvas of the contents. Disabled while they are hidden.</summary>
    public Canvas? linkedCanvas;

    /// <summary>
    /// The canvas is enabled at once, so that the contents can be seen while they fade in.
    /// </summary>
    public void SetSelected()
    {
        Fade(1);
        if (linkedCanvas.Exists())
            linkedCanvas.Enabled = true;
    }

    public void SetUnselected() => Fade(0);

    private void Fade(float alpha)
    {
        if (tabHighlight.Exists())
        {
            // Stops the previous fade, so that two fades don't pull the same highlight in
            // different directions.
            Tweens.Kill(tabHighlight);
            tabHighlight.TweenAlpha(alpha, FadeSeconds);
        }
        if (!linkedGroup.Exists())
            return;
        Tweens.Kill(linkedGroup);
        var fade = linkedGroup.TweenAlpha(alpha, FadeSeconds);
        // Only a fade to 0 disables the canvas, and only at its end, so the contents stay visible
        // while they fade out.
        if (alpha == 0)
            fade.OnComplete(() => linkedCanvas.OrNull()?.Enabled = false);
    }
}
