/// <summary>
/// Changes the weather of a level by the server's time, so that it is the same for players who stand side by side. After some clear
/// weather comes another kind for a while, a different one each time.
/// </summary>
public class SharedWeather : ManagedBehaviour
{
    /// <summary>The time that decides about the weather. Pictures of a land use a fixed one.</summary>
    public static Func<DateTime> Time = static () => CoreDateUtils.Now;

    public SimpleWeatherSystem system;
    public float clearSeconds = 260, otherSeconds = 80;

    /// <summary>The other kinds of weather in their order. After the last one follows the first.</summary>
    public List<WeatherState> others = [];

    /// <summary>
    /// While true, the weather stays fine. Quests of new players set it. Afterwards, it stays fine until the clouds of the current round would
    /// have left, so that none appear above the player.
    /// </summary>
    public static bool StaysFine { get; set; }

    /// <summary>The last round during which <see cref="StaysFine"/> was set.</summary>
    private long? _skippedRound;

    private double RoundSeconds => clearSeconds + otherSeconds;

    protected override void MUpdate()
    {
        if (StaysFine)
            _skippedRound = NearestRound(Time()).Round;
        var weather = WeatherAt(Time());
        // Places with a weather of their own keep it while the player is there.
        if (weather != system.currentWeather && (system.currentWeather == WeatherState.Clear || others.Contains(system.currentWeather)))
            system.SetWeatherState(weather);
    }

    public WeatherState WeatherAt(DateTime time) =>
        SpellAt(time) is var (kind, age) && age >= 0 && age < otherSeconds ? kind : WeatherState.Clear;

    /// <summary>The spell of other weather that is nearest in time, and its age in seconds. A spell to come has a negative age.</summary>
    public (WeatherState Kind, double Age) SpellAt(DateTime time)
    {
        if (others.Count == 0 || StaysFine)
            return (WeatherState.Clear, 0);
        var (round, age) = NearestRound(time);
        return round == _skippedRound ? (WeatherState.Clear, 0) : (KindOf(round), age);
    }

    private (long Round, double Age) NearestRound(DateTime time)
    {
        double rounds = (time - DateTime.UnixEpoch).TotalSeconds / RoundSeconds;
        long round = (long)Math.Floor(rounds);
        double age = (rounds - round) * RoundSeconds - clearSeconds;
        // In the first half of the clear weather, the last spell is nearer than the next one.
        return age < -clearSeconds / 2 ? (round - 1, age + RoundSeconds) : (round, age);
    }

    [CoreResetTarget]
    private static void Reset() => StaysFine = false;

    /// <summary>The first time from a given one at which a kind of weather begins. Null if this land never has it.</summary>
    public DateTime? NextStart(WeatherState kind, DateTime from)
    {
        long round = (long)Math.Floor(((from - DateTime.UnixEpoch).TotalSeconds - clearSeconds) / RoundSeconds) + 1;
        for (int i = 0; i < others.Count; i++, round++)
        {
            if (KindOf(round) == kind)
                return DateTime.UnixEpoch.AddSeconds(round * RoundSeconds + clearSeconds);
        }
        return null;
    }

    private WeatherState KindOf(long round) => others[(int)((round % others.Count + others.Count) % others.Count)];
}
