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
    public void Set(Player player, UserVarSetRequest request) => player.Send(XtCmd.UserVarSet, Change(player, request.DefId, [request.Change])
        ? new UserVarSetMessage(request.DefId, request.Change.Index, request.Change.Value)
        : new UserVarSetMessage());

    [Command(XtCmd.UserVarSetBatch)]
    public void SetBatch(Player player, UserVarSetBatchRequest request) => player.Send(XtCmd.UserVarSetBatch, Change(player, request.DefId, request.Changes)
        ? new UserVarSetBatchMessage(request.DefId, request.Changes)
        : new UserVarSetBatchMessage());

    /// <summary>The client sees the new values only in the item, which therefore goes first.</summary>
    private bool Change(Player player, string defId, List<UserVarChange> changes)
    {
        if (!DefIds.IsValid(defId))
            return false;
        var item = items.FindByDef(player.Uuid, ItemType.UserVar, defId);
        var values = item?.Components[Component]?["values"]?.AsObject() ?? [];
        foreach (var (index, value, _) in changes)
            values[index.ToString(CultureInfo.InvariantCulture)] = value;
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
    public static bool IsValid(string id) => id.Length is > 0 and <= 10 && id.All(char.IsAsciiDigit);
}
