namespace Tamsel.Engine;

/// <summary>
/// What scene objects, components and assets share: an identity, a name and an end.
/// After its end an object reads as missing: ask <c>x.Exists()</c>, never <c>x != null</c>.
/// </summary>
public abstract class EngineObject
{
    private static int _lastId;

    protected EngineObject() => Id = Interlocked.Increment(ref _lastId);

    /// <summary>Its copy, while the tree that it belongs to is copied.</summary>
    internal EngineObject? Twin;

    /// <summary>Unique in this process and never reused.</summary>
    public int Id { get; }

    public virtual string Name { get; set; } = "";

    /// <summary>True from the moment its destroy callbacks have run.</summary>
    public bool IsDead { get; private protected set; }

    /// <summary>Ends it at the end of this frame; until then everything stays whole.</summary>
    public void Destroy() => Destructions.AtEndOfFrame(this);

    /// <summary>Ends it at the end of the frame in which this many game seconds have passed.</summary>
    public void Destroy(float seconds) => Destructions.After(this, seconds);

    /// <summary>Ends it before the call returns.</summary>
    public void DestroyNow()
    {
        if (!IsDead)
            End();
    }

    private protected abstract void End();

    /// <summary>What log lines call it: for objects in a scene their whole path.</summary>
    public virtual string Path => Name;

    public override string ToString() => $"{GetType().Name} \"{Path}\"";
}
