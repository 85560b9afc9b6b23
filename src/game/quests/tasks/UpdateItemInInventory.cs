using EItemType = Interactable.EItemType;

/// <summary>
/// Changes something that the player owns or has found. Unlocking a riddle solves those for which the player has all sketches, and waits for the
/// server to say what a shop can make now. Unlocking an inspiration gives that sketch. Unlocking a chest, a pick or a place to dig counts it as
/// found, once a day.
/// </summary>
public sealed class UpdateItemInInventory : NetworkActionTask
{
    public enum EUpdateType { Unlock = 1, Increment = 2, Decrement = 3 }

    public EUpdateType updateType = EUpdateType.Unlock;
    public EItemType itemType = EItemType.Enigma;
    public string shopName = "";

    /// <summary>The shop that can make what a riddle unlocks.</summary>
    [ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] public string shopDefID = "";

    public string inspirationName = "";
    [ChartDef("CraftableItem")] public string inspirationDefId = "";

    /// <summary>The object that the player has found, if it is of that kind.</summary>
    public NetworkedObjectInfo? socialExpanseAcquiredLockpick, socialExpanseUnlockedChest, socialExpanseRockFlip, socialExpanseDigSpot;

    /// <summary>Becomes true if the shop can make something new.</summary>
    public GraphValue<bool> anyUnlocked = false;

    /// <summary>Counts the runs and their ends. An answer belongs to the run that has asked for it.</summary>
    private int _runs;

    private bool IsRiddle => (updateType, itemType) == (EUpdateType.Unlock, EItemType.Enigma);

    /// <summary>The shop, the sketch or the object. Null if the server can't do such an update, empty if the author has left it out.</summary>
    private string? Target => (updateType, itemType) switch
    {
        (EUpdateType.Unlock, EItemType.Enigma) => shopDefID,
        (EUpdateType.Unlock, EItemType.Inspiration) => inspirationDefId,
        (EUpdateType.Unlock, EItemType.SocialExpanseLockpick) => IdOf(socialExpanseAcquiredLockpick),
        (EUpdateType.Unlock, EItemType.RockFlip) => IdOf(socialExpanseRockFlip),
        (EUpdateType.Unlock, EItemType.DigSpot) => IdOf(socialExpanseDigSpot),
        (EUpdateType.Unlock, EItemType.SocialExpanseChest or EItemType.SocialExpanseBronzeChest or EItemType.SocialExpanseSilverChest
            or EItemType.SocialExpanseGoldChest) => IdOf(socialExpanseUnlockedChest),
        _ => null,
    };

    private static string IdOf(NetworkedObjectInfo? thing) => thing.OrNull()?.uuid ?? "";

    public override string[]? ToServer(ServerValues values)
    {
        string[] command = [QuestScriptCommands.UpdateItem, $"{(int)updateType}", $"{(int)itemType}"];
        if ((updateType, itemType) == (EUpdateType.Decrement, EItemType.SocialExpanseLockpick))
            return command;
        return Target switch
        {
            null => values.Fail($"The server can't {updateType} a {itemType}."),
            "" => values.Fail($"To {updateType} a {itemType}, say which one."),
            var target => [.. command, target],
        };
    }

    public override string Info => $"Server script -  {updateType} {shopName} ({itemType})";

    protected override void OnExecute()
    {
        if (!IsRiddle)
        {
            EndAction();
            return;
        }
        anyUnlocked.Value = false;
        AwaitAnswer().FireAndForget();
    }

    private async Task AwaitAnswer()
    {
        int run = ++_runs;
        var answer = await ServerAnswers.Await<ShopUnlockItemResponse>();
        // The talk may have ended meanwhile.
        if (run != _runs)
            return;
        anyUnlocked.Value = answer is { ItemsUnlocked.Length: > 0 };
        EndAction();
    }

    protected override void OnStop() => _runs++;
}
