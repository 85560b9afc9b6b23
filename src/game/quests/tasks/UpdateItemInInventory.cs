using EItemType = Interactable.EItemType;

/// <summary>Changes something that the player owns or has found, such as the number of his lock picks.</summary>
public sealed class UpdateItemInInventory : NetworkActionTask
{
    public enum EUpdateType { Unlock = 1, Increment = 2, Decrement = 3 }

    public EUpdateType updateType = EUpdateType.Unlock;
    public EItemType itemType = EItemType.Enigma;

    public override string[]? ToServer(ServerValues values) => (updateType, itemType) == (EUpdateType.Decrement, EItemType.SocialExpanseLockpick)
        ? [QuestScriptCommands.UpdateItem, $"{(int)updateType}", $"{(int)itemType}"]
        : values.Fail($"The server can't {updateType} a {itemType}.");

    public override string Info => $"Server script -  {updateType} ({itemType})";
}
