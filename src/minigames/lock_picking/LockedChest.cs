/// <summary>A chest that the server opens only after the player has picked its lock.</summary>
public class LockedChest : Interactable
{
    /// <summary>The graph that runs while the player picks the lock. Its variables then hold the result.</summary>
    [Authored] private GraphOwner _lock;

    public override void RequestInteraction(EInteractableMessage inMessage)
    {
        if (inMessage != EInteractableMessage.Finish || InteractionManager.instance.OrNull() is not { } manager
            || !ReferenceEquals(manager.CurrentInteractable, this))
        {
            base.RequestInteraction(inMessage);
            return;
        }
        interacting = manager.CanInteract = false;
        if (UserManager.Me is { Lockpicks: > 0 })
        {
            _lock.StartGraph(_ => End(manager));
            return;
        }
        UI_Window_OkPopup.OpenWindow(inMessage: LocalizationChartData.GetString(LocalizationDefDefines.LOCK_NOPICK));
        End(manager);
    }

    private void End(InteractionManager manager)
    {
        if (!this.Exists())
            return;
        bool isOpen = _lock.Board.Get<QuickGamesBase.EQuickGamesResults>(StartGameQGE.Results) == QuickGamesBase.EQuickGamesResults.WIN;
        _lock.Board.Set(StartGameQGE.Results, QuickGamesBase.EQuickGamesResults.NONE);
        manager.CurrentInteractable = this;
        base.RequestInteraction(isOpen ? EInteractableMessage.Finish : EInteractableMessage.Cancel);
        manager.CanInteract |= !isOpen;
    }
}
