using System.Numerics;

namespace Tamsel.Engine;

/// <summary>An invisible sphere. It tells whether a camera looks at a place: see <see cref="Visual.IsSeen"/>.</summary>
public sealed class ViewSphere : Visual
{
    [Authored] private float _radius = 1;

    public float Radius
    {
        get => _radius;
        set
        {
            _radius = value;
            BoundsChanged();
        }
    }

    public override Bounds LocalBounds => Bounds.Around(Vector3.Zero, new Vector3(_radius * 2));

    internal override void Collect(DrawList list) { }
}
