/// <summary>Gives the player's creature another look: that of a definition.</summary>
public sealed class SetAvatar : NetworkActionTask
{
    /// <summary>The class of creatures with the look. Empty for the first look of the player's own.</summary>
    [ChartDef("ActorClass")] public string classID = "";

    protected override void OnExecute()
    {
        var look = UserManager.Me?.ActiveAvatarLookItem;
        if (look is null || BaseDef.GetDef(classID.Length > 0 ? classID : look.info.actorClassDefID)?.GetComponent<ActorInfoDefComponent>()
            is not { } model)
        {
            Dbg.LogError($"{Owner.Path}: {nameof(SetAvatar)} needs a player with a creature, and a definition with a look instead of \"{classID}\".");
            EndAction(false);
            return;
        }
        model.serializedActorInfo.CopyOver(look.info);
        look.SaveAndApply().FireAndForget();
        EndAction();
    }
}
