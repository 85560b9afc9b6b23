using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Waits for the rain: first its clouds come, then it falls, then the sun is back. The time in between is skipped.</summary>
internal static class WeatherLegs
{
    /// <summary>Players see the clouds well this many seconds before the rain begins.</summary>
    private const double SecondsBefore = 22;

    private static SharedWeather Weather => Objects.All<SharedWeather>()[0];

    private static WeatherFront Front => Objects.All<WeatherFront>()[0];

    internal static IEnumerable<Step> Steps()
    {
        yield return Step.Do("the time before the next rain", static () => GoTo(-SecondsBefore));
        yield return new("clouds that come nearer", static () => Front.clouds.SceneObject.Active && Front.clouds.LocalPosition.Z > -150);
        yield return Step.Picture("clouds");
        yield return Step.Do("the beginning of the rain", static () => GoTo(1));
        yield return new("falling rain", static () => Weather.system.currentWeather == WeatherState.Rain
            && Weather.system.weatherData[(int)WeatherState.Rain].weatherFx!.Count > 150);
        if (Tour.IsAlone)
            yield return new("a grey sky", static () => Atmosphere.Current.FogStart < 26, 30);
        yield return Step.Picture("rain");
        yield return Step.Do("the end of the rain", static () => ShiftedTime.GoOn(TimeSpan.FromSeconds(Weather.otherSeconds + 60)));
        yield return new("the sun", static () => Weather.system.currentWeather == WeatherState.Clear);
    }

    /// <summary>Goes on to a moment of the next rain. Negative seconds are before its beginning.</summary>
    private static void GoTo(double secondsOfRain)
    {
        var now = SharedWeather.Time();
        ShiftedTime.GoOn(Weather.NextStart(WeatherState.Rain, now)!.Value.AddSeconds(secondsOfRain) - now);
    }
}
