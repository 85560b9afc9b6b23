/*
 * Checks the system that fades sky light and fog, the shared schedule that works out the weather
 * from the time, and things that follow the weather, such as clouds and wind. The tests with a
 * scene load WeatherGallery and wait for its SimpleWeatherSystem before they touch it. A
 * SharedWeather with clearSeconds of 0 and a single other weather gives that weather at any time,
 * which makes the outcome certain.
 */
namespace Tamsel.Environment.Tests;

public class WeatherTests : GameTest
{
    [Fact]
    public void Weather_changes_sky_light_and_effects_and_the_newest_colours_stay()
    {
        StartGame();
        Scenes.Load("WeatherGallery", beside: true);
        Until(() => SimpleWeatherSystem.instance.Exists());
        var weather = SimpleWeatherSystem.instance!;
        var rain = weather.weatherData[(int)WeatherState.Rain];
        // The fade to rain takes 20 seconds and is cut off after 1. If it ran on, it would still
        // be changing the colours when the clear ones are compared.
        rain.skyboxColors.transitionDuration = 20;

        weather.ChangeWeatherNow();
        Run(1);
        Assert.Equal(WeatherState.Rain, weather.currentWeather);
        Assert.True(rain.weatherFx!.IsPlaying);

        weather.SetWeatherState(WeatherState.Clear);
        Assert.False(rain.weatherFx.IsPlaying);
        Run(4);
        var clear = weather.weatherData[0].skyboxColors;
        Assert.Equal(clear.lightIntensity, weather.mainSceneLight!.Intensity, 0.001f);
        Assert.Equal(clear.fogEnd, Atmosphere.Current.FogEnd, 0.1f);

        // The server's time decides again, whatever else has changed the weather.
        weather.SceneObject.Add<SharedWeather>(it => (it.system, it.clearSeconds, it.others) = (weather, 0, [WeatherState.Snow]));
        Frames(2);
        Assert.Equal(WeatherState.Snow, weather.currentWeather);
    }

    /// <summary>The bag, the wardrobe and shops show a stage with air of its own. Meanwhile, the weather of the land goes on.</summary>
    [Fact]
    public void Weather_that_changes_behind_a_stage_changes_the_land()
    {
        StartGame();
        Scenes.Load("WeatherGallery", beside: true);
        Until(() => SimpleWeatherSystem.instance.Exists());
        var weather = SimpleWeatherSystem.instance!;
        var stage = new SceneObject("Stage");
        stage.Add<Atmosphere>(static air => air.StageSun = new SceneObject("Sun").Add<Light>());
        // The air of the stage is the current one by now, so this is the fog that the rain must
        // not touch.
        float fogOfStage = Atmosphere.Current.FogEnd;

        weather.SetWeatherState(WeatherState.Rain);
        Run(3);
        Assert.Equal(fogOfStage, Atmosphere.Current.FogEnd);
        // With the stage gone, the land's air is current again and must already have the fog of
        // the rain.
        stage.Destroy();
        Frames(2);
        Assert.Equal(weather.weatherData[(int)WeatherState.Rain].skyboxColors.fogEnd, Atmosphere.Current.FogEnd, 0.1f);
    }

    [Fact]
    public void A_place_has_its_own_weather_until_the_player_leaves()
    {
        StartGame();
        Scenes.Load("WeatherGallery", beside: true);
        Until(() => SimpleWeatherSystem.instance.Exists());
        var weather = SimpleWeatherSystem.instance!;
        weather.SceneObject.Add<SharedWeather>(it => (it.system, it.clearSeconds, it.others) = (weather, 0, [WeatherState.Snow]));
        // Mountain holds against the schedule. Clear gives way to it, and the schedule says snow.
        foreach (var (set, shown) in new[] { (WeatherState.Mountain, WeatherState.Mountain), (WeatherState.Clear, WeatherState.Snow) })
        {
            weather.SetWeatherState(set);
            Frames(3);
            Assert.Equal(shown, weather.currentWeather);
        }
    }

    /// <summary>
    /// The times fit a cycle of 260 clear seconds and 80 of another weather: wind from 260 to 340,
    /// rain from 600 to 680, then the list begins again with wind at 940.
    /// </summary>
    [Theory]
    [InlineData(0, WeatherState.Clear)]
    [InlineData(259, WeatherState.Clear)]
    [InlineData(261, WeatherState.Windy)]
    [InlineData(341, WeatherState.Clear)]
    [InlineData(601, WeatherState.Rain)]
    [InlineData(941, WeatherState.Windy)]
    public void All_players_have_the_weather_of_the_same_time(double seconds, WeatherState weather) =>
        Assert.Equal(weather, new SharedWeather { others = [WeatherState.Windy, WeatherState.Rain] }
            .WeatherAt(DateTime.UnixEpoch.AddSeconds(seconds)));

    /// <summary>
    /// The rain lasts 80 seconds. The places fit clouds that move 7 units a second: 20 seconds
    /// before the rain they are at -140, and at 100, which is 20 after its end, at 140. During the
    /// rain they stay at 0. Null means that they are not shown.
    /// </summary>
    [Theory]
    [InlineData(-300, null)]
    [InlineData(-20, -140)]
    [InlineData(30, 0)]
    [InlineData(100, 140)]
    [InlineData(250, null)]
    public void Clouds_come_before_the_rain_and_move_on_after_it(double secondsOfRain, int? place)
    {
        StartGame();
        // The component is disabled, but still answers questions about its schedule.
        var weather = new SceneObject("Weather").Add<SharedWeather>(static it =>
            (it.Enabled, it.clearSeconds, it.otherSeconds, it.others) = (false, 700, 80, [WeatherState.Rain]));
        var start = weather.NextStart(WeatherState.Rain, DateTime.UnixEpoch.AddYears(50))!.Value;
        Assert.Equal(WeatherState.Rain, weather.WeatherAt(start.AddSeconds(1)));
        Assert.Equal(WeatherState.Clear, weather.WeatherAt(start.AddSeconds(-1)));

        var usual = SharedWeather.Time;
        // The clock stands still at this moment while the frames run. It is static, so without the
        // finally block later tests would get this time, too.
        SharedWeather.Time = () => start.AddSeconds(secondsOfRain);
        try
        {
            var clouds = new SceneObject("Clouds");
            new SceneObject("Front").Add<WeatherFront>(it => (it.weather, it.clouds) = (weather, clouds.Transform));
            Frames(2);
            Assert.Equal(place is not null, clouds.Active);
            if (place is { } wanted)
                Assert.Equal(wanted, clouds.Transform.LocalPosition.Z, 0.5f);
        }
        finally
        {
            SharedWeather.Time = usual;
        }
    }

    /// <summary>Homes and games have grass and trees, but no weather of their own.</summary>
    [Fact]
    public void A_strong_wind_ends_with_its_land()
    {
        StartGame();
        var land = new SceneObject("Land");
        var weather = land.Add<SharedWeather>(static it => it.Enabled = false);
        var wind = land.Add<TreeVertexWindValues>(static it =>
            (it.mode, it.windStrength) = (TreeVertexWindValues.WindValuesMode.SetFromValues, 0.6f));
        land.Add<Breeze>(it => (it.weather, it.wind, it.strengths) = (weather, wind, [5]));
        Until(static () => Strength() > 2);

        // The wind is a global value of the shaders and outlives the land, so it has to be set
        // back to the 0.6 from before the breeze.
        land.Destroy();
        Frames(2);
        Assert.Equal(0.6f, Strength(), 0.01f);

        static float Strength() => Shader.GetGlobal("_Wind_Dir").Length();
    }
}
