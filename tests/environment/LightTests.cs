using System.Numerics;

namespace Tamsel.Environment.Tests;

public class LightTests : GameTest
{
    /// <summary>A red light of radius 2 that fades over another metre, at the origin.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(2, 0)]
    [InlineData(2.5f, 0.5f)]
    [InlineData(3, 1)]
    [InlineData(9, 1)]
    public void Creatures_take_the_colour_of_lights_near_them(float away, float green)
    {
        StartGame();
        var light = new SceneObject("Light").Add<FakeLight>(light => light.color = new Color(1, 0, 0));
        light.Transform.LocalScale = new Vector3(2);
        Frames(3);
        Assert.Equal(green, FakeLight.GetColorsForPosition(new Vector3(away, 0, 0)).Multiplied.G, 0.001f);

        light.SceneObject.SetActive(false);
        Frames();
        Assert.Equal(Color.White, FakeLight.GetColorsForPosition(default).Multiplied);
    }

    [Fact]
    public void The_next_level_keeps_its_light_when_the_last_one_goes()
    {
        StartGame();
        var last = new SceneObject("Last").Add<FakeAmbientLight>();
        var next = new SceneObject("Next").Add<FakeAmbientLight>();
        last.SceneObject.Destroy();
        Frames(2);
        Assert.Same(next, FakeAmbientLight.instance);
    }

    [Fact]
    public void Fog_comes_back_after_the_last_stage()
    {
        Assert.True(Atmosphere.Current.HasFog);
        bool[] fog = [.. new[] { false, true, true, false, false, false }.Select(hide =>
        {
            _ = new HideFogCommand(hide);
            return Atmosphere.Current.HasFog;
        })];
        Assert.Equal([true, false, false, false, true, true], fog);

        // Some stages have a light and an atmosphere of their own, which end with them.
        var stage = new SceneObject("Stage").Add<Atmosphere>(static air => (air.HasFog, air.StageSun) = (false, air.SceneObject.Add<Light>()));
        _ = new HideFogCommand(true);
        stage.SceneObject.Destroy();
        Frames();
        _ = new HideFogCommand(false);
        Assert.True(Atmosphere.Current.HasFog);
    }
}
