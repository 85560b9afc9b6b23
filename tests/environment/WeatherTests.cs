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
    }
}
