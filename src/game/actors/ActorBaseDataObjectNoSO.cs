/// <summary>
/// Holds what all creatures of one class share, such as their animations. This component belongs on the root of the class's data template.
/// </summary>
public class ActorBaseDataObjectNoSO : BehaviourBase
{
    public AnimatorController? animatorController;

    /// <summary>Clips of this class that replace some of the controller's.</summary>
    public AnimatorOverride? clips;

    /// <summary>Replace <see cref="clips"/> for body parts that change how the creature stands and moves. The first one is for stance 1.</summary>
    public List<AnimatorOverride> stanceOverrides = [];
    [Authored] private AudioActorNoSO? _audioActor;
    [Authored] private bool _flyingActor;

    public AudioActorNoSO? audioActor
    {
        get => _audioActor.OrNull();
        set => _audioActor = value;
    }

    public bool flyingActor
    {
        get => _flyingActor;
        set => _flyingActor = value;
    }
}
