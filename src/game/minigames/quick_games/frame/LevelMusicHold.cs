/// <summary>Silences the music of the level while its object is active, because the object has music of its own.</summary>
public class LevelMusicHold : BehaviourBase
{
    private const float FadeSeconds = 1;

    /// <summary>The number of active holds. There can be two: a game that is played again begins before the last one has gone.</summary>
    private static int _count;

    private static SoundGroup? Music => AudioSystem.FindGroup("group:/Music/World");

    protected override void OnEnable() => _count++;

    protected override void OnUpdate()
    {
        if (Music is { Volume: > 0 } music)
            music.Volume = MathF.Max(music.Volume - Clock.UnscaledDeltaTime / FadeSeconds, 0);
    }

    protected override void OnDisable()
    {
        if (--_count == 0 && Music is { } music)
            music.Volume = 1;
    }
}
