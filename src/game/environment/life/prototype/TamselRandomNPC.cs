namespace Prototype;

/// <summary>Puts a creature with the usual look at its place as soon as the player is in the world.</summary>
public class TamselRandomNPC : ManagedBehaviour
{
    private const float CheckSeconds = 0.5f;

    [Authored] private float _disableRange = 50;
    [Authored] private bool _disableOffScreen = true;
    [Authored] private float _modelScale = 1.75f;
    private ActorBase? _actorBase;

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(Spawn());
    }

    private IEnumerator Spawn()
    {
        while (!Avatar_Local.instance.Exists())
            yield return Wait.Seconds(CheckSeconds);
        var look = BaseDef.GetDefComponent<ActorInfoDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true)?.serializedActorInfo;
        _actorBase = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_DUMMY, look?.Clone<AvatarInfo>(), Transform.Position, Transform.Rotation);
        if (!_actorBase.Exists())
        {
            Dbg.LogError($"{SceneObject.Path}: the creature could not be made", this);
            yield break;
        }
        // Strangers have no name that players could read.
        _actorBase.UseBubble = false;
        _actorBase.Transform.SetParentAndResetToZero(Transform);
        _actorBase.Transform.LocalScale = new Vector3(_modelScale);
        // Switching the creature off would end the loading of its parts.
        while (_actorBase.Exists() && _actorBase.BuildState != ActorBuildState.Built)
            yield return null;
        if (!_actorBase.Exists())
            yield break;
        EnableInRangeToLocalActor.Setup(SceneObject, _actorBase.SceneObject, _disableRange, _disableOffScreen);
    }
}
