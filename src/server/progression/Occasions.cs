using System.Globalization;

namespace Tamsel.Server;

/// <summary>
/// Leaves gifts for players while they are away: for their arrival and for the feasts of the year. The content lists them.
/// </summary>
[ServerPart]
internal sealed class Occasions
{
    private const string Arrival = "arrival";

    /// <summary>How long after a feast its gift still waits for everybody who had an account by then.</summary>
    private const int DaysAfterFeast = 31;

    private readonly Store _store;
    private readonly Accounts _accounts;
    private readonly StoredGifts _gifts;
    private readonly TimeProvider _time;
    private readonly WorldFacts _facts;

    /// <summary>Players who haven't entered the world yet. One gift is enough for the first minute; feasts wait until the next visit.</summary>
    private readonly HashSet<string> _newcomers = [];

    public Occasions(Store store, Accounts accounts, StoredGifts gifts, Players players, TimeProvider time, WorldFacts facts)
    {
        (_store, _accounts, _gifts, _time, _facts) = (store, accounts, gifts, time, facts);
        players.Came += player =>
        {
            if (!_newcomers.Remove(player.Uuid))
                GiveTo(player.Uuid, _time.GetUtcNow().UtcDateTime);
        };
    }

    /// <summary>
    /// Leaves the first gift for somebody who has just created an account. The prepared accounts never get gifts, so that they are the same on
    /// every day of the year.
    /// </summary>
    public void Welcome(string owner)
    {
        if (_facts.Occasions.FirstOrDefault(static occasion => occasion.Name == Arrival) is { } arrival)
            Give(owner, arrival, Arrival);
        _newcomers.Add(owner);
    }

    /// <summary>Adds the gifts that are due. The client finds them in the inventory that it asks for after the login.</summary>
    internal void GiveTo(string owner, DateTime now)
    {
        if (!_store.First("SELECT 1 FROM occasions WHERE owner = ? AND name = ?", static _ => true, owner, Arrival))
            return;
        foreach (var occasion in _facts.Occasions)
        {
            if (occasion.From.Length > 0 && YearOf(occasion, owner, now) is { } year)
                Give(owner, occasion, $"{occasion.Name} {year}");
        }
    }

    /// <param name="time">Each player gets one gift for each of these.</param>
    private void Give(string owner, OccasionFacts occasion, string time)
    {
        if (_store.Run("INSERT OR IGNORE INTO occasions (owner, name) VALUES (?, ?)", owner, time) > 0)
            _gifts.Add(owner, occasion.Gives, GiftFromType.ClosedBetaGift, occasion.Why);
    }

    /// <summary>The year of the feast whose gift is due now. Null if there is none.</summary>
    private int? YearOf(OccasionFacts feast, string owner, DateTime now)
    {
        int year = now >= DayOf(feast.From, now.Year) ? now.Year : now.Year - 1;
        // A feast can last into the next year.
        var end = DayOf(feast.To, string.CompareOrdinal(feast.To, feast.From) < 0 ? year + 1 : year).AddDays(1);
        return now < end.AddDays(DaysAfterFeast) && _accounts.ByUuid(owner)?.Made < end ? year : null;
    }

    private static DateTime DayOf(string day, int year) => DateTime.Parse($"{year}-{day}", CultureInfo.InvariantCulture);
}
