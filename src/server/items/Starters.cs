using System.Text.Json.Nodes;
using static CraftableItemDefDefines;

namespace Tamsel.Server;

/// <summary>Gives players what they own from the start.</summary>
[ServerPart]
internal sealed class Starters(Items items, LookSlots slots, WorldFacts facts, TimeProvider time)
{
    internal const string Fox = CLASS00_REDFOX, Cat = CLASS01_CAT;

    private static readonly Dictionary<string, int> _currencies = new() { [Goods.Likes] = 150, [CURRENCY_STARFRAGMENT] = 3, [Goods.Lockpicks] = 3 };

    /// <summary>Things of an experienced player. A count of 0 stands for things that are not counted.</summary>
    private static readonly (ItemType Type, string DefId, int Count)[] _collection =
    [
        (ItemType.Currency, Goods.Likes, 350), (ItemType.Currency, Goods.Lockpicks, 7),
        (ItemType.Dye, DYE_CORAL, 3), (ItemType.Dye, DYE_SKY, 1), (ItemType.Dye, DYE_LEAF, 12), (ItemType.Dye, DYE_LILAC, 1),
        (ItemType.Ingredient, INGREDIENT_MUSHROOM, 24), (ItemType.Ingredient, INGREDIENT_FEATHER, 7), (ItemType.Ingredient, INGREDIENT_CRYSTAL, 2),
        (ItemType.Ingredient, INGREDIENT_BERRIES, 130),
        (ItemType.Clothing, CLOTHING_SCARF, 0), (ItemType.Clothing, CLOTHING_STRAWHAT, 0), (ItemType.Clothing, CLOTHING_GLASSES, 0),
        (ItemType.Clothing, CLOTHING_SOCKS, 0),
        (ItemType.Furniture, FURNITURE_ARMCHAIR, 0), (ItemType.Furniture, FURNITURE_LANTERN, 0), (ItemType.Furniture, FURNITURE_FERN, 0),
        (ItemType.Furniture, FURNITURE_RUG, 0),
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

    /// <summary>Gives a player the body parts and the look slots that they lack. The content may have got new ones since the last login.</summary>
    public void GiveBodyPartsTo(string owner)
    {
        slots.GiveFirstTo(owner);
        var owned = items.Of(owner, ItemType.BodyPart).Select(static item => item.DefId).ToHashSet();
        foreach (string part in facts.BodyParts.Where(part => !owned.Contains(part) && !facts.MustBeEarned(part)))
            items.Add(owner, ItemType.BodyPart, part, []);
    }

    /// <summary>Lets a player choose among all wings that they have.</summary>
    public void UnlockWings(Player player)
    {
        if (items.FindByDef(player.Uuid, ItemType.Unlock, UNLOCK_WINGS) is null)
            Items.Tell(player, items.Add(player.Uuid, ItemType.Unlock, UNLOCK_WINGS, []));
    }

    /// <summary>Gives a prepared account what a player has after a while.</summary>
    public void GiveCollectionTo(string owner)
    {
        items.Add(owner, ItemType.Unlock, UNLOCK_WINGS, []);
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
