/// <summary>
/// Changes the weather of a level by the server's time, so that it is the same for players who stand side by side. After some clear
/// weather comes another kind for a while, a different one each time.
/// </summary>
public class SharedWeather : ManagedBehaviour
{
    public SimpleWeatherSystem system;
    public float clearSeconds = 260, otherSeconds = 80;

    /// <summary>The other kinds of weather in their order. After the last one follows the first.</summary>
    public List<WeatherState> others = [];

    protected override void MUpdate()
    {
        var weather = WeatherAt(CoreDateUtils.Now);
        if (weather != system.currentWeather)
            system.SetWeatherState(weather);
    }

    public WeatherState WeatherAt(DateTime time)
    {
        double rounds = (time - DateTime.UnixEpoch).TotalSeconds / (clearSeconds + otherSeconds);
        double seconds = (rounds - Math.Floor(rounds)) * (clearSeconds + otherSeconds);
        return seconds < clearSeconds || others.Count == 0 ? WeatherState.Clear : others[(int)((long)rounds % others.Count)];
    }
}
