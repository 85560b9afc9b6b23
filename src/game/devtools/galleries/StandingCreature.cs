/// <summary>Stands a creature into a gallery.</summary>
public sealed class StandingCreature : Behaviour
{
    /// <summary>A class for the look that it begins with, or any other def with a look.</summary>
    [ChartDef("")] public string lookDefID = CraftableItemDefDefines.CLASS00_REDFOX;

    /// <summary>The action that the creature plays from the beginning.</summary>
    public ActorActionType action;

    protected override void OnStart()
    {
        if (BaseDef.GetDefComponent<ActorInfoDefComponent>(lookDefID, true) is not { } look)
            return;
        var creature = SceneObject.Add<ActorBase>();
        creature.SetNewInfo(look.serializedActorInfo.Clone<ActorInfo>(), (_, _) => creature.SetAction(action));
    }
}
