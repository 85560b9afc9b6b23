/// <summary>Not built yet: will manage the player's home.</summary>
public class SanctuaryManager : SingletonManagerBase<SanctuaryManager>;
