// Prizes that the elements bring.
public partial class RunesUI
{
    /// <summary>
    /// Types that have no panel are passed over silently.
    /// </summary>
    public void SetRunePrizeIcon(RuneType inType, string inItemDefId, int inCount) =>
        GetGroupUIFromRuneType(inType)?.SetPrizeIcon(inItemDefId, inCount);

    public void ClearRewardsUI()
    {
        foreach (var panel in Panels)
        {
            // Tweens that still run are brought to their end first; otherwise they would go on
            // moving and scaling pictures that the panel has just reset.
            foreach (var image in (TexturePicture[])[panel.prizeIconImage1, panel.prizeIconImage2])
                Tweens.Kill(image.Transform, complete: true);
            panel.ResetCurrentNextPrizeIcons();
        }
    }

    /// <summary>Lets the prize of an element fly to the inventory, and the next one grow in.</summary>
    public void ShowPrizeRewarded(RuneType inType)
    {
        if (GetGroupUIFromRuneType(inType) is not { } panel)
            return;
        var (prize, next) = (panel.GetCurrentPrizeIconImage(), panel.GetNextPrizeIconImage());
        // A second level may follow at once.
        Tweens.Kill(prize.Transform, complete: true);
        Tweens.Kill(next.Transform, complete: true);
        // Read after the kill above, so that it is the resting place and not a point on an
        // unfinished flight. The callback at the end puts the picture back here.
        var place = prize.Transform.Position;
        // Stays invisible at scale zero for half a second, then grows while the old prize flies
        // off.
        next.Transform.LocalScale = Vector3.Zero;
        next.Transform.TweenScale(1, 0.5f).Eased(Ease.OutBack).After(0.5f);

        var burst = panel.rewardBurstImage;
        // These are stopped where they are, since the scale is set anew and the alpha tween may
        // begin at any value. The burst is brightest after 0.33 s, holds until 0.5 s and is gone
        // after 1 s.
        Tweens.Kill(burst);
        Tweens.Kill(burst.Transform);
        burst.Transform.LocalScale = Vector3.One;
        burst.Transform.TweenScale(3, 0.33f).Eased(Ease.OutQuad);
        burst.TweenAlpha(0.66f, 0.33f).Eased(Ease.OutQuad);
        burst.TweenAlpha(0, 0.5f).Eased(Ease.OutQuad).After(0.5f);

        // The prize swells for 0.33 s, rests until 0.5 s, then flies and shrinks together, so that
        // both end after 1 s. The callback hangs on the last tween alone.
        prize.Transform.TweenScale(2, 0.33f).Eased(Ease.OutQuad);
        prize.Transform.TweenPosition(inventoryIcon.Transform.Position, 0.5f).Eased(Ease.OutQuad).After(0.5f);
        prize.Transform.TweenScale(0.33f, 0.5f).Eased(Ease.OutQuad).After(0.5f).OnComplete(() =>
        {
            // The icon is given back first; then the picture returns to its place with alpha 0, so
            // that the jump back is not seen.
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(prize);
            (prize.Transform.Position, prize.Transform.LocalScale) = (place, Vector3.One);
            prize.Color = prize.Color.WithAlpha(0);
            prize.SceneObject.GetInChildren<KxTextLabel>(inactive: true)?.SceneObject.SetActive(false);
            PulseInventoryIcon();
            RunesAudio.PlayUiRewardReceived();
        });
    }

    public void PulseInventoryIcon()
    {
        // Ends a pulse that still runs, so that the new one starts from the resting scale. Prizes
        // that arrive close together would otherwise add up their scales.
        Tweens.Kill(inventoryIcon.Transform, complete: true);
        inventoryIcon.Transform.PunchScale(new Vector3(1.33f), 0.33f, vibrato: 3, elasticity: 0.25f);
    }
}
