namespace Tamsel.Engine;

/// <summary>An event of a loaded bank. Creates the instances that play it.</summary>
public sealed class SoundEvent
{
    internal readonly SoundEventData Data;
    internal readonly SoundClip[] Clips;
    internal readonly SoundGroup Group;
    private readonly SoundBank _bank;
    private int _lastChoice = -1;

    internal SoundEvent(SoundBank bank, SoundEventData data, SoundClip[] clips, SoundGroup group)
    {
        _bank = bank;
        Data = data;
        Clips = clips;
        Group = group;
    }

    public string Path => Data.Path;

    /// <summary>False after the bank was unloaded.</summary>
    public bool IsValid => _bank.State == SoundBankState.Loaded;
    public bool IsOneShot => !Data.Loops;
    public bool Is3D => Data.Is3D;

    /// <summary>When it last began to play, by <see cref="Clock.UnscaledTime"/>.</summary>
    internal double LastStart { get; set; } = double.NegativeInfinity;

    public bool HasParameter(string name) => Data.Parameters.Exists(p => p.Name == name);

    public SoundInstance Create()
    {
        var instance = new SoundInstance(this);
        AudioSystem.Add(instance);
        return instance;
    }

    /// <summary>Stops and frees all instances at once.</summary>
    public void ReleaseAllInstances() => AudioSystem.End(instance => ReferenceEquals(instance.Event, this));

    /// <summary>Picks the clip for the next play.</summary>
    internal int Choose(float byParameter)
    {
        int count = Clips.Length;
        _lastChoice = Data.Pick switch
        {
            _ when count == 1 => 0,
            SoundPick.InOrder => (_lastChoice + 1) % count,
            SoundPick.ByParameter => Math.Clamp((int)byParameter, 0, count - 1),
            // Any clip but the last one. The same sound twice in a row would seem like a fault.
            _ => _lastChoice < 0 ? Rng.Range(0, count) : (_lastChoice + Rng.Range(1, count)) % count,
        };
        return _lastChoice;
    }
}
