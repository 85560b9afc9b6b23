/// <summary>Calculates the corners of boxes and the area that they cover on the screen.</summary>
[NotYetUsed("For marks around things of the world. Those so far have a fixed size.")]
public static class CoreBoundsExtensions
{
    /// <summary>The rectangle that a box covers on the screen, with y counted from the top.</summary>
    public static Area ToScreenSpace(this Bounds box, Camera? camera)
    {
        if (!camera.Exists())
            return default;
        var upperLeft = camera.WorldToScreen(new Vector3(box.Min.X, box.Max.Y, box.Center.Z));
        var lowerRight = camera.WorldToScreen(new Vector3(box.Max.X, box.Min.Y, box.Center.Z));
        return new Area(upperLeft.X, Screen.Height - upperLeft.Y, lowerRight.X - upperLeft.X, upperLeft.Y - lowerRight.Y);
    }

    /// <summary>The eight corners: first the lowest and the highest, then those between them.</summary>
    public static Vector3[] GetBoundPoints(this Bounds box)
    {
        var (min, max) = (box.Min, box.Max);
        return
        [
            min, max, min with { Z = max.Z }, min with { Y = max.Y }, min with { X = max.X }, max with { X = min.X }, max with { Y = min.Y },
            max with { Z = min.Z },
        ];
    }
}
