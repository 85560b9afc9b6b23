/// <summary>The player's name and level on the HUD. The purse beside them shows the money.</summary>
public class UI_PlayerStats : BehaviourBase
{
    [Authored] private KxTextLabel? _playerNameText;
    [Authored] private UI_XPIndicator _xpIndicator;

    protected override void OnStart() => _xpIndicator.Setup(UserManager.Me?.UUID ?? "").FireAndForget();

    protected override void OnCreate()
    {
        this.Listen<Message>(CoreEventID.LevelLoaded, _ => RefreshName());
        this.Listen<ItemsRefreshedMessage>(_ => RefreshLevel().FireAndForget());
    }

    protected override void OnEnable() => RefreshName();

    /// <summary>Shows experience whose message was lost with a connection. The old level stays until the new one is known.</summary>
    private async Task RefreshLevel()
    {
        if (XPManager.instance.OrNull() is { } manager && await manager.GetPlayerLevel(UserManager.Me?.UUID ?? "") is not null && this.Exists())
            await _xpIndicator.RefreshGraphics();
    }

    public void RefreshName() => _playerNameText.OrNull()?.Text = Markup.Literal(UserManager.Me?.Name);
}
