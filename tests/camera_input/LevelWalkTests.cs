namespace Tamsel.CameraInput.Tests;

/// <summary>A player runs criss-cross over a level of the real world, close to everything that could come before the camera.</summary>
public class LevelWalkTests : CameraTest
{
    private const float Near = 1, LegSeconds = 6;

    private static readonly Key[][] _ways = [[Key.W], [Key.W, Key.D], [Key.D], [Key.S, Key.D], [Key.S], [Key.S, Key.A], [Key.A], [Key.W, Key.A]];
    private readonly HashSet<Key> _held = [];

    [Theory]
    [InlineData("island", 0.016f)]
    [InlineData("island", 0.03f)]
    [InlineData("island", 0.06f)]
    [InlineData("port", 0.016f)]
    [InlineData("port", 0.03f)]
    [InlineData("port", 0.06f)]
    public void Measure(string level, float frame)
    {
        EnterLevel(level, new Vector3(0, 14, -10));
        var random = new Random(3);
        int frames = 0, hidden = 0, outside = 0, near = 0, blocked = 0;
        float fastest = 0, turned = 0;
        var log = new List<string>();
        string? last = null;
        Vector3 before = default, feetBefore = default; float yawBefore = 0;
        foreach (var place in Places(level))
        {
            if (place.Y != 0)
            {
                Creature.Teleport(place with { Y = 14 }, Rotations.FromAngles(0, random.Next(360), 0));
                TamselCamera.ForceSnapRecenter();
                Hold([]);
                Run(3);
                before = default;
                continue;
            }
            bool runs = random.Next(3) > 0;
            for (float left = LegSeconds; left > 0; left -= frame)
            {
                var way = (place - Creature.Transform.Position) with { Y = 0 };
                if (way.Length() < Near)
                    break;
                float yaw = Maths.DeltaAngle(Eye.Transform.Angles.Y, Rotations.ToAngles(Rotations.Look(way)).Y);
                Hold([.. _ways[(int)MathF.Round(Maths.Repeat(yaw, 360) / 45) % 8], .. runs ? [Key.LeftShift] : Array.Empty<Key>()]);
                GameLoop.Frame(frame);
                Check();
            }
            // Sometimes they stand and look.
            if (random.Next(3) == 0)
            {
                Hold([]);
                for (float left = 1; left > 0; left -= frame)
                {
                    GameLoop.Frame(frame);
                    Check();
                }
            }
        }
        Hold([]);
        File.AppendAllText("/tmp/camera/measure.txt", $"{level} {frame * 1000} ms: {frames} frames, hidden {100f * hidden / frames:0.0}%, outside {100f * outside / frames:0.0}%, near though free {100f * near / frames:0.0}%, blocked {100f * blocked / frames:0.0}%, fastest {fastest:0.0} m/s, turn {turned:0} deg/s\n");
        File.WriteAllLines($"/tmp/camera/{level}-{frame * 1000}.txt", log);

        void Check()
        {
            // A ring took it away.
            if (Teleporter.teleporting || Creature.IsTransitionDeparting || Creature.IsTransitionArriving || Vector3.Distance(Creature.Transform.Position, feetBefore) > 2)
            {
                (feetBefore, before) = (Creature.Transform.Position, default);
                return;
            }
            feetBefore = Creature.Transform.Position;
            frames++;
            var camera = Eye.Transform.Position;
            var feet = Creature.Transform.Position;
            var right = Eye.Transform.Right * 0.2f;
            int seen = 0, inside = 0, all = 0;
            foreach (float height in (float[])[0.15f, 0.5f, 0.9f])
            {
                foreach (float side in (float[])[-1, 0, 1])
                {
                    var point = feet + Vector3.UnitY * height + right * side;
                    all++;
                    var view = Eye.WorldToViewport(point);
                    inside += view is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } ? 1 : 0;
                    // Things near the camera are drawn transparent.
                    var way = point - camera;
                    bool covered = false;
                    if (Physics.Line(camera, point, out var hit, CameraCollision.Instance!.CollisionLayerMask & ~Layers.Mask("Water"), TriggerRule.Ignore))
                        covered = SurfaceProbe.TerrainOf(hit.Collider).Exists() || hit.Distance > 2 || Physics.Line(camera + way.Normalized() * 2, point, out _, CameraCollision.Instance!.CollisionLayerMask & ~Layers.Mask("Water"), TriggerRule.Ignore);
                    seen += covered ? 0 : 1;
                }
            }
            float distance = Vector3.Distance(camera, LookedAt), wanted = TamselCamera.OrbitDistance;
            var away = (camera - LookedAt).Normalized();
            bool free = !Physics.Cast(Probe.Sphere(LookedAt, 0.16f), away, out _, wanted, CameraCollision.Instance!.CollisionLayerMask, TriggerRule.Ignore);
            string? what = null;
            if (seen < all * 0.5f) { hidden++; what = "hidden"; }
            else if (inside < all * 0.6f) { outside++; what = "outside"; }
            else if (distance < 0.6f * wanted)
            {
                if (free) { near++; what = "near"; }
                else { blocked++; what = "blocked"; }
            }
            if (before != default)
            {
                float speed = Vector3.Distance(camera - LookedAt, before) / frame;
                float turn = MathF.Abs(Maths.DeltaAngle(Eye.Transform.Angles.Y, yawBefore)) / frame;
                if (speed > 15) log.Add($"{frames} speed {speed:0.0} at {feet}");
                fastest = MathF.Max(fastest, speed);
                turned = MathF.Max(turned, turn);
            }
            (before, yawBefore) = (camera - LookedAt, Eye.Transform.Angles.Y);
            if (what != last)
                log.Add($"{frames} {what ?? "ok"} feet {feet} yaw {Eye.Transform.Angles.Y:0} pitch {Maths.DeltaAngle(0, Eye.Transform.Angles.X):0} distance {distance:0.0} of {wanted:0.0}");
            last = what;
        }
    }

    private static IEnumerable<Vector3> Places(string level)
    {
        var random = new Random(7);
        // Y not 0: teleport there first.
        Vector3[] starts = level == "island"
            ? [new(9, 1, -2), new(-15, 1, 11), new(21, 1, 15), new(-9, 1, -13), new(-12, 1, 3)]
            : [new(0, 1, -10), new(1, 1, 12), new(-9, 1, 12), new(5, 1, 12), new(0, 1, -17)];
        foreach (var start in starts)
        {
            yield return start;
            for (int i = 0; i < 14; i++)
                yield return new Vector3(start.X + random.Next(-9, 10), 0, start.Z + random.Next(-9, 10));
        }
    }

    private void Hold(Key[] keys)
    {
        foreach (var key in _held.Except(keys).ToArray())
        {
            Hand.LetGo(key);
            _held.Remove(key);
        }
        foreach (var key in keys.Where(_held.Add))
            Hand.Hold(key);
    }
}
