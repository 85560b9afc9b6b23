/// <summary>
/// Tells new players the most important keys, one at a time. A step gets a tick when the player has done it. The card goes for good
/// soon after the player has tried to walk, look around, jump and gather something, or when it is closed.
/// </summary>
public class UI_FirstSteps : BehaviourBase
{
    private const string DoneKey = "UI_FirstSteps_Done";
    private const float SecondsToReadOn = 25;
    private const float FadeSeconds = 0.5f;

    /// <summary>How long a step stays with its tick.</summary>
    private const float TickSeconds = 1;

    /// <summary>Gifts and news wait until the player has tried the first steps, but no longer than these seconds. Some never turn the view.</summary>
    private const float LongestTry = 120;

    /// <summary>The steps that every player has to know.</summary>
    [Authored] private List<UI_FirstStep> _neededSteps = [];

    /// <summary>
    /// The step for looking around. Players without a mouse can't do it, so the next step follows after <see cref="LongestTry"/>.
    /// </summary>
    [Authored] private UI_FirstStep _look;

    /// <summary>The card waits for it, because the first talk asks players to gather something.</summary>
    [Authored] private UI_FirstStep _gather;
    [Authored] private AlphaGroup _group;

    private List<UI_FirstStep> _steps = [];
    private UI_FirstStep? _shown;
    private double _nextStepAt;
    private float _lookSeconds;
    private bool _isClosed;

    /// <summary>Whether the player still tries to walk, look around and jump, or is about to open the chat. Gifts don't interrupt that.</summary>
    public static bool IsPlayerTrying { get; private set; }

    protected override void OnStart()
    {
        if (CorePlatformManager.IsMobilePlatform() || LocalSaveManager.instance.GetBool(DoneKey, true))
            SceneObject.SetActive(false);
        else
            StartRoutine(WaitForSteps());
    }

    protected override void OnDestroy() => IsPlayerTrying = false;

    protected override void OnUpdate()
    {
        if (_isClosed)
            return;
        // In their own home, players need this place for its tools.
        _group.BlocksPointer = CoreWindowManager.GetWindow<UI_Window_SanctuaryHUD>().OrNull() is not { IsOpenOrOpening: true };
        _group.Alpha = _group.BlocksPointer ? 1 : 0;
        if (_steps.Count == 0)
            _steps = GetAllInChildren<UI_FirstStep>();
        if (_shown.OrNull() is { IsDone: false } step)
        {
            _nextStepAt = Clock.Time + TickSeconds;
            if (ReferenceEquals(step, _look) && _group.BlocksPointer && !HideHUDCommand.Hidden && (_lookSeconds += Clock.DeltaTime) >= LongestTry)
                step.Skip();
        }
        else if (Clock.Time >= _nextStepAt)
            Show(_steps.Find(static step => !step.IsDone).OrNull() ?? _steps[^1]);
    }

    private void Show(UI_FirstStep next)
    {
        if (ReferenceEquals(_shown, next))
            return;
        _shown = next;
        foreach (var step in _steps)
            step.SceneObject.GetOrAdd<AlphaGroup>().Alpha = ReferenceEquals(step, next) ? 1 : 0;
    }

    private IEnumerator WaitForSteps()
    {
        IsPlayerTrying = true;
        double end = Clock.Time + LongestTry;
        while (!_neededSteps.TrueForAll(static step => step.IsDone))
        {
            IsPlayerTrying &= Clock.Time < end;
            yield return null;
        }
        IsPlayerTrying = false;
        // Talks hide the card. The first one comes soon after the arrival.
        for (float left = SecondsToReadOn; left > 0;)
        {
            yield return null;
            if (_gather.IsDone && !HideHUDCommand.Hidden)
                left -= Clock.DeltaTime;
            // The last line says which key opens the chat. That key would close a gift that has just opened.
            IsPlayerTrying = _gather.IsDone && _steps.Exists(static step => !step.IsDone);
        }
        BtnClicked_Close();
    }

    [Callable]
    public void BtnClicked_Close()
    {
        LocalSaveManager.instance.SetBool(DoneKey, true, true);
        (_isClosed, _group.BlocksPointer, IsPlayerTrying) = (true, false, false);
        _group.TweenAlpha(0, FadeSeconds).OnComplete(() => SceneObject.SetActive(false));
    }
}
