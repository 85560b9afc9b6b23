/*
 * Steps the scene's physics world, and the flat one once it is in use, with the same step length
 * and interpolation share, so that both stay in time with the clock.
 */
namespace Tamsel.Engine;

internal sealed class PhysicsModule : Module
{
    internal override void BeforeFixedUpdate()
    {
        Physics.World.ShowCurrentPoses();
        Physics.FlatInUse?.ShowCurrentPoses();
    }

    internal override void FixedStep()
    {
        Physics.World.Step(Clock.FixedDeltaTime);
        Physics.FlatInUse?.Step(Clock.FixedDeltaTime);
    }

    internal override void AfterFixedSteps()
    {
        Physics.World.ShowInterpolatedPoses(Clock.StepShare);
        Physics.FlatInUse?.ShowInterpolatedPoses(Clock.StepShare);
    }

    internal override void Stop() => Physics.Close();
}
