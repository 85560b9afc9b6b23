/// <summary>Cutscenes.</summary>
public partial class CinematicManager : SingletonManagerBase<CinematicManager>;
