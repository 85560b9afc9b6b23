/// <summary>Everything that sounds: it loads the banks, follows the listener and hands each request to the object concerned.</summary>
public partial class TamselAudioManager : CoreAudioManager
{
    private const string AnimationTable = "Animation/TamselAnimationEvents";

    /// <summary>After so many seconds without a part of it, the game goes on unheard.</summary>
    private const float LongestStart = 20;

    [Authored] private string _masterMusicPath = "group:/Music";
    [Authored] private string _masterSfxPath = "group:/SFX";

    private SceneObject? _audioListener;
    private SoundGroup? _musicGroup;
    private SoundGroup? _sfxGroup;

    /// <summary>None until everything is there that sounds need.</summary>
    public static TamselAudioManager? instance { get; private set; }

    public bool initialized { get; private set; }

    /// <summary>The sounds and effects of animations.</summary>
    public TamselAnimationEvents? tamselAnimationAudio { get; private set; }

    // --- Start --------------------------------------------------------------------------------------------------

    public override IEnumerator InitRoutine()
    {
        yield return StartRoutine(base.InitRoutine());
        double end = Clock.RealTime + LongestStart;
        yield return StartRoutine(LoadMasterBank(MasterBank + ".paths", end, static audio => audio._masterBankStringsLoaded = true));
        yield return StartRoutine(LoadMasterBank(MasterBank, end, static audio => audio._masterBankAssetLoaded = true));
        while (Clock.RealTime < end && !FindGroups())
            yield return null;
        if (!FindGroups())
        {
            LogError($"There is no sound: {(_masterBankAssetLoaded ? $"the group {_masterMusicPath} or {_masterSfxPath}" : "the master bank")} is missing");
            yield break;
        }
        _audioListener = new SceneObject("AudioListener");
        _audioListener.KeepAcrossScenes();
        RestoreVolumes();
        ApplyVolumes();
        yield return StartRoutine(LoadAnimationTable(end));
        instance = this;
        initialized = true;
    }

    private bool FindGroups()
    {
        _musicGroup ??= AudioSystem.FindGroup(_masterMusicPath);
        _sfxGroup ??= AudioSystem.FindGroup(_masterSfxPath);
        return _musicGroup is not null && _sfxGroup is not null;
    }

    private IEnumerator LoadAnimationTable(double end)
    {
        var loading = StartRoutine(CoreBundleManager2.LoadBundledAssetAndWait<TamselAnimationEvents>(CoreSharedUtils.RepairBundleIDString(AnimationTable), SceneObject,
            loaded => tamselAnimationAudio = loaded));
        while (loading.IsRunning && Clock.RealTime < end)
            yield return null;
        if (!tamselAnimationAudio.Exists())
            LogError($"Animations are silent: {AnimationTable} is missing");
    }

    public override void MOnDestroy()
    {
        base.MOnDestroy();
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    // --- Volumes ------------------------------------------------------------------------------------------------

    // Set before the groups are known, they are applied as soon as these are.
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

    // --- The listener -------------------------------------------------------------------------------------------

    /// <summary>While set, the player hears what is heard there.</summary>
    public SceneObject? AudioListenerOverride { get; set; }

    public SceneObject? audioListener => AudioListenerOverride.OrNull() ?? _audioListener.OrNull();

    public override void MUpdate()
    {
        base.MUpdate();
        if (_audioListener.Exists())
            MoveListener(_audioListener.Transform);
        UpdateBankStates();
    }

    private void MoveListener(Transform listener)
    {
        if (AudioListenerOverride.Exists())
            (listener.Position, listener.Rotation) = (AudioListenerOverride.Transform.Position, AudioListenerOverride.Transform.Rotation);
        else if (LocalPlayer.Current.CreatureTransform.OrNull() is { } body)
        {
            listener.Position = body.Position;
            listener.Rotation = (LocalPlayer.Current.CameraTransform.OrNull() ?? body).Rotation;
        }
        AudioSystem.SetListener(listener.Position, listener.Forward, listener.Up);
    }

    public void MuteAllEvents(bool inMute) => AudioSystem.MuteAll(inMute);

    public void PauseAllEvents(bool inPause) => AudioSystem.PauseAll(inPause);
}
