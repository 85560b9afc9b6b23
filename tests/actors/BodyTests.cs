using Xunit;

namespace Tamsel.Actors.Tests;

/// <summary>Each part of a body is a separate model. No gaps may show between them.</summary>
public class BodyTests : ActorTest
{
    private const int Rays = 1500;

    [Theory]
    [InlineData(Fox)]
    [InlineData(Cat)]
    public void Bodies_are_closed_whatever_they_wear_and_however_they_move(string classDefID)
    {
        StartGame();
        var classDef = BaseDef.GetDefComponent<ActorClassDefComponent>(classDefID)!;
        var faults = new List<string>();
        // Each look takes the next variant of all parts, so every part is tested beside some of its possible neighbours.
        for (int choice = 0; choice < 3; choice++)
        {
            var look = LookOf(classDefID);
            foreach (string node in classDef.bodyPartNodeDefIDs.Where(static node =>
                node is not (ActorBodyPartNodeDefDefines.HORNS or ActorBodyPartNodeDefDefines.WINGS)))
                look.SetBodyPart(classDef.GetBodyPartsForNode(node) is var parts ? parts[Math.Min(choice, parts.Count - 1)] : null);
            var actor = Built(look);
            for (int moment = 0; moment < 3; moment++)
            {
                Run(0.7f);
                int holes = CountHoles(actor);
                // A single ray can pass exactly along an outline. Several meet each gap that players could see.
                if (holes > 1)
                    faults.Add($"choice {choice}, {moment}: {holes} of {Rays} looks at the body go through a hole");
            }
            actor.SceneObject.Destroy();
        }
        Assert.Empty(faults);
    }

    /// <summary>A ray from outside must hit the outside of a skin first. If it hits an inside, there is a gap.</summary>
    private static int CountHoles(ActorBase actor)
    {
        var triangles = new List<(Vector3 A, Vector3 AB, Vector3 AC)>();
        foreach (var part in actor.AttachedBodyParts)
        {
            if (part.instanceRenderer.OrNull() is not { } skin)
                continue;
            var mesh = skin.Bake();
            var place = skin.Transform.LocalToWorld;
            for (int i = 0; i < mesh.Indices.Length; i += 3)
            {
                var a = Vector3.Transform(mesh.Positions[mesh.Indices[i]], place);
                triangles.Add((a, Vector3.Transform(mesh.Positions[mesh.Indices[i + 1]], place) - a,
                    Vector3.Transform(mesh.Positions[mesh.Indices[i + 2]], place) - a));
            }
        }
        string[] seams = ["neck", "tail1", "shoulder_l", "thigh_l", "ear_l"];
        var random = new Random(5);
        int holes = 0;
        for (int ray = 0; ray < Rays; ray++)
        {
            var towards = actor.GetSkeletonJointTransform(seams[ray % seams.Length])!.Position + Point() * 0.12f;
            var from = towards + Vector3.Normalize(Point()) * 3;
            if (MeetsInside(triangles, from, Vector3.Normalize(towards - from)))
                holes++;
        }
        return holes;

        Vector3 Point() => new(random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1);
    }

    /// <summary>
    /// A ray along the outline passes exactly between a skin that faces it and one that faces away. Rounding must not let it miss
    /// the first and meet the second, so the skins that face the ray are a little larger and a little nearer.
    /// </summary>
    private static bool MeetsInside(List<(Vector3 A, Vector3 AB, Vector3 AC)> triangles, Vector3 from, Vector3 way)
    {
        const float wider = 0.001f, nearer = 0.001f;
        float outside = float.MaxValue, inside = float.MaxValue;
        foreach (var (a, ab, ac) in triangles)
        {
            var p = Vector3.Cross(way, ac);
            float det = Vector3.Dot(ab, p);
            if (MathF.Abs(det) < 1e-10f)
                continue;
            var s = from - a;
            float u = Vector3.Dot(s, p) / det;
            var q = Vector3.Cross(s, ab);
            float v = Vector3.Dot(way, q) / det, distance = Vector3.Dot(ac, q) / det;
            float rim = det > 0 ? wider : 0;
            if (u < -rim || v < -rim || u + v > 1 + rim || distance <= 0)
                continue;
            if (det > 0)
                outside = Math.Min(outside, distance - nearer);
            else
                inside = Math.Min(inside, distance);
        }
        return inside < outside;
    }
}
