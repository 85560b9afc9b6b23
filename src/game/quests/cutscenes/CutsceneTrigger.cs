/// <summary>Asks for a cutscene when a creature enters the volume.</summary>
[NotYetUsed("For films that begin at a place. The films so far begin in the graph of a quest.")]
public class CutsceneTrigger : BehaviourBase
{
    [Authored] private Cutscene _cutsceneToPlay;

    /// <summary>
    /// The prefix global:: is needed because the property hides the type of the same name. It
    /// throws before the manager is initialized and also when its instance is gone.
    /// </summary>
    public static CinematicManager CinematicManager =>
        global::CinematicManager.Initialized && global::CinematicManager.instance.OrNull() is { } manager
            ? manager
            : throw new InvalidOperationException("CinematicManager not initialized");

    protected virtual bool IsTriggerConditionMet(Collider other) => true;

    protected override void OnTriggerEnter(Collider other)
    {
        // Read before the conditions, so without a manager this throws even for a collider that
        // would start nothing.
        var manager = CinematicManager;
        if (manager.IsAutoPlayFunctionalityEnabled && IsTriggerConditionMet(other))
            manager.TryPlayCutscene(_cutsceneToPlay);
    }
}

/// <summary>Only reacts to creatures that move in about the right direction.</summary>
[NotYetUsed("See CutsceneTrigger.")]
public class CutsceneTriggerDirectional : CutsceneTrigger
{
    [Authored] private Vector3 _velocityDirection;
    /// <summary>
    /// The limit itself still passes: with 45, a walker 45 degrees off the direction counts and one
    /// at 46 doesn't.
    /// </summary>
    [Authored] private float _angularThresholdEpsilonDegrees = 45;

    /// <summary>
    /// A collider without a CharacterController never meets the condition.
    /// </summary>
    protected override bool IsTriggerConditionMet(Collider other) =>
        other.Get<CharacterController>().OrNull() is { } walker
        && Maths.Angle(_velocityDirection, walker.Velocity) <= _angularThresholdEpsilonDegrees;
}
