using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>Gives players items in which they save further looks. Each is for one kind of creature.</summary>
[ServerPart]
internal sealed class LookSlots(Items items)
{
    /// <summary>How many a player has from the start, and the most that one can have, for each creature.</summary>
    internal const int First = 3, Most = 30;

    private static readonly string[] _kinds = [CraftableItemDefDefines.LOOKSLOT_REDFOX, CraftableItemDefDefines.LOOKSLOT_CAT];

    /// <summary>Gives a player the first slots of all creatures, as far as they are missing.</summary>
    public void GiveFirstTo(string owner)
    {
        foreach (string kind in _kinds)
            Add(owner, kind, First - CountOf(owner, kind));
    }

    public bool HasRoom(string owner, long count) => _kinds.All(kind => CountOf(owner, kind) + count <= Most);

    /// <summary>Gives a player more slots: the given number for each creature.</summary>
    public List<Item> Give(string owner, int count) => [.. _kinds.SelectMany(kind => Add(owner, kind, count))];

    private int CountOf(string owner, string kind) => items.Of(owner, ItemType.AvatarLook).Count(item => item.DefId == kind);

    private List<Item> Add(string owner, string kind, int count) => [.. Enumerable.Range(0, Math.Max(count, 0)).Select(_ =>
        items.Add(owner, ItemType.AvatarLook, kind,
            new JsonObject { ["AvatarLook"] = new JsonObject { ["gender"] = 2 }, ["Name"] = new JsonObject { ["name"] = "" } }))];
}
