/// <summary>A key that plays a state of an animator, or changes one of its parameters.</summary>
[Authored]
public class PlayAnimationShortcut
{
    public string name = "";
    public Key button;
}

/// <summary>Lets developers try the states and parameters of an animator with keys.</summary>
public class AnimationHelper : BehaviourBase
{
    private const float FadeSeconds = 0.1f, FloatStep = 0.1f;

    [Authored] protected List<PlayAnimationShortcut> _animShortcuts = [], _floatParameters = [], _intParameters = [], _boolParameters = [];
    [Authored] protected List<PlayAnimationShortcut> _triggerParameters = [];
    protected Animator? _animator;

    protected override void OnStart() => _animator = Get<Animator>();

    protected override void OnUpdate()
    {
        if (!_animator.Exists())
            _animator = FindAnimator();
        if (Keyboard.AnyPressed && _animator.Exists())
            UseKeys(_animator, Keyboard.WasPressed);
    }

    protected virtual Animator? FindAnimator() => SceneObject.GetInChildren<Animator>();

    /// <param name="raisesFloat">Whether the key of a parameter raises it in this frame. Otherwise the parameter falls.</param>
    protected void UseKeys(Animator animator, Func<Key, bool> raisesFloat)
    {
        foreach (var shortcut in _animShortcuts)
        {
            if (Keyboard.WasPressed(shortcut.button))
                animator.CrossFade(shortcut.name, FadeSeconds);
        }
        foreach (var shortcut in _floatParameters)
        {
            float step = raisesFloat(shortcut.button) ? FloatStep : -FloatStep;
            animator.SetFloat(shortcut.name, Maths.Clamp01(animator.GetFloat(shortcut.name) + step));
        }
        foreach (var shortcut in _intParameters)
        {
            if (Keyboard.WasPressed(shortcut.button))
                animator.SetInt(shortcut.name, animator.GetInt(shortcut.name) + 1);
        }
        foreach (var shortcut in _boolParameters)
            animator.SetBool(shortcut.name, Keyboard.IsHeld(shortcut.button));
        foreach (var shortcut in _triggerParameters)
        {
            if (Keyboard.WasPressed(shortcut.button))
                animator.SetTrigger(shortcut.name);
        }
    }
}
