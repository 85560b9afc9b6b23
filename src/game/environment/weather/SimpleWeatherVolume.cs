/// <summary>Changes the weather when the player enters or leaves an area.</summary>
public class SimpleWeatherVolume : ManagedBehaviour
{
    /// <summary>
    /// Entering and leaving are set separately, so a volume can change the weather in one direction
    /// only. If a flag is off, the state below it is ignored.
    /// </summary>
    [Authored] private bool _setOnEnter;
    [Authored] private WeatherState _stateOnEnter;
    [Authored] private bool _setOnExit;
    [Authored] private WeatherState _stateOnExit;

    protected override void OnTriggerEnter(Collider other) => Change(other, _setOnEnter, _stateOnEnter);

    protected override void OnTriggerExit(Collider other) => Change(other, _setOnExit, _stateOnExit);

    private static void Change(Collider other, bool isSet, WeatherState state)
    {
        var weather = SimpleWeatherSystem.instance;
        // A state that is already current is skipped, since SetWeatherState would start its
        // colours anew.
        if (!weather.Exists())
            Dbg.LogError("SimpleWeatherSystem is missing in the scene");
        else if (other.SceneObject.Tag == "Player" && isSet && state != weather.currentWeather)
            weather.SetWeatherState(state);
    }
}
