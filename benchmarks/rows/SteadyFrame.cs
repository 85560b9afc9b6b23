/*
 * Counts the bytes of a frame with 1,000 busy objects. Each one moves in its update, turns in its
 * fixed update, clears its change flag afterwards and keeps an endless routine running.
 */
using System.Collections;
using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>1,000 objects that move, turn and wait in routines, as in a running game.</summary>
internal sealed class SteadyFrame : Allocations
{
    private sealed class Busy : Behaviour
    {
        protected override void OnEnable() => StartRoutine(Blink());

        private IEnumerator Blink()
        {
            while (true)
            {
                yield return Wait.Seconds(0.1f);
                yield return null;
            }
        }

        protected internal override void OnUpdate() => Transform.Move(Vector3.UnitX * Clock.DeltaTime);
        protected internal override void OnFixedUpdate() => Transform.Turn(new Vector3(0, 1, 0));
        protected internal override void OnLateUpdate() => Transform.HasChanged = false;
    }

    internal override string What => "bytes allocated in a steady frame";
    internal override double Aim => 0;

    protected override void SetUp()
    {
        for (int i = 0; i < 1000; i++)
            new SceneObject("busy", i % 10 == 0 ? null : Scenes.Active.Roots[^1]).Add<Busy>();
    }
}
