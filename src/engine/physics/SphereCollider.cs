using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A ball. Its radius grows with the largest scale of its object. If the radius is zero when the component is added, the
/// ball encloses the object's mesh.
/// </summary>
public sealed class SphereCollider : Collider
{
    [Authored] private Vector3 _center;
    [Authored] private float _radius;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Reshape(); }
    }

    public float Radius
    {
        get => _radius;
        set { _radius = value; Reshape(); }
    }

    public override Bounds Bounds =>
        Bounds.Around(Transform.ToWorld(_center), new Vector3(_radius * 2 * LargestScale(Transform.LocalToWorld)));

    internal override ColliderForm MakeForm(ColliderForm? old, in Matrix4x4 place)
    {
        var form = old as RoundForm ?? new RoundForm(this);
        form.Set(Vector3.Transform(_center, place), Vector3.Zero, _radius * LargestScale(place));
        return form;
    }

    private static float LargestScale(in Matrix4x4 place) =>
        MathF.Max(place.X.AsVector3().Length(), MathF.Max(place.Y.AsVector3().Length(), place.Z.AsVector3().Length()));

    private protected override void Joined()
    {
        base.Joined();
        if (_radius != 0)
            return;
        var shown = ShownBounds();
        _center += shown.Center;
        _radius = MathF.Max(shown.Size.X, MathF.Max(shown.Size.Y, shown.Size.Z)) / 2;
    }
}
