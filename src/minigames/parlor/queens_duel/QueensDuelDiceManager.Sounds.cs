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

    public void PlayDiceDrop()
    {
        _sounds.rotateLoop.Stop(_sounds.SceneObject);
        if (_numPlayerDiceRolling == 1)
            PlaySingleDrop();
        else
            _sounds.PlayNow(_sounds.groupDrop);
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
