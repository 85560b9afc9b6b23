namespace Tamsel.Engine;

/// <summary>An event of a loaded bank: makes instances of itself.</summary>
public sealed class SoundEvent
{
    internal readonly SoundEventData Data;
    internal readonly SoundClip[] Clips;
    internal readonly SoundGroup Group;
    private readonly SoundBank _bank;
    private int _last = -1;

    internal SoundEvent(SoundBank bank, SoundEventData data, SoundClip[] clips, SoundGroup group)
    {
        _bank = bank;
        Data = data;
        Clips = clips;
        Group = group;
    }

    public string Path => Data.Path;

    /// <summary>False once its bank is unloaded.</summary>
    public bool IsValid => _bank.State == SoundBankState.Loaded;
    public bool IsOneShot => !Data.Loops;
    public bool Is3D => Data.Is3D;

    public bool HasParameter(string name) => Data.Parameters.Exists(p => p.Name == name);

    public SoundInstance Create()
    {
        var instance = new SoundInstance(this);
        AudioSystem.Add(instance);
        return instance;
    }

    /// <summary>Stops and frees every instance at once.</summary>
    public void ReleaseAllInstances() => AudioSystem.End(instance => ReferenceEquals(instance.Event, this));

    internal int Choose(float byParameter)
    {
        int count = Clips.Length;
        _last = Data.Pick switch
        {
            _ when count == 1 => 0,
            SoundPick.InOrder => (_last + 1) % count,
            SoundPick.ByParameter => Math.Clamp((int)byParameter, 0, count - 1),
            // One of the others: chance that repeats itself sounds like a fault.
            _ => _last < 0 ? Rng.Range(0, count) : (_last + Rng.Range(1, count)) % count,
        };
        return _last;
    }
}
