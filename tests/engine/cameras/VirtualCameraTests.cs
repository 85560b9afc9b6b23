/*
 * Checks how a brain on the real camera follows virtual cameras: where a target appears in the
 * picture, how a blend turns, and which virtual camera is shown. The tests place virtual cameras,
 * run frames and read the transform of the real camera. With no virtual camera active, the brain
 * leaves the real one where it is.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class VirtualCameraTests : EngineTest
{
    private readonly Camera _camera;

    // In the constructor, because the engine must be running.
    public VirtualCameraTests() => _camera = new SceneObject("Camera").Add<Camera>();

    private static VirtualCamera Add(string name, Vector3 place, Transform? lookAt = null)
    {
        var one = new SceneObject(name).Add<VirtualCamera>(it => (it.FieldOfView, it.LookAt) = (40, lookAt));
        one.Transform.Position = place;
        return one;
    }

    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0.2f, 0.3f)]
    [InlineData(0.9f, 0.8f)]
    public void TheTargetAppearsWhereItShouldWithoutATilt(float x, float y)
    {
        var target = new SceneObject("Target").Transform;
        target.Position = new Vector3(3, 4, -6);
        var one = Add("One", new Vector3(-2, 1, 1), target);
        one.ScreenPosition = new Vector2(x, y);
        // Without a blend, the first frame already shows the final view.
        _camera.SceneObject.Add<CameraBrain>(it => it.BlendSeconds = 0);
        GameLoop.Frame(0.02f);
        var seen = _camera.WorldToViewport(target.Position);
        Assert.Equal(x, seen.X, 0.001f);
        // Screen positions count down from the top and viewport positions up from the bottom, so
        // 0.3 is expected at 0.7.
        Assert.Equal(1 - y, seen.Y, 0.001f);
        // A level right axis means that the camera doesn't roll.
        Assert.Equal(0, _camera.Transform.Right.Y, 0.001f);
        Assert.Equal(40, _camera.FieldOfView);
    }

    [Fact]
    public void TheHorizonStaysLevelDuringLargeTurns()
    {
        _camera.SceneObject.Add<CameraBrain>();
        _camera.Transform.Rotation = Rotations.FromAngles(40, 0, 0);
        GameLoop.Frame(0.02f);
        // The turn is nearly a half circle and goes from one pitch to the opposite one. The
        // shortest rotation between the two would roll the camera on its way.
        Add("One", Vector3.Zero).Transform.Rotation = Rotations.FromAngles(-40, 170, 0);
        for (int frame = 0; frame < 12; frame++)
        {
            GameLoop.Frame(0.1f);
            Assert.Equal(0, _camera.Transform.Right.Y, 0.001f);
        }
        Assert.Equal(170, Rotations.ToAngles(_camera.Transform.Rotation).Y, 0.1f);
    }

    [Fact]
    public void TheLatestIsShownAndWhenItGoesTheOneBefore()
    {
        _camera.SceneObject.Add<CameraBrain>();
        _camera.Transform.Position = new Vector3(-10, 0, 0);
        GameLoop.Frame(0.02f);
        Assert.Equal(-10, _camera.Transform.Position.X);
        Add("First", Vector3.Zero);
        Run(2);
        Assert.Equal(0, _camera.Transform.Position.X);
        var second = Add("Second", new Vector3(10, 0, 0));
        // The blend is under way here, so only a range is checked; after one more second it must
        // have arrived exactly.
        Run(0.5f);
        Assert.InRange(_camera.Transform.Position.X, 3, 7);
        Run(1);
        Assert.Equal(10, _camera.Transform.Position.X);
        second.SceneObject.SetActive(false);
        Run(1.5f);
        Assert.Equal(0, _camera.Transform.Position.X);

        // After the camera was off, it jumps to its place instead of gliding there.
        second.SceneObject.SetActive(true);
        _camera.SceneObject.SetActive(false);
        _camera.SceneObject.SetActive(true);
        GameLoop.Frame(0.02f);
        Assert.Equal(10, _camera.Transform.Position.X);

        // Rounding in the subtraction can add one more frame, so callers check either a range or a
        // camera that has come to rest.
        static void Run(float seconds)
        {
            for (; seconds > 0; seconds -= 0.02f)
                GameLoop.Frame(0.02f);
        }
    }
}
