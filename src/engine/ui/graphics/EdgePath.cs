using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The edge of a rounded shape: points with their outward directions, clockwise from the top left corner.</summary>
internal sealed class EdgePath
{
    private const int MaxPoints = 4 * 17;

    private readonly Vector2[] _points = new Vector2[MaxPoints];
    private readonly Vector2[] _normals = new Vector2[MaxPoints];

    internal int Count { get; private set; }
    internal Vector2 Center { get; private set; }

    /// <summary>A point of the edge, moved outward by this distance, or inward if negative.</summary>
    internal Vector2 At(int index, float outward) => _points[index] + _normals[index] * outward;

    /// <param name="corners">In the order top left, top right, bottom right, bottom left.</param>
    /// <param name="pixel">The size of a pixel. It decides how many points a corner needs to look round.</param>
    internal void Set(ReadOnlySpan<Vector2> corners, Vector4 radii, float pixel)
    {
        Count = 0;
        Center = (corners[0] + corners[1] + corners[2] + corners[3]) / 4;
        for (int i = 0; i < 4; i++)
        {
            var corner = corners[i];
            var back = corners[(i + 3) & 3] - corner;
            var ahead = corners[(i + 1) & 3] - corner;
            float backLength = back.Length(), aheadLength = ahead.Length();
            if (backLength < 0.001f || aheadLength < 0.001f)
            {
                Add(corner, (corner - Center).Normalized());
                continue;
            }
            back /= backLength;
            ahead /= aheadLength;
            // On a path that runs clockwise, outward is to the left.
            var before = new Vector2(back.Y, -back.X);
            var after = new Vector2(-ahead.Y, ahead.X);
            float halfAngle = MathF.Acos(Math.Clamp(Vector2.Dot(back, ahead), -1, 1)) / 2;
            float tangent = MathF.Tan(halfAngle);
            float cut = MathF.Min(MathF.Max(radii[i], 0) / tangent, MathF.Min(backLength, aheadLength) / 2);
            float radius = cut * tangent;
            if (radius < pixel * 0.25f)
            {
                // This length keeps both edges parallel to the old ones when the corner is moved outward.
                var way = before + after;
                Add(corner, way / MathF.Max(0.25f, way.LengthSquared() / 2));
                continue;
            }
            var center = corner + (back + ahead).Normalized() * (radius / MathF.Sin(halfAngle));
            int steps = Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(radius / pixel) * 1.5f), 2, 16);
            float turn = MathF.PI - 2 * halfAngle;
            for (int step = 0; step <= steps; step++)
            {
                var (sin, cos) = MathF.SinCos(-turn * step / steps);
                var normal = new Vector2(before.X * cos - before.Y * sin, before.X * sin + before.Y * cos);
                Add(center + normal * radius, normal);
            }
        }
    }

    private void Add(Vector2 point, Vector2 normal)
    {
        _points[Count] = point;
        _normals[Count++] = normal;
    }
}
