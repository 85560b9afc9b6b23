using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>Something in a room that players use. Some things are used up for a while, for all players at once.</summary>
internal sealed class Thing(ThingFacts facts)
{
    internal const int HarvestItem = 31, DailyQuest = 33;

    private const int PlayerCountVolume = 34;
    private const float OtherRecovery = 600;
    private const int DigSpotKind = 6, BronzeChest = 7, GoldChest = 9;

    /// <summary>Clients need no definition for things: they stand in the level's scene.</summary>
    private const string DefId = "0";

    private float _secondsUntilBack;

    public string Id => facts.Id;
    public int Type => facts.Type;

    /// <summary>How long a player is busy with the thing, in seconds.</summary>
    public float Seconds => facts.Seconds;

    /// <summary>An updraft that blows only while several players are in it.</summary>
    public bool CountsPlayers => Type == PlayerCountVolume;

    public bool IsDigSpot => facts.Kind == DigSpotKind;

    /// <summary>Each player finds something here once a day, whatever the others do. See <see cref="OwnFinds"/>.</summary>
    public bool IsForEachPlayer => IsDigSpot || HasLock || IsDailyQuest;

    /// <summary>Stands for a quest that players can do once a day. Nobody uses it directly; see <see cref="DailyQuests"/>.</summary>
    public bool IsDailyQuest => Type == DailyQuest;

    /// <summary>Players must pick the lock before they can open it.</summary>
    public bool HasLock => facts.Kind is >= BronzeChest and <= GoldChest;

    public bool CanBeUsedUp => WorldObjectActionFinishMessage.CanBeUsedUp(Type);

    public bool IsInRange(Spot place) => Vector3.Distance(place.Position, facts.Position) <= facts.Range;

    /// <returns>False if the thing is used up.</returns>
    public bool Use()
    {
        if (_secondsUntilBack > 0)
            return false;
        if (CanBeUsedUp)
            _secondsUntilBack = facts.Recovery > 0 ? facts.Recovery : OtherRecovery;
        return true;
    }

    /// <summary>Draws what a player finds this time.</summary>
    public IEnumerable<(FindFacts What, int Count)> Find(Random random) => (facts.Finds ?? [])
        .Where(find => random.Next(100) < find.Chance)
        .Select(find => (find, Count: random.Next(find.Least, Math.Max(find.Least, find.Most) + 1)))
        .Where(found => found.Count > 0);

    /// <summary>
    /// Counts time that has passed while nobody was in the level. The thing doesn't come back here but in the next <see cref="Recover"/>,
    /// which tells the players.
    /// </summary>
    public void Rest(float seconds)
    {
        if (_secondsUntilBack > 0)
            _secondsUntilBack = MathF.Max(float.Epsilon, _secondsUntilBack - seconds);
    }

    /// <returns>True if the thing comes back now.</returns>
    public bool Recover(float seconds) => _secondsUntilBack > 0 && (_secondsUntilBack -= seconds) <= 0;

    public WorldObjectInfoMessage Describe() => Describe((long)MathF.Ceiling(MathF.Max(0, _secondsUntilBack)));

    /// <param name="secondsLeft">The time until the player who hears of it can use it again.</param>
    public WorldObjectInfoMessage Describe(long secondsLeft) => new(Id, DefId, ownerId: "",
        new Move(WorldObjectMoverNodeType.InitPosition, new Spot(facts.Position, Quaternion.Identity)).At(0),
        CanBeUsedUp ? new ThingDetails(IsDailyQuest ? Math.Min(secondsLeft, 1) : secondsLeft, IsUsed: false) : null);
}
