using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Makes the mesh of a skin from its blended forms, and sets which joints move each point.</summary>
internal static class SkinBuilder
{
    /// <param name="wanted">The greatest number of triangles, one number for each mesh that is wanted.</param>
    /// <param name="bend">The width of the zone between two joints in which both move the skin.</param>
    internal static List<MeshData> Build(List<SoftForm> forms, SoftPaint paint, List<ModelJoint> joints, float detail, int[] wanted, float bend)
    {
        var field = new SoftField(forms);
        var (min, max) = Extent(field, detail);
        var (points, faces) = SkinMesher.Mesh(field, min - new Vector3(detail * 1.5f), max + new Vector3(detail * 1.5f), detail);
        var neighbours = forms.Exists(form => form.IsNear) ? new SoftField(forms.FindAll(form => form.IsNear)) : null;
        return [.. wanted.Select((triangles, i) =>
        {
            // The simpler mesh has a coarser rim, so it needs more overlap to hide gaps.
            float overlap = i == 0 ? Overlap : Overlap * 1.8f;
            var (fewer, left) = neighbours is not null ? WithoutNeighbours(forms, points, faces, overlap) : (points, faces);
            (fewer, left) = Simplifier.Reduce(fewer, left, triangles, thinsRims: neighbours is not null);
            return Finish(forms, field, paint, joints, fewer, left, min, max, bend, neighbours, overlap);
        })];
    }

    private static MeshData Finish(List<SoftForm> forms, SoftField field, SoftPaint paint, List<ModelJoint> joints,
        List<Vector3> points, List<int> faces, Vector3 min, Vector3 max, float bend, SoftField? neighbours, float overlap)
    {
        int count = points.Count;
        var rim = neighbours is null ? [] : FindRim(faces);
        var mesh = new MeshData
        {
            Positions = new Vector3[count],
            Normals = new Vector3[count],
            Uv = new Vector2[count],
            Colors = new uint[count],
            Indices = [.. faces],
            Weights = joints.Count > 0 ? new JointWeights[count] : [],
            BindPoses = [.. joints.Select(joint => Matrix4x4.CreateTranslation(-joint.At))],
            JointNames = [.. joints.Select(joint => joint.Name)],
        };
        Parallel.For(0, count, i =>
        {
            var point = points[i];
            for (int step = 0; step < 4; step++)
                point -= field.Normal(point) * field.Distance(point) * 0.9f;
            var normal = field.Normal(point);
            (mesh.Positions[i], mesh.Normals[i]) = (point, normal);
            if (neighbours is not null)
            {
                float foreign = Nearest(forms, point, near: false) - Nearest(forms, point, near: true);
                SinkInto(neighbours, rim.Contains(i) ? 1 : Maths.SmoothStep(0, overlap, foreign), ref mesh.Positions[i], ref mesh.Normals[i]);
            }
            // Each side of the body uses one half of a texture, so that both can have different decals.
            var share = (point - min) / (max - min);
            mesh.Uv[i] = new Vector2(point.X < 0 ? share.Z / 2 : 1 - share.Z / 2, share.Y);
            mesh.Colors[i] = ((Color)(paint.AreasAt(point) * paint.OpennessAt(point, normal))).Packed;
            if (joints.Count > 0)
                mesh.Weights[i] = WeightsAt(rim.Contains(i) ? neighbours!.Forms : forms, joints, point, bend);
        });
        for (int i = 0; i < faces.Count; i += 3)
        {
            Vector3 a = mesh.Positions[faces[i]], b = mesh.Positions[faces[i + 1]], c = mesh.Positions[faces[i + 2]];
            if (Vector3.Dot(Vector3.Cross(b - a, c - a), mesh.Normals[faces[i]] + mesh.Normals[faces[i + 1]] + mesh.Normals[faces[i + 2]]) < 0)
                (mesh.Indices[i + 1], mesh.Indices[i + 2]) = (mesh.Indices[i + 2], mesh.Indices[i + 1]);
        }
        return mesh;
    }

    /// <summary>Finds the points at the open end of the skin. They move with the neighbour part, so that no gap opens.</summary>
    private static HashSet<int> FindRim(List<int> faces)
    {
        var open = new HashSet<(int, int)>();
        for (int i = 0; i < faces.Count; i++)
        {
            var edge = (faces[i], faces[i % 3 == 2 ? i - 2 : i + 1]);
            if (!open.Remove((edge.Item2, edge.Item1)))
                open.Add(edge);
        }
        return [.. open.SelectMany(static edge => new[] { edge.Item1, edge.Item2 })];
    }

    /// <summary>Moves a point below the surface of the neighbour part, so that the end of the skin is hidden there.</summary>
    /// <param name="share">How far to move: 0 not at all, 1 completely below the surface.</param>
    private static void SinkInto(SoftField neighbours, float share, ref Vector3 point, ref Vector3 normal)
    {
        if (share <= 0)
            return;
        var under = point;
        for (int step = 0; step < 3; step++)
            under -= neighbours.Normal(under) * neighbours.Distance(under) * 0.9f;
        var there = neighbours.Normal(under);
        point = Vector3.Lerp(point, under - there * 0.01f, share);
        normal = Vector3.Lerp(normal, there, share).Normalized();
    }

    /// <summary>How far neighbour parts overlap, so that no gap opens when joints bend.</summary>
    private const float Overlap = 0.055f;

    /// <summary>Cuts off what lies on forms of neighbour parts. The cut is smooth, because cards in the wardrobe show it.</summary>
    private static (List<Vector3> Points, List<int> Faces) WithoutNeighbours(List<SoftForm> forms,
        List<Vector3> points, List<int> faces, float overlap)
    {
        var own = points.ConvertAll(point => Nearest(forms, point, near: true) + overlap - Nearest(forms, point, near: false));
        var places = new Dictionary<(int, int), int>();
        var keptPoints = new List<Vector3>();
        var keptFaces = new List<int>();
        var corners = new List<int>(4);
        for (int i = 0; i < faces.Count; i += 3)
        {
            corners.Clear();
            for (int corner = 0; corner < 3; corner++)
            {
                int a = faces[i + corner], b = faces[i + (corner + 1) % 3];
                if (own[a] > 0)
                    corners.Add(Place(a, a));
                if (own[a] > 0 != own[b] > 0)
                    corners.Add(Place(Math.Min(a, b), Math.Max(a, b)));
            }
            for (int corner = 2; corner < corners.Count; corner++)
                keptFaces.AddRange([corners[0], corners[corner - 1], corners[corner]]);
        }
        return (keptPoints, keptFaces);

        // Adds a point, or the place between two points at which the part ends.
        int Place(int a, int b)
        {
            if (places.TryGetValue((a, b), out int place))
                return place;
            float share = a == b ? 0 : Math.Clamp(own[a] / (own[a] - own[b]), 0.1f, 0.9f);
            keptPoints.Add(Vector3.Lerp(points[a], points[b], share));
            return places[(a, b)] = keptPoints.Count - 1;
        }
    }

    private static float Nearest(List<SoftForm> forms, Vector3 point, bool near)
    {
        float nearest = float.PositiveInfinity;
        foreach (var form in forms)
        {
            if (form.IsNear == near && !form.Cuts)
                nearest = MathF.Min(nearest, form.Distance(point));
        }
        return nearest;
    }

    /// <summary>A box that surely contains all forms.</summary>
    private static (Vector3 Min, Vector3 Max) Extent(SoftField field, float detail)
    {
        var bounds = Bounds.Empty;
        foreach (var form in field.Forms)
        {
            if (form.Cuts)
                continue;
            Matrix4x4.Invert(form.Inverse, out var place);
            var own = form switch
            {
                SoftBall ball => new Bounds(-ball.Radius, ball.Radius),
                SoftBox box => new Bounds(-box.Half, box.Half),
                SoftLimb limb => new Bounds(
                    Vector3.Min(limb.From - new Vector3(limb.FromRadius), limb.To - new Vector3(limb.ToRadius)),
                    Vector3.Max(limb.From + new Vector3(limb.FromRadius), limb.To + new Vector3(limb.ToRadius))),
                _ => throw new InvalidOperationException(),
            };
            bounds.Add(own.Transform(place));
        }
        var room = new Vector3(detail + field.Forms.Max(form => form.Blend) / 4);
        return (bounds.Min - room, bounds.Max + room);
    }

    private static JointWeights WeightsAt(IReadOnlyList<SoftForm> forms, List<ModelJoint> joints, Vector3 point, float bend)
    {
        Span<float> shares = stackalloc float[joints.Count];
        shares.Clear();
        float nearest = float.PositiveInfinity;
        foreach (var form in forms)
        {
            if (!form.Cuts)
                nearest = MathF.Min(nearest, form.Distance(point));
        }
        foreach (var form in forms)
        {
            if (form.Cuts)
                continue;
            float near = MathF.Max(0, 1 - (form.Distance(point) - nearest) / bend);
            int joint = Math.Max(0, joints.FindIndex(j => j.Name == form.Joint));
            shares[joint] = MathF.Max(shares[joint], near * near);
        }
        Span<int> best = stackalloc int[4];
        var weights = Vector4.Zero;
        for (int slot = 0; slot < 4; slot++)
        {
            int top = 0;
            for (int i = 1; i < shares.Length; i++)
            {
                if (shares[i] > shares[top])
                    top = i;
            }
            best[slot] = shares[top] > 0 ? top : best[0];
            weights[slot] = shares[top];
            shares[top] = 0;
        }
        weights /= weights.X + weights.Y + weights.Z + weights.W;
        return new JointWeights((byte)best[0], (byte)best[1], (byte)best[2], (byte)best[3], weights);
    }
}
