/// <summary>Like <see cref="AnimationHelper"/>, with a controller for tests. Parameters rise as long as their key is held.</summary>
public class AnimTest_Keys : AnimationHelper
{
    internal const string TestController = "ui/developer/AnimTest_Override";

    protected override void OnUpdate()
    {
        if (!_animator.Exists())
            _animator = FindAnimator();
        if (_animator.Exists())
            UseKeys(_animator, Keyboard.IsHeld);
    }

    protected override Animator? FindAnimator()
    {
        var animator = base.FindAnimator();
        if (animator.Exists())
            animator.Controller = Assets.Load<AnimatorController>(TestController);
        return animator;
    }
}
