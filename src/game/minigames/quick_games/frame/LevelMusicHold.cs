/// <summary>Silences the music of the level while its object is active, because the object has music of its own.</summary>
public class LevelMusicHold : BehaviourBase
{
    private const float FadeSeconds = 1;

    /// <summary>
    /// The number of objects that silence the music now. There can be two: a game that is played again begins before the last one has gone.
    /// </summary>
    private static int _count;

    /// <summary>Only players closer than this hear the object's music instead of the level's. In metres; 0 for all players.</summary>
    [Authored] private float _range;
    private bool _holds;

    private static SoundGroup? Music => AudioSystem.FindGroup("group:/Music/World");

    private bool IsHeard => _range == 0 || TamselAudioManager.instance.OrNull()?.audioListener.OrNull() is { } listener
        && Vector3.Distance(listener.Transform.Position, Transform.Position) < _range;

    protected override void OnEnable() => Hold(IsHeard);

    protected override void OnUpdate()
    {
        Hold(IsHeard);
        if (Music is { } music)
            music.Volume = Maths.MoveTowards(music.Volume, _count > 0 ? 0 : 1, Clock.UnscaledDeltaTime / FadeSeconds);
    }

    protected override void OnDisable()
    {
        Hold(false);
        if (_count == 0 && Music is { } music)
            Tweens.To(music, static group => group.Volume, static (group, volume) => group.Volume = volume, 1, FadeSeconds);
    }

    private void Hold(bool holds)
    {
        if (holds == _holds)
            return;
        _holds = holds;
        _count += holds ? 1 : -1;
        // The music may still be coming back after the last hold.
        if (holds && Music is { } music)
            Tweens.Kill(music);
    }
}
