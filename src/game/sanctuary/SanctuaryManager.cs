/// <summary>The player's home.</summary>
public partial class SanctuaryManager : SingletonManagerBase<SanctuaryManager>;
