/// <summary>Stands a creature into a scene, for those that nobody steers and no server knows.</summary>
public sealed class StandingCreature : Behaviour
{
    /// <summary>A class for the look that it begins with, or any other def with a look.</summary>
    public string lookDefID = "1929";

    /// <summary>What it does from the beginning.</summary>
    public ActorActionType action;

    private ActorBase? _creature;

    /// <summary>It can be seen, or never will.</summary>
    public bool IsReady { get; private set; }

    protected override void OnStart()
    {
        if (BaseDef.GetDefComponent<ActorInfoDefComponent>(lookDefID, true) is { } look)
            (_creature = SceneObject.Add<ActorBase>()).SetNewInfo(look.serializedActorInfo.Clone<ActorInfo>(), (_, _) => _creature!.SetAction(action));
    }

    protected override void OnUpdate() => IsReady = !_creature.Exists() || _creature.BuildState == ActorBuildState.Built;
}
