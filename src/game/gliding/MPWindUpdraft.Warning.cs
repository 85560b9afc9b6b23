// Blinks for some seconds before the air falls, because players have left.
public partial class MPWindUpdraft
{
    public float updraftBlinkFadeOutTime = 0.2f, updraftBlinkFadeInTime = 0.4f;

    /// <summary>Changes the colour of the air instead of letting it blink.</summary>
    public bool useColorChangesForUpdraftBlinkupdraftBlinkFadeInTime;
    public float updraftBlinkColorFadeTime = 0.4f;
    public Color firstUpdraftBlinkColor = Color.FromPacked(0x00FF00FF), secondUpdraftBlinkColor = Color.FromPacked(0xFFFF00FF);
    public Color thirdUpdraftBlinkColor = Color.FromPacked(0xFF0000FF);

    private List<ParticleEffect> _updraftBlinkparticleSystems = [];
    private Color[] _updraftBlinkStartColors = [];
    private Routine? _blink;
    private int _updraftBlinkNumber;

    private void CollectParticles()
    {
        _updraftBlinkparticleSystems = SceneObject.GetAllInChildren<ParticleEffect>(inactive: true);
        _updraftBlinkStartColors = [.. _updraftBlinkparticleSystems.Select(static effect => effect.Color)];
    }

    private void Warn()
    {
        if (_endUpdraftCountdownTimer.OrNull() is not { IsRunning: false } timer)
            return;
        timer.StartCountdown(false, false);
        _updraftBlinkNumber = 1;
        Blink();
    }

    private void StopWarning()
    {
        _endUpdraftCountdownTimer.OrNull()?.CancelCountdown();
        if (_blink is { IsRunning: true })
            highlightPlate.OrNull()?.PlayTween(reversed: false, restart: false);
        _blink?.Stop();
        Show(1, null);
    }

    private void EndUpdraft_CountdownTick()
    {
        mpUpdraftAudio.OrNull()?.Warning?.Play(SceneObject);
        Blink();
    }

    private void EndUpdraft_CountdownCompleted()
    {
        isUpdraftEnabled = false;
        Tweens.Call(DisableHighlightPlateDelaySec, () => isHighlightPlateEnabled = isUpdraftEnabled, this);
        _blink?.Stop();
        Show(1, null);
    }

    private void Blink()
    {
        if (_updraftBlinkNumber > GlidingManager.sendExitWait)
            return;
        _blink?.Stop();
        _blink = StartRoutine(BlinkUpdraft(_updraftBlinkNumber++));
    }

    private IEnumerator BlinkUpdraft(int number)
    {
        if (useColorChangesForUpdraftBlinkupdraftBlinkFadeInTime)
        {
            var color = number switch { 1 => firstUpdraftBlinkColor, 2 => secondUpdraftBlinkColor, _ => thirdUpdraftBlinkColor };
            for (float passed = 0; passed < updraftBlinkColorFadeTime; passed += Clock.DeltaTime)
            {
                Show(passed / updraftBlinkColorFadeTime, color);
                yield return null;
            }
            yield break;
        }
        highlightPlate.OrNull()?.PlayTweenIn(updraftBlinkFadeOutTime, reversed: true);
        for (float left = updraftBlinkFadeOutTime; left > 0; left -= Clock.DeltaTime)
        {
            Show(left / updraftBlinkFadeOutTime, null);
            yield return null;
        }
        highlightPlate.OrNull()?.PlayTweenIn(updraftBlinkFadeInTime, reversed: false);
        for (float passed = 0; passed < updraftBlinkFadeInTime; passed += Clock.DeltaTime)
        {
            Show(passed / updraftBlinkFadeInTime, null);
            yield return null;
        }
        Show(1, null);
    }

    /// <param name="share">How much of the new colour, or of the air itself, is visible.</param>
    /// <param name="color">Null for the air's own colour.</param>
    private void Show(float share, Color? color)
    {
        for (int i = 0; i < _updraftBlinkparticleSystems.Count; i++)
        {
            if (_updraftBlinkparticleSystems[i].OrNull() is not { } effect)
                continue;
            var own = _updraftBlinkStartColors[i];
            effect.Color = color is { } other ? Color.Lerp(own, other with { A = own.A }, share) : own with { A = own.A * share };
            foreach (ref var particle in effect.Live)
                particle.Color = effect.Color;
        }
    }
}
