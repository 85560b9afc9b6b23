using Kx.Debug;
using Kx.Waiters;

/// <summary>
/// Knows the player's level, and tells of experience that players gain. While the HUD is hidden, messages about the player wait, so that
/// the player sees what changes.
/// </summary>
public class XPManager : SingletonManagerBase<XPManager>
{
    /// <summary>How long the HUD must have been there before players hear of a new level, in seconds.</summary>
    private const float QuietSeconds = 0.5f;

    private bool _isAggregatingXPMessages;
    private XPUpdateMessage? _aggregatedXPMessage;
    private Waiter? _aggregationWaiter;

    /// <summary>The level of the player on this device. Null until the server has told it.</summary>
    public IPlayerLevel? PlayerLevel { get; private set; }

    public override void Init()
    {
        base.Init();
        this.Listen<LoginCompleteResponse>(OnLoginComplete);
        this.Listen<XPUpdateServerMessage>(OnXPUpdate);
        this.Listen<HideHUDCommand>(OnHideHUD);
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
        _aggregationWaiter?.Cancel();
    }

    [DebugButton("Request XP Update", "XP", inPersistent: true, inCloseOnClick: true)]
    private static void RequestUpdate() => XPXtHandler.RequestXPUpdateDEBUG();

    [DebugButton("Request XP Give", "XP", inPersistent: true, inCloseOnClick: true)]
    private static void RequestSome() => XPXtHandler.RequestXPGiveDEBUG();

    private void OnLoginComplete(LoginCompleteResponse message)
    {
        PlayerLevel = null;
        if (UserManager.Me is { } me)
            GetPlayerLevel(me.UUID).FireAndForget();
    }

    /// <summary>The level of any player. Null if the server doesn't tell it.</summary>
    public async Task<IPlayerLevel?> GetPlayerLevel(string inUUID)
    {
        bool isMe = inUUID == UserManager.Me?.UUID;
        if (isMe && PlayerLevel is not null)
            return PlayerLevel;
        var response = await XPSrvHandler.RequestXPDetails(inUUID);
        if (response.value.found is not [{ current_level: { } level } item])
            return null;
        var found = new PlayerLevel(level.level, item.total_xp, level.xp, level.required);
        if (!isMe)
            return found;
        // The player may have gained experience during the request.
        if (PlayerLevel is null || PlayerLevel.TotalXP < found.TotalXP)
            PlayerLevel = found;
        return PlayerLevel;
    }

    private void OnXPUpdate(XPUpdateServerMessage message)
    {
        var now = new PlayerLevel(message.currentLevel, message.totalXP);
        var update = new XPUpdateMessage(message.userUUID, new PlayerLevel(message.previousLevel, message.totalXP - message.gainedXP), now,
            message.completedLevels);
        bool isMe = message.userUUID == UserManager.Me?.UUID;
        if (isMe)
            PlayerLevel = now;
        if (!isMe || !_isAggregatingXPMessages)
            CoreMessageManager.SendTaggedMessage(update);
        else if (_aggregatedXPMessage is null)
            _aggregatedXPMessage = update;
        else
            _aggregatedXPMessage.Aggregate(update);
    }

    private void OnHideHUD(HideHUDCommand command)
    {
        bool isHidden = HideHUDCommand.Hidden;
        // Talks go on after a moment without a window.
        double start = isHidden ? 0 : Clock.RealTime + QuietSeconds;
        _aggregationWaiter?.Cancel();
        // From now on, the HUD can't show experience. What comes in this frame would be lost if this waited for the next one.
        if (isHidden && !CoreLoadingManager.ProgressScreenIsVisible)
        {
            Hold(true);
            return;
        }
        _aggregationWaiter = WaitController.DoAfter(
            () => !CoreLoadingManager.ProgressScreenIsVisible && Clock.RealTime >= start, () => Hold(isHidden));
    }

    private void Hold(bool holds)
    {
        _isAggregatingXPMessages = holds;
        if (holds || _aggregatedXPMessage is not { } held)
            return;
        _aggregatedXPMessage = null;
        // If the connection was lost meanwhile, the player may have more experience than the messages told.
        if (PlayerLevel is { } now)
            held.Aggregate(new XPUpdateMessage(held.UUID, now, now, []));
        CoreMessageManager.SendTaggedMessage(held);
    }
}
