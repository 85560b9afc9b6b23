namespace Tamsel.Engine;

/// <summary>A volume that many events share. A group also obeys the groups above it: "group:/SFX/UI" those of "group:/SFX".</summary>
public sealed class SoundGroup
{
    private readonly SoundGroup? _parent;

    internal SoundGroup(string path, SoundGroup? parent)
    {
        Path = path;
        _parent = parent;
    }

    public string Path { get; }

    /// <summary>Linear gain, 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    internal float Gain => Volume * (_parent?.Gain ?? 1);
}
