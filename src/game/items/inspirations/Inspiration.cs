/// <summary>A place in the world where players find a sketch. Whoever has the sketch no longer sees it there.</summary>
public class Inspiration : BehaviourBase
{
    [Authored, ChartDef("CraftableItem")] private string _sketchDefId = "";

    private bool IsFound => UserManager.Me?.Inventory.GetItemByDefId(_sketchDefId) is not null;

    protected override void OnStart()
    {
        if (IsFound)
            SceneObject.SetActive(false);
        else
            this.Listen<InventoryItemAddedEvent>(OnItemAdded);
    }

    private void OnItemAdded(InventoryItemAddedEvent _)
    {
        if (SceneObject.ActiveSelf)
            StartRoutine(LeaveOnceFound());
    }

    /// <summary>The server ends the player's interaction after it has given the sketch. Until then, the object must stay.</summary>
    private IEnumerator LeaveOnceFound()
    {
        if (!IsFound)
            yield break;
        while (InteractionManager.instance.OrNull() is { CanInteract: false })
            yield return null;
        SceneObject.SetActive(false);
    }
}
