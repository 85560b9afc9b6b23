// Conditions about what the player owns.

/// <summary>Whether the player has found a riddle, or solved it.</summary>
public sealed class EnigmaInventoryCheck : ConditionTask
{
    public enum EEnigmaStatus { Owned = 0, Active = 1, Complete = 2 }

    public EEnigmaStatus enigmaStatus;
    public string enigmaName = "";
    [ChartDef("CraftableItem")] public string enigmaID = "";

    public override string Info => enigmaName.Length == 0 ? "!!missing enigmaDefId!!" : $"{enigmaName} is " + enigmaStatus switch
    {
        EEnigmaStatus.Owned => "owned (active or inactive)",
        EEnigmaStatus.Active => "active",
        _ => "complete",
    };

    protected override bool OnCheck() => enigmaName.Length > 0
        && UserManager.Me?.Inventory.GetItemByDefId(enigmaID)?.GetComponent<EnigmaItemComponent>() is { } riddle
        && enigmaStatus switch
        {
            EEnigmaStatus.Owned => true,
            EEnigmaStatus.Active => riddle.activated,
            // What a riddle unlocks can be made from then on, so a solved one has been made.
            _ => riddle.EnigmaDefComponent is { itemDefID: var made } && UserManager.Me!.HasUnlocked(made),
        };
}

/// <summary>Whether the player has a sketch.</summary>
public sealed class InspirationInventoryCheck : ConditionTask
{
    public string inspirationDefName = "";
    [ChartDef("CraftableItem")] public string inspirationDefId = "";

    public override string Info => inspirationDefName.Length == 0 ? "!!missing inspirationDefId!!" : $"{inspirationDefName} is in user's inventory";

    protected override bool OnCheck() => inspirationDefName.Length > 0
        && UserManager.Me?.Inventory.GetItemByDefId(inspirationDefId)?.GetComponent<InspirationItemComponent>() is not null;
}

public sealed class CheckOwnedInspiration : ConditionTask
{
    [ChartDef("CraftableItem")] public GraphValue<string> inspirationDefId = "";

    public override string Info => $"Inspiration {inspirationDefId} is owned";

    protected override bool OnCheck() => UserManager.Me?.HasUnlocked(inspirationDefId.Value ?? "") == true;
}

public sealed class CheckOwnedRecipe : ConditionTask
{
    [ChartDef("CraftableItem")] public GraphValue<string> recipeDefId = "";

    public override string Info => $"Recipe {recipeDefId} is owned";

    protected override bool OnCheck() => UserManager.Me?.HasUnlocked(recipeDefId.Value ?? "") == true;
}

/// <summary>Whether the player has all that the thing of a riddle needs.</summary>
public sealed class CheckCraftableItemsForRecipe : ConditionTask
{
    [ChartDef("CraftableItem")] public GraphValue<string> recipeDefId = "";

    private List<(string Thing, int Count)>? _needed;

    public override string Info => $"Recipe {recipeDefId} craftable items are owned";

    protected override bool OnCheck()
    {
        _needed ??= CraftableItemChartData.GetDefWithDefID(recipeDefId.Value ?? "", true) is { } def
            && def.GetComponent<EnigmaDefComponent>() is { itemDefID: var made }
            ? [.. ((def.GetComponent<PurchaseableDefComponent>() ?? BaseDef.GetDef(made)?.GetComponent<PurchaseableDefComponent>())?.Cost ?? [])
                .Select(static cost => (cost.itemDefID, cost.count))] : null;
        return _needed is null || UserManager.Me is { } me && _needed.TrueForAll(cost => me.Inventory.GetItemCount(cost.Thing) >= cost.Count);
    }
}

/// <summary>Compares how many of a thing the player has. Before the login it is -1.</summary>
public sealed class CheckCraftableItemCount : ConditionTask
{
    [ChartDef("CraftableItem")] public GraphValue<string> craftableItemDefId = "";
    public Comparison checkType;
    public GraphValue<int> valueB = 0;

    private int Count => UserManager.Me?.Inventory.GetItemCount(craftableItemDefId.Value ?? "") ?? -1;

    public override string Info => $"{Count} is {checkType} {valueB}";

    protected override bool OnCheck() => checkType.Holds(Count, valueB.Value);
}

/// <summary>Only shows that the player gets something. The server gives it, for example with <see cref="QuestGiveLoot"/>.</summary>
public sealed class GiveCraftableItem : ActionTask, IServerStep
{
    [ChartDef("CraftableItem")] public GraphValue<string> craftableItemDefId = "";
    public GraphValue<int> amount = 1;

    public override string Info => $"Give {amount} of {craftableItemDefId}";

    /// <summary>Authors who write this among the steps of the server expect that players get the thing.</summary>
    public string[]? ToServer(ServerValues values) =>
        values.Fail("A GiveCraftableItem only shows that the player gets something. Let the server give it with a QuestGiveLoot.");

    protected override void OnExecute()
    {
        PickupsController.Collect(craftableItemDefId.Value ?? "", true, amount.Value);
        EndAction();
    }
}
