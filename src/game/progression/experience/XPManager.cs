/// <summary>Levels and experience.</summary>
public class XPManager : SingletonManagerBase<XPManager>;
