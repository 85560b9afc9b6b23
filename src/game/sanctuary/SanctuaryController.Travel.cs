// Takes the player from one place of the home to another.
public partial class SanctuaryController
{
    private GameplayInputHold _teleportHold;
    private Routine? _teleport;
    private float? _priorStepHeight;

    // Whether decorators can go to the room on a side.
    public static bool roomOpenL => IsOpen(static room => room.toRoomL);
    public static bool roomOpenR => IsOpen(static room => room.toRoomR);
    public static bool roomOpenF => IsOpen(static room => room.toRoomF);
    public static bool roomOpenB => IsOpen(static room => room.toRoomB);
    public static bool roomOpenUp => IsOpen(static room => room.toUpstairs);
    public static bool roomOpenDown => IsOpen(static room => room.toDownstairs);

    private static bool IsOpen(Func<SanctuaryIndoorRoom, SanctuaryIndoorRoom?> neighbour) =>
        instance.OrNull()?.currentRoom.OrNull() is { } room && neighbour(room).OrNull() is { locked: false };

    // Let the camera for decorating look at the next room. The player's creature stays where it is.
    public void GoToRoomLeft() => LookAtRoom(currentRoom.OrNull()?.toRoomL);
    public void GoToRoomRight() => LookAtRoom(currentRoom.OrNull()?.toRoomR);
    public void GoToRoomForward() => LookAtRoom(currentRoom.OrNull()?.toRoomF);
    public void GoToRoomBack() => LookAtRoom(currentRoom.OrNull()?.toRoomB);
    public void GoToRoomUpstairs() => LookAtRoom(currentRoom.OrNull()?.toUpstairs);
    public void GoToRoomDownstairs() => LookAtRoom(currentRoom.OrNull()?.toDownstairs);

    private static void LookAtRoom(SanctuaryIndoorRoom? room)
    {
        // Nobody sees the selected piece any more.
        instance.OrNull()?.currentSanctuaryObject = null;
        CoreMessageManager.SendMessage(new SanctuaryIndoorRoomMessage(room));
    }

    public void GoToInterior()
    {
        GoTo(safeSpawnInterior);
        sanctuaryCamera.OrNull()?.GoToInterior();
        currentSanctuaryObject = null;
    }

    public void GoToExterior()
    {
        GoTo(safeSpawnExterior);
        sanctuaryCamera.OrNull()?.GoToExterior();
        currentSanctuaryObject = null;
    }

    private void GoTo(SceneObject? place)
    {
        if (!place.Exists())
            return;
        // The player may have changed their mind while the picture fades.
        EndTeleport();
        CoreMessageManager.SendMessage(new SanctuaryTeleportMessage(place.Transform.Position, place.Transform.Rotation));
    }

    public void FadeToBlack(float inTime) => Teleporter.FadeToBlack(inTime);
    public void FadeToGame(float inTime) => Teleporter.FadeToGame(inTime);

    private void OnSanctuaryTeleportMessage(SanctuaryTeleportMessage message)
    {
        // A creature can touch a door twice while the picture fades. The first door counts.
        if (_teleport is not { IsRunning: true })
            _teleport = StartRoutine(Fade(message));
    }

    private IEnumerator Fade(SanctuaryTeleportMessage message)
    {
        var settings = SanctuaryManager.instance!;
        FadeToBlack(settings.globalRoomFadeOut);
        yield return UI_Window_Blackout.AwaitBlack(settings.globalRoomFadeOut);
        if (Avatar_Local.instance.Exists())
        {
            _teleportHold.Take();
            yield return null;
            if (Avatar_Local.instance.OrNull() is { } avatar)
                MoveWithCamera(avatar, message);
        }
        yield return Wait.Seconds(settings.globalRoomFadeWait);
        _teleportHold.Release();
        TamselCamera.ForceSnapRecenter();
        FadeToGame(settings.globalRoomFadeIn);
    }

    /// <summary>Keeps the camera's place relative to the creature, so that it does not fly through the house.</summary>
    private void MoveWithCamera(Avatar_Local avatar, SanctuaryTeleportMessage message)
    {
        var camera = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull();
        var offset = camera.Exists() ? avatar.Transform.ToLocal(camera.Transform.Position) : Vector3.Zero;
        avatar.Teleport(FindFree(message.position, message.rotation) ?? message.position, message.rotation);
        camera.OrNull()?.Transform.Position = avatar.Transform.ToWorld(offset);
    }

    /// <summary>Gives the player the controls back if a teleport doesn't come to its end.</summary>
    private void EndTeleport()
    {
        _teleport?.Stop();
        _teleportHold.Release();
    }

    private void OnSanctuaryInteriorExteriorChange(SanctuaryInteriorExteriorChange message)
    {
        bool inside = TamselCamera.IsIndoors = message.isInterior;
        interiorLights.OrNull()?.SetActive(inside);
        exteriorLights.OrNull()?.SetActive(!inside);
        skyboxInteriorObject.SetActive(inside);
        skyboxExteriorObject.SetActive(!inside);
        Switch(_exteriorMusicObjects, !inside);
        Switch(_interiorMusicObjects, inside);
        UpdateCameraMode();
    }

    /// <summary>Creates the music of the garden and of the house.</summary>
    private void CreateAudio()
    {
        Create(layoutData!.exteriorAudio, _exteriorMusicObjects, plays: true);
        Create(layoutData!.interiorAudio, _interiorMusicObjects, plays: false);

        void Create(TamselAudioInfo[] music, List<SanctuaryAudio> into, bool plays)
        {
            if (into.Count > 0)
                return;
            foreach (var info in music)
            {
                if (SanctuaryAudio.Create(SceneObject, info, plays).OrNull() is { } made)
                    into.Add(made);
            }
        }
    }

    private static void Switch(List<SanctuaryAudio> music, bool on)
    {
        foreach (var piece in music)
        {
            if (on)
                piece.Play();
            else
                piece.Stop();
        }
    }

    private void OnSanctuaryIndoorRoomMessage(SanctuaryIndoorRoomMessage message)
    {
        var room = message.room.OrNull();
        // Owners who undo their changes still look at the same room. The view stays where they have moved it.
        if (!ReferenceEquals(room, currentRoom))
            sanctuaryCamera.OrNull()?.FocusOnRoom(room);
        currentRoom = room;
        StartRoutine(UpdateLights());
    }

    /// <summary>Sets how high the player's creature can step in homes, as soon as there is one.</summary>
    private IEnumerator SetStepHeight()
    {
        while (!Avatar_Local.instance.OrNull()?.MoverCharController.Exists() ?? true)
            yield return null;
        SetPriorStepHeight();
        SetStepHeight(SanctuaryManager.instance!.stepHeight);
    }

    public void SetStepHeight(float inStepHeight) => Avatar_Local.instance.OrNull()?.MoverCharController.OrNull()?.StepHeight = inStepHeight;

    /// <summary>Remembers the height for the time after the home.</summary>
    public void SetPriorStepHeight() => _priorStepHeight = Avatar_Local.instance.OrNull()?.MoverCharController.OrNull()?.StepHeight;
}
