/*
 * Checks the tools that the other tests rely on: StaticMemory for static fields, the stepped
 * clock, the list of expected errors, and the simulated hand that presses buttons. Each test sets
 * up a small case of its own and also tries the outcome in which the tool has to refuse or throw.
 */
namespace Tamsel.Core.Tests;

/// <summary>Tests of the test base itself: restarts, static fields and expected errors.</summary>
public class HostTests : GameTest
{
    /// <summary>
    /// A static field in a generic base exists once per closed type, so a memory made for Shop must
    /// also look into Single&lt;Shop&gt;.
    /// </summary>
    private class Single<T> where T : Single<T>, new()
    {
        public static T? instance;
    }

    private sealed class Shop : Single<Shop>
    {
        public static int visits = 3;
        /// <summary>
        /// The field is readonly, so putting it back means restoring the contents of the dictionary
        /// and of the list inside it.
        /// </summary>
        public static readonly Dictionary<string, List<int>> prices = new() { ["hat"] = [1, 2] };
        public static event Action? Opened;
        public static bool HasListeners => Opened is not null;
        public int till;
    }

    [Fact]
    public void Static_fields_are_put_back_with_all_that_hangs_on_them()
    {
        Shop.instance = new Shop { till = 5 };
        var memory = new StaticMemory(typeof(Shop));
        var first = Shop.instance;

        Shop.instance.till = 0;
        Shop.instance = null;
        Shop.visits++;
        Shop.Opened += () => { };
        Shop.prices["hat"].Add(3);
        // A hundred new keys make the dictionary grow its inner tables, so the restore has to cope
        // with more than changed entries. The lookup of "hat" at the end shows that hashing still
        // works.
        for (int i = 0; i < 100; i++)
            Shop.prices[$"scarf {i}"] = [];
        memory.Restore();

        Assert.Same(first, Shop.instance);
        Assert.Equal((5, 3, false), (first.till, Shop.visits, Shop.HasListeners));
        Assert.Equal([1, 2], Assert.Single(Shop.prices).Value);
        Assert.True(Shop.prices.ContainsKey("hat"));
    }

    [Fact]
    public void Time_goes_in_steps_and_waits_end()
    {
        Run(3);
        Assert.Equal(3, Clock.Time, 0.001f);
        var pause = Pause.Seconds(1);
        Until(() => pause.IsCompleted);
        Assert.Equal(4, Clock.Time, 0.05f);
        Assert.ThrowsAny<Exception>(() => Until(() => false, seconds: 0.1f));
    }

    [Fact]
    public void An_error_in_the_log_is_noticed()
    {
        Log.Error("the roof leaks");
        ExpectError("roof");
        // The first call used up the logged error, so asking for the same one again must fail.
        Assert.ThrowsAny<Exception>(() => ExpectError("roof"));
    }

    [Fact]
    public void Only_what_a_person_could_press_is_pressed()
    {
        var canvas = new SceneObject("Canvas", null, rect: true).Add<Canvas>().SceneObject;
        var window = new SceneObject("Window", canvas, rect: true);
        var button = new SceneObject("Go", new SceneObject("Panel", window, rect: true), rect: true);
        button.Add<HitArea>();
        int presses = 0;
        button.Add<Button>().onClick.Add(() => presses++);
        // The path leaves out "Panel", so a name in it may match an ancestor further up.
        Press("Window/Go");
        Press("Go");
        Assert.Equal(2, presses);

        // The lid has no button, but its hit area lies over the window as a later sibling and
        // takes the press.
        var lid = new SceneObject("Lid", canvas, rect: true);
        lid.Add<HitArea>();
        Frames();
        Assert.False(Hand.Press("Go"));
        lid.SetActive(false);
        button.Get<Button>()!.Interactable = false;
        Frames();
        Assert.False(Hand.Press("Go"));
        Assert.False(Hand.Press("Shop/Go"));
    }
}
