// The materials of a creature, see ActorMaterials.
public partial class ActorBase
{
    private readonly ActorMaterials _materials;

    /// <summary>Whether the creature becomes see-through right before the camera, see <see cref="TamselCamera"/>.</summary>
    protected internal virtual bool FadesNearCamera => false;

    public void BuildMaterial() => _materials.Build();

    /// <inheritdoc cref="ActorMaterials.Refresh"/>
    public void RefreshMaterial() => _materials.Refresh();

    public void ApplyMaterialKeywords() => _materials.ApplyKeywords();

    [NotYetUsed("For scenes that light creatures in a colour of their own.")]
    public void SetFakeLightColors(Color inMultColor, Color inAddColor) => _materials.SetLight(inMultColor, inAddColor);
}
