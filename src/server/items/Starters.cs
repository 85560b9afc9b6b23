using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>What a new player owns: a look of each starter creature and some money.</summary>
[ServerPart]
internal sealed class Starters(Items items, WorldFacts facts, TimeProvider time)
{
    internal const string Fox = "1929";
    internal const string Cat = "2757";

    private static readonly Dictionary<string, int> _currencies = new() { ["2327"] = 500, ["14500"] = 3, ["8372"] = 10 };

    /// <summary>What somebody owns who has been here for a while. Things with a number are stacks.</summary>
    private static readonly (ItemType Type, string DefId, int Count)[] _collection =
    [
        (ItemType.Dye, "42151", 3), (ItemType.Dye, "42152", 1), (ItemType.Dye, "42153", 12), (ItemType.Dye, "42154", 1),
        (ItemType.Ingredient, "42155", 24), (ItemType.Ingredient, "42156", 7), (ItemType.Ingredient, "42157", 2), (ItemType.Ingredient, "42158", 130),
        (ItemType.Clothing, "42159", 0), (ItemType.Clothing, "42160", 0), (ItemType.Clothing, "42161", 0), (ItemType.Clothing, "42169", 0),
        (ItemType.Furniture, "42162", 0), (ItemType.Furniture, "42163", 0), (ItemType.Furniture, "42164", 0), (ItemType.Furniture, "42165", 0),
    ];

    /// <summary>Their creature may have wings.</summary>
    private const string Wings = "47081";

    public void GiveCollectionTo(string owner)
    {
        items.Add(owner, ItemType.Unlock, Wings, []);
        foreach (var (type, defId, count) in _collection)
        {
            var components = new JsonObject { ["Timestamp"] = new JsonObject { ["ts"] = time.GetUtcNow().ToUnixTimeMilliseconds() }, ["Tradable"] = new JsonObject { ["isInTradeList"] = false } };
            if (count > 0)
                components["Quantity"] = new JsonObject { ["quantity"] = count };
            if (facts.Colors(defId) is { } colors)
                components["Colorable"] = colors;
            items.Add(owner, type, defId, components);
        }
    }

    private const int LookSlots = 3;

    /// <summary>Rooms for looks, by the creature that they are for.</summary>
    private static readonly string[] _lookSlots = ["47082", "47083"];

    /// <summary>Every part that creatures can have belongs to everybody, those of newer content too, and some room for looks.</summary>
    public void GiveBodyPartsTo(string owner)
    {
        var slots = items.Of(owner, ItemType.AvatarLook).CountBy(static item => item.DefId).ToDictionary();
        foreach (string slot in _lookSlots)
        {
            for (int i = slots.GetValueOrDefault(slot); i < LookSlots; i++)
                items.Add(owner, ItemType.AvatarLook, slot, new JsonObject { ["AvatarLook"] = new JsonObject { ["gender"] = 2 }, ["Name"] = new JsonObject { ["name"] = "" } });
        }
        var owned = items.Of(owner, ItemType.BodyPart).Select(static item => item.DefId).ToHashSet();
        foreach (string part in facts.BodyParts.Where(part => !owned.Contains(part)))
            items.Add(owner, ItemType.BodyPart, part, []);
    }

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
        foreach (string gesture in facts.Gestures.Keys)
            items.Add(owner, ItemType.AvatarAction, gesture, []);
        foreach (var (currency, amount) in _currencies)
            items.Add(owner, ItemType.Currency, currency, new JsonObject { ["Quantity"] = new JsonObject { ["quantity"] = amount } });
    }
}
