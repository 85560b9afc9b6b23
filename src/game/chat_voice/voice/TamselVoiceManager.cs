/// <summary>Voice chat.</summary>
public class TamselVoiceManager : SingletonManagerBase<TamselVoiceManager>
{
    private const string VolumePreference = "VoiceVolume";
    private float? _voiceVolume;

    /// <summary>How loud others are, 0 to 1.</summary>
    public float VoiceVolume
    {
        get => _voiceVolume ??= Preferences.GetFloat(VolumePreference, 1);
        set
        {
            _voiceVolume = value;
            Preferences.Set(VolumePreference, value);
            Preferences.Save();
        }
    }
}
