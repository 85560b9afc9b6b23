using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A box along the axes of its object. If its size is zero when the component is added, the box takes the bounds of the
/// object's mesh.
/// </summary>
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
        // A box without thickness has no inside, and the physics library needs one.
        var half = Vector3.Max(Vector3.Abs(_size) / 2, new Vector3(1e-4f));
        if (World.IsFlat)
            half.Z = PhysicsWorld.FlatUnit / 2;
        form.Set(Matrix4x4.CreateScale(half) * Matrix4x4.CreateTranslation(_center) * place);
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
