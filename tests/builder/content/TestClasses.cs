/*
 * Supplies the assets, behaviours and plain values from which builder tests make content, and lets
 * the tests see what was read, called or loaded. Everything takes many field types and records
 * calls in Heard, while Needy and Fragile give loading ways to fail. Slow notes the threads of its
 * two stages, Decode before OnLoaded. Breaks, Made and Said are static, so what one test leaves in
 * them is seen by the next unless it is reset.
 */
using System.Numerics;

namespace Tamsel.Builder.Tests;

public enum Mood { Calm, Happy, Wild }

[Flags]
public enum Parts { None = 0, Head = 1, Tail = 2, Wings = 4 }

[Authored]
public struct Price
{
    public int coins;
    public string? note;
}

/// <summary>
/// Cannot be created itself, so an entry for a Step field has to be a WaitStep or a GoStep. GoStep
/// can hold a further step, which makes nested chains possible.
/// </summary>
[Authored]
public abstract class Step
{
    public float seconds;
}

public sealed class WaitStep : Step;

public sealed class GoStep : Step
{
    public Step? next;
    public SceneObject? to;
}

public sealed class Recipe : Asset
{
    public int amount = 1;
    public Recipe? part;
    public List<Price> prices = [];
}

/// <summary>Has a field of every type that content can set.</summary>
public sealed class Everything : Behaviour
{
    public int whole;
    public float number = 1.5f;
    public double exact;
    public bool flag = true;
    public string text = "";
    public Mood mood = Mood.Happy;
    public Parts parts;
    public Vector2 two;
    public Vector3 three;
    public Quaternion turn = Quaternion.Identity;
    public Color color = Color.White;
    public Curve curve = new();
    public Gradient gradient = new();
    public LayerMask mask;
    public LocalizedText title;
    /// <summary>
    /// Starts with entries so that replacing and adding look different: content with a single 1
    /// gives [1] or [9, 9, 1].
    /// </summary>
    public List<int> numbers = [9, 9];
    public string[] words = [];
    public List<Vector3> places = [];
    public Price price;
    public List<Price> prices = [];
    public List<Step> steps = [];
    public Step? first;
    [SideFile] public string story = "";
    public Media? data;
    public SceneObject? other;
    public Everything? friend;
    public List<Transform> transforms = [];
    public Recipe? recipe;
    public Everything? template;
    public WiredEvent pressed = new();
    public WiredEvent<float> moved = new();
    [Authored] private string _secret = "";
    [Runtime] public int counter = 3;
    public Dictionary<string, int> table = [];

    public string Secret => _secret;
    /// <summary>
    /// Grows with each call below, in order: Hear, Say("a") and Feel(Mood.Wild) leave "!aWild".
    /// </summary>
    public string Heard = "";

    [Callable] public void Hear() => Heard += "!";
    [Callable] public void Say(string word) => Heard += word;
    [Callable] public void Move(float value) => Heard += value;
    [Callable] public void Feel(Mood value) => Heard += value;
    public void Closed() => Heard += "closed";
}

/// <summary>Content must set its field; otherwise the builder reports an error.</summary>
public sealed class Needy : Behaviour
{
    [Authored] private Everything _friend = null!;
    public Everything Friend => _friend;
}

[Requires(typeof(Needy))]
public sealed class NeedyFriend : Behaviour;

[Requires(typeof(Everything))]
public sealed class Companion : Behaviour;

public sealed class Parrot : Behaviour
{
    [Callable] public void Hear() { }
}

/// <summary>Can fail in its constructor or after its fields are set. Can also load an asset itself.</summary>
public sealed class Fragile : Behaviour, IFieldHooks
{
    public static bool Breaks;
    public string fault = "";
    public Recipe? recipe;

    /// <summary>
    /// Runs before content can set any field of the object, so the switch for this failure has to
    /// be static and not a field like fault.
    /// </summary>
    public Fragile()
    {
        if (Breaks)
            throw new InvalidOperationException("broken when made");
    }

    /// <summary>
    /// An empty fault does nothing, "load" fetches the shared recipe from within the hook, and
    /// other text is thrown as the message.
    /// </summary>
    void IFieldHooks.AfterRead()
    {
        if (fault == "load")
            recipe = Assets.Load<Recipe>("shared");
        else if (fault.Length > 0)
            throw new InvalidOperationException(fault);
    }
}

/// <summary>Checks on which threads it is decoded and finished.</summary>
public sealed class Slow : Asset
{
    public static int Made;
    public int size;
    public Slow? next;
    [Runtime] public int decodedOn, finishedOn;

    protected internal override void Decode()
    {
        // Decodes may run on several threads at once, where a plain increment could lose counts.
        Interlocked.Increment(ref Made);
        // The size is a time in milliseconds, so a size of 50 holds this thread long enough for
        // other decodes to overlap.
        Thread.Sleep(size);
        decodedOn = Environment.CurrentManagedThreadId;
    }

    protected internal override void OnLoaded()
    {
        // Thread ids are not 0, so 0 means "not done yet". The asset must be decoded, and its next
        // one finished, before it is finished itself; a ring of them therefore fails here.
        Assert.True(decodedOn != 0 && (!next.Exists() || next.finishedOn != 0));
        finishedOn = Environment.CurrentManagedThreadId;
    }
}

public sealed class Greet : ActionTask
{
    public static readonly List<(SceneObject?, string)> Said = [];
    public GraphValue<string> Word = "";

    protected override void OnExecute()
    {
        Said.Add((AgentObject, Word.Value!));
        EndAction();
    }
}
