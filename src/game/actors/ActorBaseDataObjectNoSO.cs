/// <summary>What all creatures of a class share beside their looks; on the root of the class's data.</summary>
public class ActorBaseDataObjectNoSO : BehaviourBase
{
    public AnimatorController? animatorController;

    /// <summary>The class's own clips in the place of some that the controller has.</summary>
    public AnimatorOverride? clips;

    /// <summary>For body parts that change the whole stance: the first one serves stance 1.</summary>
    public List<AnimatorController> stanceOverrides = [];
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
