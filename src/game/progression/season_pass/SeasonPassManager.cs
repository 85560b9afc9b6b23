/// <summary>The season pass.</summary>
public partial class SeasonPassManager : SingletonManagerBase<SeasonPassManager>;
