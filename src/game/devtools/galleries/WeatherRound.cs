/// <summary>Changes the weather again and again, to look at it.</summary>
public sealed class WeatherRound : Behaviour
{
    public SimpleWeatherSystem Weather;
    public float Seconds = 6;

    protected override void OnStart() => StartRoutine(Change());

    private IEnumerator Change()
    {
        while (true)
        {
            yield return Wait.Seconds(Seconds);
            Weather.ChangeWeatherNow();
        }
    }
}
