/// <summary>The player's name and level on the HUD. The purse beside them shows the money.</summary>
public class UI_PlayerStats : BehaviourBase
{
    [Authored] private KxTextLabel? _playerNameText;
    [Authored] private UI_XPIndicator _xpIndicator;

    protected override void OnStart() => _xpIndicator.Setup(UserManager.Me?.UUID ?? "").FireAndForget();

    protected override void OnCreate() => this.Listen<Message>(CoreEventID.LevelLoaded, _ => RefreshName());

    protected override void OnEnable() => RefreshName();

    public void RefreshName() => _playerNameText.OrNull()?.Text = Markup.Literal(UserManager.Me?.Name);
}
