using EItemType = Interactable.EItemType;

/// <summary>
/// Changes something that the player owns or has found, such as the number of their lock picks. Unlocking a riddle solves those for which the
/// player has all sketches, and waits for the server to say what a shop can make now.
/// </summary>
public sealed class UpdateItemInInventory : NetworkActionTask
{
    public enum EUpdateType { Unlock = 1, Increment = 2, Decrement = 3 }

    /// <summary>How long to wait for the server, in seconds.</summary>
    private const float Timeout = 8;

    public EUpdateType updateType = EUpdateType.Unlock;
    public EItemType itemType = EItemType.Enigma;
    public string shopName = "";

    /// <summary>The shop that can make what a riddle unlocks.</summary>
    [ChartDef("Shop")] public string shopDefID = "";

    /// <summary>Becomes true if the shop can make something new.</summary>
    public GraphValue<bool> anyUnlocked = false;

    private float _left;

    private bool IsRiddle => (updateType, itemType) == (EUpdateType.Unlock, EItemType.Enigma);

    public override string[]? ToServer(ServerValues values) =>
        IsRiddle && shopDefID.Length > 0 ? [QuestScriptCommands.UpdateItem, $"{(int)updateType}", $"{(int)itemType}", shopDefID]
        : (updateType, itemType) == (EUpdateType.Decrement, EItemType.SocialExpanseLockpick)
            ? [QuestScriptCommands.UpdateItem, $"{(int)updateType}", $"{(int)itemType}"]
            : values.Fail($"The server can't {updateType} a {itemType}{(IsRiddle ? " without shopDefID" : "")}.");

    public override string Info => $"Server script -  {updateType} {shopName} ({itemType})";

    protected override void OnExecute()
    {
        if (!IsRiddle)
        {
            EndAction();
            return;
        }
        (_left, anyUnlocked.Value) = (Timeout, false);
        CoreMessageManager.AddListener<ShopUnlockItemResponse>(OnAnswer);
    }

    protected override void OnUpdate()
    {
        if ((_left -= Clock.DeltaTime) <= 0)
            EndAction();
    }

    private void OnAnswer(ShopUnlockItemResponse answer)
    {
        anyUnlocked.Value = answer.ItemsUnlocked.Length > 0;
        EndAction();
    }

    protected override void OnStop() => CoreMessageManager.RemoveListener<ShopUnlockItemResponse>(OnAnswer);
}
