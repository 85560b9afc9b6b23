/// <summary>Not built yet: will play cutscenes. Other features already ask whether one is running.</summary>
public class CinematicManager : SingletonManagerBase<CinematicManager>
{
    public bool IsCutsceneActive => false;
}
