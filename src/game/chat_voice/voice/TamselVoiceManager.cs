/// <summary>Not built yet: will manage the voice chat. So far it only keeps the volume.</summary>
public class TamselVoiceManager : SingletonManagerBase<TamselVoiceManager>
{
    private const string VolumePreference = "VoiceVolume";
    private float? _voiceVolume;

    /// <summary>The volume of other players, from 0 to 1.</summary>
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
