// Shows only the outline of a creature, filled with one colour.
public partial class ActorBase
{
    [Authored] protected bool _applySilhouette;
    public Color silhouetteColor = new(0.5f, 0.5f, 0.5f);
    private List<SilhouetteOutline> _silhouettes = [];

    public bool ApplySilhouette => _applySilhouette;

    private void BuildSilhouettes()
    {
        _silhouettes = [];
        // Includes inactive objects, so that a part that is shown later has its outline too. Parts
        // and clothing have to be there before this call.
        foreach (var visual in SceneObject.GetAllInChildren<Visual>(inactive: true))
        {
            // The outline takes the colour as it is now.
            if (visual is MeshVisual or SkinVisual)
                _silhouettes.Add(visual.SceneObject.Add<SilhouetteOutline>(outline => outline.OutlineColor = silhouetteColor));
        }
    }
}
