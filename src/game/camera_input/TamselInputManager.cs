/// <summary>Turns devices into actions.</summary>
public partial class TamselInputManager : SingletonManagerBase<TamselInputManager>;
