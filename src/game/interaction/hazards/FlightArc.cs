/// <summary>Calculates the points through which a thrown object flies in a high curve.</summary>
internal static class FlightArc
{
    internal static Vector3[] Find(Vector3 start, Vector3 end, float height, int steps)
    {
        var middle = (start + end) / 2 + Vector3.UnitY * height;
        var points = new List<Vector3>();
        for (float share = 0; share <= 1; share += 1f / steps)
            points.Add(Vector3.Lerp(Vector3.Lerp(start, middle, share), Vector3.Lerp(middle, end, share), share));
        return [.. points];
    }
}
