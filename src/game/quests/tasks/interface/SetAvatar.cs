/// <summary>Gives the player's creature another look: that of a definition.</summary>
public sealed class SetAvatar : NetworkActionTask
{
    /// <summary>The class of creatures with the look.</summary>
    [ChartDef("ActorClass")] public string classID = "";

    protected override void OnExecute()
    {
        if (UserManager.Me?.ActiveAvatarLookItem is not { } look || BaseDef.GetDef(classID)?.GetComponent<ActorInfoDefComponent>() is not { } model)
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
