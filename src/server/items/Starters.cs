using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>What a new player owns: a look of each starter creature and some money.</summary>
[ServerPart]
internal sealed class Starters(Items items, WorldFacts facts)
{
    internal const string Fox = "1929";
    internal const string Cat = "2757";

    private static readonly Dictionary<string, int> _currencies = new() { ["2327"] = 500, ["14500"] = 3, ["8372"] = 10 };

    public void GiveTo(string owner)
    {
        foreach (string creature in new[] { Fox, Cat })
        {
            items.Add(owner, ItemType.AvatarLook, creature, new JsonObject
            {
                ["AvatarLook"] = new JsonObject { ["info"] = facts.Look(creature), ["gender"] = 2 },
                ["PrimaryLook"] = new JsonObject(),
            });
        }
        foreach (var (currency, amount) in _currencies)
            items.Add(owner, ItemType.Currency, currency, new JsonObject { ["Quantity"] = new JsonObject { ["quantity"] = amount } });
    }
}
