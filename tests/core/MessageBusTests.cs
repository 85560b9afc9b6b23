/*
 * Tests the message bus: which listeners a message reaches, how changes during a dispatch are
 * handled, and how one-shot listeners, awaited messages and the message pool behave. Most tests
 * start a core, since the bus comes with it, and register listeners made by Ears. Each of these
 * writes its name to _heard, and TakeHeard returns the names in the order of the calls and empties
 * the list, so one assertion covers both who was called and when.
 */
namespace Tamsel.Core.Tests;

public class MessageBusTests : GameTest
{
    private class Knock : Message;

    /// <summary>
    /// Adds nothing to Knock; it serves to show that a listener for a base type does not hear a
    /// derived message sent under its own type.
    /// </summary>
    private class Loud : Knock;

    private class Letter(string tag) : TaggedMessage(tag);

    private sealed class Pooled : Message
    {
        internal int value;

        /// <summary>
        /// Takes a used message from the pool if there is one and makes a new one otherwise. The
        /// value must be set in both cases, because ReturnToPool has cleared it.
        /// </summary>
        internal static Pooled Create(int value)
        {
            var message = CoreMessageManager.MessagePool.RemoveMessageFromPool<Pooled>() ?? new Pooled();
            message.value = value;
            return message;
        }

        /// <summary>
        /// The value is cleared before the message goes into the pool, since the next Create may
        /// hand out this same object.
        /// </summary>
        public override void ReturnToPool()
        {
            value = 0;
            CoreMessageManager.MessagePool.AddMessageToPool(this);
        }
    }

    /// <summary>Makes a listener that records its calls and can run an action.</summary>
    private sealed class Ear(string name, List<string> heard, Action? reaction = null)
    {
        /// <summary>
        /// The name is noted before the reaction runs, so a listener that throws still counts as
        /// called.
        /// </summary>
        internal void Hear(IMessage message)
        {
            heard.Add(name);
            reaction?.Invoke();
        }
    }

    private readonly List<string> _heard = [];

    /// <summary>
    /// Hear takes any IMessage and so fits an Action of each message type; the class constraint is
    /// needed for that conversion. Every call makes a new Ear, so two listeners with the same name
    /// are still different callbacks.
    /// </summary>
    private Action<T> Ears<T>(string name, Action? reaction = null) where T : class, IMessage => new Ear(name, _heard, reaction).Hear;

    private string TakeHeard()
    {
        string heard = string.Join(' ', _heard);
        _heard.Clear();
        return heard;
    }

    [Fact]
    public void Keys_and_tags_decide_which_listeners_are_called()
    {
        Roots.Start();
        CoreMessageManager.AddListener(Ears<Knock>("knock"));
        CoreMessageManager.AddListener(Ears<Message>("message"));
        CoreMessageManager.AddListener(Ears<Letter>("all"));
        CoreMessageManager.AddListener(Ears<Letter>("ann"), "ann");
        CoreMessageManager.AddListener(Ears<Letter>("bob"), "bob");
        CoreMessageManager.AddListener("door", Ears<Message>("door"));

        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("knock", TakeHeard());
        // The key is the type argument and not the type of the object. Here it is inferred as
        // Loud, for which nobody listens, while SendMessage<Knock> with the same kind of object
        // reaches "knock".
        CoreMessageManager.SendMessage(new Loud());
        Assert.Equal("", TakeHeard());
        CoreMessageManager.SendMessage<Knock>(new Loud());
        Assert.Equal("knock", TakeHeard());
        CoreMessageManager.SendMessage<Message>(new Knock());
        Assert.Equal("message", TakeHeard());
        // A tagged send reaches the listeners without a tag and those with the same tag, but not
        // "bob". A plain send of the same letter reaches only those without a tag.
        CoreMessageManager.SendTaggedMessage(new Letter("ann"));
        Assert.Equal("all ann", TakeHeard());
        CoreMessageManager.SendMessage(new Letter("ann"));
        Assert.Equal("all", TakeHeard());
        var letter = new Letter("");
        // The name "door" replaces the type as the key, so the listeners for Letter stay silent,
        // and the bus writes the name into EventId.
        CoreMessageManager.SendMessage("door", letter);
        Assert.Equal(("door", "door"), (TakeHeard(), letter.EventId));
    }

    [Fact]
    public void A_failing_listener_does_not_stop_the_others()
    {
        Roots.Start();
        CoreMessageManager.AddListener(Ears<Knock>("first", () => throw new InvalidOperationException("sore ear")));
        CoreMessageManager.AddListener(Ears<Knock>("second"));
        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("first second", TakeHeard());
        ExpectError("sore ear");

        CoreMessageManager.AddListener(Ears<Letter>("tagged", () => throw new InvalidOperationException("torn")), "x");
        CoreMessageManager.AddListener(Ears<Letter>("other"));
        CoreMessageManager.SendTaggedMessage(new Letter("x"));
        // "tagged" was registered first and is called first, while "all" came before "ann" in the
        // test above. The order is that of registration, whether or not there is a tag.
        Assert.Equal("tagged other", TakeHeard());
        ExpectError("torn");
    }

    [Fact]
    public void Listeners_come_and_go_during_a_dispatch()
    {
        Roots.Start();
        var late = Ears<Knock>("late");
        // Declared before it is assigned so that the lambda can refer to the callback it has to
        // remove.
        Action<Knock>? once = null;
        once = Ears<Knock>("once", () =>
        {
            CoreMessageManager.RemoveListener(once!);
            CoreMessageManager.AddListener(late);
        });
        CoreMessageManager.AddListener(once);
        CoreMessageManager.AddListener(Ears<Knock>("last"));
        CoreMessageManager.SendMessage(new Knock());
        // "late" was added during this message and waits for the next one, and removing "once"
        // does not make the loop skip "last".
        Assert.Equal("once last", TakeHeard());
        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("last late", TakeHeard());

        // Listeners added or removed during a message take effect when another message is sent. The first message still reaches the rest.
        CoreMessageManager.coreInstance!.ClearListeners();
        Action<Knock>? gone = null;
        gone = Ears<Knock>("gone", () =>
        {
            CoreMessageManager.RemoveListener(gone!);
            CoreMessageManager.AddListener(late);
            // The nested message puts the pending changes into effect while the outer loop is
            // still running. "gone" disappears from the front and "late" is added at the end, and
            // the outer message must still reach "next" and then "late".
            CoreMessageManager.SendMessage("other");
        });
        CoreMessageManager.AddListener(gone);
        CoreMessageManager.AddListener(Ears<Knock>("next"));
        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("gone next late", TakeHeard());

        // A listener that is removed and added again during one message stays registered.
        CoreMessageManager.AddListener("blink", Ears<Message>("blink", () =>
        {
            CoreMessageManager.RemoveListener(late);
            CoreMessageManager.AddListener(late);
        }));
        CoreMessageManager.SendMessage("blink");
        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("blink next late", TakeHeard());

        // A listener that was added during the last message can be removed before the next one.
        var brief = Ears<Knock>("brief");
        CoreMessageManager.AddListener("open", Ears<Message>("open", () => CoreMessageManager.AddListener(brief)));
        CoreMessageManager.SendMessage("open");
        CoreMessageManager.RemoveListener(brief);
        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("open next late", TakeHeard());
    }

    [Fact]
    public void The_same_callback_is_kept_once_and_removed_by_what_it_is()
    {
        Roots.Start();
        var ear = new Ear("ear", _heard);
        CoreMessageManager.AddListener<Knock>(ear.Hear);
        // Each ear.Hear creates a new delegate, but delegates with the same target and method are
        // equal, so the second one is refused with an error. For the same reason RemoveListener
        // finds the listener by a fresh delegate.
        CoreMessageManager.AddListener<Knock>(ear.Hear);
        ExpectError("Unable to add listener for NULL_ with method Ear.Hear as it already exists");
        CoreMessageManager.SendMessage(new Knock());
        CoreMessageManager.RemoveListener<Knock>(ear.Hear);
        // Removing a listener that is already gone does nothing and logs no expected error.
        CoreMessageManager.RemoveListener<Knock>(ear.Hear);
        CoreMessageManager.SendMessage(new Knock());
        Assert.Equal("ear", TakeHeard());
    }

    [Fact]
    public void Listeners_without_a_bus_are_kept_for_every_bus()
    {
        var early = Ears<Message>("early");
        CoreMessageManager.AddListener("bell", early);
        // With no bus there is nobody to deliver the message: it is dropped and not kept for
        // later, unlike the listener.
        CoreMessageManager.SendMessage("bell");
        Assert.Equal("", TakeHeard());
        var first = Roots.Start();
        CoreMessageManager.SendMessage("bell");
        // This takes the listener off the running bus only. The next core gets it again from the
        // kept list, so "early" is heard once more.
        CoreMessageManager.RemoveListener("bell", early);
        CoreMessageManager.SendMessage("bell");
        Assert.Equal("early", TakeHeard());
        first.SceneObject.DestroyNow();
        Roots.Start();
        CoreMessageManager.SendMessage("bell");
        Assert.Equal("early", TakeHeard());
    }

    [Fact]
    public void One_shot_listeners_end_with_the_first_message()
    {
        Roots.Start();
        CoreMessageManager.OnMessage(Ears<Knock>("once"));
        var cancelled = CoreMessageManager.OnMessage(Ears<Knock>("never"));
        // OnMessage returns the callback that was really registered, and this is what has to be
        // passed to remove it.
        CoreMessageManager.RemoveListener(cancelled);
        // The two listeners share one life: the first Knock ends both, so the Letter right after
        // it is no longer heard.
        CoreMessageManager.OnEitherMessage(Ears<Knock>("knock"), Ears<Letter>("letter"));
        for (int i = 0; i < 2; i++)
        {
            CoreMessageManager.SendMessage(new Knock());
            CoreMessageManager.SendMessage(new Letter(""));
        }
        Assert.Equal("once knock", TakeHeard());
    }

    /// <summary>
    /// Checks that the task is done before reading it, because GetResult on an unfinished task
    /// would block the thread.
    /// </summary>
    private static T Ended<T>(Task<T> task)
    {
        Assert.True(task.IsCompletedSuccessfully, $"The task is {task.Status}.");
        return task.GetAwaiter().GetResult();
    }

    [Fact]
    public void Awaited_messages_arrive_or_time_out()
    {
        Roots.Start();
        // A timeout of zero ends at once with null and does not wait for a frame.
        Assert.Null(Ended(CoreMessageManager.AwaitMessage<Knock>(0)));
        var letter = CoreMessageManager.AwaitTaggedMessage<Letter>("ann", 1000);
        var never = CoreMessageManager.AwaitMessage<Loud>(500);
        var any = CoreMessageManager.AwaitAnyMessage(["a", "b"], [_ => _heard.Add("a"), _ => _heard.Add("b")], 1000);
        var fast = AsyncUtils.WaitForMessage<Knock>(2);
        // The messages are sent at 0.2 seconds, inside all the time limits. The run of 0.4 seconds
        // after them passes 0.5 seconds in total, so the wait for Loud, with its 500 milliseconds,
        // has ended with null.
        Run(0.2f);
        CoreMessageManager.SendTaggedMessage(new Letter("bob"));
        CoreMessageManager.SendTaggedMessage(new Letter("ann"));
        // "b" comes first and ends the wait, so the handler for "a" must not run.
        CoreMessageManager.SendMessage("b");
        CoreMessageManager.SendMessage("a");
        CoreMessageManager.SendMessage(new Knock());
        Run(0.4f);
        Assert.Equal("ann", Ended(letter)!.GetTag());
        Assert.Null(Ended(never));
        Assert.NotNull(Ended(fast));
        Assert.True(any.IsCompletedSuccessfully);
        Assert.Equal("b", TakeHeard());
    }

    [Fact]
    public void Pooled_messages_are_used_again()
    {
        Roots.Start();
        int heard = 0;
        CoreMessageManager.AddListener<Pooled>(message => heard = message.value);
        var first = Pooled.Create(7);
        CoreMessageManager.SendMessage(first);
        // The bus calls ReturnToPool after the dispatch, so the listener saw 7 while the message
        // now holds 0.
        Assert.Equal((7, 0), (heard, first.value));
        Assert.Same(first, Pooled.Create(8));

        var pool = new MessagePool(2);
        // The pool holds two messages of a type, so the third is not kept and the third removal
        // gives null.
        for (int i = 0; i < 3; i++)
            pool.AddMessageToPool(new Knock());
        Assert.NotNull(pool.RemoveMessageFromPool<Knock>());
        Assert.NotNull(pool.RemoveMessageFromPool<Knock>());
        Assert.Null(pool.RemoveMessageFromPool<Knock>());
        pool.SetPoolSize<Knock>(1);
        ExpectError("Cannot reduce size of existing pool! Knock");
    }
}
