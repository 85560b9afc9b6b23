/// <summary>Cutscenes.</summary>
public partial class CinematicManager : SingletonManagerBase<CinematicManager>
{
    public bool IsCutsceneActive => false;
}
