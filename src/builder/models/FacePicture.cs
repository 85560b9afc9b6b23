using System.Numerics;

namespace Tamsel.Builder;

/// <summary>
/// Lays one picture over a whole head, flat on its face, so that eyes keep their shape. What lies behind the ears shares
/// the picture's rim.
/// </summary>
internal static class FacePicture
{
    /// <summary>Share of the picture's half that the face takes.</summary>
    private const float Face = 0.9f;

    /// <param name="middle">Of the head.</param>
    /// <param name="size">Of the head; the picture is as wide as its greater side.</param>
    internal static Vector2[] Place(Vector3[] points, Vector3 middle, Vector3 size)
    {
        var places = new Vector2[points.Length];
        float half = MathF.Max(size.X, size.Y) / 2;
        for (int i = 0; i < places.Length; i++)
        {
            var from = points[i] - middle;
            // Seen from the front, a creature's left is on the picture's right.
            var flat = new Vector2(-from.X, from.Y) / half;
            float distance = flat.Length();
            if (from.Z < 0 && distance > 1e-4f)
                flat *= (1 + MathF.Min(-from.Z / half, 1) * (1 / Face - 1)) / distance;
            else if (distance > 1)
                flat /= distance;
            places[i] = new Vector2(0.5f) + flat * (Face / 2);
        }
        return places;
    }
}
