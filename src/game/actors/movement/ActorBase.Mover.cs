// How a creature moves, whatever moves it.
public partial class ActorBase
{
    [Authored] protected ActorMoverNavType _moverNavType = ActorMoverNavType.StandardPathFind;

    public ActorMoverNavType MoverNavType
    {
        get => _moverNavType;
        set => _moverNavType = value;
    }

    public ActorMoverState MoverState { get; set; } = ActorMoverState.MoveInWorld;

    /// <summary>The look is built.</summary>
    public void BuildMover() { }

    /// <summary>It stands somewhere else, or is about to be built anew.</summary>
    public void MoverReset() { }

    public void MUpdateMover() { }
}
