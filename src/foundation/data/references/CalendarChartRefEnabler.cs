/// <summary>
/// Shows objects and materials only during an event of the calendar, such as a season. Checked once, when the level starts.
/// </summary>
public class CalendarChartRefEnabler : ManagedBehaviour
{
    [Authored]
    public struct SwappableMaterial
    {
        public MeshVisual? meshRenderer;
        public int materialIndex;
        public Material? materialOn;
    }

    [Authored] private CalendarChartRef _calendarChartRef = new();
    public SceneObject?[] enabledOnAvailable = [];
    public SceneObject?[] enabledOnUnAvailable = [];
    public SwappableMaterial[] materialsOnAvailable = [];

    protected override void MStart()
    {
        base.MStart();
        // An invalid id or an entry without availability gives null, which counts as not
        // available.
        bool available = _calendarChartRef.availabilityDefComponent?.chartDateAvailability.IsAvailable == true;
        foreach (var target in enabledOnAvailable)
            CoreSharedUtils.SetActive(target, available);
        // Runs second, so an object in both lists ends up with this loop's state.
        foreach (var target in enabledOnUnAvailable)
            CoreSharedUtils.SetActive(target, !available);
        // When not available, the loop gets an empty list and the renderers keep the materials
        // they have.
        foreach (var swap in available ? materialsOnAvailable : [])
        {
            if (!swap.meshRenderer.Exists() || !swap.materialOn.Exists())
                continue;
            // With two materials, indexes 0 and 1 are swapped, while -1 and 2 are skipped.
            if (swap.materialIndex >= 0 && swap.materialIndex < swap.meshRenderer.MaterialCount)
                swap.meshRenderer.SetMaterial(swap.materialIndex, swap.materialOn);
        }
    }
}
