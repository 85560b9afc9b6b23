/// <summary>Asks animators about their parameters.</summary>
public static class CoreAnimatorExtensions
{
    /// <summary>True if there is an animator and it has the parameter.</summary>
    public static bool HasParamater(this Animator? animator, string name) => animator.Exists() && animator.HasParameter(name);
}
