/// <summary>Plays the sound of a footstep, mixed from the kinds of ground under the foot.</summary>
public class SurfaceFXFootstep : ManagedBehaviour
{
    /// <summary>The path of the sound event, such as "event:/Creature/Footstep".</summary>
    public string Event = "";
    /// <summary>
    /// The seven levels are written to the sound event when its instance is created, so a change
    /// after that has no effect on a step that already sounds.
    /// </summary>
    public float waterLevel;
    public float grassLevel;
    public float dirtLevel;
    public float woodLevel;
    public float stoneLevel;
    public float snowLevel;
    public float iceLevel;

    /// <summary>The terrain materials under the last foot that came down, with their shares.</summary>
    public static Dictionary<string, float>? MixedLevels { get; set; }

    private SoundInstance? _eventInstance;

    /// <summary>
    /// False without an audio manager too, since null is not equal to Loaded.
    /// </summary>
    public bool bankLoaded => TamselAudioManager.instance.OrNull()?.BankIsLoadedForEvent(Event) == SoundBankState.Loaded;

    public SoundInstance? eventInstance
    {
        get
        {
            // Without an event path or a loaded bank, this returns the field as it is, which can
            // be null or an instance that is no longer valid. Callers must therefore check
            // IsValid.
            if (_eventInstance is { IsValid: true } || Event.Length == 0 || !bankLoaded)
                return _eventInstance;
            _eventInstance = AudioSystem.FindEvent(Event)?.Create();
            if (_eventInstance is null)
                return null;
            // The parameters are set before the caller can start the sound, so it begins with the
            // right mix.
            SetTerrainParams(_eventInstance);
            SetAvatarParams(_eventInstance);
            return _eventInstance;
        }
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (eventInstance is not { IsValid: true } sound)
            return;
        sound.Set3D(Transform.Position);
        sound.Start();
        // The field still holds the released instance, until MOnDisable clears it.
        sound.Release();
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        // With the field empty, the next activation creates a new instance and reads the levels
        // again.
        _eventInstance = null;
    }

    /// <param name="testBlending">For trials: also counts the terrain materials in <see cref="MixedLevels"/>.</param>
    public void SetTerrainParams(SoundInstance instance, bool testBlending = false)
    {
        (string Word, string Parameter, float Level)[] levels =
        [
            ("water", "Water", waterLevel), ("grass", "Grass", grassLevel), ("dirt", "Dirt", dirtLevel), ("wood", "Wood", woodLevel),
            ("rock", "Stone", stoneLevel), ("snow", "Snow", snowLevel), ("ice", "Ice", iceLevel),
        ];
        if (testBlending && MixedLevels is not null)
        {
            Dbg.LogError("Footstep Mix Override::");
            for (int i = 0; i < levels.Length; i++)
            {
                foreach (var (name, share) in MixedLevels)
                {
                    // The larger value wins and shares are not added up: with grassLevel 0.2, a
                    // material "DryGrass" of share 0.7 gives 0.7, and one of 0.1 leaves 0.2. A
                    // name that contains two of the words raises both levels.
                    if (CoreSharedUtils.CaseInsensitiveContains(name, levels[i].Word))
                        levels[i].Level = Math.Max(levels[i].Level, share);
                }
            }
        }
        foreach (var (_, parameter, level) in levels)
            SetParameter(instance, parameter, level);
    }

    public void SetAvatarParams(SoundInstance instance)
    {
        if (Avatar_Local.instance is var player && player.Exists())
            SetParameter(instance, "SpeedPercent", player.MoverVelocityMaxSpeedPercent);
    }

    public void SetParameter(SoundInstance instance, string name, float value)
    {
        // Skips parameters that the event does not define, so an event needs only those it reacts
        // to.
        if (instance.IsValid && instance.Event.HasParameter(name))
            instance.SetParameter(name, value);
    }
}
