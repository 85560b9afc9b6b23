namespace Prototype;

/// <summary>A sketch that lies in a level. Its <see cref="Inspiration"/> shows it to players who don't have it yet.</summary>
public class CraftInspiration : Interactable
{
    private const string Template = "interaction/pickups/CraftInspiration";

    private static SceneObject? _craftInspiration;

    /// <summary>The template of such a sketch.</summary>
    public static SceneObject? Get() => _craftInspiration.Exists() ? _craftInspiration : _craftInspiration = Assets.Load<SceneObject>(Template);

    public void Setup(string defId)
    {
        interactableDefId = InteractableDefDefines.TAKE_SKETCH;
        Get<Inspiration>()!.SketchDefId = defId;
    }
}
