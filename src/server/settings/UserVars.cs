using System.Globalization;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Numbers that the game keeps for each player, such as settings, records and what has been seen. The content defines them.</summary>
[ServerPart]
internal sealed class UserVars(Turns turns, Items items, WorldFacts facts, TimeProvider time)
{
    /// <summary>The variable that says who may go to a player; see <see cref="Audience"/>.</summary>
    public const string GoToPrivacy = CraftableItemDefDefines.PRIVACY_GOTOPLAYER;

    /// <summary>The variable that says who may ask a player for a trade.</summary>
    public const string TradePrivacy = CraftableItemDefDefines.PRIVACY_TRADING;

    private const string Component = "UserVar", Changed = "changed";
    private const int MaxValues = 1000;

    [Command(XtCmd.UserVarSet)]
    public void Set(Player player, UserVarSetRequest request) => player.Send(XtCmd.UserVarSet, Change(player, request.DefId, [request.Change])
        ? new UserVarSetMessage(request.DefId, request.Change.Index, request.Change.Value)
        : new UserVarSetMessage());

    [Command(XtCmd.UserVarSetBatch, MaxLength = 50 * MaxValues)]
    public void SetBatch(Player player, UserVarSetBatchRequest request) =>
        player.Send(XtCmd.UserVarSetBatch, Change(player, request.DefId, request.Changes)
        ? new UserVarSetBatchMessage(request.DefId, request.Changes)
        : new UserVarSetBatchMessage());

    /// <summary>A player's variable has a new value. Names the player and the variable.</summary>
    public event Action<string, string>? ValueChanged;

    /// <summary>A value of a player's variable. If it was never set, the value with which the variable begins, as in the client.</summary>
    public long Get(string uuid, string defId, int index = 0) =>
        (long?)Values(items.FindByDef(uuid, ItemType.UserVar, defId))[index.ToString(CultureInfo.InvariantCulture)]
        ?? facts.Variables.GetValueOrDefault(defId)?.Start ?? 0;

    /// <summary>When the player has last changed a variable, in milliseconds since 1970; 0 if never.</summary>
    public long ChangedAt(string uuid, string defId) =>
        (long?)items.FindByDef(uuid, ItemType.UserVar, defId)?.Components[Component]?[Changed] ?? 0;

    /// <summary>Sets a variable back to 0, whoever may change it.</summary>
    public void Reset(Player player, string defId)
    {
        if (items.FindByDef(player.Uuid, ItemType.UserVar, defId) is not { } item)
            return;
        Values(item)["0"] = 0;
        items.Save(item);
        Items.Tell(player, item);
    }

    private static JsonObject Values(Item? item) => item is null ? [] : ValuesIn(item.Components);

    internal static JsonObject ValuesIn(JsonObject components) => components[Component]?["values"] as JsonObject ?? [];

    /// <summary>All values of a player's variable, by their indexes. Those that were never set are missing.</summary>
    public Dictionary<int, long> GetAll(string uuid, string defId) => Values(items.FindByDef(uuid, ItemType.UserVar, defId))
        .ToDictionary(static value => int.Parse(value.Key, CultureInfo.InvariantCulture), static value => (long)value.Value!);

    /// <summary>Stores what the server knows itself, such as a best score. Variables that keep the highest value ignore lower ones.</summary>
    public void Set(Player player, string defId, long value, int index = 0) => Set(player, defId, [new UserVarChange(index, value, 0)]);

    public void Set(Player player, string defId, List<UserVarChange> changes)
    {
        if (facts.Variables.TryGetValue(defId, out var variable))
            Store(player, defId, variable, changes);
    }

    /// <returns>False if the player may not do this.</returns>
    private bool Change(Player player, string defId, List<UserVarChange> changes)
    {
        if (!facts.Variables.TryGetValue(defId, out var variable) || !(variable.ClientMaySet || player.IsDeveloper)
            || changes.Exists(change => !IsAllowed(variable, change)))
            return false;
        Store(player, defId, variable, changes);
        return true;
    }

    private void Store(Player player, string defId, VariableFacts variable, List<UserVarChange> changes)
    {
        var item = items.FindByDef(player.Uuid, ItemType.UserVar, defId);
        var values = Values(item);
        var components = item?.Components ?? new JsonObject { [Component] = new JsonObject { ["values"] = values } };
        // Stored values follow the content at the player's next login. Until then, the player's game knows the old lists.
        if (item is null)
            ListedValues.FollowContent(player.Content.ValueLists.GetValueOrDefault(defId), components, values);
        foreach (var (index, value, _) in changes)
        {
            string key = index.ToString(CultureInfo.InvariantCulture);
            values[key] = Combine(variable.Type, (long?)values[key], value);
        }
        components[Component]![Changed] = time.GetUtcNow().ToUnixTimeMilliseconds();
        if (item is not null)
            items.Save(item);
        else
            item = items.Add(player.Uuid, ItemType.UserVar, defId, components);
        // The client waits for the answer, but reads the new value from the item. So the item goes first.
        Items.Tell(player, item);
        turns.Tell(ValueChanged, hear => hear(player.Uuid, defId));
    }

    private static bool IsAllowed(VariableFacts variable, UserVarChange change) =>
        change.Index >= 0 && change.Index < (variable.HasSeveralValues ? MaxValues : 1)
        && (variable.Type is not (UserVarType.Bit or UserVarType.BitOnOnly) || change.Value is 0 or 1);

    private static long Combine(UserVarType type, long? old, long value) => type switch
    {
        UserVarType.Counter or UserVarType.Highest or UserVarType.BitOnOnly => Math.Max(old ?? value, value),
        UserVarType.Lowest => Math.Min(old ?? value, value),
        _ => value,
    };
}

/// <summary>Who may do something with a player, as their privacy settings store it.</summary>
internal enum Audience { Everyone = 0, FollowsOnly = 1, NoOne = 2 }
