/// <summary>Takes the pointer and shows nothing.</summary>
public class NonDrawingGraphic : Graphic
{
    protected override void Build(MeshWriter mesh) { }
}
