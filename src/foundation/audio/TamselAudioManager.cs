/// <summary>Loads sound banks, moves the listener, and passes each request to the object that plays the sound.</summary>
public partial class TamselAudioManager : CoreAudioManager
{
    private const string AnimationTable = "Animation/TamselAnimationEvents";

    /// <summary>If something is still missing after this many seconds, the game starts without sound.</summary>
    private const float LongestStart = 20;

    /// <summary>
    /// Both paths must lead to a group. If one isn't found in time, InitRoutine gives up and the
    /// game stays silent.
    /// </summary>
    [Authored] private string _masterMusicPath = "group:/Music";
    [Authored] private string _masterSfxPath = "group:/SFX";

    /// <summary>
    /// Created by InitRoutine once the groups are found; MUpdate moves nothing before that.
    /// </summary>
    private SceneObject? _audioListener;
    private SoundGroup? _musicGroup;
    private SoundGroup? _sfxGroup;

    /// <summary>Null until sounds can be played.</summary>
    public static TamselAudioManager? instance { get; private set; }

    public bool initialized { get; private set; }

    /// <summary>The sounds and effects of animations.</summary>
    public TamselAnimationEvents? tamselAnimationAudio { get; private set; }

    public override IEnumerator InitRoutine()
    {
        yield return StartRoutine(base.InitRoutine());
        // One deadline is shared by the whole start. If the banks take 15 of the 20 seconds, 5 are
        // left to find the groups.
        double end = Clock.RealTime + LongestStart;
        // LoadBankRoutine holds back every other bank until this flag and the next one are both
        // set.
        yield return StartRoutine(LoadMasterBank(MasterBank + ".paths", end, static audio => audio._masterBankStringsLoaded = true));
        yield return StartRoutine(LoadMasterBank(MasterBank, end, static audio => audio._masterBankAssetLoaded = true));
        while (Clock.RealTime < end && !FindGroups())
            yield return null;
        // Asked again because the loop also ends at the deadline. Leaving here keeps the instance
        // null, so play requests do nothing.
        if (!FindGroups())
        {
            string missing = _masterBankAssetLoaded ? $"the group {_masterMusicPath} or {_masterSfxPath}" : "the master bank";
            LogError($"There is no sound: {missing} is missing");
            yield break;
        }
        _audioListener = new SceneObject("AudioListener");
        _audioListener.KeepAcrossScenes();
        // The volumes come after the groups, which they are written to, and before the instance is
        // set, so that the first sound already has the right volume.
        RestoreVolumes();
        ApplyVolumes();
        yield return StartRoutine(LoadAnimationTable(end));
        // Comes last because emitters and infos take a non-null instance as the sign that they may
        // play. A missing animation table doesn't prevent it.
        instance = this;
        initialized = true;
    }

    private bool FindGroups()
    {
        // A group that was found is kept, so a repeated call searches only for the one still
        // missing.
        _musicGroup ??= AudioSystem.FindGroup(_masterMusicPath);
        _sfxGroup ??= AudioSystem.FindGroup(_masterSfxPath);
        return _musicGroup is not null && _sfxGroup is not null;
    }

    private IEnumerator LoadAnimationTable(double end)
    {
        var loading = StartRoutine(CoreBundleManager2.LoadBundledAssetAndWait<TamselAnimationEvents>(
            CoreSharedUtils.RepairBundleIDString(AnimationTable), SceneObject, loaded => tamselAnimationAudio = loaded));
        // The deadline ends only the waiting. The loading isn't cancelled, so its callback can
        // still set the table later.
        while (loading.IsRunning && Clock.RealTime < end)
            yield return null;
        if (!tamselAnimationAudio.Exists())
            LogError($"Animations are silent: {AnimationTable} is missing");
    }

    /// <summary>
    /// Forget takes each record out of _bankInfos, which is what ends the loop. The master banks go
    /// too, although UnloadBank refuses them.
    /// </summary>
    public override void MOnDestroy()
    {
        base.MOnDestroy();
        // The game may only be starting again. Its next manager loads the banks itself.
        while (_bankInfos.Count > 0)
            Forget(_bankInfos[^1]);
        // A newer manager may have taken the place already, and its instance must stay.
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    // Volumes that are set before the groups are loaded are applied by ApplyVolumes later.
    protected override void MusicVolumeChanged(float inVolume) => SetVolume(_musicGroup, inVolume);

    protected override void SoundVolumeChanged(float inVolume) => SetVolume(_sfxGroup, inVolume);

    private void ApplyVolumes()
    {
        SetVolume(_musicGroup, MusicVolume);
        SetVolume(_sfxGroup, SoundVolume);
    }

    private static void SetVolume(SoundGroup? group, float volume)
    {
        if (group is not null)
            group.Volume = volume;
    }

    /// <summary>If set, the player hears the world from this object instead of from the creature.</summary>
    public SceneObject? AudioListenerOverride { get; set; }

    /// <summary>
    /// Falls back to the manager's own listener if the override is unset or destroyed. Null if
    /// there is neither, as before the start is complete.
    /// </summary>
    public SceneObject? audioListener => AudioListenerOverride.OrNull() ?? _audioListener.OrNull();

    public override void MUpdate()
    {
        base.MUpdate();
        if (_audioListener.Exists())
            MoveListener(_audioListener.Transform);
        // Runs even before there is a listener, because LoadBankRoutine waits for the state that
        // is set here. A new bank needs at least two updates, from LOAD_BANK to LOADING_BANK and
        // then to LOADED_BANK. Banks marked for unloading are also released here.
        UpdateBankStates();
    }

    private void MoveListener(Transform listener)
    {
        if (AudioListenerOverride.Exists())
            (listener.Position, listener.Rotation) = (AudioListenerOverride.Transform.Position, AudioListenerOverride.Transform.Rotation);
        else if (LocalPlayer.Current.CreatureTransform.OrNull() is { } body)
        {
            // Position and rotation have different sources: distance is measured from the
            // creature, while left and right follow the camera. Without a camera, the creature's
            // rotation serves.
            listener.Position = body.Position;
            listener.Rotation = (LocalPlayer.Current.CameraTransform.OrNull() ?? body).Rotation;
        }
        // With neither an override nor a creature, the listener keeps its last place, which is
        // sent again.
        AudioSystem.SetListener(listener.Position, listener.Forward, listener.Up);
    }

    [NotYetUsed("For silence that doesn't change the settings.")]
    public void MuteAllEvents(bool inMute) => AudioSystem.MuteAll(inMute);

    [NotYetUsed("For a game that can be paused.")]
    public void PauseAllEvents(bool inPause) => AudioSystem.PauseAll(inPause);
}
