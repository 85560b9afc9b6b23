/// <summary>Shows a player's level. For the player on this device, also how far the next one is.</summary>
public class UI_XPIndicator : ManagedBehaviour
{
    private const string Unknown = "?";

    [Authored] private KxTextLabel _levelText;
    [Authored] private KxImage? _levelProgressImage;
    [Authored] private UI_Tooltip? _tooltip;

    /// <summary>Keeps the number of the first level. For indicators that others animate.</summary>
    [Authored] private bool _ignoreXPUpdates;

    private string _userUUID = "";
    private bool _isMe;

    public async Task Setup(string inUserUUID)
    {
        StopListening();
        (_userUUID, _isMe) = (inUserUUID, inUserUUID == UserManager.Me?.UUID);
        if (inUserUUID.Length > 0)
            CoreMessageManager.AddListener<XPUpdateMessage>(OnXPUpdate, inUserUUID);
        await RefreshGraphics();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        StopListening();
    }

    private void StopListening()
    {
        if (_userUUID.Length > 0)
            CoreMessageManager.RemoveListener<XPUpdateMessage>(OnXPUpdate, _userUUID);
        _userUUID = "";
    }

    public async Task RefreshGraphics()
    {
        _levelText.Text = "";
        _tooltip.OrNull()?.Enabled = false;
        _levelProgressImage.OrNull()?.FillAmount = 0;
        string uuid = _userUUID;
        var level = XPManager.instance.OrNull() is { } manager ? await manager.GetPlayerLevel(uuid) : null;
        // During the request, the indicator may have been given to another player, or an update may have come.
        if (!this.Exists() || uuid != _userUUID || _levelText.Text.Length > 0)
            return;
        if (level is null)
            _levelText.Text = Unknown;
        else
        {
            Show(level);
            if (_isMe)
                _levelProgressImage.OrNull()?.FillAmount = level.NormalizedProgress;
        }
    }

    private void OnXPUpdate(XPUpdateMessage message) => Show(message.CurLevel);

    private void Show(IPlayerLevel level)
    {
        if (!_ignoreXPUpdates || _levelText.Text.Length == 0)
            _levelText.Text = $"{level.LevelNumber}";
        if (!_isMe || _tooltip.OrNull() is not { } tooltip)
            return;
        tooltip.Enabled = true;
        tooltip.SetOverridingText($"{NumberText.Write(level.CurrentXP)}/{NumberText.Write(level.RequiredXP)}");
    }
}
