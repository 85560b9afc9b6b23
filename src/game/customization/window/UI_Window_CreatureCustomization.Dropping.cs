// Lets players drop everything that they have changed since the window was opened.
public partial class UI_Window_CreatureCustomization
{
    /// <summary>The looks of all creatures that the player has seen in this window, as they were before.</summary>
    private readonly Dictionary<AvatarLookItemComponent, ActorInfo> _looksBefore = [];

    /// <summary>The creature that the player had when the window was opened.</summary>
    private AvatarLookItemComponent? _firstLook;

    private void RememberLook(CreatureCustomizationTarget target)
    {
        _firstLook ??= target.Look;
        if (!_looksBefore.ContainsKey(target.Look))
            _looksBefore.Add(target.Look, target.ClonedInfo.Clone<ActorInfo>());
    }

    /// <summary>Whether anything is different from the time when the window was opened. Slow, because it compares whole looks.</summary>
    private bool IsChangedSinceOpening => CurrentLook is { } shown && (shown.Look != _firstLook
        || _looksBefore.Any(before => !IsSame(before.Value, before.Key == shown.Look ? shown.ClonedInfo : before.Key.info)));

    private static bool IsSame(ActorInfo a, ActorInfo b) => FieldJson.Write(a) == FieldJson.Write(b);

    /// <summary>Closes the window. If the player has changed anything, asks whether to keep it.</summary>
    [Callable]
    public void BtnClicked_Cancel()
    {
        if (CurrentLook is not { } shown || !IsChangedSinceOpening)
            Close();
        else if (!CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_ApplyCreatureChanges)))
        {
            var saved = shown.Look.info.Clone<ActorInfo>();
            UI_Window_ApplyCreatureChanges.OpenWindow(shown, _looksBefore[shown.Look],
                leaves => LeaveAfterQuestion(shown, saved, leaves).FireAndForget());
        }
    }

    /// <param name="shown">The creature on the stage.</param>
    /// <param name="saved">Its own look before the question.</param>
    /// <param name="leaves">False if the player goes on editing.</param>
    private async Task LeaveAfterQuestion(CreatureCustomizationTarget shown, ActorInfo saved, bool leaves)
    {
        if (!leaves || !this.Exists())
            return;
        if (CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { HasDiscarded: true })
        {
            RefreshDecalCount();
            // If the player has saved the look under a name, the creature's own look has the changes, too.
            _looksBefore[shown.Look].CopyOver(shown.Look.info);
            DropOthers(shown.Look);
            if (_firstLook is { } first && first != shown.Look)
                await BringBack(first);
        }
        else if (MaxDecalsExceeded)
        {
            // "Keep" has changed the creature's own look already. The server would leave out some of the decals.
            saved.CopyOver(shown.Look.info);
        }
        else if (UserManager.Me is { } me)
        {
            // "Keep" has also copied colours that the player has only tried. Closing doesn't save the look again if it was saved a moment ago.
            shown.Look.info.SyncInventoryItems(me.Inventory);
        }
        if (this.Exists())
            Close();
    }

    /// <summary>The creature on the stage has its old look again. This gives the others theirs.</summary>
    private void DropOthers(AvatarLookItemComponent shown)
    {
        foreach (var (look, before) in _looksBefore)
        {
            if (look == shown || IsSame(before, look.info))
                continue;
            before.CopyOver(look.info);
            look.SaveAndApply().FireAndForget();
        }
    }

    /// <summary>Changes back to the creature that the player had at first. Waits for it, so that no other one appears in the world.</summary>
    private async Task BringBack(AvatarLookItemComponent first)
    {
        ShowBlocker();
        try
        {
            await AvatarXtHandler.RequestAvatarLookSwitch(first.item.Id);
        }
        finally
        {
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        }
    }
}
