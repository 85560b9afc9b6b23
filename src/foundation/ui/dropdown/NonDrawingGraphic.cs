/// <summary>An invisible element that receives clicks, for example to cover what lies behind it.</summary>
public class NonDrawingGraphic : Graphic
{
    protected override void Build(MeshWriter mesh) { }
}
