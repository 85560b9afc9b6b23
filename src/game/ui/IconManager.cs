/// <summary>Pictures of items and creatures.</summary>
public partial class IconManager : SingletonManagerBase<IconManager>;
