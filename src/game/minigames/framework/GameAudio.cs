/// <summary>Base of the sounds of one game. Without the component in the scene, the game is silent.</summary>
public abstract class GameAudio<T> : BehaviourBase where T : GameAudio<T>
{
    protected static T? Instance { get; private set; }

    public static SceneObject? AudioGO => Instance.OrNull()?.SceneObject;

    protected override void OnCreate()
    {
        base.OnCreate();
        Instance = (T)this;
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Instance, this))
            Instance = null;
        base.OnDestroy();
    }

    protected static void Play(Func<T, TamselAudioInfo> sound) => Play(sound, static (info, from) => info.Play(from));

    /// <param name="play">Starts the sound on the given object.</param>
    protected static void Play(Func<T, TamselAudioInfo> sound, Action<TamselAudioInfo, SceneObject> play)
    {
        if (Instance.OrNull() is { } audio)
            play(sound(audio), audio.SceneObject);
    }

    protected static void Stop(Func<T, TamselAudioInfo> sound)
    {
        if (Instance.OrNull() is { } audio)
            sound(audio).Stop(audio.SceneObject);
    }
}
