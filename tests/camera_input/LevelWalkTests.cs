/*
 * Drives the creature through real levels with simulated keys and checks that the camera keeps it
 * in view. RunTo steers towards a place frame by frame, Hold turns the wanted keys into presses
 * and releases, and Judge rates the picture after each frame. The counters add up over all legs of
 * a test and are compared with shares of the frames only at the end, so short lapses are allowed.
 */
namespace Tamsel.CameraInput.Tests;

/// <summary>A player runs criss-cross over the levels, close to everything that could hide the creature.</summary>
public class LevelWalkTests : CameraTest
{
    private const float Near = 1, LegSeconds = 5;

    /// <summary>Things nearer to the camera are drawn transparent.</summary>
    private const float FadesWithin = 2;

    /// <summary>Everything is seen between its bars.</summary>
    private const string Fence = "fence";

    /// <summary>
    /// Ordered clockwise in steps of 45 degrees from the camera's forward direction; RunTo relies
    /// on this to use an angle as the index.
    /// </summary>
    private static readonly Key[][] _ways = [[Key.W], [Key.W, Key.D], [Key.D], [Key.S, Key.D], [Key.S], [Key.S, Key.A], [Key.A], [Key.W, Key.A]];

    /// <summary>
    /// The keys that are down now. Hold has to be the only one to change it, or it would skip
    /// needed presses and releases.
    /// </summary>
    private readonly HashSet<Key> _held = [];
    private Vector3 _creatureBefore, _cameraBefore;
    private int _frames, _hidden, _tooNear;
    private float _fastest;

    private static LayerMask Solid => CameraCollision.Instance!.CollisionLayerMask & ~Layers.Mask("Water");

    /// <summary>
    /// The last numbers are pairs of x and z: the first row visits (9, -2), (-15, 11) and (-9,
    /// -13).
    /// </summary>
    [Theory]
    [InlineData("island", 0.016f, 9, -2, -15, 11, -9, -13)]
    [InlineData("island", 0.06f, 9, -2, -12, 3, 14, 10)]
    [InlineData("port", 0.03f, 0, -10, 1, 12, -9, 12)]
    public void The_creature_is_always_seen_and_from_far_enough_away(string level, float frame, params int[] centres)
    {
        EnterLevel(level, new Vector3(0, 14, -10));
        // A fixed seed gives the same targets in each run; Next(-9, 10) reaches from -9 to 9.
        var random = new Random(3);
        for (int i = 0; i < centres.Length; i += 2)
        {
            Creature.Teleport(new Vector3(centres[i], 14, centres[i + 1]), Quaternion.Identity);
            TamselCamera.ForceSnapRecenter();
            Run(3);
            for (int leg = 0; leg < 12; leg++)
                RunTo(new Vector3(centres[i] + random.Next(-9, 10), 0, centres[i + 1] + random.Next(-9, 10)), frame);
        }
        string found = $"Of {_frames} frames {_hidden} hide the creature, {_tooNear} are too near; the camera moves {_fastest} a second.";
        // With no judged frames 0 < 0 is false, so a run that measured nothing fails too.
        Assert.True(_hidden < 0.04f * _frames && _tooNear < 0.03f * _frames && _fastest < 40, found);
    }

    /// <summary>Along the house's wall with its posts, and through the water between dock and boat.</summary>
    [Theory]
    [InlineData(12.6f, 2.9f, 310)]
    [InlineData(-7, -33.3f, 0)]
    public void A_creature_slides_along_walls_without_getting_stuck(float x, float z, float yaw)
    {
        EnterLevel("island", new Vector3(x, 4, z));
        Creature.Teleport(Creature.Transform.Position, Rotations.FromAngles(0, yaw, 0));
        TamselCamera.ForceSnapRecenter();
        Run(1);
        Hold([Key.W]);
        Run(3);
        // Measured only after 3 seconds of pushing, when a creature that catches on something
        // would already stand still.
        var before = Creature.Transform.Position;
        Run(0.5f);
        Hold([]);
        Assert.True(Vector3.Distance(before, Creature.Transform.Position) > 0.5f, $"The creature stands at {before}.");
    }

    private void RunTo(Vector3 place, float frame)
    {
        for (float left = LegSeconds; left > 0; left -= frame)
        {
            var way = (place - Creature.Transform.Position) with { Y = 0 };
            // Stops before a direction is taken from a way that has almost no length.
            if (way.Length() < Near)
                break;
            float yaw = Maths.DeltaAngle(Eye.Transform.Angles.Y, Rotations.ToAngles(Rotations.Look(way)).Y);
            // Keys steer relative to the camera, so the angle is too. A yaw of -50 becomes 310,
            // rounds to 7 and gives W and A; 350 rounds to 8, which the remainder turns back into
            // 0, W.
            Hold([.. _ways[(int)MathF.Round(Maths.Repeat(yaw, 360) / 45) % 8], Key.LeftShift]);
            Frame(frame);
            Judge(frame);
        }
        Hold([]);
    }

    private void Judge(float frame)
    {
        var camera = Eye.Transform.Position;
        var feet = Creature.Transform.Position;
        // Rings of mushrooms take it somewhere else.
        bool isElsewhere = Vector3.Distance(feet, _creatureBefore) > 2;
        // Jumps are not rated, but the stored positions below are still updated, so that the next
        // frame is compared with the new place.
        if (!isElsewhere && !Teleporter.teleporting)
        {
            _frames++;
            float wanted = TamselCamera.OrbitDistance;
            // Closeness counts only if the creature is seen, the camera is under 60 percent of its
            // wanted distance, and a small sphere finds the way out free. Near a wall, being close
            // is right.
            if (!IsSeen(camera, feet))
                _hidden++;
            else if (Vector3.Distance(camera, LookedAt) < 0.6f * wanted
                && !Physics.Cast(Probe.Sphere(LookedAt, 0.16f), (camera - LookedAt).Normalized(), out _, wanted, Solid, TriggerRule.Ignore))
                _tooNear++;
            // Uses the camera's offset from its target, so the creature's own running does not
            // count as camera speed.
            _fastest = MathF.Max(_fastest, Vector3.Distance(camera - LookedAt, _cameraBefore) / frame);
        }
        (_creatureBefore, _cameraBefore) = (feet, camera - LookedAt);
    }

    /// <summary>Whether at least half of the creature is in the picture and not covered.</summary>
    private static bool IsSeen(Vector3 camera, Vector3 feet)
    {
        int seen = 0;
        for (int i = 0; i < 9; i++)
        {
            // Nine points in three rows at heights 0.15, 0.5 and 0.85, each with one to the left,
            // one in the middle and one to the right.
            var point = feet + Vector3.UnitY * (0.15f + 0.35f * (i / 3)) + Eye.Transform.Right * (0.2f * (i % 3 - 1));
            bool isInside = Eye.WorldToViewport(point) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };
            // Terrain covers a point at any distance. Other things cover it only if something is
            // still in the way after the first 2 units, because nearer ones are drawn transparent.
            bool isCovered = Physics.Line(camera, point, out var hit, Solid, TriggerRule.Ignore) && hit.Collider.SceneObject.Name != Fence
                && (SurfaceProbe.TerrainOf(hit.Collider).Exists()
                    || Physics.Line(camera + (point - camera).Normalized() * FadesWithin, point, out _, Solid, TriggerRule.Ignore));
            seen += isInside && !isCovered ? 1 : 0;
        }
        return seen > 4;
    }

    private void Hold(Key[] keys)
    {
        // Copied first, since the loop removes keys from the set that Except would still be
        // reading.
        foreach (var key in _held.Except(keys).ToArray())
        {
            Hand.LetGo(key);
            _held.Remove(key);
        }
        // Add returns false for a key that is already held, so only new keys are pressed.
        foreach (var key in keys.Where(_held.Add))
            Hand.Hold(key);
    }
}
