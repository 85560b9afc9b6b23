/// <summary>Shows or hides an object when the player's creature enters or leaves a trigger.</summary>
[NotYetUsed("For lands with very many plants to harvest. The lands so far show them all.")]
public class HarvestCullingGroup : ManagedBehaviour
{
    [Authored] private bool _visibleOnEnter = true;
    [Authored] private bool _visibleOnExit;
    [Authored] private SceneObject _sceneObjectToCull;

    protected override void OnTriggerEnter(Collider other) => Show(other, _visibleOnEnter);

    protected override void OnTriggerExit(Collider other) => Show(other, _visibleOnExit);

    private void Show(Collider other, bool visible)
    {
        if (other.SceneObject.GetInParents<Avatar_Local>().Exists())
            _sceneObjectToCull.SetActive(visible);
    }
}
