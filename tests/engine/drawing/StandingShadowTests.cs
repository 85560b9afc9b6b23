using System.Numerics;

namespace Tamsel.Engine.Tests;

public class StandingShadowTests : PictureTest
{
    private static readonly Material _wall = new("Tamsel/World");

    [Fact]
    public void ThingsOnALandHaveShadowsUntilTheyMoveOrDisappear()
    {
        DrawQuality.HasShadows = false;
        new SceneObject("Land").Add<Terrain>(land => land.Map = new TerrainMap { Size = 40, Cells = 1 });
        // The sun shines to the right and into the picture: shadows on the wall lie to the right of what casts them.
        var sun = new SceneObject("Sun").Add<Light>(light => (light.Kind, light.CastsShadows) = (LightKind.Sun, true));
        sun.Transform.LocalAngles = new Vector3(0, 45, 0);
        Put(Mesh.Quad, Vector3.Zero, Color.White, 18).Material = _wall;
        var upper = Put(Mesh.Cube, new Vector3(-3, 3, -3), Color.White);
        var lower = Put(Mesh.Cube, new Vector3(-3, -3, -3), Color.White);
        // While a land is loading, no camera looks at it.
        Eye.Enabled = false;
        Frames(5);
        Eye.Enabled = true;
        Frames(3);
        Assert.True(IsShady(3) && IsShady(-3) && !IsShady(0));

        upper.Transform.Position = new Vector3(-3, 0, -3);
        Frames(40);
        Assert.True(!IsShady(3) && !IsShady(0) && IsShady(-3));
        upper.Settle();
        Frames(40);
        Assert.True(IsShady(0));

        // It is lifted and put down again so fast that the shadow map was never drawn without it.
        upper.Transform.Position = new Vector3(-3, 3, -3);
        Frames(3);
        upper.Settle();
        Frames(40);
        Assert.True(IsShady(3) && !IsShady(0));

        // Furniture goes back like this when its owner undoes a move.
        upper.Transform.Position = new Vector3(-3, 0, -3);
        upper.Settle();
        Frames(40);
        Assert.True(IsShady(0) && !IsShady(3));

        // A slow machine shows the change after the same time, not after as many frames.
        lower.SceneObject.Destroy();
        for (int i = 0; i < 6; i++)
            GameLoop.Frame(0.1f);
        Assert.False(IsShady(-3));

        bool IsShady(float y) => At(0, y).G < At(6, 0).G - 0.1f;
    }

    [Fact]
    public void ARoomFarAboveTheLandHasShadowsOfItsOwn()
    {
        const float up = 200;
        DrawQuality.HasShadows = false;
        new SceneObject("Land").Add<Terrain>(land => land.Map = new TerrainMap { Size = 40, Cells = 1 });
        var sun = new SceneObject("Sun").Add<Light>(light => (light.Kind, light.CastsStandingShadows) = (LightKind.Sun, true));
        sun.Transform.LocalAngles = new Vector3(0, 45, 0);
        Put(Mesh.Cube, Vector3.Zero, Color.White);
        Put(Mesh.Quad, new Vector3(0, up, 0), Color.White, 18).Material = _wall;
        Put(Mesh.Cube, new Vector3(-3, up, -3), Color.White);
        Eye.Transform.Position += new Vector3(0, up, 0);
        Frames(3);
        Assert.True(At(0, up).G < At(6, up).G - 0.1f);
    }
}
