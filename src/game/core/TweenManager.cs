/// <summary>Tells the tweens how many there will be at a time.</summary>
public partial class TweenManager : SingletonManagerBase<TweenManager>;
