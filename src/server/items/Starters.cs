using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>Gives players what they own from the start.</summary>
[ServerPart]
internal sealed class Starters(Items items, LookSlots slots, WorldFacts facts, TimeProvider time)
{
    internal const string Fox = "1929", Cat = "2757";

    private const string UnlockedWings = "47081";

    private static readonly Dictionary<string, int> _currencies = new() { [Goods.Likes] = 150, ["14500"] = 3, [Goods.Lockpicks] = 3 };

    /// <summary>Things of an experienced player. A count of 0 stands for things that are not counted.</summary>
    private static readonly (ItemType Type, string DefId, int Count)[] _collection =
    [
        (ItemType.Currency, Goods.Likes, 350), (ItemType.Currency, Goods.Lockpicks, 7),
        (ItemType.Dye, "42151", 3), (ItemType.Dye, "42152", 1), (ItemType.Dye, "42153", 12), (ItemType.Dye, "42154", 1),
        (ItemType.Ingredient, "42155", 24), (ItemType.Ingredient, "42156", 7), (ItemType.Ingredient, "42157", 2), (ItemType.Ingredient, "42158", 130),
        (ItemType.Clothing, "42159", 0), (ItemType.Clothing, "42160", 0), (ItemType.Clothing, "42161", 0), (ItemType.Clothing, "42169", 0),
        (ItemType.Furniture, "42162", 0), (ItemType.Furniture, "42163", 0), (ItemType.Furniture, "42164", 0), (ItemType.Furniture, "42165", 0),
    ];

    /// <summary>Gives a new player a look of each first creature, gestures and some money.</summary>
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
        GiveGesturesTo(owner);
        foreach (var (currency, amount) in _currencies)
        {
            items.Add(owner, ItemType.Currency, currency,
                currency == Goods.Lockpicks ? ItemComponents.NewThing(time, amount) : ItemComponents.Counted(amount));
        }
    }

    /// <summary>Gives a player the gestures that they lack. The content may have got new ones since the last login.</summary>
    public void GiveGesturesTo(string owner)
    {
        var owned = items.Of(owner, ItemType.AvatarAction).Select(static item => item.DefId).ToHashSet();
        foreach (string gesture in facts.Gestures.Keys.Where(gesture => !owned.Contains(gesture)))
            items.Add(owner, ItemType.AvatarAction, gesture, []);
    }

    /// <summary>
    /// Gives a player the body parts, the wings and the look slots that they lack. The content may have got new ones since the last
    /// login.
    /// </summary>
    public void GiveBodyPartsTo(string owner)
    {
        slots.GiveFirstTo(owner);
        var owned = items.Of(owner, ItemType.BodyPart).Select(static item => item.DefId).ToHashSet();
        foreach (string part in facts.BodyParts.Where(part => !owned.Contains(part) && !facts.MustBeEarned(part)))
            items.Add(owner, ItemType.BodyPart, part, []);
        if (!items.Of(owner, ItemType.Unlock).Any(static item => item.DefId == UnlockedWings))
            items.Add(owner, ItemType.Unlock, UnlockedWings, []);
    }

    /// <summary>Gives a prepared account what a player has after a while.</summary>
    public void GiveCollectionTo(string owner)
    {
        foreach (var (type, defId, count) in _collection)
        {
            if (type == ItemType.Currency)
            {
                items.Give(owner, type, defId, count);
                continue;
            }
            var components = ItemComponents.NewThing(time, count);
            if (facts.Colors(defId) is { } colors)
                components[Dyes.Component] = colors;
            items.Add(owner, type, defId, components);
        }
    }
}
