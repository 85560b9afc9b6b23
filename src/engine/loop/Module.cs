namespace Tamsel.Engine;

/// <summary>A subsystem of the engine. Each method runs at a fixed point of the frame; a module overrides those it needs.</summary>
internal abstract class Module
{
    internal virtual void Start(LoopOptions options) { }

    /// <summary>The first step of a frame: reads devices and delivers pointer and key events.</summary>
    internal virtual void Input() { }

    /// <summary>In each physics step, before <see cref="Behaviour.OnFixedUpdate"/>.</summary>
    internal virtual void BeforeFixedUpdate() { }

    /// <summary>In each physics step, after <see cref="Behaviour.OnFixedUpdate"/>.</summary>
    internal virtual void FixedStep() { }

    /// <summary>Once a frame, after its physics steps and before updates. Also runs when the frame had no physics step.</summary>
    internal virtual void AfterFixedSteps() { }

    /// <summary>After updates, routines and tasks, before <see cref="Behaviour.OnLateUpdate"/>.</summary>
    internal virtual void Animate() { }

    /// <summary>After <see cref="Behaviour.OnLateUpdate"/>: particles, sound positions, interface layout and meshes.</summary>
    internal virtual void Settle() { }

    internal virtual void Draw() { }

    internal virtual void Stop() { }
}
