/// <summary>A mark beside a name that shows while this player is online.</summary>
public class UI_OnlineStatus : BehaviourBase
{
    private const float FadeSeconds = 0.15f;
    private const float RefreshSeconds = 30;

    [Authored] private AlphaGroup _groupOnline;

    /// <summary>A button that is of use only while the player is online, such as the one for calls.</summary>
    [Authored] private TamselButton? _onlineButton;

    private string? _userUUID;
    private double _timeLastRefreshed;

    public bool isOnline { get; private set; }

    protected override void OnCreate()
    {
        // Setup can run before this, when a list prepares rows that are not visible yet. Then the status is known already.
        _groupOnline.Alpha = isOnline ? 1 : 0;
        _groupOnline.SceneObject.SetActive(isOnline);
        _onlineButton.OrNull()?.Interactable = isOnline;
        this.Listen<UserOnlineStatusMessage>(OnStatusMessage);
    }

    public async Task Setup(string userUUID)
    {
        _userUUID = userUUID;
        bool isThere = await RelationshipManager.UserIsOnline(userUUID);
        if (this.Exists() && _userUUID == userUUID)
            SetStatus(isThere);
    }

    private void OnStatusMessage(UserOnlineStatusMessage message)
    {
        if (message.userUUID == _userUUID)
            SetStatus(message.IsOnline);
    }

    public void SetStatus(bool inOnline)
    {
        Tweens.Kill(_groupOnline);
        if (inOnline)
        {
            _groupOnline.Alpha = 0;
            _groupOnline.SceneObject.SetActive(true);
            _groupOnline.TweenAlpha(1, FadeSeconds);
        }
        else
            _groupOnline.TweenAlpha(0, FadeSeconds).OnComplete(() => _groupOnline.OrNull()?.SceneObject.SetActive(false));
        isOnline = inOnline;
        _onlineButton.OrNull()?.Interactable = inOnline;
        _timeLastRefreshed = Clock.RealTime;
    }

    protected override void OnUpdate()
    {
        if (string.IsNullOrEmpty(_userUUID) || Clock.RealTime <= _timeLastRefreshed + RefreshSeconds)
            return;
        _timeLastRefreshed = Clock.RealTime;
        Setup(_userUUID).FireAndForget();
    }
}
