/// <summary>One feature's request to keep gameplay input off. However often it is taken and released, the input manager counts it right.</summary>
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
