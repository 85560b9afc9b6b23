// Closes the window. Before that, the look is saved. A new player then enters the world.
public partial class UI_Window_CreatureCustomization
{
    /// <summary>The name of a player's first look.</summary>
    private const string FirstLookName = "Look Name";

    private bool _isLeaving;
    private bool _isGone;

    /// <summary>The window may stay open: if its look can't be saved, the player decides.</summary>
    public override void OnClose(bool inAnimate)
    {
        if (_isGone)
            Leave(false);
        else if (!_isLeaving)
            SaveAndLeave(inAnimate).FireAndForget();
    }

    private async Task SaveAndLeave(bool animate)
    {
        _isLeaving = true;
        try
        {
            if (MaxDecalsExceeded && !await AskToLoseChanges())
                return;
            if (!IsDesignerMode && _stageInitializationReceived)
            {
                bool isFirst = UserManager.Me is { HasCompletedCustomization: false };
                if (isFirst && !await UI_LoadingBlocker.instance!.BlockInputFor(CompleteFirstCustomization))
                {
                    UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
                    return;
                }
                SaveChanges(isFirst);
            }
        }
        finally
        {
            _isLeaving = false;
        }
        if (this.Exists() && IsOpenOrOpening)
            Leave(animate);
    }

    /// <summary>
    /// Leads new players back to the choice of their first creature. Only "Done" begins the arrival in the city. What they have shaped is kept.
    /// </summary>
    private void ChooseAgain()
    {
        if (_isLeaving || !IsOpenOrOpening)
            return;
        SaveChanges(false);
        Leave(true);
    }

    /// <summary>A journey takes the stage away. Nobody can remove decals then, so the question closes and counts as "yes".</summary>
    private async Task<bool> AskToLoseChanges() =>
        await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_LEAVEWITHTOOMANYDECALS),
            prefersNo: true, isSettled: () => !_avatarStage.Exists())
        || !_avatarStage.Exists();

    /// <summary>Tells the server that the player has shaped their first creature.</summary>
    /// <returns>Whether the server has confirmed it.</returns>
    private async Task<bool> CompleteFirstCustomization()
    {
        if (CurrentLook is not { } look)
            return false;
        // With too many decals, the player has agreed to lose the latest changes.
        var info = MaxDecalsExceeded ? look.Look.info : look.ClonedInfo;
        if (await LoginXtHandler.RequestCompleteTutorial(FirstLookName, (int)AvatarLookItemComponent.Gender.Neutral, info) is not { Success: true })
            return false;
        UserManager.Me?.MarkTutorialComplete(true);
        return true;
    }

    private void Leave(bool animate)
    {
        CoreMessageManager.RemoveListener<UIAvatarStageLoadedMessage>(OnAvatarStageLoaded);
        CoreMessageManager.RemoveListener<UIAvatarStageInitializedMessage>(OnAvatarStageInitialized);
        if (!_stageInitializationReceived)
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        if (!_isGone && !IsDesignerMode)
            LoginHelper.LeaveFirstLevel();
        if (IsDesignerMode && CurrentLook is { } designed)
            _designedLook = designed.ClonedInfo;
        RemoveStage();
        base.OnClose(animate);
    }

    /// <summary>Removes the stage. If it is still loading, it is removed as soon as it has loaded.</summary>
    private void RemoveStage()
    {
        if (_avatarStage.Exists())
        {
            _avatarStage.OnCurrentLookChanged -= OnCurrentLookChanged;
            _avatarStage.RemoveScene(_stageLevel);
        }
        else
            UI_Stage.RemoveOnceLoaded(_stageLevel, _stageLoad, static () => Current.OrNull() is { IsOpenOrOpening: true });
        (_avatarStage, _stageLoad) = (null, null);
    }

    protected override void MOnDestroy()
    {
        _isGone = true;
        base.MOnDestroy();
    }
}
