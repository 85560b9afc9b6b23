// Gliding, see ActorGlide.
public partial class ActorBase
{
    /// <summary><see cref="GlideFalling"/> means that the creature has ended a glide but is still in the air.</summary>
    public enum EGlideState { None = 0, Gliding = 1, GlideFalling = 2 }

    private readonly ActorGlide _glide;

    /// <summary>True if the creature wears wings. "No wings" is also a body part, which does not count.</summary>
    public bool HasWings => GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.WINGS)?.bodyPartInfo.BodyPartDefComponent is { blank: false };

    public EGlideState GlideState
    {
        get => _glide.State;
        set => _glide.State = value;
    }

    /// <summary>Starts a glide with <see cref="EGlideState.Gliding"/>, and ends it with one of the other states.</summary>
    public void ChangeGlidingState(EGlideState state) => _glide.Change(state);

    [NotYetUsed("Glides end by themselves.")]
    public void SetGlidingStateToFalse() => _glide.End();

    protected void OnGlideResponse(WorldObjectGlideMessage message) => _glide.OnResponse(message);
    public void SetGlideWingTraceEnabled(bool enabled) => _glide.ShowTraces(enabled);
}
