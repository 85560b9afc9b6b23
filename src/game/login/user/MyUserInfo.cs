/// <summary>The player who sits here.</summary>
public partial class MyUserInfo(string uuid, string email, string name) : UserInfo(uuid, name)
{
    private AccountPendingFlag _pendingFlags;

    public string EmailAddress { get; } = email;

    // --- Login --------------------------------------------------------------------------------------------------

    /// <summary>Takes over what the game server said at the login.</summary>
    public void ParseLoginData(LoginData data)
    {
        foreach (var (type, most) in data.inventoryMaxes)
        {
            if (int.TryParse(type, System.Globalization.CultureInfo.InvariantCulture, out int number))
                Inventory.SetItemMax((ItemType)number, most);
        }
        _pendingFlags = (AccountPendingFlag)data.pendingFlags;
    }

    /// <summary>The inventory has come: from now on the player is in.</summary>
    public void OnLoginComplete(LoginData data)
    {
        NetworkManager.ConnectConnections();
        NetworkManager.nodeHopSessionId = data.sessionId;
        NetworkManager.instance.OrNull()?.SetLoginTime(data.orlenneTime);
        ActiveAvatarLookItem = Active(data.activeLookId, ActiveAvatarLookItem, ItemType.AvatarLook);
        ActiveSanctuaryLookItem = Active(data.sanctuaryLookId, ActiveSanctuaryLookItem, ItemType.SanctuaryLook);
    }

    /// <summary>The one that the server names; else what there is already, or the first of its kind.</summary>
    private T? Active<T>(string? itemId, T? current, ItemType type) where T : ItemComponent =>
        (string.IsNullOrEmpty(itemId) ? current : Inventory.GetItemById(itemId)?.GetComponent<T>())
        ?? Inventory.GetAllOfType(type).FirstOrDefault()?.GetComponent<T>();

    // --- Account ------------------------------------------------------------------------------------------------

    public bool IsGuest => (_pendingFlags & AccountPendingFlag.AccountRegistered) == 0;

    /// <summary>The player has shaped a creature of their own.</summary>
    public bool HasCompletedCustomization => (_pendingFlags & AccountPendingFlag.CustomizationCompleted) != 0;

    public void MarkTutorialComplete(bool inIsComplete) => _pendingFlags = inIsComplete
        ? _pendingFlags | AccountPendingFlag.CustomizationCompleted
        : _pendingFlags & ~AccountPendingFlag.CustomizationCompleted;

    /// <param name="inNeedsToBeEquipped">The choice of having none does not count.</param>
    public bool HasWings(bool inNeedsToBeEquipped) =>
        ActiveAvatarAppearance?.AttachedBodyParts.FindLast(static part => part.NodeDefID == ActorBodyPartNodeDefDefines.WINGS) is { } wings
        && (!inNeedsToBeEquipped || wings.BodyPartDefComponent is { blank: false });
}
