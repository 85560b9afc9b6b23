using System.Numerics;

namespace Tamsel.Builder.Tests;

public class ClipTextTests
{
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
        Assert.Equal(31, left.Length);
        Assert.Equal(0, Rotations.Angle(left[0], left[30]), 0.01f);
        Assert.Equal(0, Rotations.Angle(left[15], Rotations.FromAngles(20, 10, 0)), 0.01f);
        Assert.Equal(0, Rotations.Angle(right[0], Rotations.FromAngles(20, -10, 0)), 0.01f);
        Assert.Equal(0, Rotations.Angle(right[15], Rotations.FromAngles(-20, 0, 0)), 0.01f);
    }

    [Fact]
    public void Values_never_swing_past_their_keys()
    {
        var moves = Read("clip hop 1\n  body move 0: 0 0 0 | 0.3: 0 1 0 | 0.5: 0 1 0 | 1: 0 0 0").Tracks[0].Moves;
        Assert.All(moves, move => Assert.InRange(move.Y, -0.0001f, 1.0001f));
        Assert.Equal(Vector3.Zero, moves[^1]);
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
        ClipText.Read(text, (line, message) => seen ??= (line, message));
        Assert.Equal(expectedLine, seen?.Line);
        Assert.Contains(part, seen!.Value.Message);
    }
}
