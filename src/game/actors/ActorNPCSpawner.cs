/// <summary>Puts a character into the level: a creature that belongs to no player.</summary>
public class ActorNPCSpawner : ManagedBehaviour
{
    /// <summary>The kind of object to make. Its template has an <see cref="NPCBase"/>.</summary>
    [ChartDef("WorldObject")] public string actorPrefabDefID = "";

    /// <summary>The definition with the character's look and name.</summary>
    [ChartDef("ActorNPC")] public string actorNPCDefID = "";

    /// <summary>Turns the character to the player who comes near.</summary>
    [Authored] private bool _facePlayer = true;

    /// <summary>The character, once it has been built.</summary>
    [Runtime] public SceneObject? actorSpawned;

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        InstantiateActor();
    }

    private void InstantiateActor()
    {
        if (ActorNPCChartData.GetDefWithDefID(actorNPCDefID, true) is not { } def)
        {
            Dbg.LogError($"Unable to spawn NPC with defID {actorNPCDefID}, defID not found", this);
            return;
        }
        var look = def.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo.Clone<ActorInfo>();
        NPCBase.CreateNPC(actorPrefabDefID, def, look, Transform.Position, Transform.Rotation, TakeActor, true);
    }

    private void TakeActor(SceneObject actor, ActorInfo look)
    {
        if (!this.Exists())
        {
            actor.Destroy();
            return;
        }
        actorSpawned = actor;
        actor.SetParent(SceneObject, keepWorld: false);
        actor.Transform.ResetLocal();
        if (_facePlayer)
            actor.GetOrAdd<FaceLocalPlayer>();
    }
}
