namespace Tamsel.Engine;

/// <summary>Base of components that correct a pose after the animators have set it.</summary>
public abstract class PoseStep : Component
{
    /// <summary>Steps with lower numbers run first.</summary>
    internal abstract int Order { get; }

    /// <summary>The animator that sets the pose, or null.</summary>
    internal Animator? Animator { get; private set; }

    internal abstract void Step(float seconds);

    protected override void OnEnable()
    {
        Animator = GetInParents<Animator>();
        Modules.Animation.Add(this);
    }

    protected override void OnDisable() => Modules.Animation.Remove(this);
}
