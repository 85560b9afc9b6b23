namespace Tamsel.Engine;

/// <summary>Corrects a pose after the animators have set it.</summary>
internal interface IPoseStep
{
    /// <summary>Steps with lower numbers run first.</summary>
    int Order { get; }

    /// <summary>The animator that sets the pose, or null.</summary>
    Animator? Animator { get; }

    void Step(float seconds);
}
