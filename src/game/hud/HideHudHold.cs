/// <summary>
/// Hides the HUD on behalf of one window. <see cref="HideHUDCommand"/> counts such requests. This struct makes sure that a window
/// never counts twice, even if it calls <see cref="Take"/> or <see cref="Release"/> repeatedly.
/// </summary>
public struct HideHudHold
{
    private bool _isTaken;

    public readonly bool IsTaken => _isTaken;

    public void Take() => Set(true);

    public void Release() => Set(false);

    private void Set(bool isTaken)
    {
        if (_isTaken == isTaken)
            return;
        _isTaken = isTaken;
        CoreMessageManager.SendMessage(new HideHUDCommand(isTaken));
    }
}
