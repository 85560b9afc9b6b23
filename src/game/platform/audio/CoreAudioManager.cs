/// <summary>The player's volumes.</summary>
public partial class CoreAudioManager : CoreManagerBase<CoreAudioManager>
{
    private const string MusicPreference = "MusicVolume";
    private const string SoundPreference = "SoundVolume";

    /// <summary>
    /// Full volume until RestoreVolumes runs, the same value it uses when no preference is stored.
    /// </summary>
    private float _musicVolume = 1;
    private float _soundVolume = 1;

    /// <summary>Linear gain, 0 to 1.</summary>
    public float MusicVolume
    {
        get => _musicVolume;
        set => Set(ref _musicVolume, value, MusicPreference, MusicVolumeChanged);
    }

    /// <summary>The same for everything but music.</summary>
    public float SoundVolume
    {
        get => _soundVolume;
        set => Set(ref _soundVolume, value, SoundPreference, SoundVolumeChanged);
    }

    /// <summary>
    /// Shared by both setters. The hook runs before the field is written: going from 1 to 0.5, it
    /// receives 0.5 while the property still returns 1. Code in a hook must therefore use its
    /// argument.
    /// </summary>
    private static void Set(ref float volume, float value, string preference, Action<float> changed)
    {
        if (volume != value)
            changed(value);
        volume = value;
        // Stored even if the volume is unchanged.
        Preferences.Set(preference, value);
        Preferences.Save();
    }

    /// <summary>
    /// Does nothing here; a derived class overrides it to apply the gain.
    /// </summary>
    protected virtual void MusicVolumeChanged(float inVolume) { }

    protected virtual void SoundVolumeChanged(float inVolume) { }

    // --- Life ---------------------------------------------------------------------------------------------------

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        // Tries again each frame until the global settings manager exists, and only then listens.
        while (!CoreGlobalSettingsManager.coreInstance.Exists())
            yield return null;
        // Either event restores the volumes, so this can happen more than once. Repeating it only
        // reads the same preferences again.
        CoreMessageManager.AddListener(CoreEventID.OnLoadingFinish, OnLoadingFinished);
        CoreMessageManager.AddListener(CoreEventID.OnLoadingUIClosed, OnLoadingFinished);
    }

    public override void MOnDestroy()
    {
        base.MOnDestroy();
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingFinish, OnLoadingFinished);
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingUIClosed, OnLoadingFinished);
    }

    private void OnLoadingFinished(Message message) => RestoreVolumes();

    /// <summary>
    /// Goes through the properties, so a hook runs only if the stored value differs from the
    /// current one. With 1 stored and 1 current, it isn't called.
    /// </summary>
    protected void RestoreVolumes()
    {
        MusicVolume = Preferences.GetFloat(MusicPreference, 1);
        SoundVolume = Preferences.GetFloat(SoundPreference, 1);
    }
}
