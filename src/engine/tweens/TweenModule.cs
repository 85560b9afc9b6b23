namespace Tamsel.Engine;

internal sealed class TweenModule : Module
{
    internal override void Start(LoopOptions options) => Tweens.Clear();

    /// <summary>Runs after <see cref="Behaviour.OnFixedUpdate"/>, before bodies move.</summary>
    internal override void FixedStep() => Tweens.StepFixed();

    /// <summary>Runs after <see cref="Behaviour.OnUpdate"/>, before routines continue.</summary>
    internal void Update() => Tweens.StepFrame();

    internal override void Settle() => Tweens.EndFrame();
    internal override void Stop() => Tweens.Clear();
}
