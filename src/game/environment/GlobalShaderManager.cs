/// <summary>Values that all shaders share.</summary>
public partial class GlobalShaderManager : SingletonManagerBase<GlobalShaderManager>
{
    /// <summary>Gives one material every global value.</summary>
    public void ApplyToMaterial(Material material) { }
}
