namespace Tamsel.Engine;

/// <summary>
/// Shared data: a texture, mesh, material, clip, sound, and every authored record that several objects refer to.
/// It lives while something refers to it.
/// </summary>
public abstract class Asset : EngineObject
{
    /// <summary>Where it came from, or empty for one made by code.</summary>
    public string Source { get; internal set; } = "";

    /// <summary>What it was loaded with; lives as long as this asset.</summary>
    internal object? Origin;

    private protected override void End()
    {
        IsDead = true;
        Free();
    }

    /// <summary>It was destroyed: gives back at once what it holds outside the collector's reach. Main thread.</summary>
    protected internal virtual void Free() { }

    /// <summary>
    /// All fields hold their authored values: unpack and decode what they name (<see cref="Media.Read"/>), on a worker
    /// thread while others load. Touches nothing but this asset.
    /// </summary>
    protected internal virtual void Decode() { }

    /// <summary>Main thread, after <see cref="Decode"/>: upload, register. From here on the asset can be used.</summary>
    protected internal virtual void OnLoaded() { }
}
