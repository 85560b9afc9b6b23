/// <summary>Adds one to the number of unread items when the player may have wings and has not seen that yet.</summary>
public class UI_UnreadCountModifier_WingUnlock : BehaviourBase
{
    [Authored] private UI_UnreadCount? _unreadCount;

    protected override void OnCreate()
    {
        if (!_unreadCount.Exists())
            return;
        this.Listen<WingsUnlockUnreadMessage>(OnWingsUnlockUnread);
        // Each Setup resets the extra count, so the wing unlock has to be added again after each
        // one.
        _unreadCount.OnPostSetup += AddUnread;
        // If the badge was set up before this object was created, the event has passed already.
        if (_unreadCount.IsSetup)
            AddUnread();
    }

    protected override void OnDestroy()
    {
        if (_unreadCount.Exists())
            _unreadCount.OnPostSetup -= AddUnread;
    }

    private void OnWingsUnlockUnread(WingsUnlockUnreadMessage message)
    {
        if (message.IsUnread)
            AddUnread();
        else
            RemoveUnread();
    }

    private void AddUnread()
    {
        // OnPostSetup is raised whether or not there is news about wings, so the manager is asked
        // here.
        if (_unreadCount.Exists() && InventoryHelperManager.instance.OrNull()?.WingUnlockIsUnread == true)
            _unreadCount.AddToUnreadCount();
    }

    private void RemoveUnread()
    {
        // The manager changes its value before it sends the message, and only sends it on a
        // change, so this agrees with the message.
        if (_unreadCount.Exists() && InventoryHelperManager.instance.OrNull()?.WingUnlockIsUnread == false)
            _unreadCount.RemoveFromUnreadCount();
    }
}
