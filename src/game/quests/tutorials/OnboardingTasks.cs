using Kx.Waiters;

/// <summary>Switches off most buttons of the HUD for new players, or on again.</summary>
public sealed class SetHUDToOnboardingMode : ActionTask
{
    [Authored] private bool _onboardingMode = true;

    protected override void OnExecute()
    {
        EndAction();
        bool isOn = !_onboardingMode;
        WaitController.DoAfter(static () => CoreWindowManager.GetWindow<UI_Window_HUD>().Exists(),
            () => Set(CoreWindowManager.GetWindow<UI_Window_HUD>()!, isOn));
    }

    private static void Set(UI_Window_HUD hud, bool isOn)
    {
        foreach (var enabler in new[]
        {
            hud.CustomizationButtonEnabler, hud.InventoryButtonEnabler, hud.SketchesButtonEnabler, hud.SocialButtonEnabler, hud.ChatButtonEnabler,
            hud.VoiceChatButtonEnabler, hud.NotificationsButtonEnabler, hud.WorldMapButtonEnabler, hud.SanctuaryButtonEnabler,
            hud.SeasonPassButtonEnabler, hud.AstralShopButtonEnabler,
        })
            enabler?.SetEnabled(isOn);
        hud.SelfieCameraButtonEnabler?.SetEnabled(true);
        hud.IAPButtonEnabler?.SetEnabled(isOn && GlobalChartData.GetBoolWithDefID(GlobalDefDefines.INAPPPURCHASES));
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
