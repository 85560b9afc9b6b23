namespace Tamsel.Engine;

/// <summary>Receives the pointer without showing anything, for example as a larger target for a small control.</summary>
public sealed class HitArea : Graphic
{
    protected override void Build(MeshWriter mesh) { }
}
