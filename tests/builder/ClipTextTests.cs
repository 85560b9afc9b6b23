/*
 * Parses animation clips from short texts and checks the resulting tracks of turns, moves and cuts
 * frame by frame. Most tests go through ClipText.Read with a callback that fails on the first
 * complaint, so a text that should be valid cannot pass with warnings. Tests about feet also need
 * a skeleton: they hand _dog to the parser and then let Paw add up the joint chain, because a
 * foot's place depends on the joints above it.
 */
using System.Numerics;

namespace Tamsel.Builder.Tests;

public class ClipTextTests
{
    /// <summary>
    /// Assert.Single makes this fail when the text yields no clip or several.
    /// </summary>
    private static AnimationClip Read(string text)
    {
        var clips = ClipText.Read(text, (line, message) => Assert.Fail($"line {line}: {message}"));
        return Assert.Single(clips);
    }

    [Fact]
    public void A_loop_closes_and_its_mirror_runs_half_a_round_later()
    {
        var clip = Read("""
            clip walk 1 loop
              left  turn  -20 0 0 | 20 10 0
              mirror left right 0.5
            """);
        var left = clip.Tracks.Find(t => t.Joint == "left")!.Turns;
        var right = clip.Tracks.Find(t => t.Joint == "right")!.Turns;
        // One second gives 30 steps plus the closing frame, so frame 30 must repeat frame 0 and
        // the second key lies at frame 15.
        Assert.Equal(31, left.Length);
        Assert.Equal(0, Rotations.Angle(left[0], left[30]), 0.01f);
        Assert.Equal(0, Rotations.Angle(left[15], Rotations.FromAngles(20, 10, 0)), 0.01f);
        // Half a round later, right starts with left's second key. Mirroring keeps the first angle
        // and flips the second, so 20 10 0 becomes 20 -10 0.
        Assert.Equal(0, Rotations.Angle(right[0], Rotations.FromAngles(20, -10, 0)), 0.01f);
        Assert.Equal(0, Rotations.Angle(right[15], Rotations.FromAngles(-20, 0, 0)), 0.01f);
    }

    [Fact]
    public void Values_never_swing_past_their_keys()
    {
        // The value rests at 1 between shares 0.3 and 0.5. A curve that is merely smooth through
        // the keys would rise above 1 there.
        var moves = Read("clip hop 1\n  body move 0: 0 0 0 | 0.3: 0 1 0 | 0.5: 0 1 0 | 1: 0 0 0").Tracks[0].Moves;
        Assert.All(moves, move => Assert.InRange(move.Y, -0.0001f, 1.0001f));
        Assert.Equal(Vector3.Zero, moves[^1]);
    }

    [Fact]
    public void A_camera_cuts_from_shot_to_shot()
    {
        var track = Read("clip film 2\n  @root move linear 0: 0 0 0 | 0.5: 1 0 0 || 0.5: 9 0 0 | 1: 8 0 0").Tracks.Single();
        // Two seconds have 60 steps, so the cut at share 0.5 is frame 30. That frame already shows
        // the new shot at 9, while frame 29 is still at 29/30 of the old one and is not blended
        // towards 9.
        Assert.Equal([30], track.Cuts);
        Assert.Equal([0.5f, 9, 8], new[] { 15, 30, 60 }.Select(frame => track.Moves[frame].X));
        Assert.Equal(29 / 30f, track.Moves[29].X, 0.001f);
    }

    /// <summary>
    /// Joints hold their parent's index and their place at rest in the model, not relative to the
    /// parent. Paw relies on each parent standing directly before its child.
    /// </summary>
    private static readonly ModelJoint[] _dog =
    [
        new("body", -1, new(0, 1, 0)), new("hip", 0, new(0, 0.9f, 0)), new("knee", 1, new(0, 0.5f, 0.06f)), new("paw", 2, new(0, 0.1f, 0)),
    ];

    /// <summary>The paw's position at a time of the animation, computed from the turns of all joints above it.</summary>
    private static Vector3 Paw(AnimationClip clip, float share)
    {
        var (place, turn) = (_dog[0].At, Quaternion.Identity);
        for (int i = 0; i < _dog.Length; i++)
        {
            var track = clip.Tracks.Find(t => t.Joint == _dog[i].Name);
            // The offset from the parent is turned by the joints above only, so this must come
            // before the joint's own turn is multiplied in. Moves are added unturned.
            place += Vector3.Transform(i == 0 ? Vector3.Zero : _dog[i].At - _dog[i - 1].At, turn)
                + (track?.Moves.Length > 0 ? track.Moves[(int)MathF.Round(share * (track.Moves.Length - 1))] : default);
            // Takes the nearest frame without blending: share 0.5 of 31 turns is index 15.
            turn *= track?.Turns.Length > 0 ? track.Turns[(int)MathF.Round(share * (track.Turns.Length - 1))] : Quaternion.Identity;
        }
        return place;
    }

    [Fact]
    public void A_stepping_foot_goes_back_as_fast_as_the_body_goes_ahead()
    {
        var clip = ClipText.Read("joints dog\nclip walk 1 loop\n  body move 0 -0.06 0\n  step paw length 0.8 ground 0.5",
            (line, message) => Assert.Fail($"line {line}: {message}"), _ => _dog)[0];
        // A round covers 0.8 m and the foot is down for half of it, so it goes from 0.2 m ahead to
        // 0.2 m behind. At share 0.125 it must be at 0.1. The middle of the lifted half, 0.75, is
        // checked below against the resting height of 0.1.
        for (float share = 0; share < 0.25f; share += 1 / 48f)
            Assert.Equal(0, Vector3.Distance(new Vector3(0, 0.1f, 0.2f - share * 0.8f), Paw(clip, share)), 0.01f);
        Assert.InRange(Paw(clip, 0.75f).Y, 0.13f, 0.25f);
    }

    [Fact]
    public void Taken_over_clips_fit_the_joints_of_who_takes_them()
    {
        // The clip sit has no length here and keeps the 1 of the used text, while lie replaces its
        // length with 2.
        var clips = ClipText.Read("joints dog\nuse cat\nclip sit\n  body turn 0 9 0\nclip lie 2",
            (line, message) => Assert.Fail($"line {line}: {message}"), _ => _dog,
            _ => "joints cat\nclip sit 1\n  body move 0 -0.3 0\n  feet paw\nclip lie 1");
        Assert.Equal([("lie", 2), ("sit", 1)], clips.Select(clip => (clip.Name, clip.Length)).Order());
        // The body sinks by 0.3 m. A paw that merely sank with it would miss this tolerance.
        Assert.Equal(0, Vector3.Distance(_dog[3].At, Paw(clips.Find(clip => clip.Name == "sit")!, 0.5f)), 0.2f);
    }

    [Theory]
    [InlineData("body turn 0 0 0", 1, "begin with")]
    [InlineData("clip a 1\nbody bend 0 0 0", 2, "\"bend\" is unknown")]
    [InlineData("clip a 1\nbody turn 0 0", 2, "three values")]
    [InlineData("clip a 1\n\nbody turn 0 x 0", 3, "\"x\" is no number")]
    [InlineData("clip a 1\nmirror l r", 2, "no keys to mirror")]
    public void Mistakes_name_their_line(string text, int expectedLine, string part)
    {
        (int Line, string Message)? seen = null;
        // Keeps the first complaint only, since one mistake may lead to more. If there is none,
        // the comparison of lines fails on null before the message is read.
        ClipText.Read(text, (line, message) => seen ??= (line, message));
        Assert.Equal(expectedLine, seen?.Line);
        Assert.Contains(part, seen!.Value.Message);
    }
}
