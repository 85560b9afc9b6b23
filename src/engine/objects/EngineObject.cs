namespace Tamsel.Engine;

/// <summary>
/// The base of scene objects, components and assets: they have an id and a name, and can be destroyed.
/// A destroyed object counts as missing: test <c>x.Exists()</c>, not <c>x != null</c>.
/// </summary>
public abstract class EngineObject
{
    private static int _lastId;

    protected EngineObject() => Id = Interlocked.Increment(ref _lastId);

    /// <summary>The copy of this object. Only set while a tree of objects is being copied.</summary>
    internal EngineObject? Twin;

    /// <summary>Unique in this process and never reused.</summary>
    public int Id { get; }

    public virtual string Name { get; set; } = "";

    /// <summary>True once the object is destroyed and its destroy callbacks have run.</summary>
    public bool IsDead { get; private protected set; }

    /// <summary>Destroys the object at the end of this frame. Until then it works as before.</summary>
    public void Destroy() => Destructions.AtEndOfFrame(this);

    /// <summary>Destroys the object at the end of the first frame after this many game seconds.</summary>
    public void Destroy(float seconds) => Destructions.After(this, seconds);

    /// <summary>Destroys the object before the call returns.</summary>
    public void DestroyNow()
    {
        if (!IsDead)
            End();
    }

    private protected abstract void End();

    /// <summary>The name used in log lines. For objects in a scene it includes the names of all parents.</summary>
    public virtual string Path => Name;

    public override string ToString() => $"{GetType().Name} \"{Path}\"";
}
