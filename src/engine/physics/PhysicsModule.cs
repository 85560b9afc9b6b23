namespace Tamsel.Engine;

internal sealed class PhysicsModule : Module
{
    internal override void BeforeFixedUpdate() => Physics.World.ShowTruth();
    internal override void FixedStep() => Physics.World.Step(Clock.FixedDeltaTime);
    internal override void AfterFixedSteps() => Physics.World.ShowBetween(Clock.StepShare);
    internal override void Stop() => Physics.Close();
}
