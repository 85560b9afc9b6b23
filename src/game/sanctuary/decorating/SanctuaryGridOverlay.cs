/// <summary>Draws two crossing lines over an object of the home, along its directions.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryGridOverlay : ManagedBehaviour
{
    private const float Width = 0.03f;

    private Material? _lineMaterial;
    private Transform? _trackingObject;
    private Vector3 _trackingObjectEdgeL, _trackingObjectEdgeR, _trackingObjectEdgeF, _trackingObjectEdgeB;
    private LineVisual? _across, _along;

    /// <summary>The lines show only while this is set.</summary>
    public Transform? TrackingObject
    {
        get => _trackingObject.OrNull();
        set => _trackingObject = value;
    }

    /// <summary>Sets the ends of the lines, in the world.</summary>
    public void UpdateEdges(Vector3 inLeft, Vector3 inRight, Vector3 inFront, Vector3 inBack) =>
        (_trackingObjectEdgeL, _trackingObjectEdgeR, _trackingObjectEdgeF, _trackingObjectEdgeB) = (inLeft, inRight, inFront, inBack);

    /// <summary>Draws the lines where the edges are now.</summary>
    public void RenderObjectOverlay()
    {
        bool isShown = TrackingObject.Exists();
        if (isShown)
            CreateLineMaterial();
        _across.OrNull()?.Enabled = isShown;
        _along.OrNull()?.Enabled = isShown;
        if (!isShown)
            return;
        _across!.SetPoints([_trackingObjectEdgeL, _trackingObjectEdgeR]);
        _along!.SetPoints([_trackingObjectEdgeF, _trackingObjectEdgeB]);
    }

    private void CreateLineMaterial()
    {
        if (_lineMaterial.Exists())
            return;
        _lineMaterial = new Material("Tamsel/Sprite") { Name = "Lines/Blended" };
        _across = AddLine("Across");
        _along = AddLine("Along");
    }

    private LineVisual AddLine(string name) => new SceneObject(name, SceneObject).Add<LineVisual>(line =>
    {
        line.Material = _lineMaterial;
        line.InWorld = true;
        line.Width = (Width, Width);
        line.Colors = (Color.Green, Color.Green);
    });
}
