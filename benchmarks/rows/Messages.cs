/*
 * Measures the message bus twice: its time against direct delegate calls, and the bytes it
 * allocates. Messages registers ten listeners and keeps ten equal ones in an array, then sends the
 * same message to both groups. MessageAllocations lets a behaviour send one message in its update.
 * Both start the core first, because it brings the message manager.
 */
namespace Tamsel.Benchmarks;

/// <summary>The message bus against delegates that are called one after another.</summary>
internal sealed class Messages : Ratio
{
    private const int Listeners = 10;

    private sealed class Knock : Message
    {
        internal int Strength = 1;
    }

    private sealed class Door
    {
        private int _heard;

        /// <summary>Listeners differ, as in a game. The compiler would merge calls of a single method into the loop.</summary>
        internal Action<Knock> Ear(int kind) => (kind % 5) switch
        {
            0 => knock => _heard += knock.Strength,
            1 => knock => _heard += knock.Strength * 2,
            2 => knock => _heard -= knock.Strength,
            3 => knock => _heard = knock.Strength,
            _ => knock => _heard ^= knock.Strength,
        };
    }

    private readonly Action<Knock>[] _direct = new Action<Knock>[Listeners];
    private readonly Knock _knock = new();

    internal override string What => "a message to 10 listeners";
    internal override string Against => "10 delegates called directly";
    internal override double Aim => 3;

    protected override void SetUp()
    {
        Roots.Start();
        for (int i = 0; i < Listeners; i++)
        {
            // Each listener has a Door of its own, and the array gets a separate Door with the
            // same kind of listener. Kinds repeat after five, so 0 and 5 do the same sum.
            CoreMessageManager.AddListener(new Door().Ear(i));
            _direct[i] = new Door().Ear(i);
        }
    }

    protected override void Run()
    {
        // A run makes 1000 sends to 10 listeners, so 10,000 calls, the same number as in the
        // reference.
        for (int i = 0; i < 1000; i++)
            CoreMessageManager.SendMessage(_knock);
    }

    protected override void RunReference()
    {
        for (int i = 0; i < 1000; i++)
        {
            foreach (var listener in _direct)
                listener(_knock);
        }
    }
}

internal sealed class MessageAllocations : Allocations
{
    private sealed class Knock : Message;

    private sealed class Knocker : Behaviour
    {
        /// <summary>
        /// The message is created once and sent again each time, so creating it doesn't count among
        /// the bytes of a frame.
        /// </summary>
        private readonly Knock _knock = new();
        protected internal override void OnUpdate() => CoreMessageManager.SendMessage(_knock);
    }

    private sealed class Door
    {
        internal int Heard;
        internal void Hear(Knock knock) => Heard++;
    }

    internal override string What => "bytes for a message to 10 listeners";
    internal override double Aim => 0;

    protected override void SetUp()
    {
        Roots.Start();
        for (int i = 0; i < 10; i++)
            CoreMessageManager.AddListener<Knock>(new Door().Hear);
        new SceneObject().Add<Knocker>();
    }
}
