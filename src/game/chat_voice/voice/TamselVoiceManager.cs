/// <summary>Voice chat.</summary>
public partial class TamselVoiceManager : SingletonManagerBase<TamselVoiceManager>;
