/// <summary>
/// Switches gameplay input off on behalf of one feature. The input manager counts such requests. This struct makes sure that a
/// feature never counts twice, even if it calls <see cref="Take"/> or <see cref="Release"/> repeatedly.
/// </summary>
public struct GameplayInputHold
{
    private bool _isTaken;

    public readonly bool IsTaken => _isTaken;

    public void Take()
    {
        if (_isTaken)
            return;
        _isTaken = true;
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(true));
    }

    public void Release()
    {
        if (!_isTaken)
            return;
        _isTaken = false;
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(false));
    }
}
