/// <summary>Values that all shaders share.</summary>
public partial class GlobalShaderManager : SingletonManagerBase<GlobalShaderManager>;
