namespace Tamsel.Engine;

/// <summary>Takes the pointer without showing anything: a larger target for small controls, a catcher behind a pop-up.</summary>
public sealed class HitArea : Graphic
{
    protected override void Build(MeshWriter mesh) { }
}
