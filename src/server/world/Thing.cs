using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Something in a room that players use. Some things are used up for a while: chests for all players at once, plants and other things to
/// gather only for the player who has used them. So nobody waits for a bush that somebody else has emptied.
/// </summary>
internal sealed class Thing(ThingFacts facts)
{
    internal const int HarvestItem = 31, DailyQuest = 33;

    private const int PlayerCountVolume = 34;
    private const float OtherRecovery = 600;
    private const int LockpickKind = 2, DigSpotKind = 6, BronzeChest = 7, GoldChest = 9;

    /// <summary>Clients need no definition for things: they stand in the level's scene.</summary>
    private const string DefId = "0";

    private const string Everybody = "";

    /// <summary>
    /// Clients hear that a place without its thing is used up for this many seconds. They hear earlier when the thing comes back.
    /// </summary>
    private const long AwaySeconds = 24 * 60 * 60;

    /// <summary>The seconds until the thing is back, by the account of the player who has to wait.</summary>
    private readonly Dictionary<string, float> _secondsUntilBack = [];

    public string Id => facts.Id;
    public int Type => facts.Type;

    /// <summary>How long a player is busy with the thing, in seconds.</summary>
    public float Seconds => facts.Seconds;

    /// <summary>An updraft that blows only while several players are in it.</summary>
    public bool CountsPlayers => Type == PlayerCountVolume;

    public bool IsDigSpot => facts.Kind == DigSpotKind;

    /// <summary>Each player finds something here once a day, whatever the others do. See <see cref="OwnFinds"/>.</summary>
    public bool IsForEachPlayer => IsDigSpot || HasLock || IsDailyQuest || facts.Kind == LockpickKind;

    /// <summary>Stands for a quest that players can do once a day. Nobody uses it directly; see <see cref="DailyQuests"/>.</summary>
    public bool IsDailyQuest => Type == DailyQuest;

    /// <summary>Players must pick the lock before they can open it.</summary>
    public bool HasLock => facts.Kind is >= BronzeChest and <= GoldChest;

    public bool CanBeUsedUp => WorldObjectActionFinishMessage.CanBeUsedUp(Type);

    /// <summary>All players share the thing: when one has used it up, it is gone for everybody.</summary>
    public bool IsShared => Type != HarvestItem && !IsForEachPlayer;

    /// <summary>Things of one group have more places than there are things. Empty for things that are always there.</summary>
    public string Group => facts.Group;
    public int GroupCount => facts.GroupCount;

    /// <summary>The thing is at another place of its group now.</summary>
    public bool IsAway { get; set; }

    public bool IsInRange(Spot place) => Vector3.Distance(place.Position, facts.Position) <= facts.Range;

    public bool IsUsedUp(string player) => IsAway || _secondsUntilBack.ContainsKey(OwnerFor(player));

    /// <returns>False if the thing is used up for this player.</returns>
    public bool Use(string player)
    {
        if (IsUsedUp(player))
            return false;
        if (CanBeUsedUp)
            _secondsUntilBack[OwnerFor(player)] = facts.Recovery > 0 ? facts.Recovery : OtherRecovery;
        return true;
    }

    /// <summary>Takes back a <see cref="Use"/>.</summary>
    public void Restore(string player) => _secondsUntilBack.Remove(OwnerFor(player));

    private string OwnerFor(string player) => IsShared ? Everybody : player;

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
        foreach (string owner in _secondsUntilBack.Keys)
            _secondsUntilBack[owner] = MathF.Max(float.Epsilon, _secondsUntilBack[owner] - seconds);
    }

    /// <returns>The accounts of the players for whom the thing comes back now. An empty text stands for everybody.</returns>
    public IReadOnlyList<string> Recover(float seconds)
    {
        if (_secondsUntilBack.Count == 0)
            return [];
        List<string> back = [];
        foreach (string owner in _secondsUntilBack.Keys)
        {
            if ((_secondsUntilBack[owner] -= seconds) <= 0)
                back.Add(owner);
        }
        back.ForEach(owner => _secondsUntilBack.Remove(owner));
        return back;
    }

    public WorldObjectInfoMessage Describe(string player) =>
        Describe((long)MathF.Ceiling(MathF.Max(0, _secondsUntilBack.GetValueOrDefault(OwnerFor(player)))));

    /// <param name="secondsLeft">The time until the player who hears of it can use it again.</param>
    public WorldObjectInfoMessage Describe(long secondsLeft) => new(Id, DefId, ownerId: "",
        new Move(WorldObjectMoverNodeType.InitPosition, new Spot(facts.Position, Quaternion.Identity)).At(0),
        CanBeUsedUp ? new ThingDetails(IsAway ? AwaySeconds : IsDailyQuest ? Math.Min(secondsLeft, 1) : secondsLeft, IsUsed: false) : null);
}
