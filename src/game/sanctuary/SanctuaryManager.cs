/// <summary>The player's home.</summary>
public class SanctuaryManager : SingletonManagerBase<SanctuaryManager>;
