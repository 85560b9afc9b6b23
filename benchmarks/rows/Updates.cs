/*
 * Compares the engine's update pass over 10,000 behaviours with a loop over as many plain objects.
 * Four behaviour classes and four plain ones do matching additions, so the difference lies in how
 * the methods are reached. SetUp creates both sets in the same order of classes, and Run calls the
 * ticks directly, without the rest of a frame.
 */
namespace Tamsel.Benchmarks;

/// <summary>The update pass of a frame in which 10,000 behaviours of four classes do next to nothing.</summary>
internal sealed class Updates : Ratio
{
    private const int Count = 10_000;

    /// <summary>
    /// The reference has only a virtual call and a counter, with no engine class below it.
    /// </summary>
    private abstract class Plain
    {
        internal int Calls;
        internal abstract void OnUpdate();
    }

    private sealed class PlainA : Plain { internal override void OnUpdate() => Calls++; }
    private sealed class PlainB : Plain { internal override void OnUpdate() => Calls += 2; }
    private sealed class PlainC : Plain { internal override void OnUpdate() => Calls += 3; }
    private sealed class PlainD : Plain { internal override void OnUpdate() => Calls += 4; }

    /// <summary>
    /// These four match PlainA to PlainD in the amounts they add. The two groups must be changed
    /// together.
    /// </summary>
    private sealed class A : Behaviour { private int _calls; protected internal override void OnUpdate() => _calls++; }
    private sealed class B : Behaviour { private int _calls; protected internal override void OnUpdate() => _calls += 2; }
    private sealed class C : Behaviour { private int _calls; protected internal override void OnUpdate() => _calls += 3; }
    private sealed class D : Behaviour { private int _calls; protected internal override void OnUpdate() => _calls += 4; }

    private readonly Plain[] _plain = new Plain[Count];

    internal override string What => "updating 10,000 behaviours";
    internal override string Against => "10,000 virtual methods in an array";
    internal override double Aim => 2;

    protected override void SetUp()
    {
        for (int i = 0; i < Count; i++)
        {
            // Classes alternate, so that each call in the loop goes to another method than the one
            // before: objects 0 to 3 are A, B, C and D, and 4 is A again.
            _plain[i] = (i % 4) switch { 0 => new PlainA(), 1 => new PlainB(), 2 => new PlainC(), _ => new PlainD() };
            new SceneObject().Add((i % 4) switch { 0 => typeof(A), 1 => typeof(B), 2 => typeof(C), _ => typeof(D) });
        }
    }

    protected override void Run()
    {
        Ticks.Start();
        Ticks.Update();
    }

    protected override void RunReference()
    {
        foreach (var plain in _plain)
            plain.OnUpdate();
    }
}
