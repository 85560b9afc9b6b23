using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>Something in a room that players use: some of it is used up for a while, and the same for everybody.</summary>
internal sealed class Thing(ThingFacts facts)
{
    private const int HarvestItem = 31;

    /// <summary>Neither a player's figure nor anything else that clients make themselves.</summary>
    private const string DefId = "0";

    /// <summary>Seconds until it is there again.</summary>
    private float _rest;

    public string Id => facts.Id;
    public int Type => facts.Type;
    public bool CanBeUsedUp => WorldObjectActionFinishMessage.CanBeUsedUp(Type);

    /// <returns>False while it rests: nobody gains by asking twice.</returns>
    public bool Use()
    {
        if (!CanBeUsedUp)
            return true;
        if (_rest > 0)
            return false;
        _rest = Type == HarvestItem ? 60 : 600;
        return true;
    }

    /// <summary>What it gives this time.</summary>
    public IEnumerable<(FindFacts What, int Count)> Find(Random chance) => (facts.Finds ?? [])
        .Where(find => chance.Next(100) < find.Chance)
        .Select(find => (find, chance.Next(find.Least, Math.Max(find.Least, find.Most) + 1)))
        .Where(found => found.Item2 > 0);

    /// <returns>Whether it has come back just now.</returns>
    public bool Recover(float seconds) => _rest > 0 && (_rest -= seconds) <= 0;

    public WorldObjectInfoMessage Describe() => new(Id, DefId, ownerId: "", new Move(WorldObjectMoverNodeType.InitPosition, new Spot(facts.Position, Quaternion.Identity)).At(0),
        CanBeUsedUp ? new ThingDetails((long)MathF.Ceiling(MathF.Max(0, _rest)), IsUsed: false) : null);
}
