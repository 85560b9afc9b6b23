namespace Tamsel.Engine;

public enum HitKind
{
    /// <summary>The area receives the pointer.</summary>
    Element,

    /// <summary>
    /// The area receives the pointer for something that is seen behind the canvas, such as a creature in the world. All other elements of the
    /// canvas lie in front of it, and it stays while its group is transparent.
    /// </summary>
    World,

    /// <summary>The area keeps the pointer from the canvas's elements behind it, but not from what is behind the canvas.</summary>
    Cover,
}

/// <summary>Receives the pointer without showing anything, for example as a larger target for a small control.</summary>
public sealed class HitArea : Graphic
{
    [Authored] private HitKind _kind;

    public HitKind Kind
    {
        get => _kind;
        set => _kind = value;
    }

    protected override void Build(MeshWriter mesh) { }
}
