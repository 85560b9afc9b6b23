/// <summary>Not built yet: will play the last scene of the tutorial for new players.</summary>
public class OnboardingOutroController : BehaviourBase
{
    public static bool OnboardingOutroInProgress { get; protected set; }
}
