/*
 * Polls the worker state of VazozorController every frame and translates it into an UpgradeState.
 * Only a change of that state goes through SetUpgradeState, which resets the countdown, shows or
 * hides the timer and starts the sound for finished work. While work goes on in this home,
 * UpdateUpgradeTimer also runs each frame and rewrites the text when the whole seconds differ. The
 * decorate button is set separately, by whether the player is in the greenhouse.
 */
using EVazozorState = VazozorController.EVazozorState;

/// <summary>The owner's tools for the home. Also shows how long a worker still needs.</summary>
public class UI_SanctuaryToolbar : BehaviourBase
{
    public enum UpgradeState
    {
        None = 0,
        UpgradeAvailable = 1,
        UpgradeInProgress = 2,
        UpgradeInProgressDifferentSanctuary = 3,
        UpgradeFinished = 4,
        UpgradeFinishedDifferentSanctuary = 5,
    }

    public TamselButton decorateButton;
    public TamselButton upgradeButton;
    public TamselButton switchButton;

    /// <summary>Holds <see cref="upgradeTimerText"/>.</summary>
    public SceneObject upgradeTimerContainer;
    public KxTextLabel upgradeTimerText;
    public TamselAudioInfo upgradeTimerCompleteSfx = new();

    /// <summary>
    /// Starts as None, which UpdateUpgradeState never yields, so its first call always applies a
    /// state.
    /// </summary>
    private UpgradeState _upgradeState;
    /// <summary>
    /// The seconds last written to the label, or -1 if the next count must be written in any case.
    /// </summary>
    private int _shownSeconds = -1;

    protected override void OnStart()
    {
        SetButtonEnabled(decorateButton, true);
        SetButtonEnabled(upgradeButton, false);
        SetButtonEnabled(switchButton, true);
        SetUpgradeTimerVisible(false);
        // Has to come last: it enables the upgrade button and sets the timer's visibility,
        // replacing the defaults above.
        UpdateUpgradeState();
    }

    protected override void OnUpdate()
    {
        UpdateUpgradeState();
        // The greenhouse has nothing to decorate.
        SetButtonEnabled(decorateButton, SanctuaryGreenHouse.instance.OrNull() is not { insideGreenhouse: true });
        // The other states have a fixed text, which SetUpgradeState has already written.
        if (_upgradeState == UpgradeState.UpgradeInProgress)
            UpdateUpgradeTimer();
    }

    public void SetButtonEnabled(TamselButton? inButton, bool inEnabled) => inButton.OrNull()?.Interactable = inEnabled;

    public void SetUpgradeTimerVisible(bool inVisible) => upgradeTimerContainer.SetActive(inVisible);

    public void UpdateUpgradeState()
    {
        var state = VazozorController.instance.currentVazozorState switch
        {
            EVazozorState.FinishedSanctuary => UpgradeState.UpgradeFinished,
            EVazozorState.WorkingSanctuary => UpgradeState.UpgradeInProgress,
            EVazozorState.WorkingOtherSanctuary => UpgradeState.UpgradeInProgressDifferentSanctuary,
            EVazozorState.FinishedOtherSanctuary => UpgradeState.UpgradeFinishedDifferentSanctuary,
            _ => UpgradeState.UpgradeAvailable,
        };
        // Without this check, finished work would start its sound again every frame.
        if (state != _upgradeState)
            SetUpgradeState(state);
    }

    public void SetUpgradeState(UpgradeState inState)
    {
        _upgradeState = inState;
        // The label may hold another text by now, so the next count must be written even if it
        // equals the last one.
        _shownSeconds = -1;
        SetButtonEnabled(upgradeButton, true);
        // The timer also stays visible for finished work and for work elsewhere, since its label
        // carries those messages too.
        SetUpgradeTimerVisible(inState != UpgradeState.UpgradeAvailable);
        UpdateUpgradeTimer();
        // This also happens when the work was already finished as the toolbar started, because the
        // state then changes from None. Work finished in another home makes no sound.
        if (inState == UpgradeState.UpgradeFinished)
            PlayUpgradeTimerCompleteSfxAsync().FireAndForget();
    }

    /// <summary>Plays the sound as soon as the loading screen has gone.</summary>
    public async Task PlayUpgradeTimerCompleteSfxAsync()
    {
        // The wait also ends when the toolbar is gone, so it can't go on forever. That is why its
        // existence is checked again before the sound plays.
        await Pause.Until(() => !this.Exists() || UI_ProgressScreen.instance.OrNull() is not { IsVisible: true });
        if (this.Exists())
            upgradeTimerCompleteSfx.Play(SceneObject);
    }

    public void UpdateUpgradeTimer()
    {
        var workers = VazozorController.instance;
        switch (workers.currentVazozorState)
        {
            case EVazozorState.FinishedSanctuary or EVazozorState.FinishedOtherSanctuary:
                upgradeTimerText.Text = LocalizationChartData.GetString(LocalizationDefDefines.WORK_FINISHED);
                break;
            case EVazozorState.WorkingOtherSanctuary:
                upgradeTimerText.Text = LocalizationChartData.GetString(LocalizationDefDefines.WORK_ELSEWHERE);
                break;
            case EVazozorState.WorkingSanctuary:
                // The cast drops fractions, so the text changes at most once per second.
                int left = (int)workers.GetVazozorTimeSeconds(workers.GetFirstVazozorWorkingId("", -1));
                if (left != _shownSeconds)
                    upgradeTimerText.Text = Describe(TimeSpan.FromSeconds(_shownSeconds = left));
                break;
        }
    }

    /// <summary>
    /// Shows the two largest units that matter and drops the rest: 90,000 seconds give 1 day and 1
    /// hour, 3,700 give 1 hour and 1 minute, and 59 give 0 minutes and 59 seconds.
    /// </summary>
    private static string Describe(TimeSpan left) => left switch
    {
        { Days: > 0 } => LocalizationChartData.Format(LocalizationDefDefines.WORK_DAYS, left.Days, left.Hours),
        { Hours: > 0 } => LocalizationChartData.Format(LocalizationDefDefines.WORK_HOURS, left.Hours, left.Minutes),
        _ => LocalizationChartData.Format(LocalizationDefDefines.WORK_MINUTES, left.Minutes, left.Seconds),
    };
}
