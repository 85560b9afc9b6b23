/// <summary>An interactable with a dialogue or a behaviour graph.</summary>
public class Interaction : Interactable
{
    /// <summary>The definition of a list of dialogue lines.</summary>
    [ChartDef("List")] public string dialogListDefId = "";
    public GraphOwner? behaviourTreeOwner;
    [Runtime] public GraphOwner? dialogueTreeController;

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        if (dialogListDefId.Length > 0)
            DialogUtils.GetDialogFromList(SceneObject, dialogListDefId, dialogue => dialogueTreeController = dialogue);
    }

    public override void Interact()
    {
        PlayAudioAndFX();
        if (!behaviourTreeOwner.Exists())
            dialogueTreeController.OrNull()?.StartGraph();
        else if (behaviourTreeOwner is not DialogueTreeController { IsPausing: true })
            behaviourTreeOwner.StartGraph();
    }
}
