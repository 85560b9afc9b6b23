// Walking about, decorating and gardening, and what the camera shows meanwhile.
public partial class SanctuaryController
{
    private EState _desiredState;
    private GameplayInputHold _editHold;
    private BusyHold _busy;
    private int _cameraCullingMask = 1;
    private bool _hidesCreatures;

    /// <summary>Whether all changes have been sent to the server.</summary>
    private bool _saved = true;

    private bool? _wasInterior;

    /// <summary>Whether the camera shows what the owner is changing. Shops have a stage of their own, and can be opened meanwhile.</summary>
    private static bool ShowsEditing => PlayerCamera.instance.OrNull()?.Mode is PlayerCameraMode.SanctuaryEdit or PlayerCameraMode.GreenhouseEdit;

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!layoutData.Exists())
            return;
        deltaTime = Clock.DeltaTime;
        Editor.ReadButtons();
        UpdateParents();
        UpdateState();
        // Shops show their keepers.
        if (currentState != EState.None)
            HideCreatures(ShowsEditing);
        UI_ActorBubble.actorBubblesEnabled = currentState == EState.None;
        UpdateHighlight();
        ShowBuildGrounds(currentState == EState.Edit && !isInterior);
        CreateAudio();
        if (_wasInterior == isInterior)
            return;
        _wasInterior = isInterior;
        CoreMessageManager.SendMessage(new SanctuaryInteriorExteriorChange(isInterior));
    }

    /// <summary>Changes the state in the next frame.</summary>
    public void SetState(EState inState)
    {
        _desiredState = inState;
        ShowItemPanel(inState == EState.Edit);
    }

    /// <summary>Called each frame. Changes to the state that <see cref="SetState"/> asked for, and runs the current state.</summary>
    public void UpdateState()
    {
        if (_desiredState != currentState)
            ChangeState();
        bool isEditing = currentState == EState.Edit;
        if (!isEditing)
            Editor.End();
        else if (ShowsEditing)
            Editor.Update();
        else
            Editor.LetGo(); // In a shop, the mouse turns the goods, and not the home behind it.
        Placer.Update();
        // Changes are sent together when the owner has finished.
        bool mustSave = !isEditing && !_saved;
        _saved = !isEditing;
        if (mustSave)
            SaveMySanctuaryState();
    }

    private void ChangeState()
    {
        if (_desiredState == EState.None)
        {
            Saving.EndDecorating();
            _editHold.Release();
            _busy.Release();
            HideCreatures(false);
        }
        else if (currentState == EState.None)
        {
            _cameraCullingMask = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.Layers ?? _cameraCullingMask;
            _editHold.Take();
            _busy.Take();
            HideCreatures(true);
            if (_desiredState == EState.Edit)
                Saving.BeginDecorating();
        }
        CoreMessageManager.SendMessage(new SanctuaryStateChangeMessage(_desiredState));
        currentState = _desiredState;
        TamselCamera.NeedsCursor = currentState is EState.Edit or EState.GreenhouseEdit;
        UpdateCameraMode();
    }

    /// <summary>Creatures would be in the way while the owner decorates.</summary>
    private void HideCreatures(bool hides)
    {
        if (_hidesCreatures == hides)
            return;
        _hidesCreatures = hides;
        CoreMessageManager.SendMessage(new SanctuaryCameraMessage(hides ? _cameraCullingMask & ~GetLayer.Actor(true) : _cameraCullingMask));
    }

    public void UpdateCameraMode()
    {
        var wanted = currentState switch
        {
            EState.Edit => PlayerCameraMode.SanctuaryEdit,
            EState.GreenhouseEdit => PlayerCameraMode.GreenhouseEdit,
            _ => isInterior ? PlayerCameraMode.SanctuaryInterior : PlayerCameraMode.WorldExterior,
        };
        if (PlayerCamera.instance.OrNull()?.Mode != wanted)
            CoreMessageManager.SendMessage(new PlayerCameraMessage(wanted));
    }

    public void GoToDayTime() => GoToTime(ETime.Day);
    public void GoToNightTime() => GoToTime(ETime.Night);

    /// <summary>At night, garden and rooms are dark, and lamps shine farther. It stays so until the player leaves the home.</summary>
    private void GoToTime(ETime time)
    {
        currentTime = time;
        SanctuaryObjectBase.ShowTime(_exteriorLights.OrNull()?.Transform, time);
        SanctuaryObjectBase.ShowTime(_interiorLights.OrNull()?.Transform, time);
        SanctuaryObjectBase.ShowTime(sanctuaryInterior.OrNull()?.entryRoom.OrNull()?.entryData.portal, time);
        activeSanctuaryObjectBaseHouse.OrNull()?.UpdateDayNight(time);
        activeSanctuaryObjectBaseIsland.OrNull()?.UpdateDayNight(time);
        SanctuaryObjectBase.ShowTime(SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull()?.Transform, time);
        foreach (var placed in activeSanctuaryObjectBases)
            placed.OrNull()?.UpdateDayNight(time);
    }

    public void CameraReset() => sanctuaryCamera.OrNull()?.ResetRotation();
    public void CameraZoomIn() => sanctuaryCamera.OrNull()?.ZoomIn();
    public void CameraZoomOut() => sanctuaryCamera.OrNull()?.ZoomOut();
}
