/// <summary>The player who is logged in on this client.</summary>
public partial class MyUserInfo(string uuid, string email, string name) : UserInfo(uuid, name)
{
    private AccountPendingFlag _pendingFlags;

    public string EmailAddress { get; } = email;

    /// <summary>Reads the data that the game server has sent with its answer to the login.</summary>
    public void ParseLoginData(LoginData data)
    {
        foreach (var (type, most) in data.inventoryMaxes)
        {
            if (int.TryParse(type, System.Globalization.CultureInfo.InvariantCulture, out int number))
                Inventory.SetItemMax((ItemType)number, most);
        }
        _pendingFlags = (AccountPendingFlag)data.pendingFlags;
    }

    /// <summary>Called when the inventory has arrived, as the last step of the login.</summary>
    public void OnLoginComplete(LoginData data)
    {
        NetworkManager.ConnectConnections();
        NetworkManager.nodeHopSessionId = data.sessionId;
        NetworkManager.instance.OrNull()?.SetLoginTime(data.orlenneTime);
        KeepAlive.instance.OrNull()?.FitTo(data.idleSeconds);
        ActiveAvatarLookItem = Active(data.activeLookId, ActiveAvatarLookItem, ItemType.AvatarLook);
        ActiveSanctuaryLookItem = Active(data.sanctuaryLookId, ActiveSanctuaryLookItem, ItemType.SanctuaryLook);
    }

    /// <summary>The look with the given id. Without an id, the current look, or else the first one of the given type.</summary>
    private T? Active<T>(string? itemId, T? current, ItemType type) where T : ItemComponent =>
        (string.IsNullOrEmpty(itemId) ? current : Inventory.GetItemById(itemId)?.GetComponent<T>())
        ?? Inventory.GetAllOfType(type).FirstOrDefault()?.GetComponent<T>();

    public bool IsGuest => (_pendingFlags & AccountPendingFlag.AccountRegistered) == 0;

    /// <summary>Whether the player has finished their first creature.</summary>
    public bool HasCompletedCustomization => (_pendingFlags & AccountPendingFlag.CustomizationCompleted) != 0;

    public void MarkTutorialComplete(bool inIsComplete) => _pendingFlags = inIsComplete
        ? _pendingFlags | AccountPendingFlag.CustomizationCompleted
        : _pendingFlags & ~AccountPendingFlag.CustomizationCompleted;

    /// <param name="inNeedsToBeEquipped">Whether the wings must be visible. A player can also choose to have none.</param>
    public bool HasWings(bool inNeedsToBeEquipped) =>
        ActiveAvatarAppearance?.AttachedBodyParts.FindLast(static part => part.NodeDefID == ActorBodyPartNodeDefDefines.WINGS) is { } wings
        && (!inNeedsToBeEquipped || wings.BodyPartDefComponent is { blank: false });
}
