/// <summary>Puts wings on the player's creature, unless it wears some already.</summary>
public sealed class GiveWings : ActionTask
{
    protected override void OnExecute()
    {
        // Ending first lets the early return below leave the step finished too.
        EndAction();
        if (UserManager.Me is not { ActiveAvatarLookItem: { } look } me || me.HasWings(inNeedsToBeEquipped: true))
            return;
        // Wings must fit the creature's class and not be blank. The lowest defID wins, so the
        // choice doesn't depend on the order of the inventory.
        var wings = me.Inventory.GetAllOfType(ItemType.BodyPart)
            .Select(static item => item.GetDefComponent<ActorBodyPartDefComponent>())
            .OfType<ActorBodyPartDefComponent>()
            .Where(part => part is { blank: false, bodyPartNodeDefID: ActorBodyPartNodeDefDefines.WINGS }
                && part.actorClassDef.DefID == look.info.actorClassDefID)
            .MinBy(static part => part.defID);
        look.info.SetBodyPart(wings);
        // Saving isn't awaited, so the tutorial is queued at once.
        look.SaveAndApply(ActorInfoDirtyType.BodyBodyParts).FireAndForget();
        UI_Window_GlideTutorial.QueueWindow();
    }
}
