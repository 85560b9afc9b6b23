/// <summary>Stands a creature with a look of its own into a gallery.</summary>
public sealed class GalleryCreature : Behaviour
{
    /// <summary>The species whose own look it takes, if it has none.</summary>
    public string classDefID = "";
    public ActorInfo look = new();

    protected override void OnStart()
    {
        var shown = look.actorClassDefID.Length > 0 ? look : BaseDef.GetDefComponent<ActorInfoDefComponent>(classDefID, true)?.serializedActorInfo;
        if (shown is not null)
            SceneObject.Add<ActorBase>().SetNewInfo(shown);
    }
}
