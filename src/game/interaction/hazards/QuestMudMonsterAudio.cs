/// <summary>The sounds that all mud monsters of a level share.</summary>
public class QuestMudMonsterAudio : BehaviourBase
{
    public TamselAudioInfo? musicDanger;
    public TamselAudioInfo? awareStinger;

    /// <summary>
    /// The object created last, which the static methods use. Without one they do nothing, so
    /// monsters can call them in a level without these sounds.
    /// </summary>
    private static QuestMudMonsterAudio? _instance;

    public static SceneObject? AudioGO => _instance.OrNull()?.SceneObject;

    protected override void OnCreate() => _instance = this;

    protected override void OnDestroy()
    {
        // An older object that is destroyed late must not clear the entry of its successor.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    public static void PlayMusic_Danger(bool inPlay)
    {
        if (!_instance.Exists())
            return;
        // Start and stop name the same object, so both concern the same source of sound.
        if (inPlay)
            _instance.musicDanger?.Play(_instance.SceneObject);
        else
            _instance.musicDanger?.Stop(_instance.SceneObject);
    }

    public static void PlayAwareStinger() => _instance.OrNull()?.awareStinger?.Play(_instance!.SceneObject);
}
