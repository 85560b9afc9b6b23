// Saves the edited look: when the section changes, once a minute, and when the window closes.
public partial class UI_Window_CreatureCustomization
{
    private const float AutoSaveSeconds = 60;

    private ActorInfo? _lastSavedActorInfo;
    private string? _lastSavedName;

    /// <summary>When the look was last saved. Saving once a minute begins after the first save.</summary>
    private double _timeLastSaved = double.PositiveInfinity;

    /// <summary>Players can close the program in front of the mirror.</summary>
    protected override void OnQuit()
    {
        base.OnQuit();
        if (!IsDesignerMode && CurrentLook is { } shown)
            shown.Look.SaveBeforeEnd(() => SaveChanges(false));
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (IsDesignerMode || Clock.RealTime < _timeLastSaved + AutoSaveSeconds)
            return;
        _timeLastSaved = Clock.RealTime;
        SaveChanges(false);
    }

    public void RefreshLastSavedLook()
    {
        _lastSavedActorInfo = CurrentLook?.ClonedInfo.Clone<ActorInfo>();
        _lastSavedName = CurrentLook?.Look.Name;
    }

    public bool HasChanges() => CurrentLook is { } look
        ? look.Look.IsUnsaved || _lastSavedName != look.Look.Name || UserManager.Me?.ActiveAvatarLookItem != look.Look
            || _lastSavedActorInfo is not null && FieldJson.Write(_lastSavedActorInfo) != FieldJson.Write(look.ClonedInfo)
        : UserManager.Me?.ActiveAvatarLookItem is not null;

    /// <summary>Saves the look if it has changed. If the server doesn't confirm, the next call tries again.</summary>
    public void SaveChanges(bool inForceSave) => Save(inForceSave).FireAndForget();

    private async Task Save(bool inForceSave)
    {
        if (!inForceSave && !HasChanges() || MaxDecalsExceeded || Core.IsResetting)
            return;
        _timeLastSaved = Clock.RealTime;
        if (CurrentLook is not { } look)
            return;
        // The player can make further changes while the server answers. Those count as unsaved.
        var (sent, name) = (look.ClonedInfo.Clone<ActorInfo>(), look.Look.Name);
        sent.CopyOver(look.Look.info);
        if (await look.Look.SaveAndApply() && ReferenceEquals(look, CurrentLook))
            (_lastSavedActorInfo, _lastSavedName) = (sent, name);
    }

    /// <summary>Opens the window that saves the look under a name.</summary>
    [Callable]
    public void BtnClicked_SaveLook()
    {
        if (CurrentLook is not { } look)
            return;
        look.ClonedInfo.CopyOver(look.Look.info);
        // Colours that the player has only tried are not saved.
        if (!IsDesignerMode && UserManager.Me is { } me)
            look.Look.info.SyncInventoryItems(me.Inventory);
        UI_Window_SaveAvatarLook.OpenWindow(look.Look);
    }

    [Callable]
    public void BtnToggle_EditName(bool inIsHighlighted)
    {
        if (inIsHighlighted)
            _nameInputField.OrNull()?.Activate();
        else
            _nameInputField.OrNull()?.Deactivate();
    }

    /// <summary>Does nothing. Players change their creature's name in another window.</summary>
    [Callable]
    public void OnNameValueChanged(string inName) { }
}
