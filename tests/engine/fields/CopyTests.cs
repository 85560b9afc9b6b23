/*
 * Checks how scene objects and components are copied: which fields go along, where references
 * point afterwards, where the copy is placed and when its callbacks run. Pet carries one field of
 * each kind in question and reports its callbacks to the static list _calls. The tests compare
 * that list with the expected order, so entries made while setting up have to be cleared before
 * the copy is made.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class CopyTests : EngineTest
{
    private static readonly List<string> _calls = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so this empties the static list every time.
    /// </summary>
    public CopyTests() => _calls.Clear();

    [Authored]
    private sealed class Step
    {
        public string text = "";
        public Component? who;
        public Step? next;
    }

    private sealed class Pet : Behaviour
    {
        public Pet? friend;
        public SceneObject? home;
        public List<Step> steps = [];
        public Step? current;
        public int[] numbers = [];
        public WiredEvent fed = new();
        [Authored] private string _mark = "";
        /// <summary>
        /// Without [Authored] this private field stays behind: a copy of a fed pet starts with 0
        /// meals, while _mark goes along.
        /// </summary>
        private int _meals;

        [Callable] public void Feed() => _meals++;
        public int Meals => _meals;
        public string Mark { get => _mark; set => _mark = value; }

        /// <summary>
        /// The friend's name in the entry shows whether references were already set when the
        /// callback ran.
        /// </summary>
        protected override void OnCreate() => _calls.Add($"create {Name} {friend.OrNull()?.Name}");
        protected override void OnEnable() => _calls.Add($"enable {Name}");
    }

    [Fact]
    public void A_copy_is_whole_and_points_into_itself()
    {
        var outside = new SceneObject("outside");
        var root = new SceneObject("a") { Tag = "Player", Layer = 3 };
        var child = new SceneObject("b", root);
        var first = root.Add<Pet>();
        var second = child.Add<Pet>();
        first.friend = second;
        second.friend = first;
        first.home = outside;
        first.Mark = "x";
        first.numbers = [1, 2];
        var shared = new Step { text = "t", who = second };
        // The step can now be reached through steps, current and its own next, and the copy must
        // again be one single object that holds itself.
        shared.next = shared;
        first.steps.Add(shared);
        first.current = shared;
        first.Feed();
        first.fed.Wire(new WiredCall { target = second, method = nameof(Pet.Feed) });
        first.fed.Add(() => _calls.Add("listener"));
        second.Enabled = false;
        _calls.Clear();

        var copy = root.Copy();
        // Both pets are created before one is enabled, and each already knows its copied friend.
        // There is no "enable b" because the second pet was switched off.
        Assert.Equal(["create a b", "create b a", "enable a"], _calls);
        var twin = copy.Get<Pet>()!;
        var twinBelow = copy.Find("b")!.Get<Pet>()!;
        Assert.Equal(("a", "Player", 3, "x", 0), (copy.Name, copy.Tag, copy.Layer, twin.Mark, twin.Meals));
        Assert.Same(twinBelow, twin.friend);
        Assert.Same(twin, twinBelow.friend);
        // An object outside the copied tree is still referred to, not copied.
        Assert.Same(outside, twin.home);
        Assert.False(twinBelow.Enabled);
        Assert.Equal([1, 2], twin.numbers);
        Assert.NotSame(first.numbers, twin.numbers);
        Assert.NotSame(shared, twin.current);
        Assert.Same(twin.current, twin.steps[0]);
        Assert.Same(twin.current, twin.current!.next);
        Assert.Same(twinBelow, twin.current.who);

        twin.fed.Invoke();
        // The wired call now feeds the pet in the copy and not its source, and the listener added
        // in code is left out.
        Assert.Equal((1, 0), (twinBelow.Meals, second.Meals));
        Assert.DoesNotContain("listener", _calls);
        Assert.Null(root.Twin);
    }

    [Fact]
    public void Copies_keep_the_place_that_was_asked_for()
    {
        var parent = new SceneObject("parent");
        parent.Transform.Position = new Vector3(10, 0, 0);
        var row = new SceneObject("row", parent);
        row.Transform.LocalPosition = new Vector3(1, 0, 0);
        var other = new SceneObject("other");
        other.Transform.Position = new Vector3(0, 5, 0);

        Assert.Equal(new Vector3(11, 0, 0), row.Copy().Transform.Position);
        // The local place (1, 0, 0) is kept under the new parent at (0, 5, 0), while keepWorld
        // holds on to (11, 0, 0).
        Assert.Equal(new Vector3(1, 5, 0), row.Copy(other).Transform.Position);
        Assert.Equal(new Vector3(11, 0, 0), row.Copy(other, keepWorld: true).Transform.Position);
        Assert.Equal(new Vector3(7, 8, 9), row.Copy(new Vector3(7, 8, 9), Quaternion.Identity, other).Transform.Position);
        Assert.Equal(3, other.ChildCount);
    }

    [Fact]
    public void Inactive_copies_wait_for_their_first_callbacks()
    {
        var template = new SceneObject("row");
        template.SetActive(false);
        var pet = template.Add<Pet>();
        var copy = pet.Copy(active: false);
        Assert.Empty(_calls);
        copy.Mark = "set up";
        copy.SceneObject.SetActive(true);
        // The template stays inactive and reports nothing. The space after "row" stands before the
        // missing friend's name.
        Assert.Equal(["create row ", "enable row"], _calls);
        Assert.True(pet.Copy(active: true).IsOn);
        template.DestroyNow();
        Assert.Throws<InvalidOperationException>(() => template.Copy());
    }

    [Fact]
    public void Settings_can_be_copied_onto_another_component()
    {
        var from = new SceneObject("from").Add<Pet>();
        from.Mark = "m";
        from.numbers = [5];
        var to = new SceneObject("to").Add<Pet>();
        Copies.CopyFields(from, to);
        Assert.Equal(("m", 5), (to.Mark, to.numbers[0]));
    }
}
