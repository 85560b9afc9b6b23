/*
 * Draws small scenes and pictures into render targets or the window and compares single pixels
 * with expected colours. At takes a place in the world, while GetPixel counts pixels from the
 * lower left. The nested effects are components on the camera's object: during a frame the
 * camera's picture goes through their Change, which draws it with a material from one target into
 * the next.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class TargetTests : PictureTest
{
    [Fact]
    public async Task CamerasDrawIntoTargetsWhenTheyAreTold()
    {
        var target = new RenderTarget(20, 10);
        Put(Mesh.Quad, new Vector3(5, 2.5f, 0), Color.Red, 4);
        Eye.Enabled = false;
        Eye.Background = Color.Clear;
        Eye.Render(target);
        var now = target.Read();
        // Pixel (15, 7) is 5 to the right of the middle of the 20 by 10 target and about 2.5 above
        // it, just like the quad's centre, so one unit covers about one pixel.
        Same(Color.Red, now.GetPixel(15, 7));
        Same(Color.Clear, now.GetPixel(5, 2));

        // The read is asked for before the target turns blue, so it must still deliver red,
        // although it may take some frames to complete.
        var later = target.ReadAsync();
        target.Clear(Color.Blue);
        for (int i = 0; i < 100 && !later.IsCompleted; i++)
            Frames();
        Same(Color.Red, (await later).GetPixel(15, 7));
        Same(Color.Blue, target.Read().GetPixel(15, 7));
    }

    [Fact]
    public void MaskedPicturesLeaveTheRest()
    {
        // Without smoothing the mask has a hard edge: its white pixel covers columns 0 and 1 of
        // the target, the other one columns 2 and 3.
        Texture picture = Filled(Color.Red), mask = new(2, 1) { Smooth = false };
        mask.SetPixel(0, 0, Color.White);
        var target = new RenderTarget(4, 4, depth: false);
        target.Clear(Color.Green);
        var blit = new Material("Tamsel/Tamsel_Avatar_MaskedDecalBlit");
        blit.SetTexture("_MaskTex", mask);
        Draw.Picture(picture, target, blit);
        var seen = target.Read();
        Same(Color.Red, seen.GetPixel(0, 2));
        Same(Color.Green, seen.GetPixel(3, 2));

        // The area covers columns 2 and 3 of rows 0 and 1, so pixels (3, 3) and (0, 0) keep their
        // colours.
        Draw.Picture(Filled(Color.Blue), target, new Area(2, 0, 2, 2));
        seen = target.Read();
        Same(Color.Blue, seen.GetPixel(3, 0));
        Same(Color.Green, seen.GetPixel(3, 3));
        Same(Color.Red, seen.GetPixel(0, 0));
    }

    [Fact]
    public void EffectsChangeACamerasPicture()
    {
        Put(Mesh.Quad, Vector3.Zero, Color.Red, 20);
        Eye.SceneObject.Add<Crossing>();
        Frames();
        // Alpha 0.5 mixes red (1, 0, 0) and blue (0, 0, 1) in equal parts.
        Same(new Color(0.5f, 0, 0.5f), At(0, 0));
        Eye.Get<Crossing>()!.Enabled = false;
        Frames();
        Same(Color.Red, At(0, 0));
    }

    [Fact]
    public void EffectsSeeHowFarAwayThingsAre()
    {
        (Eye.IsOrthographic, Eye.FieldOfView, Eye.Far) = (false, 60, 200);
        Put(Mesh.Quad, new Vector3(-2, 0, 0), Color.Red, 3);
        // Seen from 10 before the origin, the line through x = 3 meets this quad at x = 30 and
        // depth 100, where the fog is (100 - 50) / 100 = 0.5. The near quad at depth 10 lies
        // before the fog's start.
        Put(Mesh.Quad, new Vector3(30, 0, 90), Color.Red, 60);
        var fog = Eye.SceneObject.Add<Fog>();
        fog.Material.SetColor("_FogColor", Color.Blue);
        fog.Material.SetFloat("_DepthStart", 50);
        fog.Material.SetFloat("_DepthDistance", 100);
        Frames();
        Same(Color.Red, At(-2, 0), 0.02f);
        Same(new Color(0.5f, 0, 0.5f), At(3, 0), 0.02f);
    }

    /// <summary>The player is very far from the stages of windows, which use the same camera.</summary>
    [Theory]
    [InlineData(10, false)]
    [InlineData(60, true)]
    [InlineData(2000, false)]
    public void ThingsAreBlurredFarFromTheFocusUnlessItIsOutOfSight(float focus, bool isBlurred)
    {
        (Eye.IsOrthographic, Eye.FieldOfView, Eye.Far) = (false, 60, 200);
        Put(Mesh.Quad, Vector3.Zero, Color.Red, 4);
        // The red quad is in focus at 10 and out of focus at 60, while 2000 lies beyond Far = 200
        // and must switch the blur off.
        var player = new SceneObject("Player") { Transform = { Position = Eye.Transform.Position + new Vector3(0, 0, focus) } };
        Eye.SceneObject.Add<PictureFinish>(finish => finish.Focus = new FocusStep { Target = player.Transform, Range = 5 });
        Frames();
        // The place is 0.05 inside the quad's right edge at x = 2, where a blur mixes in the
        // background.
        Assert.Equal(isBlurred, Vector4.Distance(Color.Red, At(1.95f, 0)) > 0.1f);
    }

    [Fact]
    public void CapturesCanBeLargerThanTheWindow()
    {
        Put(Mesh.Quad, new Vector3(-5, 2.5f, 0), Color.Red, 4);
        Frames();
        var large = Capture.Window(enlarged: 2);
        Assert.Equal((400, 200), (large.Width, large.Height));
        Same(Color.Red, large.GetPixel(100, 150));
        Frames();
        Same(Color.Red, At(-5, 2.5f));
    }

    private static Texture Filled(Color color)
    {
        var texture = new Texture(1, 1);
        texture.SetPixel(0, 0, color);
        return texture;
    }

    private sealed class Fog : Component, ICameraEffect
    {
        internal readonly Material Material = new("Tamsel/Depth Fog");

        public void Change(RenderTarget from, RenderTarget into) => Draw.Picture(from, into, Material);
    }

    private sealed class Crossing : Component, ICameraEffect
    {
        private readonly Material _material = new("Hidden/CrossfadeCamera");

        public void Change(RenderTarget from, RenderTarget into)
        {
            _material.SetTexture("_CrossfadeTexture", Filled(Color.Blue));
            _material.SetFloat("_Alpha", 0.5f);
            Draw.Picture(from, into, _material);
        }
    }
}
