/// <summary>Not built yet: will count experience and levels.</summary>
public class XPManager : SingletonManagerBase<XPManager>;
