/// <summary>Hides the HUD and the chat while its object is active.</summary>
public class HudHold : BehaviourBase
{
    /// <summary>If true, the names above creatures are hidden too.</summary>
    [Authored] private bool _names;

    private HideHudHold _hud;
    private bool _hidesNames;

    protected override void OnEnable()
    {
        _hud.Take();
        HideNames(_names);
    }

    protected override void OnDisable()
    {
        _hud.Release();
        HideNames(false);
    }

    private void HideNames(bool hide)
    {
        if (_hidesNames == hide)
            return;
        _hidesNames = hide;
        CoreMessageManager.SendMessage(new HideNamebarsCommand(hide));
    }
}
