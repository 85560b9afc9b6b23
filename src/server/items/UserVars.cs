/*
 * Stores numbers that a client sets under a definition id, in one UserVar item per id whose
 * component maps indexes to values. Set and SetBatch only read the packet and write the reply.
 * Both go through Change, which merges the pairs into the item, saves it and sends it to the
 * player before the reply repeats them.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Small numbers that the game keeps for a player: settings, scores, what has been seen.</summary>
[ServerPart]
internal sealed class UserVars(Items items)
{
    private const string Component = "UserVar";

    /// <summary>Values of one variable; no feature needs more.</summary>
    private const int Most = 1000;

    [Command(XtCmd.UserVarSet)]
    public void Set(Player player, XtReader fields)
    {
        string defId = fields.ReadDefId();
        long value = fields.ReadLong();
        fields.Skip(1);
        int index = fields.ReadInt();
        var reply = new XtWriter(XtCmd.UserVarSet);
        if (Change(player, defId, [(index, value)]))
            reply.WriteString("true").WriteDefId(defId).WriteInt(index).WriteLong(value);
        else
            reply.WriteBool(false);
        player.Send(reply);
    }

    [Command(XtCmd.UserVarSetBatch)]
    public void SetBatch(Player player, XtReader fields)
    {
        string defId = fields.ReadDefId();
        int count = fields.ReadInt();
        var values = new List<(int Index, long Value)>();
        for (int i = 0; i < count; i++)
        {
            // Each entry holds value, unused field, index. The value needs its own line because
            // the tuple below names the index first.
            long value = fields.ReadLong();
            fields.Skip(1);
            values.Add((fields.ReadInt(), value));
        }
        var reply = new XtWriter(XtCmd.UserVarSetBatch);
        if (Change(player, defId, values))
        {
            reply.WriteString("true").WriteDefId(defId).WriteInt(count);
            foreach (var (index, value) in values)
                reply.WriteInt(index).WriteLong(value);
        }
        else
        {
            reply.WriteBool(false);
        }
        player.Send(reply);
    }

    /// <summary>The client sees the new values only in the item, which therefore goes first.</summary>
    private bool Change(Player player, string defId, List<(int Index, long Value)> changes)
    {
        if (!DefIds.IsValid(defId))
            return false;
        var item = items.FindByDef(player.Uuid, ItemType.UserVar, defId);
        // If the item has values already, this is the object inside its components, so the loop
        // edits the item itself and Save needs nothing else.
        var values = item?.Components[Component]?["values"]?.AsObject() ?? [];
        foreach (var (index, value) in changes)
            values[index.ToString(CultureInfo.InvariantCulture)] = value;
        // Counts distinct indexes after the merge: with 999 stored, one new index passes and two
        // are refused, while overwriting old ones adds nothing.
        if (values.Count > Most)
            return false;
        if (item is not null)
            items.Save(item);
        else
            item = items.Add(player.Uuid, ItemType.UserVar, defId, new JsonObject { [Component] = new JsonObject { ["values"] = values } });
        Items.Tell(player, item);
        return true;
    }
}

/// <summary>Ids of definitions, which clients send as text.</summary>
internal static class DefIds
{
    /// <summary>
    /// Checks only the form, not whether such a definition exists. Empty text, signs, 11 digits and
    /// digits of other scripts fail.
    /// </summary>
    public static bool IsValid(string id) => id.Length is > 0 and <= 10 && id.All(char.IsAsciiDigit);
}
