namespace Tamsel.Engine;

internal sealed class TweenModule : Module
{
    internal override void Start(LoopOptions options) => Tweens.Clear();

    /// <summary>After the fixed updates, before bodies move.</summary>
    internal override void FixedStep() => Tweens.StepFixed();

    /// <summary>After the updates of the behaviours, before routines go on.</summary>
    internal void Update() => Tweens.StepFrame();

    internal override void Settle() => Tweens.EndFrame();
    internal override void Stop() => Tweens.Clear();
}
