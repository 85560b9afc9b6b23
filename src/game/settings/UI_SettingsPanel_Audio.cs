/// <summary>
/// Lets the player set the volumes of music, sound and voice. A moved slider calls its handler,
/// which rounds the value, hands it to the audio or voice manager and then refreshes the rows.
/// Refresh reads the volumes back from the managers, so the rows show what those hold. While a
/// manager doesn't exist, its rows stay as they are.
/// </summary>
public class UI_SettingsPanel_Audio : BehaviourBase
{
    [Authored] private VolumeRow _music = new();
    [Authored] private VolumeRow _sound = new();
    [Authored] private VolumeRow _voice = new();

    protected override void OnEnable() => Refresh();

    private void Refresh()
    {
        if (CoreAudioManager.coreInstance is var audio && audio.Exists())
        {
            _music.Show(audio.MusicVolume);
            _sound.Show(audio.SoundVolume);
        }
        if (TamselVoiceManager.instance is var voice && voice.Exists())
            _voice.Show(voice.VoiceVolume);
    }

    /// <summary>Whole percentages. Otherwise the errors of several steps add up, and 80 shows as 79.</summary>
    private static float Rounded(float volume) => MathF.Round(volume, 2);

    [Callable]
    public void OnMusicChanged(float inVolume)
    {
        if (CoreAudioManager.coreInstance.Exists())
            CoreAudioManager.coreInstance.MusicVolume = Rounded(inVolume);
        Refresh();
    }

    [Callable]
    public void OnSoundChanged(float inVolume)
    {
        if (CoreAudioManager.coreInstance.Exists())
            CoreAudioManager.coreInstance.SoundVolume = Rounded(inVolume);
        Refresh();
    }

    [Callable]
    public void OnVoiceChanged(float inVolume)
    {
        if (TamselVoiceManager.instance.Exists())
            TamselVoiceManager.instance.VoiceVolume = Rounded(inVolume);
        Refresh();
    }
}

/// <summary>A slider for a volume, with its number. At 0, a crossed-out loudspeaker shows instead of the number.</summary>
[Authored]
public class VolumeRow
{
    public Slider slider;
    public KxTextLabel text;
    public SceneObject noSound;

    public void Show(float volume)
    {
        slider.SetSilently(volume);
        text.Text = ((int)MathF.Round(volume * 100)).ToString();
        // Tests the volume itself, not the number shown: 0.004 would show as "0" without the
        // loudspeaker. The panel's handlers round such a value to 0 before they pass it on.
        CoreSharedUtils.SetActive(noSound, volume == 0);
        CoreSharedUtils.SetActive(text.SceneObject, volume != 0);
    }
}
