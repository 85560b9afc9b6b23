/// <summary>
/// Lets the wind blow as strongly as the weather wants, in gusts that all players feel at the same time. Grass, trees and the sound of the
/// wind follow.
/// </summary>
public class Breeze : ManagedBehaviour
{
    /// <summary>The wind announces other weather this many seconds before it begins.</summary>
    private const float Ahead = 14;

    private const float ChangePerSecond = 0.12f, SecondsPerSound = 0.2f;

    public SharedWeather weather;
    public TreeVertexWindValues wind;

    /// <summary>The strength of the wind in each <see cref="WeatherState"/>. 0.6 is a light breeze.</summary>
    [EnumList(typeof(WeatherState))] public List<float> strengths = [];

    /// <summary>Its sound needs a parameter called "strength", from 0 to 1.</summary>
    public TamselAudioEmitter? sound;

    private readonly ParamRef[] _loudness = [new() { Name = "strength" }];
    private float _strength = -1;
    private float _untilSound;

    /// <summary>The strength of the wind at this moment, with its gusts.</summary>
    public float Now { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        var time = SharedWeather.Time();
        var (kind, age) = weather.SpellAt(time);
        float wanted = strengths[EnumListAttribute.EnumValueToIndex(age > -Ahead && age < weather.otherSeconds ? kind : WeatherState.Clear)];
        _strength = _strength < 0 ? wanted : Maths.MoveTowards(_strength, wanted, ChangePerSecond * Clock.DeltaTime);
        Now = _strength * Gust((time - DateTime.UnixEpoch).TotalSeconds);
        wind.Blow(Now);

        _untilSound -= Clock.DeltaTime;
        if (_untilSound > 0)
            return;
        _untilSound = SecondsPerSound;
        _loudness[0].Value = Maths.Clamp01(Now / 2);
        sound.OrNull()?.SetParameters(_loudness);
    }

    /// <summary>Homes and games have grass and trees, but no weather. They would keep the wind of the last land's rain.</summary>
    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        wind.OrNull()?.ApplyWindValues();
    }

    /// <summary>A slow change between 0.5 and 1.5. It repeats only after hours.</summary>
    public static float Gust(double seconds) =>
        (float)(1 + 0.25 * Math.Sin(seconds * 0.31) + 0.15 * Math.Sin(seconds * 0.73 + 1.7) + 0.1 * Math.Sin(seconds * 1.37 + 0.4));
}
