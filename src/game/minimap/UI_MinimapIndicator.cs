/// <summary>An arrow around the middle of the screen that points to an object in the world.</summary>
public class UI_MinimapIndicator : ManagedBehaviour
{
    private MinimapBlipData? _data;

    public void SetBlipData(MinimapBlipData data)
    {
        _data = data;
        if (!data.blipIndicator.Exists())
            return;
        var visual = data.blipIndicator.Copy(SceneObject);
        visual.Transform.LocalScale = new Vector3(data.indicatorScale);
        if (visual.GetInChildren<KxImage>(inactive: true) is { } image && image.Exists())
            image.Color = image.Color with { A = data.blipIndicatorAlpha };
        SceneObject.Name = $"{data.blipIndicator.Name}_Indicator";
    }

    /// <summary>Turns the arrow. It points up if the object is straight ahead of the camera.</summary>
    public void PointAt(Vector3 place, Transform camera)
    {
        if (_data.OrNull() is not { blipIndicatorRotateToEdge: true })
            return;
        var seen = camera.ToLocal(place);
        Transform.SetLocal(Vector3.Zero, Rotations.FromAngles(0, 0, MathF.Atan2(seen.Z, seen.X) * (180 / MathF.PI) - 90), Vector3.One);
    }
}
