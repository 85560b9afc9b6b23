/*
 * Checks where a sound settles for a given listener or player: on a path, on one of several paths,
 * or on a shape. Some tests call the search itself and compare points. The others start the game,
 * move the player or the ear, let frames pass and read where the source went. Source and Arrive
 * build the scene for the path emitters, and the straight line in _line makes the expected places
 * easy to work out.
 */
using System.Numerics;

namespace Tamsel.Environment.Tests;

/// <summary>Sounds of long and wide things, which come from where these are closest to the player.</summary>
public class SoundPathTests : GameTest
{
    /// <summary>
    /// Evenly spaced control points make the curve run at an even pace, so a fraction t of the path
    /// lies at X = 30t.
    /// </summary>
    private static readonly Vector3[] _line = [Vector3.Zero, new(10, 0, 0), new(20, 0, 0), new(30, 0, 0)];

    /// <summary>
    /// The path is sampled in count even steps from its start: with 4, at 0, 7.5, 15 and 22.5, so
    /// 29 gets 22.5. The threshold is compared with a squared distance: from 20, the sample at 10
    /// gives 100, but the one at 11 gives 81, which is below 90 and ends the search.
    /// </summary>
    [Theory]
    [InlineData(29, 0, 4, "22.5")] // The end is not tested.
    [InlineData(20, 0, 30, "20")]
    [InlineData(20, 90, 30, "11")] // Close enough: the search ends before a closer point.
    [InlineData(1.5f, 0, 20, "1.5 0 4.5")] // Before the start, there is only the start.
    [InlineData(28.5f, 0, 20, "28.5 25.5 1.5 22.5 4.5")] // After the end, it begins again.
    public void Paths_find_the_points_closest_to_a_place(float place, float threshold, int count, string found)
    {
        var spline = new SceneObject("Path").Add<BezierSpline>(static it => it.points = _line);
        float[] expected = [.. found.Split(' ').Select(static number => float.Parse(number, System.Globalization.CultureInfo.InvariantCulture))];
        // A gap of 0.1 is 3 units here. The neighbours come in pairs, one before and one after,
        // ever farther out: from 28.5 these are 25.5 and 31.5, which wraps to 1.5, then 22.5 and
        // 34.5, which wraps to 4.5.
        var group = spline.FindClosestGroup(new Vector3(place, 0, 0), count, expected.Length, 0.1f, threshold);
        Assert.Equal(expected, group.Select(static point => MathF.Round(point.X, 2)));
        Assert.Equal(group[0], spline.FindClosest(new Vector3(place, 0, 0), count, threshold));
    }

    [Fact]
    public void Sounds_follow_the_player_along_their_paths()
    {
        StartGame();
        var player = Arrive();
        var brook = Source<TamselAudioPathEmitter>(static it => it.SceneObject.Add<BezierSpline>(static spline => spline.points = _line));
        var shores = Source<TamselAudioMultiPathEmitter>(static it =>
        {
            var paths = new SceneObject("Paths", it.SceneObject);
            // The player will stand at Z = 3, so the shore at 50 is 47 away and the one at -50 is
            // 53 away.
            foreach (float z in new[] { -50f, 50f })
                new SceneObject("Shore", paths).Add<BezierSpline>(spline =>
                    spline.points = [.. _line.Select(point => point with { Z = z })]);
        });
        var nowhere = Source<TamselAudioMultiPathEmitter>();
        var reeds = Source<TamselAudioPath_MultipleEmitter>(static it =>
        {
            it.SceneObject.Add<BezierSpline>(static spline => spline.points = _line);
            (it.secondaryEmitterCount, it.emitterGap) = (2, 0.1f);
        });

        player.Transform.Position = new Vector3(15, 0, 3);
        Frames(33);
        Assert.Equal(15, At(brook).X, 0.2f);
        Assert.Equal(50, At(shores).Z, 0.01f);
        Assert.Equal(new Vector3(0, 0, 10000), At(nowhere));
        Assert.Equal([15, 12, 18], Places(reeds));
        var copy = reeds.SceneObject.Children[^1];

        // A step of 0.05 is too small for a new search, so the emitter stays where the test puts
        // it by hand.
        player.Transform.Position = new Vector3(15.05f, 0, 3);
        brook.SceneObject.Find("Emitter")!.Transform.Position = Vector3.Zero;
        Frames(33);
        Assert.Equal(Vector3.Zero, At(brook));

        // With one secondary emitter fewer, the place 3 units before the main one is kept, and the
        // last copy loses its emitter.
        reeds.secondaryEmitterCount = 1;
        player.Transform.Position = new Vector3(6, 0, 3);
        Frames(33);
        Assert.Equal([6, 3], Places(reeds));
        Assert.False(copy.Get<TamselAudioEmitter>().Exists());

        static Vector3 At(Component source) => source.SceneObject.Find("Emitter")!.Transform.Position;

        static int[] Places(Component source) =>
            [.. source.GetAllInChildren<TamselAudioEmitter>().Select(static emitter => (int)MathF.Round(emitter.Transform.Position.X))];
    }

    [Fact]
    public void Sheep_snore_only_while_they_sleep()
    {
        StartGame();
        Scenes.Load("AnimalsGallery", beside: true);
        // Both waits are needed, in this order: silence alone would also be true of sheep that
        // never snore.
        Until(Snores);
        Until(static () => !Snores());

        static bool Snores() =>
            Objects.All<TamselAudioBehaviour>().Exists(static it => it.GetInfo("event:/Doors/Snore") is { Instance.IsPlaying: true });
    }

    /// <summary>
    /// The emitter is a child named Emitter, because At looks it up by that name. The threshold is
    /// set before setUp runs, so a test can replace it.
    /// </summary>
    private static T Source<T>(Action<T>? setUp = null) where T : PathEmitter, new()
    {
        var holder = new SceneObject(typeof(T).Name);
        new SceneObject("Emitter", holder).Add<TamselAudioEmitter>(static it => it.audioInfo = new TamselAudioInfo("event:/World/Brook"));
        return holder.Add<T>(it =>
        {
            it.threshold = 0.01f;
            setUp?.Invoke(it);
        });
    }

    private SceneObject Arrive()
    {
        var player = new SceneObject("Player") { Tag = "Player" };
        player.Add<Avatar_Local>();
        Until(() => Avatar_Local.instance.Exists());
        return player;
    }

    [Fact]
    public void Shapes_sound_from_their_closest_point()
    {
        Check<SoundSphere>(static it => it.radius = 2, new(5, 0, 0), new(2, 0, 0));
        Check<SoundSphere>(static it => it.radius = 2, new(1, 0, 0), new(1, 0, 0));
        // A hollow sphere sounds from its skin even when the listener is inside; a filled one, as
        // above, from the listener's own place.
        Check<SoundSphere>(static it => (it.radius, it.isHollow) = (2, true), new(1, 0, 0), new(2, 0, 0));
        Check<SoundBox>(static it => it.size = new(2, 4, 6), new(5, 1, 9), new(1, 1, 3));
        // The half sizes are 1, 2 and 3. The floor at -2 is 0.2 away, nearer than the other sides,
        // so just Y changes.
        Check<SoundBox>(static it => (it.size, it.isHollow) = (new(2, 4, 6), true), new(0, -1.8f, 1), new(0, -2, 1));
        Check<SoundCapsule>(static it => (it.from, it.to, it.radius) = (Vector3.Zero, new(0, 6, 0), 1), new(4, 3, 0), new(1, 3, 0));
        var triangle = new Mesh(new MeshData { Positions = [Vector3.Zero, new(0, 0, 4), new(4, 0, 0)], Indices = [0, 1, 2] });
        Check<SoundMesh>(it => it.mesh = triangle, new(1, 5, 1), new(1, 0, 1));
        Check<SoundMesh>(it => it.mesh = triangle, new(-3, 1, 2), new(0, 0, 2));

        static void Check<T>(Action<T> setUp, Vector3 listener, Vector3 expected) where T : SoundVolume, new()
        {
            // The shape stands at X = 100, so a result that leaves out the object's position
            // fails. Listener and expected point are relative to it.
            var place = new SceneObject("Place");
            place.Transform.Position = new Vector3(100, 0, 0);
            var found = place.Add(setUp).FinalPoint(listener + place.Transform.Position)!.Value;
            Assert.Equal(0, Vector3.Distance(expected, found - place.Transform.Position), 0.001f);
        }
    }

    [Fact]
    public void Wide_sounds_move_to_the_closest_shape_and_stay_out_of_excluded_ones()
    {
        StartGame();
        var listener = TamselAudioManager.instance!.AudioListenerOverride = new SceneObject("Ear");
        var (left, right) = (Ball(-10, 1), Ball(10, 1));
        var speaker = new SceneObject("Speaker").Add<ClipPlayer>();
        var source = new SceneObject("Source").Add<VolumetricAudioSource>(it =>
            (it.Compound, it.Shapes, it.Blend, it.Volume, it.audioSource) = (true, [left, right], true, true, speaker));

        Hear(from: 6, at: 9);
        Assert.Equal((0.6f, 0.4f), (MathF.Round(speaker.SpatialBlend, 1), MathF.Round(speaker.Volume, 1)));
        Hear(from: -7, at: -9);
        left.Enabled = false;
        Hear(from: -7, at: 9);

        // The walls around the listener are farther away than the ball.
        source.ExcludedShapes = [Ball(7.5f, 6)];
        // The excluded ball reaches from 1.5 to 13.5 and swallows the right one, which ends at 11.
        // Of its walls, 13.5 is 5 away and 1.5 is 7 away.
        Hear(from: 8.5f, at: 13.5f);

        void Hear(float from, float at)
        {
            listener.Transform.Position = new Vector3(from, 0, 0);
            Frames(2);
            Assert.Equal(at, source.Transform.Position.X, 0.01f);
        }

        static SoundSphere Ball(float x, float radius)
        {
            var place = new SceneObject("Ball");
            place.Transform.Position = new Vector3(x, 0, 0);
            return place.Add<SoundSphere>(it => it.radius = radius);
        }
    }
}
