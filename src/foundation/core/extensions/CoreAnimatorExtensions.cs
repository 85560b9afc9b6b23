public static class CoreAnimatorExtensions
{
    public static bool HasParamater(this Animator? animator, string name) => animator.Exists() && animator.HasParameter(name);
}
