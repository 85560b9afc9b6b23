/// <summary>Base of the windows that need the whole screen. While one is open, the HUD is hidden and players can't move their creature.</summary>
public abstract class FullScreenWindow : UI_Window
{
    private HideHudHold _hudHold;

    protected override bool HoldsInput => true;

    public override void OnOpen()
    {
        base.OnOpen();
        _hudHold.Take();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _hudHold.Release();
    }
}
