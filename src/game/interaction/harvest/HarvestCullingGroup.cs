/// <summary>Things that are there only while the player's creature is inside a trigger, or outside.</summary>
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
