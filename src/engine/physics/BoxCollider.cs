using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A box in its object's axes. Without a size of its own it takes that of the object's mesh when it is added.</summary>
public sealed class BoxCollider : Collider
{
    [Authored] private Vector3 _center;
    [Authored] private Vector3 _size;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Reshape(); }
    }

    public Vector3 Size
    {
        get => _size;
        set { _size = value; Reshape(); }
    }

    public override Bounds Bounds => Bounds.Around(_center, _size).Transform(Transform.LocalToWorld);

    internal override ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place)
    {
        var form = old as BoxForm ?? new BoxForm(this);
        // A flat box has no inside; the least thickness keeps it solid.
        form.Set(Matrix4x4.CreateScale(Vector3.Max(Vector3.Abs(_size) / 2, new Vector3(1e-4f))) * Matrix4x4.CreateTranslation(_center) * place);
        return form;
    }

    private protected override void Joined()
    {
        base.Joined();
        if (_size != Vector3.Zero)
            return;
        var shown = ShownBounds();
        (_center, _size) = (_center + shown.Center, shown.Size);
    }
}
