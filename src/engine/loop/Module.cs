namespace Tamsel.Engine;

/// <summary>A subsystem of the engine with its places in the frame. All steps are optional.</summary>
internal abstract class Module
{
    internal virtual void Start(LoopOptions options) { }

    /// <summary>First in the frame: devices are read, pointer and key events delivered.</summary>
    internal virtual void Input() { }

    /// <summary>Before the fixed updates of the behaviours, in each physics step.</summary>
    internal virtual void BeforeFixedUpdate() { }

    /// <summary>After the fixed updates of the behaviours.</summary>
    internal virtual void FixedStep() { }

    /// <summary>Once a frame after its physics steps, also when it held none, before updates.</summary>
    internal virtual void AfterFixedSteps() { }

    /// <summary>After updates, routines and tasks, before the late pass.</summary>
    internal virtual void Animate() { }

    /// <summary>After the late pass: particles, sound positions, interface layout and meshes.</summary>
    internal virtual void Settle() { }

    internal virtual void Draw() { }

    internal virtual void Stop() { }
}
