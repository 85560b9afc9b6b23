/*
 * Checks that a camera shake shows in the picture but never stays in the camera's transform. A
 * watcher on the camera notes its position just before the picture is drawn, and the test compares
 * that with the resting place after each render.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class ShakeTests : EngineTest
{
    /// <summary>Remembers where the camera was while its picture was drawn.</summary>
    private sealed class Witness : Component, ICameraWatcher
    {
        internal Vector3 Seen;

        void ICameraWatcher.BeforePicture(Camera camera) => Seen = camera.Transform.Position;
        void ICameraWatcher.AfterPicture(Camera camera) { }
    }

    [Fact]
    public void Only_pictures_shake_and_only_as_long_as_the_impulse_lasts()
    {
        var place = new Vector3(3, 2, 1);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = place;
        camera.SceneObject.Add<CameraShaker>();
        var witness = camera.SceneObject.Add<Witness>();
        var source = new SceneObject("Source").Add<CameraImpulse>(static it => (it.Attack, it.Sustain, it.Decay) = (0, 0.5f, 0));
        source.Fire(-Vector3.UnitY);
        source.Sustain = 100; // a shake keeps the times that it began with

        float most = 0;
        // These 20 frames last 0.4 seconds, within the sustain of 0.5. The 15 frames after the
        // loop bring it to 0.7, when the shake must be over.
        for (int frame = 0; frame < 20; frame++)
        {
            GameLoop.Frame(0.02f);
            camera.Render();
            Assert.Equal(place, camera.Transform.Position);
            most = MathF.Max(most, Vector3.Distance(place, witness.Seen));
        }
        Assert.InRange(most, 0.04f, 0.1f);
        Frames(15);
        camera.Render();
        Assert.Equal(place, witness.Seen);

        // The sustain is 100 by now, so only the distance of 500 can keep this impulse from being
        // seen.
        source.Fire(-Vector3.UnitY, new Vector3(500, 0, 0));
        GameLoop.Frame(0.02f);
        camera.Render();
        Assert.Equal(place, witness.Seen);
    }
}
