/*
 * Builds triangle meshes for boxes, ellipsoids, turned profiles, tubes, extruded outlines and thin
 * blades. The methods don't depend on one another: a call fills a new Solid, returns it and keeps
 * no state. Solid.Add returns the index of the new corner, and Quad and Triangle join corners by
 * index, so corners must be added first, and several loops compute indexes from the order of
 * adding. Corners that share a place but not a normal keep an edge sharp. Tubes and blades follow
 * Curves.Through, which takes a share of the length from 0 to 1.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Makes the meshes of simple forms, from which recipes build houses, furniture, trunks and stones.</summary>
internal static class Forms
{
    /// <summary>A box with bevelled edges. Its normals make the edges look round.</summary>
    internal static Solid Box(Vector3 size, float bevel)
    {
        var solid = new Solid();
        var half = size / 2;
        // The factor 0.95 keeps a strip of the flat faces even on the shortest side: a size of 1,
        // 1, 0.2 allows a bevel of at most 0.095. A negative bevel becomes 0. The size must not be
        // negative, because Clamp throws if its upper limit is below 0.
        bevel = Math.Clamp(bevel, 0, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * 0.95f);
        // Each corner of the box consists of three points, one for each face.
        var at = new int[8, 3];
        for (int c = 0; c < 8; c++)
        {
            // Bits 0, 1 and 2 of c choose the side on x, y and z. Corner 5, binary 101, has the
            // signs 1, -1, 1. The bit masks below rely on this numbering.
            var sign = new Vector3((c & 1) * 2 - 1, (c >> 1 & 1) * 2 - 1, (c >> 2) * 2 - 1);
            for (int axis = 0; axis < 3; axis++)
            {
                // The point stays in the plane of its own face and moves inwards along the other
                // two axes. With a size of 2 and a bevel of 0.1, corner 7 gets (1, 0.9, 0.9) for
                // the x axis.
                var inset = new Vector3(bevel) { [axis] = 0 };
                var normal = Vector3.Zero;
                normal[axis] = sign[axis];
                at[c, axis] = solid.Add(sign * (half - inset), normal);
            }
        }
        for (int axis = 0; axis < 3; axis++)
        {
            // u and v are the bits of the two axes across the face, w is the bit of the axis
            // itself. For axis 0 they are 2, 4 and 1, so corners 0, 2, 6, 4 make the face at
            // negative x, and 1, 3, 7, 5 the one opposite.
            int u = 1 << (axis + 1) % 3, v = 1 << (axis + 2) % 3, w = 1 << axis;
            solid.Quad(at[0, axis], at[u, axis], at[u | v, axis], at[v, axis]);
            solid.Quad(at[w, axis], at[w | u, axis], at[w | u | v, axis], at[w | v, axis]);
            // Without a bevel the three points of a corner coincide, and the strips along the
            // edges would have no area.
            if (bevel <= 0)
                continue;
            int next = (axis + 1) % 3, last = (axis + 2) % 3;
            for (int i = 0; i < 4; i++)
            {
                // c takes the four edges parallel to the axis, and c | w is the other end of the
                // edge. The strip joins the points of the two faces that meet there.
                int c = (i & 1) * u + (i >> 1) * v;
                solid.Quad(at[c, next], at[c | w, next], at[c | w, last], at[c, last]);
            }
        }
        // Where three strips meet, a triangular hole remains at the corner. This closes it.
        for (int c = 0; c < 8 && bevel > 0; c++)
            solid.Triangle(at[c, 0], at[c, 1], at[c, 2]);
        return solid;
    }

    /// <param name="size">Its width, height and depth.</param>
    /// <param name="detail">The number of rings from top to bottom.</param>
    /// <param name="least">Recipes may ask for fewer rings, but get at least this many. Two make an octahedron.</param>
    internal static Solid Ball(Vector3 size, int detail, int least = 3)
    {
        var solid = new Solid();
        // Half a turn over the rings and a full turn over twice as many sides give equal angles: 3
        // rings and 6 sides make steps of 60 degrees.
        int rings = Math.Max(least, detail), sides = rings * 2;
        for (int r = 0; r <= rings; r++)
        {
            float pitch = MathF.PI * r / rings;
            // The last corner repeats the place of the first, so that the texture can end at 1
            // there instead of running back to 0.
            for (int s = 0; s <= sides; s++)
            {
                float turn = MathF.Tau * s / sides;
                var normal = new Vector3(MathF.Sin(pitch) * MathF.Cos(turn), MathF.Cos(pitch), MathF.Sin(pitch) * MathF.Sin(turn));
                // Stretching a sphere tilts its normals the other way, so they are divided by the
                // size while positions are multiplied. No part of the size may be 0, or the
                // division yields no valid normal.
                solid.Add(normal * size / 2, (normal / size).Normalized(), new Vector2((float)s / sides, 1 - (float)r / rings));
            }
        }
        for (int r = 0; r < rings; r++)
        {
            for (int s = 0; s < sides; s++)
            {
                // A row has sides + 1 corners, so b lies one ring below a.
                int a = r * (sides + 1) + s, b = a + sides + 1;
                solid.Quad(a, a + 1, b + 1, b);
            }
        }
        return solid;
    }

    /// <summary>A form like a vase: a profile rotated around the y axis. Sharp bends of the profile stay sharp.</summary>
    /// <param name="profile">Radius and height of each point, from the lowest up.</param>
    internal static Solid Turned(Vector2[] profile, int sides)
    {
        if (profile.Length < 2)
            throw new FormatException("a turned form needs a profile of at least two points: radius and height each");
        var solid = new Solid();
        for (int i = 0; i + 1 < profile.Length; i++)
        {
            var way = profile[i + 1] - profile[i];
            // The direction is turned by a quarter to the right, which points outwards only if the
            // profile runs upwards: (0, 1) becomes (1, 0).
            var flat = new Vector2(way.Y, -way.X).Normalized();
            // Segments don't share rings, so a bend can have two normals. The ends stay open
            // unless the profile begins and ends with radius 0.
            int lower = Ring(profile[i], Smooth(i - 1, flat)), upper = Ring(profile[i + 1], Smooth(i + 1, flat));
            for (int s = 0; s < sides; s++)
                solid.Quad(lower + s, lower + s + 1, upper + s + 1, upper + s);
        }
        return solid;

        Vector2 Smooth(int neighbour, Vector2 own)
        {
            if (neighbour < 0 || neighbour + 1 >= profile.Length)
                return own;
            var way = profile[neighbour + 1] - profile[neighbour];
            var other = new Vector2(way.Y, -way.X).Normalized();
            // 0.6 corresponds to about 53 degrees. At a bend of 45 degrees both segments compute
            // the same mean normal and look round; at 90 degrees each keeps its own.
            return Vector2.Dot(own, other) > 0.6f ? (own + other).Normalized() : own;
        }

        int Ring(Vector2 at, Vector2 normal)
        {
            int first = solid.Corners.Count;
            for (int s = 0; s <= sides; s++)
            {
                float turn = MathF.Tau * s / sides;
                float x = MathF.Cos(turn), z = MathF.Sin(turn);
                solid.Add(new Vector3(x * at.X, at.Y, z * at.X), new Vector3(x * normal.X, normal.Y, z * normal.X),
                    new Vector2((float)s / sides, at.Y));
            }
            return first;
        }
    }

    /// <summary>A round rod along a curve through the points.</summary>
    /// <param name="radii">The radii, spread evenly over the length.</param>
    internal static Solid Tube(Vector3[] points, float[] radii, int sides, int steps)
    {
        if (points.Length < 2 || radii.Length == 0)
            throw new FormatException("a tube needs at least two points and a radius");
        var solid = new Solid();
        // steps must be at least 1. With 0 there would be no rings, and the share below would be 0
        // / 0.
        int rings = (points.Length - 1) * steps;
        var along = Along(0);
        // The cross product with a nearly parallel vector is close to zero, so steep tubes start
        // from the x axis instead of y.
        var side = Vector3.Cross(along, MathF.Abs(along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY).Normalized();
        for (int r = 0; r <= rings; r++)
        {
            float share = (float)r / rings;
            var next = Along(share);
            // The side is carried on from the ring before, not computed anew, so that rings don't
            // suddenly twist against each other where the curve gets steep.
            side = Vector3.Transform(side, Rotations.Between(along, next));
            along = next;
            var up = Vector3.Cross(along, side);
            float at = share * (radii.Length - 1);
            // The limit keeps i + 1 inside the array at the end. For radii 0.3, 0.2, 0.1, a share
            // of 0.75 gives at = 1.5, i = 1 and a radius of 0.15; a share of 1 gives i = 1 and
            // exactly the last radius.
            int i = Math.Min((int)at, Math.Max(0, radii.Length - 2));
            float radius = radii.Length == 1 ? radii[0] : radii[i] + (radii[i + 1] - radii[i]) * (at - i);
            var center = Curves.Through(points, share);
            for (int s = 0; s <= sides; s++)
            {
                float turn = MathF.Tau * s / sides;
                var normal = side * MathF.Cos(turn) + up * MathF.Sin(turn);
                solid.Add(center + normal * radius, normal, new Vector2((float)s / sides, share));
            }
        }
        for (int r = 0; r < rings; r++)
        {
            for (int s = 0; s < sides; s++)
            {
                int a = r * (sides + 1) + s, b = a + sides + 1;
                solid.Quad(a, a + 1, b + 1, b);
            }
        }
        // The caps must come after the rings, because Cap finds a ring's corners by counting from
        // the start of the solid.
        Cap(0, -Along(0));
        Cap(rings, Along(1));
        return solid;

        // The direction comes from two nearby points of the curve. At the ends one of them is the
        // end itself.
        Vector3 Along(float share) => (Curves.Through(points, MathF.Min(1, share + 0.01f)) - Curves.Through(points, MathF.Max(0, share - 0.01f)))
            .Normalized();

        void Cap(int ring, Vector3 normal)
        {
            int middle = solid.Add(Curves.Through(points, (float)ring / rings), normal);
            int first = solid.Corners.Count;
            // The ring is copied because its own corners have normals pointing sideways, while the
            // cap needs flat ones.
            for (int s = 0; s <= sides; s++)
                solid.Add(solid.Corners[ring * (sides + 1) + s].Position, normal);
            for (int s = 0; s < sides; s++)
                solid.Triangle(middle, first + s, first + s + 1);
        }
    }

    /// <summary>A flat outline in x and y, extended along z, with bevelled edges.</summary>
    internal static Solid Extruded(Vector2[] outline, float depth, float bevel)
    {
        if (outline.Length < 3)
            throw new FormatException("an outline needs at least three points");
        var solid = new Solid();
        // A negative area means that the outline runs clockwise. The inset and the side normals
        // need it counterclockwise. The reversal changes the caller's array.
        if (Area(outline) < 0)
            Array.Reverse(outline);
        var inner = Inset(outline, bevel);
        foreach (int face in (ReadOnlySpan<int>)[-1, 1])
        {
            int first = solid.Corners.Count;
            foreach (var point in inner)
                solid.Add(new Vector3(point, face * depth / 2), new Vector3(0, 0, face), point);
            // The triangles count from the start of the outline, so the first corner of this face
            // is added.
            foreach (var (a, b, c) in Polygon.Triangulate(inner))
                solid.Triangle(first + a, first + b, first + c);
        }
        for (int i = 0; i < outline.Length; i++)
        {
            int j = (i + 1) % outline.Length;
            var way = outline[j] - outline[i];
            var normal = new Vector3(way.Y, -way.X, 0).Normalized();
            // The walls end one bevel before each face. The bevel is not limited here as in Box,
            // so callers must keep it below half the depth.
            float z = depth / 2 - bevel;
            int a = solid.Add(new Vector3(outline[i], -z), normal), b = solid.Add(new Vector3(outline[j], -z), normal);
            int c = solid.Add(new Vector3(outline[j], z), normal), d = solid.Add(new Vector3(outline[i], z), normal);
            solid.Quad(a, b, c, d);
            if (bevel <= 0)
                continue;
            foreach (int face in (ReadOnlySpan<int>)[-1, 1])
            {
                var facing = new Vector3(0, 0, face);
                // Inset keeps the number and order of the points, so inner[i] belongs to
                // outline[i].
                int e = solid.Add(new Vector3(inner[i], face * depth / 2), facing), f = solid.Add(new Vector3(inner[j], face * depth / 2), facing);
                solid.Quad(face < 0 ? a : d, face < 0 ? b : c, f, e);
            }
        }
        return solid;

        static float Area(Vector2[] points)
        {
            float sum = 0;
            for (int i = 0; i < points.Length; i++)
            {
                var (a, b) = (points[i], points[(i + 1) % points.Length]);
                // The sum is twice the area, but only its sign is used.
                sum += a.X * b.Y - b.X * a.Y;
            }
            return sum;
        }

        static Vector2[] Inset(Vector2[] points, float by)
        {
            if (by <= 0)
                return points;
            return [.. points.Select((point, i) =>
            {
                var before = (point - points[(i + points.Length - 1) % points.Length]).Normalized();
                var after = (points[(i + 1) % points.Length] - point).Normalized();
                // Both vectors point to the left of their sides, which is inwards. The point moves
                // by the full distance along their mean, so at a right angle a bevel of 0.1 shifts
                // it by about 0.07 in x and y.
                var normal = (new Vector2(-before.Y, before.X) + new Vector2(-after.Y, after.X)).Normalized();
                return point + normal * by;
            })];
        }
    }

    /// <summary>A thin leaf or blade of grass along a curve.</summary>
    /// <param name="widths">The widths, spread evenly over the length.</param>
    /// <param name="twoSided">False if the material is drawn from both sides anyway.</param>
    internal static Solid Blade(Vector3[] points, float[] widths, int steps, bool twoSided)
    {
        var solid = new Solid();
        int rings = Math.Max(1, (points.Length - 1) * steps);
        // The back repeats the corners with opposite normals. With twoSided false the loop ends
        // after the front.
        for (int face = 1; face >= (twoSided ? -1 : 1); face -= 2)
        {
            var last = (Left: 0, Right: 0);
            for (int r = 0; r <= rings; r++)
            {
                float share = (float)r / rings;
                var along = (Curves.Through(points, MathF.Min(1, share + 0.02f)) - Curves.Through(points, MathF.Max(0, share - 0.02f))).Normalized();
                var across = Vector3.Cross(along, Vector3.UnitZ).Normalized();
                // A curve that runs along z leaves no cross product to normalize.
                if (across == Vector3.Zero)
                    across = Vector3.UnitX;
                var normal = Vector3.Cross(across, along) * face;
                float at = share * (widths.Length - 1);
                // As in Tube, the last pair of widths also serves the end. At least one width is
                // needed.
                int i = Math.Min((int)at, Math.Max(0, widths.Length - 2));
                float width = widths.Length == 1 ? widths[0] : widths[i] + (widths[i + 1] - widths[i]) * (at - i);
                var center = Curves.Through(points, share);
                // A pointed end needs one corner only. Grass has so many blades that this counts.
                bool isPointed = width <= 0 && (r == 0 || r == rings);
                int left = solid.Add(center - across * width / 2, normal, new Vector2(isPointed ? 0.5f : 0, share));
                int right = isPointed ? left : solid.Add(center + across * width / 2, normal, new Vector2(1, share));
                // The first ring has nothing before it to join. At a pointed end left and right
                // are the same corner.
                if (r > 0)
                    solid.Quad(last.Left, last.Right, right, left);
                last = (left, right);
            }
        }
        // The normals point almost straight up, so that blades are lit like the ground. With normals of their own they would flicker.
        for (int i = 0; i < solid.Corners.Count; i++)
            solid.Corners[i] = solid.Corners[i] with { Normal = (solid.Corners[i].Normal * 0.25f + Vector3.UnitY).Normalized() };
        return solid;
    }
}
