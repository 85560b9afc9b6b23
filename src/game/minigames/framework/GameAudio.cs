/// <summary>Base of the sounds of one game. Without the component in the scene, the game is silent.</summary>
public abstract class GameAudio<T> : BehaviourBase where T : GameAudio<T>
{
    /// <summary>Often many things happen in the same moment. A sound is not played again within this many seconds.</summary>
    private const double ShortestPause = 0.05;

    private readonly Dictionary<TamselAudioInfo, double> _lastPlayed = [];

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

    /// <summary>Plays a sound, unless the same one has only just begun.</summary>
    protected static void Play(Func<T, TamselAudioInfo> sound) => Play(sound, static (info, from) => info.Play(from));

    /// <param name="play">Starts the sound on the given object.</param>
    protected static void Play(Func<T, TamselAudioInfo> sound, Action<TamselAudioInfo, SceneObject> play)
    {
        if (Instance.OrNull() is not { } audio)
            return;
        var info = sound(audio);
        if (audio._lastPlayed.TryGetValue(info, out double last) && Clock.UnscaledTime - last < ShortestPause)
            return;
        audio._lastPlayed[info] = Clock.UnscaledTime;
        play(info, audio.SceneObject);
    }

    protected static void Stop(Func<T, TamselAudioInfo> sound)
    {
        if (Instance.OrNull() is not { } audio)
            return;
        var info = sound(audio);
        audio._lastPlayed.Remove(info);
        info.Stop(audio.SceneObject);
    }
}
