namespace Ardmoth;

/// <summary>An object that can check its own settings.</summary>
public interface IValidates
{
    [NotYetUsed("Belongs to the helpers in CollectionExtension and SceneObjectExtension.")]
    bool IsValid();
}
