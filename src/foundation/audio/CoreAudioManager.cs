/// <summary>Keeps the player's volumes. Also mutes single clips while the window is in the background or a level loads.</summary>
public class CoreAudioManager : CoreManagerBase<CoreAudioManager>
{
    /// <summary>Seconds in which clips fade in again after a level has loaded.</summary>
    public float sceneTransitionTime = 1;
    public Curve sceneTransitionCurve = Curve.Linear();

    private const string MusicPreference = "MusicVolume";
    private const string SoundPreference = "SoundVolume";

    private float _musicVolume = 1;
    private float _soundVolume = 1;
    /// <summary>
    /// Seconds left of the fade-in, counting down to 0. At 0 no fade runs, and MUpdate leaves the
    /// output volume alone.
    /// </summary>
    private float _sceneTransitionCur;

    /// <summary>The volume of the music, from 0 to 1.</summary>
    public float MusicVolume
    {
        get => _musicVolume;
        set => Set(ref _musicVolume, value, MusicPreference, MusicVolumeChanged);
    }

    /// <summary>The volume of all other sounds, from 0 to 1.</summary>
    public float SoundVolume
    {
        get => _soundVolume;
        set => Set(ref _soundVolume, value, SoundPreference, SoundVolumeChanged);
    }

    /// <summary>
    /// Shared by both volume setters. The callback runs before the field is assigned, so an
    /// override that reads the property still sees the old volume and must use its argument. The
    /// preference is saved even if the volume is unchanged.
    /// </summary>
    private static void Set(ref float volume, float value, string preference, Action<float> changed)
    {
        if (volume != value)
            changed(value);
        volume = value;
        Preferences.Set(preference, value);
        Preferences.Save();
    }

    protected virtual void MusicVolumeChanged(float inVolume) { }

    protected virtual void SoundVolumeChanged(float inVolume) { }

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        // The listeners are only added once the settings manager exists, so loading events before
        // that have no effect here.
        while (!CoreGlobalSettingsManager.coreInstance.Exists())
            yield return null;
        CoreMessageManager.AddListener(CoreEventID.OnLoadingFinish, OnLoadingFinished);
        CoreMessageManager.AddListener(CoreEventID.OnLoadingUIClosed, OnLoadingFinished);
        CoreMessageManager.AddListener(CoreEventID.OnLoadingStart, OnLoadingStarted);
    }

    public override void MOnDestroy()
    {
        base.MOnDestroy();
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingFinish, OnLoadingFinished);
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingUIClosed, OnLoadingFinished);
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingStart, OnLoadingStarted);
    }

    /// <summary>
    /// Setting the countdown to 0 also ends a running fade, which would otherwise raise the volume
    /// again during the load.
    /// </summary>
    private void OnLoadingStarted(Message message) => (ClipPlayer.OutputVolume, _sceneTransitionCur) = (0, 0);

    private void OnLoadingFinished(Message message)
    {
        RestoreVolumes();
        _sceneTransitionCur = sceneTransitionTime;
    }

    protected override void OnFocusChanged(bool focused) => ClipPlayer.OutputVolume = focused ? 1 : 0;

    public override void MUpdate()
    {
        base.MUpdate();
        if (_sceneTransitionCur <= 0)
            return;
        _sceneTransitionCur = Math.Max(_sceneTransitionCur - Clock.DeltaTime, 0);
        // With a transition time of 2 and 0.5 seconds left, the curve is read at 1 - 0.5 / 2 =
        // 0.75.
        ClipPlayer.OutputVolume = sceneTransitionCurve.Evaluate(1 - _sceneTransitionCur / sceneTransitionTime);
    }

    /// <summary>
    /// Goes through the setters, so the change methods are called for volumes that differ from the
    /// current ones, and a missing preference is stored as 1.
    /// </summary>
    protected void RestoreVolumes()
    {
        MusicVolume = Preferences.GetFloat(MusicPreference, 1);
        SoundVolume = Preferences.GetFloat(SoundPreference, 1);
    }
}
