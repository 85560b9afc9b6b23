/*
 * Plays the walker in its own room through keyboard input and checks walking, running, jumping and
 * forced crouching in one sequence. The steps build on each other: each distance is measured from
 * where the last one ended, and the jump must have landed before the figure is moved under the
 * beam.
 */
namespace Tamsel.CameraInput.Tests;

/// <summary>Tests the figure for trying out cameras.</summary>
public class SampleCharacterTests : LevelTest
{
    [Fact]
    public void It_walks_and_jumps_and_crouches_under_a_beam()
    {
        Scenes.Load("WalkerRoom");
        Until(() => Objects.First<Character>().Exists());
        Run(0.5f);
        var figure = Objects.First<Character>()!;
        var at = figure.Transform;
        Assert.True(figure.IsGrounded);

        var start = at.Position;
        Hold(Key.W, 2);
        Assert.InRange(Vector3.Distance(start, at.Position), 3, 5);
        start = at.Position;
        // Held around the call below, so one second of running has to cover more than half of what
        // two seconds of walking may.
        Hand.Hold(Key.LeftShift);
        Hold(Key.W, 1);
        Hand.LetGo(Key.LeftShift);
        Assert.InRange(Vector3.Distance(start, at.Position), 4, 7);

        Hand.Hold(Key.Space);
        Run(0.2f);
        Hand.LetGo(Key.Space);
        Assert.False(figure.IsGrounded);
        Assert.InRange(at.Position.Y, 0.3f, 3);
        Run(2);
        Assert.True(figure.IsGrounded);

        // Nobody can stand up under the beam.
        figure.Get<RigidBody>()!.MoveTo(new Vector3(-5, 0.02f, 4));
        Run(0.5f);
        Assert.True(figure.IsCrouching);
        // No crouch key was pressed, so it is the beam that keeps the figure down.
        Assert.True(CameraSystem.Instance!.GetUserDefinedFlagValue("PlayerInput_Crouch") is false);

        // Waits half a second after the release, so the figure comes to rest before its position
        // is read.
        void Hold(Key key, float seconds)
        {
            Hand.Hold(key);
            Run(seconds);
            Hand.LetGo(key);
            Run(0.5f);
        }
    }
}
