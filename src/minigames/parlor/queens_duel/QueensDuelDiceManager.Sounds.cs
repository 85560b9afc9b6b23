// The sounds of the dice.
public partial class QueensDuelDiceManager
{
    [Authored] private QueensDuelAudio _sounds;

    private void PlayThrow()
    {
        if (_numPlayerDiceRolling == 1)
            _sounds.singlePickup.Play(SceneObject);
        else
            _sounds.PlayNow(_sounds.groupPickup);
        _sounds.StartRotating();
    }

    public void PlayLower() => _sounds.Lower();

    /// <param name="isSeen">False for the dealer's dice in the mist. Six of them would drown a single die of the player.</param>
    public void PlayDiceDrop(bool isSeen)
    {
        _sounds.rotateLoop.Stop(_sounds.SceneObject);
        if (_numPlayerDiceRolling != 1)
            _sounds.PlayNow(_sounds.groupDrop);
        else if (isSeen)
            PlaySingleDrop();
    }

    public void PlaySingleDrop() => _sounds.singleDrop.Play(SceneObject);
    public void PlaySlide() => _sounds.PlayNow(_sounds.invalidDropSlide);

    public void PlayKeep(bool keeps)
    {
        if (keeps)
            _sounds.selectionKeep.Play(SceneObject);
        else
            _sounds.PlayNow(_sounds.groupDrop);
    }
}
