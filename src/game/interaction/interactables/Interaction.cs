/// <summary>Something that talks or does what a graph says.</summary>
public class Interaction : Interactable
{
    /// <summary>A list of things to say.</summary>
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
        if (behaviourTreeOwner.Exists())
            behaviourTreeOwner.StartGraph();
        else
            dialogueTreeController.OrNull()?.StartGraph();
    }
}
