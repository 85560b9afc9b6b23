/*
 * Checks events whose calls are wired by target and method name, and the rule that they reach only
 * members open to such calls. The nested Listener appends to Heard what it receives, so the text
 * shows which overload ran, with which value and in which order. Errors of failing calls are not
 * thrown at the invoker but looked for with ExpectError.
 */
namespace Tamsel.Engine.Tests;

public class WiredEventTests : EngineTest
{
    private enum Mood { Calm, Wild }

    private class Base : Behaviour
    {
        public string Heard = "";
        [Callable] public virtual void Tell(string text) => Heard += text;
        [Callable] public void Tell() => Heard += "nothing";
        public void Secret() => Heard += "secret";
    }

    private sealed class Listener : Base
    {
        /// <summary>
        /// The override has no mark of its own; the [Callable] of the base method is enough.
        /// </summary>
        public override void Tell(string text) => Heard += $"<{text}>";
        [Callable] public void SetMood(Mood mood) => Heard += mood;
        [Callable] public void Slide(float value) => Heard += value;
        [Callable] public void Fail() => throw new InvalidOperationException("failed on purpose");
        [Callable] public async Task FailLater() { await Pause.NextFrame(); throw new InvalidOperationException("failed later"); }
        [Callable] public void Take(Listener? other) => Heard += other.OrNull()?.Name;
    }

    private static Listener Make() => new SceneObject("one").Add<Listener>();

    [Fact]
    public void Wired_methods_get_the_constant_or_the_value_of_the_event()
    {
        var listener = Make();
        var told = new WiredEvent<string>();
        told.Wire(new WiredCall { target = listener, method = "Tell" });
        told.Wire(new WiredCall { target = listener, method = "Tell", hasConstant = true, constant = "c" });
        told.Wire(new WiredCall { target = listener, method = "SetMood", hasConstant = true, constant = (int)Mood.Wild });
        // Take wants a Listener, so the scene object given as constant is turned into the
        // component on it.
        told.Wire(new WiredCall { target = listener, method = "Take", hasConstant = true, constant = listener.SceneObject });
        told.Invoke("v");
        told.Invoke("w");
        Assert.Equal("<v><c>Wildone<w><c>Wildone", listener.Heard);

        listener.Heard = "";
        var slid = new WiredEvent<float>();
        slid.Wire(new WiredCall { target = listener, method = "Slide" });
        // No Tell takes a float, so the one without parameters is called and adds "nothing".
        slid.Wire(new WiredCall { target = listener, method = "Tell" });
        // A property can be wired by its name as well, and the constant is then assigned to it.
        slid.Wire(new WiredCall { target = listener, method = "Enabled", hasConstant = true, constant = false });
        slid.Invoke(2);
        Assert.Equal("2nothing", listener.Heard);
        Assert.False(listener.Enabled);

        listener.SceneObject.DestroyNow();
        // Calls to a destroyed target are skipped, so Heard stays as it was.
        slid.Invoke(3);
        Assert.Equal("2nothing", listener.Heard);
    }

    [Fact]
    public void A_failing_call_stops_no_other_and_unmarked_methods_stay_closed()
    {
        var listener = Make();
        var pressed = new WiredEvent();
        foreach (string method in new[] { "Fail", "Secret", "FailLater", "Tell" })
            pressed.Wire(new WiredCall { target = listener, method = method });
        pressed.Add(() => listener.Heard += "!");
        pressed.Invoke();
        Assert.Equal("nothing!", listener.Heard);
        ExpectError("failed on purpose");
        ExpectError("Listener.Secret, which is no [Callable] method");
        // FailLater throws after a pause of one frame, so its error can't be there before this.
        Frames(2);
        ExpectError("failed later");

        Assert.True(Callables.CallAll(listener.SceneObject, "Tell", "clip"));
        Assert.False(Callables.CallAll(listener.SceneObject, "Secret"));
        Assert.EndsWith("<clip>", listener.Heard);
    }
}
