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

    /// <summary>A stage brings its own air, without fog. That must not stay when the stage goes.</summary>
    [Fact]
    public void Fog_comes_back_after_the_last_stage()
    {
        new SceneObject("Land").Add<Atmosphere>();
        var stage = new SceneObject("Stage");
        stage.Add<Atmosphere>(static air => (air.HasFog, air.StageSun) = (false, new SceneObject("Sun").Add<Light>()));
        bool[] fog = [.. new[] { false, true, true, false, false, false }.Select((hide, step) =>
        {
            // The stage's air may go before the stage says so.
            if (step == 3)
                stage.Destroy();
            Frames();
            _ = new HideFogCommand(hide);
            return Atmosphere.Current.ShowsFog;
        })];
        Assert.Equal([false, false, false, false, true, true], fog);
        Assert.True(HideFogCommand.RestoreState);
    }
}
