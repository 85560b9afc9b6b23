/// <summary>
/// Lets a machine work for some seconds before something is made or taken apart. Meanwhile, a button to skip that stands in the place of
/// the button that has started it. If the window closes before the end, nothing is made and the player keeps everything.
/// </summary>
public class UI_CraftAnimation : BehaviourBase
{
    [Authored] private SceneObject _craftBtn;
    [Authored] private SceneObject _skipAnimationBtn;
    [Authored] private float _craftAnimationTime = 6;
    [Authored] private TamselAudioInfo _craftSound = new();

    private Action? _finish;
    private Routine? _wait;

    public bool IsRunning => _finish is not null;

    /// <param name="setIsCrafting">Starts and stops the machine.</param>
    /// <param name="finish">What happens at the end.</param>
    public void Begin(Action<bool> setIsCrafting, Action finish)
    {
        if (IsRunning)
            return;
        _finish = () =>
        {
            _craftSound.Stop(SceneObject);
            setIsCrafting(false);
            finish();
        };
        setIsCrafting(true);
        _craftSound.Play(SceneObject);
        ButtonPair.Swap(_craftBtn, _skipAnimationBtn);
        _wait = StartRoutine(WaitForEnd());
    }

    private IEnumerator WaitForEnd()
    {
        yield return Wait.Seconds(_craftAnimationTime);
        BtnClicked_SkipAnimation();
    }

    /// <summary>Stops the machine because its window closes, and tells the player that nothing was made.</summary>
    public void GiveUp()
    {
        if (!IsRunning)
            return;
        _finish = null;
        _wait?.Stop();
        _craftSound.Stop(SceneObject);
        ButtonPair.Swap(_skipAnimationBtn, _craftBtn);
        NotificationManager.instance.OrFail().AddGameplayNotification(
            new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.SHOP_LEFTTOOEARLY));
    }

    protected override void OnDisable()
    {
        if (IsRunning)
            _craftSound.Stop(SceneObject);
    }

    [Callable]
    public void BtnClicked_SkipAnimation()
    {
        if (_finish is not { } finish)
            return;
        (_finish, var wait) = (null, _wait);
        wait?.Stop();
        finish();
        // The shop has switched this button off until it answers. Selected after that, it keeps the keys.
        ButtonPair.Swap(_skipAnimationBtn, _craftBtn);
    }
}
