/// <summary>A creature that belongs to no player.</summary>
public class NPCBase : ActorBase
{
    private string? _name;

    [Runtime] public BaseDef? NPCDef;

    /// <summary>What has put the character into the level. Null in windows.</summary>
    [Runtime] public ActorNPCSpawner? Spawner;

    public override string ActorName => _name ??= NPCDef is null ? Name
        : NPCDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedName is { Length: > 0 } localized ? localized : NPCDef.defName;

    /// <summary>Gives the joints their normal size back. An animation that was cut off may have left them small.</summary>
    protected override void MOnDisable()
    {
        base.MOnDisable();
        foreach (var animator in Animators)
        {
            foreach (var node in animator.GetAllInChildren<Transform>(inactive: true))
            {
                if (!ReferenceEquals(node, animator.Transform))
                    node.LocalScale = Vector3.One;
            }
        }
    }

    /// <param name="inWorldObjectDefID">The kind of object to make.</param>
    /// <param name="inNPCDef">The definition of the character.</param>
    /// <param name="inInfo">The look.</param>
    /// <param name="position">Where the character stands.</param>
    /// <param name="rotation">Where it looks.</param>
    /// <param name="inFinishedCallback">Called when the character has been built.</param>
    /// <param name="inUseBubble">Whether its name floats above it.</param>
    public static NPCBase? CreateNPC(string inWorldObjectDefID, BaseDef inNPCDef, ActorInfo? inInfo, Vector3 position, Quaternion rotation,
        Action<SceneObject, ActorInfo>? inFinishedCallback, bool inUseBubble)
    {
        if (CreateActor(inWorldObjectDefID, inInfo, position, rotation, inFinishedCallback) is not NPCBase actor)
        {
            Dbg.LogError("CreateNPC called with worldobject that isn't NPCBase");
            return null;
        }
        actor.UseBubble = inUseBubble;
        actor.NPCDef = inNPCDef;
        return actor;
    }
}
