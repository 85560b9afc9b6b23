/// <summary>Gives a film the finished sound of the game.</summary>
public class AudioOutputRecorderManager : SingletonManagerBase<AudioOutputRecorderManager>
{
    private MovieRecorder? _film;

    /// <param name="film">Gets all sound from now on. Null ends it.</param>
    public void SetAudioFrameCapturingState(MovieRecorder? film)
    {
        if (_film is not null)
            AudioSystem.Mixer.Remove(_film);
        _film = film;
        if (film is not null)
            AudioSystem.Mixer.InsertFirst(film);
    }

    public override void Deinit()
    {
        base.Deinit();
        SetAudioFrameCapturingState(null);
    }
}
