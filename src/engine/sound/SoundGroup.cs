namespace Tamsel.Engine;

/// <summary>Sets the volume of many events. The groups above it count too: "group:/SFX" also changes "group:/SFX/UI".</summary>
public sealed class SoundGroup
{
    private readonly SoundGroup? _parent;

    internal SoundGroup(string path, SoundGroup? parent)
    {
        Path = path;
        _parent = parent;
    }

    public string Path { get; }

    /// <summary>From 0 to 1, linear.</summary>
    public float Volume { get; set; } = 1;

    internal float Gain => Volume * (_parent?.Gain ?? 1);
}
