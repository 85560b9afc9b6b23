/*
 * Compares a quest manager's update with a bare loop over the same 5,000 behaviours. SetUp starts
 * the core with a Driver as its quest manager and then creates the behaviours. Run goes through
 * the manager, and RunReference calls each behaviour from the array, so both sides end in the same
 * MUpdate methods.
 */
namespace Tamsel.Benchmarks;

/// <summary>A manager's frame with 5,000 managed behaviours, against a plain loop over them.</summary>
internal sealed class ManagedUpdates : Ratio
{
    private const int Count = 5000;

    [ManagedBehaviourManager("QuestManager")]
    private abstract class Managed : ManagedBehaviour
    {
        protected int Calls;
        /// <summary>
        /// Opens the protected MUpdate to the plain loop.
        /// </summary>
        internal void Update() => MUpdate();
    }

    private sealed class A : Managed { protected override void MUpdate() => Calls++; }
    private sealed class B : Managed { protected override void MUpdate() => Calls += 2; }
    private sealed class C : Managed { protected override void MUpdate() => Calls += 3; }
    private sealed class D : Managed { protected override void MUpdate() => Calls += 4; }

    private sealed class Driver : QuestManager
    {
        internal void Frame() => OnUpdate();
    }

    private Driver _driver = null!;
    private readonly Managed[] _managed = new Managed[Count];

    internal override string What => "updating 5,000 managed behaviours";
    internal override string Against => "a plain loop over them";
    internal override double Aim => 2;

    protected override void SetUp()
    {
        Roots.Start(Roots.Template<Driver>());
        // The cast holds because Roots.Start was given a Driver as template, and it has run a
        // frame before it returns.
        _driver = (Driver)QuestManager.instance!;
        for (int i = 0; i < Count; i++)
            _managed[i] = (Managed)new SceneObject().Add((i % 4) switch { 0 => typeof(A), 1 => typeof(B), 2 => typeof(C), _ => typeof(D) });
    }

    protected override void Run() => _driver.Frame();

    protected override void RunReference()
    {
        foreach (var managed in _managed)
            managed.Update();
    }
}
