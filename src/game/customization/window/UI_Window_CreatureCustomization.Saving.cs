// When the edited look becomes the creature's own.
public partial class UI_Window_CreatureCustomization
{
    private const float AutoSaveInterval = 60;

    private ActorInfo? _lastSavedActorInfo;
    private string? _lastSavedName;

    /// <summary>Nothing is saved by itself before the first time that something was.</summary>
    private double _timeLastSaved = double.PositiveInfinity;

    protected override void MUpdate()
    {
        base.MUpdate();
        if (IsDesignerMode || Clock.RealTime < _timeLastSaved + AutoSaveInterval)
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

    /// <summary>What the server does not confirm is tried again the next time.</summary>
    public async void SaveChanges(bool inForceSave)
    {
        if (!inForceSave && !HasChanges() || MaxDecalsExceeded || Core.IsResetting)
            return;
        _timeLastSaved = Clock.RealTime;
        if (CurrentLook is not { } look)
            return;
        // The player may go on while the server answers: that is not saved yet.
        var (sent, name) = (look.ClonedInfo.Clone<ActorInfo>(), look.Look.Name);
        sent.CopyOver(look.Look.info);
        if (await look.Look.SaveAndApply() && ReferenceEquals(look, CurrentLook))
            (_lastSavedActorInfo, _lastSavedName) = (sent, name);
    }

    /// <summary>Keeps the look under a name of its own.</summary>
    [Callable]
    public void BtnClicked_SaveLook()
    {
        if (CurrentLook is not { } look)
            return;
        look.ClonedInfo.CopyOver(look.Look.info);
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

    /// <summary>The name is only shown here.</summary>
    [Callable]
    public void OnNameValueChanged(string inName) { }
}
