/*
 * Checks what the searches of the physics world answer: rays, swept shapes, overlaps and nearest
 * points. Each test builds its colliders and then asks Physics; only the test of the fan runs a
 * frame in between, so in the others a change must be seen by the very next search. The ray Down
 * starts at a height of 10, so its expected distances are 10 minus the height of the top that it
 * hits.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class QueryTests : PhysicsTest
{
    private static readonly Ray Down = new(new Vector3(0, 10, 0), -Vector3.UnitY);

    /// <summary>
    /// Each kind has its centre at a height of 1 and reaches 1 above it, so one set of numbers fits
    /// them all. The capsule lies along X, so its radius of 1 counts here and not its height of 4.
    /// A name that is not listed gives a controller.
    /// </summary>
    private static Collider Make(string kind)
    {
        var it = new SceneObject(kind);
        it.Transform.Position = new Vector3(0, 1, 0);
        return kind switch
        {
            "box" => it.Add<BoxCollider>(c => c.Size = new Vector3(2, 2, 2)),
            "sphere" => it.Add<SphereCollider>(c => c.Radius = 1),
            "capsule" => it.Add<CapsuleCollider>(c => (c.Radius, c.Height, c.Axis) = (1, 4, CapsuleAxis.X)),
            "mesh" or "hull" => MeshBox(it, kind == "hull"),
            _ => it.Add<CharacterController>(c => (c.Center, c.Radius, c.Height) = (Vector3.Zero, 0.5f, 2)),
        };
    }

    /// <summary>A cube of side 2, made of triangles that face outwards.</summary>
    private static MeshCollider MeshBox(SceneObject on, bool convex)
    {
        // The bits of i choose the side on each axis: bit 0 for x, bit 1 for y, bit 2 for z.
        // Corner 5 is binary 101 and so (1, -1, 1).
        Vector3[] corners = [.. Enumerable.Range(0, 8).Select(i => new Vector3((i & 1) * 2 - 1, (i >> 1 & 1) * 2 - 1, (i >> 2 & 1) * 2 - 1))];
        // Two triangles for each face, in the order -z, +z, -y, +y, -x, +x. The order of the
        // corners decides which way a triangle faces, so swapping two of them would turn it
        // inwards.
        int[] sides = [0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5];
        var mesh = on.Add<MeshCollider>(c => c.IsConvex = convex);
        mesh.Mesh = new Mesh(new MeshData { Positions = corners, Indices = sides });
        return mesh;
    }

    [Theory]
    [InlineData("box"), InlineData("sphere"), InlineData("capsule"), InlineData("mesh"), InlineData("hull"), InlineData("controller")]
    public void EveryShapeIsFoundByEverySearch(string kind)
    {
        var it = Make(kind);
        Assert.True(Physics.Cast(Down, out var hit));
        Assert.Same(it, hit.Collider);
        Assert.Equal(8, hit.Distance, 0.001f);
        Assert.True(Vector3.Distance(hit.Point, new Vector3(0, 2, 0)) < 0.001f
            && Vector3.Distance(hit.Normal, Vector3.UnitY) < 0.001f, $"{hit.Point} {hit.Normal}");
        Assert.False(Physics.Cast(Down, out _, length: 7.9f));
        Assert.False(Physics.Cast(new Ray(new Vector3(0, 1, 0), Vector3.UnitY), out _), "a ray that begins inside");

        // A swept shape touches sooner by its extent below the centre: 10 - 0.5 - 2 = 7.5. The
        // point is the touched one on the collider, not the centre of the probe.
        Assert.True(Physics.Cast(Probe.Sphere(Down.Origin, 0.5f), Down.Direction, out hit));
        Assert.Equal(7.5f, hit.Distance, 0.002f);
        Assert.True(Vector3.Distance(hit.Point, new Vector3(0, 2, 0)) < 0.01f
            && Vector3.Distance(hit.Normal, Vector3.UnitY) < 0.01f, $"{hit.Point} {hit.Normal}");
        // A turn about the vertical axis leaves the half height at 0.5, so the distance stays 7.5.
        // The lying capsule below reaches only 0.25 down, which gives 7.75.
        Assert.True(Physics.Cast(Probe.Box(Down.Origin, Vector3.One, Rotations.FromAngles(0, 45, 0)), Down.Direction, out hit));
        Assert.Equal(7.5f, hit.Distance, 0.002f);
        Assert.True(Physics.Cast(Probe.Capsule(Down.Origin - Vector3.UnitX, Down.Origin + Vector3.UnitX, 0.25f), Down.Direction, out hit));
        Assert.Equal(7.75f, hit.Distance, 0.002f);

        // The underside of the sphere is at 2.4 - 0.5 = 1.9, just inside the shape, and in the
        // next line at 2.1, just above it.
        Assert.True(Physics.Overlaps(Probe.Sphere(new Vector3(0, 2.4f, 0), 0.5f)));
        Assert.False(Physics.Overlaps(Probe.Sphere(new Vector3(0, 2.6f, 0), 0.5f)));
        Assert.True(Physics.Nearest(new Vector3(0, 5, 0), 10, out hit));
        Assert.Equal(3, hit.Distance, 0.001f);
        Assert.Equal(2, it.Nearest(new Vector3(0, 5, 0)).Y, 0.001f);
        Assert.Equal(2, it.Bounds.Max.Y, 0.001f);
    }

    [Fact]
    public void AMoveIsSeenAtOnceAndThroughEveryParent()
    {
        var parent = new SceneObject("Parent");
        var box = Box(Vector3.Zero, Vector3.One, parent: parent);
        Assert.True(Physics.Cast(Down, out var hit) && hit.Distance is > 9.49f and < 9.51f);

        box.Transform.LocalPosition = new Vector3(3, 0, 0);
        Assert.False(Physics.Cast(Down, out _));
        // The places of parent and child add up to (0, 1, 0). The box is below the ray again with
        // its top at 1.5, which gives 8.5.
        parent.Transform.Position = new Vector3(-3, 1, 0);
        Assert.True(Physics.Cast(Down, out hit) && hit.Distance is > 8.49f and < 8.51f);

        // A turned box in a parent with uneven scale is skewed. Its top edge must be where the matrix puts it.
        box.Transform.LocalPosition = Vector3.Zero;
        // Turned by 45 degrees, the unit box has an edge on top at √0.5 ≈ 0.707. The parent
        // stretches this by 4, to about 2.83.
        box.Transform.LocalAngles = new Vector3(0, 0, 45);
        parent.Transform.Position = Vector3.Zero;
        parent.Transform.LocalScale = new Vector3(1, 4, 1);
        Assert.True(Physics.Cast(Down, out hit));
        Assert.Equal(4 * MathF.Sqrt(0.5f), hit.Point.Y, 0.001f);

        box.SceneObject.SetParent(null);
        parent.Transform.Position = new Vector3(100, 0, 0);
        Assert.True(Physics.Cast(Down, out _));
        box.Enabled = false;
        Assert.False(Physics.Cast(Down, out _));
        box.Enabled = true;
        Assert.True(Physics.Cast(Down, out _));
        box.SceneObject.DestroyNow();
        Assert.False(Physics.Cast(Down, out _));
    }

    [Fact]
    public void AllHitsComeInOrderAndTheNearestFillASmallBuffer()
    {
        // The far box is made first, so a list in the order of creation would fail. The distances
        // are 4.5 for near and twin, 9.5 for the trigger and 14.5 for far; the equal ones are
        // expected in the order in which they were made.
        var far = Box(new Vector3(0, -5, 0), Vector3.One);
        var near = Box(new Vector3(0, 5, 0), Vector3.One);
        var twin = Box(new Vector3(0, 5, 0), Vector3.One);
        var trigger = Trigger(Vector3.Zero, Vector3.One);
        far.SceneObject.Layer = 3;

        var hits = new CastHit[8];
        Assert.Equal(4, Physics.CastAll(Down, hits));
        Assert.Equal([near, twin, trigger, far], hits[..4].Select(h => h.Collider));
        // A buffer that is too small must hold the nearest hits, and the result counts only those
        // that were written.
        Assert.Equal(2, Physics.CastAll(Down, hits.AsSpan(0, 2)));
        Assert.Equal([near, twin], hits[..2].Select(h => h.Collider));
        Assert.Equal(3, Physics.CastAll(Down, hits, triggers: TriggerRule.Ignore));
        Assert.Equal(1, Physics.CastAll(Down, hits, mask: 1 << 3));
        Assert.Equal(0, Physics.CastAll(Down, hits, mask: LayerMask.None));
        // From here on, a search leaves out triggers unless it asks for them with
        // TriggerRule.Count.
        Physics.SeesTriggers = false;
        Assert.Equal(3, Physics.CastAll(Down, hits));
        Assert.Equal(4, Physics.CastAll(Down, hits, triggers: TriggerRule.Count));
    }

    [Fact]
    public void ManyRaysAtOnceFindTheSameGroundAsSingleOnes()
    {
        Ground(height: static (x, z) => MathF.Sin(x) + MathF.Cos(z * 0.7f)).SceneObject.Layer = 3;
        // Ten columns and six rows of boxes on the layers 0 to 3, of which the mask 1 << 3 | 1
        // admits 0 and 3. A low box may lie under a hill of the ground, and then its top is the
        // last hit instead of the ground.
        for (int i = 0; i < 60; i++)
            Box(new Vector3(i % 10 * 4 - 18, i % 7, i / 10 * 6 - 15), new Vector3(1.5f), new Vector3(0, i * 11, 0)).SceneObject.Layer = i % 4;
        Trigger(new Vector3(0, -4, 0), new Vector3(40, 1, 40));
        // 4096 starts, 0.7 apart, from -22 to 22.1 on both axes. The ground ends at 20, so the
        // outer rays hit nothing and give the -1 that is looked for at the end.
        Vector3[] from = [.. Enumerable.Range(0, 64 * 64).Select(i => new Vector3(i % 64 * 0.7f - 22, 10, i / 64 * 0.7f - 22))];

        float[] found = Physics.CastToLast(from, -Vector3.UnitY, 20, 1 << 3 | 1, TriggerRule.Ignore);

        var hits = new CastHit[16];
        for (int i = 0; i < from.Length; i++)
        {
            int count = Physics.CastAll(new Ray(from[i], -Vector3.UnitY), hits, 20, 1 << 3 | 1, TriggerRule.Ignore);
            // CastAll sorts by distance, so its last hit is the one that CastToLast must report.
            // Both have to agree exactly, as no tolerance is given. The buffer must have room for
            // every hit of a ray, or its last entry would not be the farthest.
            Assert.Equal(count == 0 ? -1 : hits[count - 1].Distance, found[i]);
        }
        Assert.Contains(-1, found);
    }

    [Fact]
    public void ASweptBoxTellsWhatItTouchedFromTheStartOnlyWhenAsked()
    {
        var around = Box(Vector3.Zero, new Vector3(3));
        var below = Box(new Vector3(0, -5, 0), Vector3.One);
        var ground = Ground();
        ground.Transform.Position = new Vector3(0, -0.2f, 0);
        var probe = Probe.Box(Vector3.Zero, Vector3.One, Quaternion.Identity);
        var hits = new CastHit[8];

        // The probe starts inside the large box and cuts through the ground at -0.2, and both are
        // left out here. The top of the lower box at -4.5 is 4 away from the underside of the
        // probe at -0.5.
        Assert.Equal(1, Physics.CastAll(probe, -Vector3.UnitY, hits, 10));
        Assert.Same(below, hits[0].Collider);
        Assert.Equal(3, Physics.CastAll(probe, -Vector3.UnitY, hits, 10, fromStart: true));
        Assert.Equal([around, ground, below], hits[..3].Select(h => h.Collider));
        // What is touched from the start has the distance 0, here with a normal against the
        // direction of the sweep.
        Assert.Equal((0, Vector3.UnitY), (hits[0].Distance, hits[0].Normal));
        Assert.Equal(4, hits[2].Distance, 0.002f);
    }

    /// <summary>
    /// The ray meets the triangle where its corners weigh 0.25, 0.5 and 0.25, which gives (0.25,
    /// 0.5) and (6, 7). The ray moves along with the scale, so these numbers hold in each case. A
    /// negative scale reverses the winding, yet the triangle must still be hit from above only.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(-2, 1)]
    [InlineData(1, 5)]
    public void AMeshAnswersBothTextureCoordinatesAlsoScaledAndMirrored(float scaleX, float scaleZ)
    {
        var mesh = new SceneObject("Decal").Add<MeshCollider>();
        mesh.Mesh = new Mesh(new MeshData
        {
            Positions = [new(0, 0, 0), new(0, 0, 4), new(4, 0, 0)],
            Indices = [0, 1, 2],
            Uv = [new(0, 0), new(0, 1), new(1, 0)],
            Uv2 = [new(5, 5), new(5, 9), new(9, 5)],
        });
        mesh.Transform.LocalScale = new Vector3(scaleX, 1, scaleZ);
        // The direction has the length 7, but the distance must be 3: it is measured in units of
        // the world, not in multiples of the direction.
        Assert.True(Physics.Cast(new Ray(new Vector3(1 * scaleX, 3, 2 * scaleZ), -Vector3.UnitY * 7), out var hit));
        Assert.Equal((3, 0), (MathF.Round(hit.Distance, 3), hit.Triangle));
        Assert.True(Vector2.Distance(hit.Uv, new Vector2(0.25f, 0.5f)) < 0.001f
            && Vector2.Distance(hit.Uv2, new Vector2(6, 7)) < 0.001f, $"{hit.Uv} {hit.Uv2}");
        Assert.False(Physics.Cast(new Ray(new Vector3(1 * scaleX, -3, 2 * scaleZ), Vector3.UnitY), out _), "seen from behind");
    }

    /// <summary>The triangles of a fan meet in its middle, and so do the boxes by which they are found.</summary>
    [Fact]
    public void ARayHitsAMeshWhereItsTrianglesMeet()
    {
        new SceneObject("Rug").Add<MeshCollider>(static rug => rug.Mesh = new Mesh(new MeshData
        {
            Positions = [Vector3.Zero, new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1)],
            Indices = [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 1],
        }));
        GameLoop.Frame(0.02f);
        // Each ray aims at the origin, the corner that all four triangles share. There, rounding
        // could make each triangle leave the hit to its neighbour.
        foreach (var from in new Vector3[] { new(0, 2, -2), new(0, 2, 0), new(-2, 2, 0) })
            Assert.True(Physics.Cast(new Ray(from, -from.Normalized()), out _), $"from {from}");
    }
}
