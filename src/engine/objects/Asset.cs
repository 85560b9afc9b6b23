namespace Tamsel.Engine;

/// <summary>
/// Data that several objects can share: a texture, mesh, material, clip, sound or authored record.
/// An asset stays in memory while something refers to it.
/// </summary>
public abstract class Asset : EngineObject
{
    /// <summary>The path of the content file that it was loaded from; empty if code created it.</summary>
    public string Source { get; internal set; } = "";

    /// <summary>The loaded file that holds this asset. The reference keeps that file in memory as long as the asset.</summary>
    internal object? Origin;

    private protected override void End()
    {
        IsDead = true;
        Free();
    }

    /// <summary>Releases memory that the garbage collector doesn't manage. Runs on the main thread when the asset is destroyed.</summary>
    protected internal virtual void Free() { }

    /// <summary>
    /// Unpacks and decodes the data that the authored fields name (<see cref="Media.Read"/>). Runs after all fields are set,
    /// on a worker thread and beside other assets, so it may use nothing but this asset.
    /// </summary>
    protected internal virtual void Decode() { }

    /// <summary>Runs on the main thread after <see cref="Decode"/>, to upload or register the data. Then the asset is ready for use.</summary>
    protected internal virtual void OnLoaded() { }
}
