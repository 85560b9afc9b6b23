/*
 * Checks how the camera follows a creature whose position the tests set directly, without walking.
 * Most measurements are taken in the action of Play, which compares the camera's place with the
 * one stored in the call before. Speeds are divided by the frame's length, so the same limits hold
 * at 30 and 60 frames per second. The last two tests cover fading of things in the way and memory
 * use per frame.
 */
namespace Tamsel.CameraInput.Tests;

public class FollowingTests : CameraTest
{
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void The_camera_moves_as_evenly_as_the_creature(float rate)
    {
        StartBehindCreature();
        var speed = new Vector3(1.5f, 0, 6);
        float worst = 0;
        var before = Eye.Transform.Position;
        Play(3, rate, seconds =>
        {
            // Frames of different length must not make the camera shake.
            Creature.Transform.Position += speed * seconds;
            // A frame without any length lets the camera react to the move at once. It must cover
            // the creature's full step even though no time has passed, so smoothing by time alone
            // would fail here.
            GameLoop.Frame(0);
            worst = MathF.Max(worst, Vector3.Distance(Eye.Transform.Position - before, speed * seconds));
            before = Eye.Transform.Position;
        });
        Assert.InRange(worst, 0, 0.001f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Steps_and_landings_reach_the_camera_as_a_slope(float rate)
    {
        StartBehindCreature();
        const float StepHeight = 0.25f, StepSeconds = 0.1f;
        float climbed = 0, time = 0, highest = 0;
        float before = Eye.Transform.Position.Y, start = before;
        Play(2, rate, seconds =>
        {
            time += seconds;
            // Turns steady time into stairs: after 0.25 seconds two steps are complete, which
            // gives a height of 0.5.
            climbed = MathF.Floor(time / StepSeconds) * StepHeight;
            Creature.Transform.Position = new Vector3(0, climbed, time * 3);
            highest = MathF.Max(highest, MathF.Abs(Eye.Transform.Position.Y - before) / seconds);
            before = Eye.Transform.Position.Y;
        });
        // The stairs rise by 2.5 units per second. Without smoothing, single frames would rise at 7.5 or 15.
        Assert.InRange(highest, 2.5f, 4.5f);
        // Gives the smoothing time to catch up. The end is compared with the stored height,
        // because the summed time may fall just short of 2 seconds and miss the last step.
        Run(1);
        Assert.Equal(climbed, Eye.Transform.Position.Y - start, 0.1f);
    }

    [Fact]
    public void After_a_teleport_the_camera_is_there_at_once()
    {
        StartBehindCreature();
        // The settled offset is the measure: after the jump it must be the same within 0.1, with
        // no long run to glide there.
        var offset = Eye.Transform.Position - Creature.Transform.Position;
        Creature.Transform.Position = new Vector3(80, 30, -50);
        Frames();
        Assert.True(Vector3.Distance(offset, Eye.Transform.Position - Creature.Transform.Position) < 0.1f);
    }

    [Theory]
    [InlineData(0.3f, true)]
    [InlineData(0.5f, true)]
    [InlineData(0.7f, false)]
    [InlineData(1, false)]
    public void Others_fade_before_the_creature_but_not_beside_it(float shareOfWay, bool fades)
    {
        StartBehindCreature();
        // A share of 0 is the camera and 1 the creature, moved 0.3 to the right. The cases place
        // the border of fading between 0.5 and 0.7 of the way.
        var place = Vector3.Lerp(Eye.Transform.Position, Creature.Transform.Position, shareOfWay) + 0.3f * Eye.Transform.Right;
        Assert.Equal(fades, TamselCamera.IsSeeThrough(place));
    }

    [Fact]
    public void A_quiet_camera_allocates_nothing()
    {
        StartBehindCreature();
        Run(1);
        // Counts frames in which this thread allocated nothing. A camera that allocates each frame
        // would leave 0, so 20 clean frames out of 100 are proof enough.
        int clean = 0;
        // Other parts of the game and the test itself allocate now and then. The camera's own allocations would come in each frame.
        for (int i = 0; i < 100; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Frames();
            clean += GC.GetAllocatedBytesForCurrentThread() == before ? 1 : 0;
        }
        Assert.InRange(clean, 20, 100);
    }
}
