/// <summary>The end of a new player's first steps.</summary>
public class OnboardingOutroController : BehaviourBase
{
    public static bool OnboardingOutroInProgress { get; protected set; }
}
