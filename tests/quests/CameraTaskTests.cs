/*
 * Runs single camera steps in a graph and samples the view at chosen moments, during a change and
 * after it. Start hangs a step on an object and sets it going; Run then lets game time pass, so
 * the expected numbers depend on the seconds run so far.
 */
namespace Tamsel.Quests.Tests;

/// <summary>Steps that direct the view and animations.</summary>
public class CameraTaskTests : WorldTest
{
    private static GraphOwner Start(GraphNode step, SceneObject on)
    {
        // The graph is set to start only when asked, so the step can be assigned before
        // StartGraph.
        var owner = on.Add<GraphOwner>(made => made.StartsWhen = GraphStart.Asked);
        owner.Steps = step;
        owner.StartGraph();
        return owner;
    }

    [Theory]
    [InlineData(0, 0, true, 40)]
    [InlineData(0.5f, 0, true, 40)]
    [InlineData(0, 2, true, 55)]
    [InlineData(0, 2, false, 55)]
    public void Values_change_after_a_while_and_end_exactly_at_their_target(float delay, float time, bool waits, float soon)
    {
        var view = new SceneObject("View").Add<VirtualCamera>();
        var step = new KxSetVirtualCameraFieldOfView
        {
            fieldOfView = 40, delay = delay, transitTime = time, waitForFinish = waits, interpolationType = Interpolation.InterpolationType.EaseIn,
        };
        var graph = Start(step, view.SceneObject);
        Run(1);
        Assert.Equal(soon, view.FieldOfView, 0.6f);
        // Only a waiting step with a transit time keeps the graph busy: the third row is still
        // running after 1 second, while the fourth has finished though its value is still moving.
        Assert.Equal(waits && time > 0, graph.IsRunning);
        // This makes 2.1 seconds in all, just past the longest transit of 2, so the target must
        // now be met without tolerance.
        Run(1.1f);
        Assert.Equal(40, view.FieldOfView);
        Assert.False(graph.IsRunning);
    }

    [Fact]
    public void The_view_goes_to_another_camera_and_back_to_the_player()
    {
        Arrive();
        Run(1);
        var camera = PlayerCamera.instance!.CachedCamera!;
        var before = camera.Transform.Position;
        var tower = new SceneObject("Tower").Add<VirtualCamera>(static made => made.Priority = 50);
        // Inactive from the outset, so that it is the step that brings the tower into play.
        tower.SceneObject.SetActive(false);
        tower.Transform.Position = new Vector3(0, 40, 0);
        var host = new SceneObject("Host");
        Start(new SetVirtualCameraActive { virtualCamera = tower }, host);
        Run(0.5f);
        // Half a second in, the view must be clearly above its start but short of the tower's
        // height of 40, which rules out a jump.
        Assert.InRange(camera.Transform.Position.Y, before.Y + 5, 39);
        Run(1);
        Assert.Equal(tower.Transform.Position, camera.Transform.Position);
        Start(new SetVirtualCameraActive { virtualCamera = tower, setActive = false }, new SceneObject("Other"));
        Run(0.5f);
        Assert.InRange(camera.Transform.Position.Y, before.Y + 5, 39);
        Run(2);
        Assert.InRange(Vector3.Distance(camera.Transform.Position, before), 0, 2);
        Assert.True(PlayerCamera.instance.CachedCameraSystem!.Enabled);
        Assert.Empty(VirtualCamera.All);
    }
}
