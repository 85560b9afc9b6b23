/// <summary>Levels and experience.</summary>
public partial class XPManager : SingletonManagerBase<XPManager>;
