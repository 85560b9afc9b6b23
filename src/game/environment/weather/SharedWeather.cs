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

    /// <summary>The round whose other weather this player doesn't get to see.</summary>
    private long? _skippedRound;

    private double RoundSeconds => clearSeconds + otherSeconds;

    protected override void MUpdate()
    {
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
        if (others.Count == 0)
            return (WeatherState.Clear, 0);
        double rounds = (time - DateTime.UnixEpoch).TotalSeconds / RoundSeconds;
        long round = (long)Math.Floor(rounds);
        double age = (rounds - round) * RoundSeconds - clearSeconds;
        // In the first half of the clear weather, the last spell is nearer than the next one.
        if (age < -clearSeconds / 2)
            (round, age) = (round - 1, age + RoundSeconds);
        // New players arrive in fine weather. It stays until the clouds would have left, so that none appear above them.
        if (IsNewPlayer)
            _skippedRound = round;
        return round == _skippedRound ? (WeatherState.Clear, 0) : (KindOf(round), age);
    }

    private static bool IsNewPlayer => QuestManager.instance.OrNull()?.PrimaryQuest is { DefId: QuestDefDefines.QUEST_FIRSTSTEPS };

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
