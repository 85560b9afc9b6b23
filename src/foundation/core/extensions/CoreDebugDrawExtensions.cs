/// <summary>Draws wire shapes in the overlay for developers. Without a rotation, shapes are not turned.</summary>
[NotYetUsed("For developers who want to see areas of the world.")]
public static class CoreDebugDrawExtensions
{
    /// <summary>
    /// A full circle gets steps of 18 degrees, a half circle steps of 9.
    /// </summary>
    private const int RoundSegments = 20;

    /// <summary>The colour of all shapes drawn from now on.</summary>
    public static Color Color { get; set; } = Color.White;

    /// <summary>Draws with coordinates relative to a place, then restores the earlier ones.</summary>
    private static void In(Matrix4x4 place, Action draw)
    {
        // The new place replaces the earlier one and is not combined with it, so a matrix given
        // here has to be complete.
        var before = Sketch.Place;
        Sketch.Place = place;
        draw();
        Sketch.Place = before;
    }

    /// <summary>
    /// A default quaternion is all zeros and turns nothing properly, so it stands for "no
    /// rotation". The rotation has to come before the translation, or the center itself would be
    /// swung around the origin.
    /// </summary>
    private static Matrix4x4 At(Vector3 center, Quaternion rotation) =>
        Matrix4x4.CreateFromQuaternion(rotation == default ? Quaternion.Identity : rotation) * Matrix4x4.CreateTranslation(center);

    /// <summary>
    /// The size is applied first, so it counts along the box's own axes. The matrix holds
    /// everything, which lets the lambda draw a plain unit box.
    /// </summary>
    public static void DrawWireCube(Vector3 center, Vector3 size, Quaternion rotation = default) =>
        In(Matrix4x4.CreateScale(size) * At(center, rotation), static () => Sketch.Box(Vector3.Zero, Vector3.One, Color));

    public static void DrawWireSphere(Vector3 center, float radius, Quaternion rotation = default) =>
        In(At(center, rotation), () => Sketch.Sphere(Vector3.Zero, radius, Color));

    /// <summary>
    /// The head is two lines that start at the tip. With an angle of 20 they are turned by 200 and
    /// 160 degrees from the arrow's direction, so they point backwards.
    /// </summary>
    public static void DrawArrow(Vector3 from, Vector3 to, float headLength = 0.25f, float headAngle = 20)
    {
        Sketch.Line(from, to, Color);
        var along = Rotations.Look(to - from);
        foreach (float angle in new[] { 180 + headAngle, 180 - headAngle })
            Sketch.Line(to, to + Vector3.Transform(Vector3.UnitZ, along * Rotations.FromAngles(0, angle, 0)) * headLength, Color);
    }

    // Flat shapes lie in the plane of x and z, and arcs begin on the z axis.
    public static void DrawWireCircle(Vector3 center, float radius, int segments = RoundSegments, Quaternion rotation = default) =>
        DrawWireArc(center, radius, 360, segments, rotation);

    public static void DrawWireArc(Vector3 center, float radius, float angle, int segments = RoundSegments, Quaternion rotation = default) =>
        DrawWireArc(At(center, rotation), radius, angle, segments);

    /// <param name="centerOfRotation">The whole arc is rotated around this point.</param>
    public static void DrawWireArc(Vector3 center, float radius, float angle, int segments, Quaternion rotation, Vector3 centerOfRotation) =>
        In(At(centerOfRotation, rotation), () => Arc(centerOfRotation - center, radius, angle, segments));

    public static void DrawWireArc(Matrix4x4 place, float radius, float angle, int segments = RoundSegments) =>
        In(place, () => Arc(Vector3.Zero, radius, angle, segments));

    private static void Arc(Vector3 offset, float radius, float angle, int segments)
    {
        // A step has whole degrees and at least one: a step of 0 would never reach the end.
        int step = Math.Max(1, (int)MathF.Round(angle / segments));
        // This is the point at angle 0, so the first pass draws a line without length. For 360
        // degrees in 20 segments the loop runs from 0 to 360 in steps of 18. A negative angle
        // draws nothing.
        var from = offset + new Vector3(0, 0, radius);
        for (int at = 0; at <= angle; at += step)
        {
            // Sine goes to x and cosine to z: 0 degrees lies on the z axis, 90 degrees on the x
            // axis.
            var to = offset + new Vector3(MathF.Sin(at * Maths.ToRadians), 0, MathF.Cos(at * Maths.ToRadians)) * radius;
            Sketch.Line(from, to, Color);
            from = to;
        }
    }

    public static void DrawWireCylinder(Vector3 center, float radius, float height, Quaternion rotation = default)
    {
        var half = Vector3.UnitY * height / 2;
        In(At(center, rotation), () =>
        {
            foreach (var side in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
                Sketch.Line(side * radius - half, side * radius + half, Color);
        });
        // The circles turn around the cylinder's center, not their own, so they stay at the ends
        // of the four side lines.
        DrawWireArc(center + half, radius, 360, RoundSegments, rotation, center);
        DrawWireArc(center - half, radius, 360, RoundSegments, rotation, center);
    }

    public static void DrawWireCapsule(Vector3 center, float radius, float height, Quaternion rotation = default)
    {
        // Has to be replaced before the products below: zeros times another rotation stay zeros,
        // which At would take for "no rotation", and the caps would lie flat.
        if (rotation == default)
            rotation = Quaternion.Identity;
        // The height includes both caps, so it should be at least twice the radius. Height 3 and
        // radius 0.5 give a cylinder of height 2, with the caps' centers 1 above and below the
        // middle.
        DrawWireCylinder(center, radius, height - 2 * radius, rotation);
        var up = Vector3.Transform(Vector3.UnitY, rotation) * (height / 2 - radius);
        // The half circles lie flat at first. This turns them upright for the upper cap, and its
        // conjugate turns them the other way for the lower one. The rotation across adds a second
        // arc at right angles to the first. In these products the rightmost rotation is applied
        // first.
        var left = Rotations.Around(Vector3.UnitZ, 90);
        var across = Rotations.Around(Vector3.UnitY, 90);
        DrawWireArc(center + up, radius, 180, RoundSegments, rotation * left);
        DrawWireArc(center + up, radius, 180, RoundSegments, rotation * across * left);
        DrawWireArc(center - up, radius, 180, RoundSegments, rotation * across * Quaternion.Conjugate(left));
        DrawWireArc(center - up, radius, 180, RoundSegments, rotation * Quaternion.Conjugate(left));
    }
}
