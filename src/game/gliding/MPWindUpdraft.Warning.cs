// Blinks for some seconds before the air falls, because players have left.
public partial class MPWindUpdraft
{
    /// <summary>How long the air takes to disappear, and as long again to come back.</summary>
    public float updraftBlinkFadeOutTime = 0.2f;

    /// <summary>How long the plate takes to light up again.</summary>
    public float updraftBlinkFadeInTime = 0.4f;

    /// <summary>Changes the colour of the air instead of letting it blink.</summary>
    public bool useColorChangesForUpdraftBlinkupdraftBlinkFadeInTime;
    public float updraftBlinkColorFadeTime = 0.4f;
    public Color firstUpdraftBlinkColor = Color.FromPacked(0x00FF00FF), secondUpdraftBlinkColor = Color.FromPacked(0xFFFF00FF);
    public Color thirdUpdraftBlinkColor = Color.FromPacked(0xFF0000FF);

    /// <summary>
    /// Entry i of both colour arrays belongs to effect i of this list, so the three must be filled
    /// together and keep their order.
    /// </summary>
    private List<ParticleEffect> _updraftBlinkparticleSystems = [];
    private Color[] _updraftBlinkStartColors = [], _updraftBlinkEndColors = [];
    private Routine? _blink;
    /// <summary>
    /// The number of the next blink. Warn sets it to 1, and Blink counts it up.
    /// </summary>
    private int _updraftBlinkNumber;

    /// <summary>
    /// Takes the present colours as the air's own, so it must run before the first blink or fade.
    /// The end colours are the same ones, fully transparent.
    /// </summary>
    private void CollectParticles()
    {
        _updraftBlinkparticleSystems = SceneObject.GetAllInChildren<ParticleEffect>(inactive: true);
        _updraftBlinkStartColors = [.. _updraftBlinkparticleSystems.Select(static effect => effect.Color)];
        _updraftBlinkEndColors = [.. _updraftBlinkStartColors.Select(static color => color with { A = 0 })];
    }

    private void Warn()
    {
        // A countdown that runs already goes on, so another player who leaves does not give the
        // air more time. The countdown does not tick at its start, because the first blink is made
        // here.
        _endUpdraftCountdownTimer.OrNull()?.StartCountdown(false, false);
        _updraftBlinkNumber = 1;
        Blink();
    }

    private void StopWarning()
    {
        _endUpdraftCountdownTimer.OrNull()?.CancelCountdown();
        // Asked before ShowOwnColors stops the blink. A blink cut short may have left the plate
        // dark, so its light is played forward again.
        if (_blink is { IsRunning: true })
            highlightPlate.OrNull()?.PlayTween(reversed: false, restart: false);
        ShowOwnColors();
    }

    private void EndUpdraft_CountdownTick()
    {
        mpUpdraftAudio.OrNull()?.Warning?.Play(SceneObject);
        Blink();
    }

    private void EndUpdraft_CountdownCompleted()
    {
        isUpdraftEnabled = false;
        // Reads the state only after the delay. If the air has come back by then, the plate stays
        // lit.
        Tweens.Call(DisableHighlightPlateDelaySec, () => isHighlightPlateEnabled = isUpdraftEnabled, this);
        ShowOwnColors();
    }

    private void ShowOwnColors()
    {
        // A blink that went on would overwrite the colours in the next frame.
        _blink?.Stop();
        if (useColorChangesForUpdraftBlinkupdraftBlinkFadeInTime)
            _blink = StartRoutine(ColorChangeUpdraft(_updraftBlinkStartColors));
        else
            Show(1);
    }

    private void Blink()
    {
        // One blink belongs to each second. With a wait of 3, blinks come at 0, 1 and 2 seconds,
        // and the tick at 3 seconds makes none because the air ends there.
        if (_updraftBlinkNumber > GlidingManager.sendExitWait)
            return;
        _blink?.Stop();
        int number = _updraftBlinkNumber++;
        _blink = StartRoutine(useColorChangesForUpdraftBlinkupdraftBlinkFadeInTime ? ColorChangeUpdraft(GetUpdraftEndColors(number switch
        {
            1 => firstUpdraftBlinkColor,
            2 => secondUpdraftBlinkColor,
            _ => thirdUpdraftBlinkColor,
        })) : BlinkUpdraft());
    }

    /// <summary>The colour for each part of the air. Each stays as transparent as it is.</summary>
    private Color[] GetUpdraftEndColors(Color color) => [.. _updraftBlinkStartColors.Select(own => color with { A = own.A })];

    /// <summary>Fades from the colours that the air has now.</summary>
    private IEnumerator ColorChangeUpdraft(Color[] to)
    {
        // A destroyed effect still gets an entry, which keeps the indexes in step with the other
        // arrays.
        Color[] from = [.. _updraftBlinkparticleSystems.Select(static effect => effect.OrNull()?.Color ?? default)];
        for (float passed = 0; passed < updraftBlinkColorFadeTime; passed += Clock.DeltaTime)
        {
            Show(from, to, passed / updraftBlinkColorFadeTime);
            yield return null;
        }
        // The loop ends short of a share of 1, so the target is set exactly here. With a fade time
        // of 0 this is the only step, and nothing is divided by 0.
        Show(from, to, 1);
    }

    private IEnumerator BlinkUpdraft()
    {
        // The plate's tweens run beside the loops. With the default times the air is back after
        // 0.4 seconds and the plate after 0.6, both before the next tick.
        highlightPlate.OrNull()?.PlayTweenIn(updraftBlinkFadeOutTime, reversed: true);
        for (float left = updraftBlinkFadeOutTime; left > 0; left -= Clock.DeltaTime)
        {
            Show(left / updraftBlinkFadeOutTime);
            yield return null;
        }
        highlightPlate.OrNull()?.PlayTweenIn(updraftBlinkFadeInTime, reversed: false);
        for (float passed = 0; passed < updraftBlinkFadeOutTime; passed += Clock.DeltaTime)
        {
            Show(passed / updraftBlinkFadeOutTime);
            yield return null;
        }
        Show(1);
    }

    /// <param name="share">How much of the air is visible.</param>
    private void Show(float share) => Show(_updraftBlinkEndColors, _updraftBlinkStartColors, share);

    private void Show(Color[] from, Color[] to, float share)
    {
        for (int i = 0; i < _updraftBlinkparticleSystems.Count; i++)
        {
            if (_updraftBlinkparticleSystems[i].OrNull() is not { } effect)
                continue;
            effect.Color = Color.Lerp(from[i], to[i], share);
            // Particles already in the air are coloured too, so that the whole effect changes at
            // once and not just with new particles.
            foreach (ref var particle in effect.Live)
                particle.Color = effect.Color;
        }
    }
}
