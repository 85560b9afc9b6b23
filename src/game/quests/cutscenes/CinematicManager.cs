/// <summary>Cutscenes.</summary>
public class CinematicManager : SingletonManagerBase<CinematicManager>
{
    public bool IsCutsceneActive => false;
}
