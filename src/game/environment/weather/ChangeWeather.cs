/// <summary>A step of a graph that changes the weather of the level.</summary>
[NotYetUsed("For quests that bring their own weather. In all lands so far, SharedWeather decides.")]
public sealed class ChangeWeather : ActionTask<SimpleWeatherSystem>
{
    public WeatherState To;

    public override string Info => $"Change the weather to {To}";

    protected override void OnExecute()
    {
        var weather = Agent.OrNull() ?? SimpleWeatherSystem.instance;
        weather.OrNull()?.SetWeatherState(To);
        EndAction(weather.Exists());
    }
}
