/*
 * Unwraps several meshes into one square layout and paints two textures with it. Make first cuts
 * each mesh into pieces by the axis its triangles face. Pack then finds one scale at which the
 * pieces of all meshes fit and stores positions in the Piece objects, which Draw needs for texture
 * coordinates and pixels. The colours come from the caller's callback, which gets points on the
 * surface. Spread runs last, because it grows outward from the pixels that are flagged as painted
 * in the array shared by all meshes.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Paints the colours of skins into a texture, so that markings can be finer than a triangle. The surface is cut into nearly flat
/// pieces, which lie side by side in the texture.
/// </summary>
internal sealed class PaintPicture
{
    /// <summary>
    /// Pixels left free on each side of a piece, so two pieces in a row are 4 pixels apart. Pack,
    /// Place and Spread all rely on the same value.
    /// </summary>
    private const int Gap = 2;
    /// <summary>
    /// The order matters: Flat divides the index by 2 to get the axis, so opposite directions must
    /// stay next to each other.
    /// </summary>
    private static readonly Vector3[] _sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];

    /// <summary>Connected triangles that face roughly the same way.</summary>
    private sealed class Piece
    {
        internal readonly List<int> Triangles = [];
        /// <summary>
        /// Side is an index into _sides. The rest is a rectangle in pixels, gaps included, which
        /// each trial of Pack overwrites.
        /// </summary>
        internal int Side, X, Y, Width, Height;
        /// <summary>
        /// Bounds of the flattened corners in the mesh's units of length, not in pixels.
        /// </summary>
        internal Vector2 Min, Max;
        internal float Fineness = 1;
    }

    private readonly MeshData _mesh;
    private readonly int _size;
    private readonly List<Piece> _pieces = [];

    private PaintPicture(MeshData mesh, int size) => (_mesh, _size) = (mesh, size);

    /// <param name="meshes">The meshes. A mesh with half the fineness gets half as many pixels per length.</param>
    /// <param name="paint">Returns the colours at a point, from the index of the mesh, the triangle and the point.</param>
    /// <returns>
    /// The meshes with texture coordinates, a texture that says where each of the creature's four colours is, and a texture with
    /// shadows and marks.
    /// </returns>
    internal static (List<MeshData> Meshes, Texture Areas, Texture Tone) Make(IReadOnlyList<(MeshData Mesh, float Fineness)> meshes, int size,
        Func<int, int, Vector3, (Vector4 Areas, Vector3 Tone)> paint)
    {
        var pictures = meshes.Select(one => new PaintPicture(one.Mesh, size)).ToList();
        for (int i = 0; i < pictures.Count; i++)
            pictures[i].Cut(meshes[i].Fineness);
        // Pack sorts this new list, so the order inside each picture stays as it was, but the
        // Piece objects are the same ones that Draw reads later.
        float scale = Pack([.. pictures.SelectMany(picture => picture._pieces)], size);
        var (areas, tone) = (new byte[size * size * 4], new byte[size * size * 4]);
        var known = new bool[size * size];
        var results = new List<MeshData>();
        for (int i = 0; i < pictures.Count; i++)
        {
            int mesh = i;
            // Draw knows only triangles of its own mesh, so the index of the mesh is added here.
            results.Add(pictures[i].Draw(scale, areas, tone, known, (triangle, at) => paint(mesh, triangle, at)));
        }
        Spread(areas, tone, known, size);
        return (results, Texture.Authored(new Media(Pictures.ToPng(areas, size, size), ".png")),
            Texture.Authored(new Media(Pictures.ToPng(tone, size, size), ".png")));
    }

    /// <summary>
    /// Groups the triangles into pieces: picks a side for each triangle, smooths these choices,
    /// then collects connected triangles of equal side.
    /// </summary>
    private void Cut(float fineness)
    {
        int count = _mesh.Indices.Length / 3;
        var normals = new Vector3[count];
        var sides = new int[count];
        for (int t = 0; t < count; t++)
        {
            normals[t] = Vector3.Cross(Corner(t, 1) - Corner(t, 0), Corner(t, 2) - Corner(t, 0)).Normalized();
            sides[t] = Enumerable.Range(0, 6).MaxBy(side => Vector3.Dot(normals[t], _sides[side]));
        }
        var neighbours = Neighbours(count);
        // Changes take effect at once, so a triangle later in the same round already sees them.
        // The fixed number of rounds guarantees an end even if triangles keep switching.
        for (int round = 0; round < 4; round++)
        {
            for (int t = 0; t < count; t++)
            {
                // A triangle takes the side of its neighbours if two of them agree. This gives fewer and larger pieces.
                foreach (int other in neighbours[t])
                {
                    int side = sides[other];
                    // The limit of 0.35 allows a tilt of up to about 70 degrees from the new side.
                    // A steeper triangle would be squeezed to a sliver when flattened and get too
                    // few pixels.
                    if (side != sides[t] && neighbours[t].Count(n => sides[n] == side) >= 2 && Vector3.Dot(normals[t], _sides[side]) > 0.35f)
                    {
                        sides[t] = side;
                        break;
                    }
                }
            }
        }
        var taken = new bool[count];
        var open = new Stack<int>();
        for (int first = 0; first < count; first++)
        {
            if (taken[first])
                continue;
            // Min and Max start inverted, so that the first corner replaces both.
            var piece = new Piece { Side = sides[first], Fineness = fineness, Min = new Vector2(float.MaxValue), Max = new Vector2(float.MinValue) };
            taken[first] = true;
            open.Push(first);
            while (open.TryPop(out int t))
            {
                piece.Triangles.Add(t);
                for (int c = 0; c < 3; c++)
                {
                    var flat = Flat(Corner(t, c), piece.Side);
                    (piece.Min, piece.Max) = (Vector2.Min(piece.Min, flat), Vector2.Max(piece.Max, flat));
                }
                foreach (int other in neighbours[t])
                {
                    if (taken[other] || sides[other] != piece.Side)
                        continue;
                    // Marked when pushed, not when popped. Otherwise a triangle reachable from two
                    // neighbours could enter the piece twice.
                    taken[other] = true;
                    open.Push(other);
                }
            }
            _pieces.Add(piece);
        }
    }

    private Vector3 Corner(int triangle, int corner) => _mesh.Positions[_mesh.Indices[triangle * 3 + corner]];

    /// <summary>
    /// Drops the axis that the side faces. Opposite sides give the same coordinates, so one of them
    /// appears mirrored, which Shares allows for.
    /// </summary>
    private static Vector2 Flat(Vector3 point, int side) => (side / 2) switch
    {
        0 => new Vector2(point.Z, point.Y),
        1 => new Vector2(point.X, point.Z),
        _ => new Vector2(point.X, point.Y),
    };

    /// <summary>
    /// Finds triangles that share an edge, compared by vertex indices. Vertices that are split at
    /// the same position therefore separate triangles, and a piece ends there.
    /// </summary>
    private List<int>[] Neighbours(int count)
    {
        var edges = new Dictionary<(int, int), int>();
        var neighbours = new List<int>[count];
        for (int t = 0; t < count; t++)
            neighbours[t] = new List<int>(3);
        for (int t = 0; t < count; t++)
        {
            for (int c = 0; c < 3; c++)
            {
                int a = _mesh.Indices[t * 3 + c], b = _mesh.Indices[t * 3 + (c + 1) % 3];
                // The smaller index goes first, because two triangles usually run along their
                // common edge in opposite directions: 7 to 3 and 3 to 7 both become (3, 7).
                var edge = (Math.Min(a, b), Math.Max(a, b));
                // A matched edge is removed, so an edge links triangles in pairs, and a third
                // triangle on it waits for a fourth.
                if (edges.Remove(edge, out int other))
                {
                    neighbours[t].Add(other);
                    neighbours[other].Add(t);
                }
                else
                    edges[edge] = t;
            }
        }
        return neighbours;
    }

    /// <summary>Arranges the pieces in rows, as large as the texture allows.</summary>
    /// <returns>The number of pixels for each unit of length.</returns>
    private static float Pack(List<Piece> pieces, int size)
    {
        // Tall pieces come first, so that pieces of similar height share a row and little space is
        // lost above them. The common scale doesn't affect this order.
        pieces.Sort(static (a, b) => ((b.Max.Y - b.Min.Y) * b.Fineness).CompareTo((a.Max.Y - a.Min.Y) * a.Fineness));
        // Halves the range between a scale that is assumed to fit and one that is assumed not to.
        // After 24 steps the remaining range is negligible.
        float low = 1, high = size * 50;
        for (int i = 0; i < 24; i++)
        {
            float middle = (low + high) / 2;
            if (Fits(middle))
                low = middle;
            else
                high = middle;
        }
        // The last trial may have failed and left its layout in the pieces, so they are laid out
        // again at the scale that is returned. This fails only if no trial fitted, not even a
        // scale of 1.
        if (!Fits(low))
            throw new FormatException($"a picture of {size} pixels is too small for this skin: raise picture=\"…\"");
        return low;

        bool Fits(float scale)
        {
            int x = 0, y = 0, row = 0;
            foreach (var piece in pieces)
            {
                // A piece 0.5 wide at scale 100 takes 50 + 4 = 54 pixels, and at fineness 0.5 it
                // takes 25 + 4 = 29. The gap doesn't scale.
                piece.Width = (int)MathF.Ceiling((piece.Max.X - piece.Min.X) * scale * piece.Fineness) + Gap * 2;
                piece.Height = (int)MathF.Ceiling((piece.Max.Y - piece.Min.Y) * scale * piece.Fineness) + Gap * 2;
                if (x + piece.Width > size)
                    (x, y, row) = (0, y + row, 0);
                if (piece.Width > size || y + piece.Height > size)
                    return false;
                (piece.X, piece.Y) = (x, y);
                x += piece.Width;
                row = Math.Max(row, piece.Height);
            }
            return true;
        }
    }

    /// <summary>
    /// Builds the new mesh and paints its pieces. Triangles keep their index and corner order; only
    /// the vertices are renumbered.
    /// </summary>
    private MeshData Draw(float scale, byte[] areas, byte[] tone, bool[] known, Func<int, Vector3, (Vector4 Areas, Vector3 Tone)> paint)
    {
        var corners = new List<int>();
        var uvs = new List<Vector2>();
        var indices = new int[_mesh.Indices.Length];
        foreach (var piece in _pieces)
        {
            // Starts empty for each piece: a vertex on the border of two pieces needs two texture
            // coordinates and so is stored twice, while triangles within a piece share it.
            var numbers = new Dictionary<int, int>();
            foreach (int triangle in piece.Triangles)
            {
                for (int c = 0; c < 3; c++)
                {
                    int old = _mesh.Indices[triangle * 3 + c];
                    if (!numbers.TryGetValue(old, out int number))
                    {
                        numbers.Add(old, number = corners.Count);
                        corners.Add(old);
                        uvs.Add(Place(piece, _mesh.Positions[old], scale) / _size);
                    }
                    indices[triangle * 3 + c] = number;
                }
            }
            Draw(piece, scale, areas, tone, known, paint);
        }
        return new MeshData
        {
            Positions = [.. corners.Select(i => _mesh.Positions[i])],
            Normals = [.. corners.Select(i => _mesh.Normals[i])],
            Uv = [.. uvs],
            Uv2 = _mesh.Uv2.Length > 0 ? [.. corners.Select(i => _mesh.Uv2[i])] : [],
            Colors = [.. corners.Select(static _ => uint.MaxValue)],
            Weights = [.. corners.Select(i => _mesh.Weights[i])],
            BindPoses = _mesh.BindPoses,
            JointNames = _mesh.JointNames,
            Indices = indices,
        };
    }

    /// <summary>
    /// Converts a point of the mesh to pixels in the whole texture. The smallest corner of the
    /// piece lands just inside its gap.
    /// </summary>
    private static Vector2 Place(Piece piece, Vector3 point, float scale) =>
        (Flat(point, piece.Side) - piece.Min) * (scale * piece.Fineness) + new Vector2(piece.X + Gap, piece.Y + Gap);

    private void Draw(Piece piece, float scale, byte[] areas, byte[] tone, bool[] known, Func<int, Vector3, (Vector4 Areas, Vector3 Tone)> paint)
    {
        // For each pixel: the triangle that covers it, or the nearest one if that is close enough.
        var nearest = new (float Distance, int Triangle, Vector3 At)[piece.Width * piece.Height];
        // Only distances below 1.6 pixels count. A pixel centre at the outer rim of the gap is 1.5
        // from a straight edge, so it still gets painted; -1 marks pixels that no triangle
        // reaches.
        Array.Fill(nearest, (1.6f, -1, default));
        foreach (int triangle in piece.Triangles)
        {
            Vector3 p0 = Corner(triangle, 0), p1 = Corner(triangle, 1), p2 = Corner(triangle, 2);
            var origin = new Vector2(piece.X, piece.Y);
            Vector2 a = Place(piece, p0, scale) - origin, b = Place(piece, p1, scale) - origin, c = Place(piece, p2, scale) - origin;
            // The margin of 2 exceeds the limit of 1.6, so no pixel near enough is left out.
            var (min, max) = (Vector2.Min(a, Vector2.Min(b, c)) - new Vector2(2), Vector2.Max(a, Vector2.Max(b, c)) + new Vector2(2));
            for (int y = Math.Max(0, (int)min.Y); y < Math.Min(piece.Height, (int)max.Y + 1); y++)
            {
                for (int x = Math.Max(0, (int)min.X); x < Math.Min(piece.Width, (int)max.X + 1); x++)
                {
                    var pixel = new Vector2(x + 0.5f, y + 0.5f);
                    var shares = Shares(pixel, a, b, c);
                    float distance = Vector2.Distance(pixel, a * shares.X + b * shares.Y + c * shares.Z);
                    ref var best = ref nearest[y * piece.Width + x];
                    // Covered pixels have a distance of about 0. The same weights applied to the
                    // corners in space give the point on the surface to paint, even for pixels
                    // outside the triangle.
                    if (distance < best.Distance)
                        best = (distance, triangle, p0 * shares.X + p1 * shares.Y + p2 * shares.Z);
                }
            }
        }
        // Each index writes to its own pixel, and rectangles don't overlap, so no lock is needed.
        // The callback runs on several threads at once and must allow that.
        Parallel.For(0, nearest.Length, i =>
        {
            var (_, triangle, at) = nearest[i];
            if (triangle < 0)
                return;
            // With a width of 54, index 60 is column 6 of row 1 in the piece, then shifted by the
            // piece's position.
            int pixel = (piece.Y + i / piece.Width) * _size + piece.X + i % piece.Width;
            var (area, shade) = paint(triangle, at);
            known[pixel] = true;
            for (int channel = 0; channel < 4; channel++)
            {
                areas[pixel * 4 + channel] = ToByte(area[channel]);
                tone[pixel * 4 + channel] = channel < 3 ? ToByte(shade[channel]) : byte.MaxValue;
            }
        });
    }

    /// <summary>
    /// Adding 0.5 rounds to the nearest step: 0.5 becomes 128, and 1 stays 255.
    /// </summary>
    private static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);

    /// <summary>The point of a triangle that is nearest to another point, given as weights of the three corners.</summary>
    private static Vector3 Shares(Vector2 at, Vector2 a, Vector2 b, Vector2 c)
    {
        Vector2 ab = b - a, ac = c - a, ap = at - a;
        // Twice the area, negative for mirrored triangles. Dividing by it cancels the sign, so
        // both directions work.
        float area = ab.X * ac.Y - ab.Y * ac.X;
        if (MathF.Abs(area) > 1e-6f)
        {
            // For corners (0,0), (4,0), (0,4) and the point (1,2), the area is 16, v is 4/16 and w
            // is 8/16, which gives the weights 0.25, 0.25 and 0.5.
            float v = (ap.X * ac.Y - ap.Y * ac.X) / area, w = (ab.X * ap.Y - ab.Y * ap.X) / area;
            if (v >= 0 && w >= 0 && v + w <= 1)
                return new Vector3(1 - v - w, v, w);
        }
        // Reached for points outside and for triangles with almost no area. The nearest point then
        // lies on one of the three edges.
        var (best, nearest) = (new Vector3(1, 0, 0), float.MaxValue);
        Try(a, b, 0, 1);
        Try(b, c, 1, 2);
        Try(c, a, 2, 0);
        return best;

        void Try(Vector2 from, Vector2 to, int first, int second)
        {
            var way = to - from;
            // The lower bound avoids dividing zero by zero when both ends of an edge coincide; the
            // share is then 0.
            float share = Math.Clamp(Vector2.Dot(at - from, way) / MathF.Max(way.LengthSquared(), 1e-9f), 0, 1);
            float distance = Vector2.DistanceSquared(at, from + way * share);
            if (distance >= nearest)
                return;
            nearest = distance;
            best = default;
            best[first] = 1 - share;
            best[second] = share;
        }
    }

    /// <summary>Fills the gaps between pieces with the colours of their rims. Otherwise smooth scaling would show the gaps as lines.</summary>
    private static void Spread(byte[] areas, byte[] tone, bool[] known, int size)
    {
        for (int round = 0; round < Gap * 2; round++)
        {
            // Reads from a copy, so colours grow by one pixel per round. With the live flags, a
            // colour would run along the whole row in one pass.
            bool[] before = [.. known];
            for (int i = 0; i < known.Length; i++)
            {
                if (before[i])
                    continue;
                int x = i % size;
                // Takes the first painted neighbour in the order left, right, previous row, next
                // row. The checks on x keep a pixel at the edge from copying across to the other
                // end of a neighbouring row.
                int from = x > 0 && before[i - 1] ? i - 1 : x + 1 < size && before[i + 1] ? i + 1
                    : i >= size && before[i - size] ? i - size : i + size < known.Length && before[i + size] ? i + size : -1;
                if (from < 0)
                    continue;
                known[i] = true;
                areas.AsSpan(from * 4, 4).CopyTo(areas.AsSpan(i * 4));
                tone.AsSpan(from * 4, 4).CopyTo(tone.AsSpan(i * 4));
            }
        }
    }
}
