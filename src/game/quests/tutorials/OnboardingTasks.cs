using Kx.Waiters;

/// <summary>Switches off most buttons of the HUD for new players, or on again. Players who leave the level get them back, too.</summary>
public sealed class SetHUDToOnboardingMode : ActionTask
{
    [Authored] private bool _onboardingMode = true;

    protected override void OnExecute()
    {
        EndAction();
        var (owner, takes) = (OwnObject, _onboardingMode);
        WaitController.DoAfter(static () => CoreWindowManager.GetWindow<UI_Window_HUD>().Exists(), () =>
        {
            if (owner.Exists())
                TakenFromPlayer.Buttons(owner, takes);
        });
    }
}

/// <summary>Shows new players a part of the HUD, or ends that.</summary>
public sealed class OnboardingHighlightHudElement : NetworkActionTask
{
    public OnboardingHighlightTargetId highlightTarget;

    public override string Info => $"Highlight Element {highlightTarget}";

    protected override void OnExecute()
    {
        if (GameTutorialController.IsOn)
            UI_Window_OnboardingHighlighter.Highlight(highlightTarget);
        EndAction();
    }
}

/// <summary>Ends the last scene of the tutorial.</summary>
public sealed class OnboardingSendOutroCompleteMessage : NetworkActionTask
{
    protected override void OnExecute()
    {
        CoreMessageManager.SendMessage(new OnboardingOutroCompleteMessage());
        EndAction();
    }
}
