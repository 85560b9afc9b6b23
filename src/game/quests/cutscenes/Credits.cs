/// <summary>Shows the screen with the credits for a while or until the player presses something, then starts the game over.</summary>
public class Credits : BehaviourBase
{
    [Authored] private float _fadeInTimer = 0.25f, _holdTimer = 2, _fadeOutTimer = 0.5f;
    [Authored] private AlphaGroup _canvasGroup;

    protected override void OnEnable()
    {
        base.OnEnable();
        StartRoutine(Show());
    }

    private IEnumerator Show()
    {
        _canvasGroup.TweenAlpha(1, _fadeInTimer);
        yield return Wait.Seconds(_fadeInTimer);
        double end = Clock.Time + _holdTimer;
        while (Clock.Time < end && !Devices.AnyPressed)
            yield return null;
        _canvasGroup.TweenAlpha(0, _fadeOutTimer);
        yield return Wait.Seconds(_fadeOutTimer);
        // Without a reset, the old camera and managers would meet those of the new start, and the world would not be drawn.
        CoreSharedUtils.CoreReset();
    }
}
