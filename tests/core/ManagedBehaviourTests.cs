/*
 * Tests how a manager drives the hooks of its managed behaviours, and how such a behaviour finds
 * children by name. Lamp writes each hook to a shared static list under the name of its object,
 * and TakeEvents empties that list, so an assertion sees just what happened since the last one.
 * Most steps run one frame at a time, because the frame in which a hook arrives is part of what is
 * tested.
 */
namespace Tamsel.Core.Tests;

public class ManagedBehaviourTests : GameTest
{
    private static readonly List<string> _events = [];

    public ManagedBehaviourTests() => _events.Clear();

    [ManagedBehaviourManager("QuestManager")]
    private class Lamp : ManagedBehaviour
    {
        internal bool fails;

        protected override void MAwake() => Note("awake");
        protected override void MOnEnable() => Note("on");
        protected override void MStart() => Note("start");
        protected override void MStartAfterLocal() => Note("local");
        protected override void MOnDisable() => Note("off");
        protected override void MOnDestroy() => Note("end");

        protected override void MUpdate()
        {
            Note("update");
            if (fails)
                throw new InvalidOperationException("broken lamp");
        }

        private void Note(string what) => _events.Add($"{Name} {what}");
    }

    /// <summary>
    /// Stands in for the local avatar: Finish sets the static instance and the Built state, which
    /// is what MStartAfterLocal waits for once the core runs.
    /// </summary>
    [ManagedBehaviourManager("QuestManager")]
    private sealed class Player : Avatar_Local
    {
        internal void Finish()
        {
            instance = this;
            BuildState = ActorBuildState.Built;
        }
    }

    private static Lamp Light(string name) => new SceneObject(name).Add<Lamp>();

    /// <summary>
    /// The two frames let the core finish loading, so that lamps made afterwards are driven by the
    /// quest manager from their first frame.
    /// </summary>
    private static void StartCore()
    {
        Roots.Start(core => core.questManager = Roots.Template<QuestManager>());
        Frames(2);
    }

    private static string TakeEvents()
    {
        string events = string.Join(", ", _events);
        _events.Clear();
        return events;
    }

    [Fact]
    public void Hooks_come_in_order_from_the_manager()
    {
        StartCore();
        var lamp = Light("A");
        // Adding the component calls no hook by itself; the hooks come with the next frame.
        Assert.Equal("", TakeEvents());
        Frames();
        Assert.Equal("A awake, A on, A start, A update", TakeEvents());

        new SceneObject("Player").Add<Player>().Finish();
        Frames();
        Assert.Equal("A local, A update", TakeEvents());

        // Switching off and on within one frame is not swallowed. The first frame brings "off"
        // without an update, and the second brings "on" and the update.
        lamp.Enabled = false;
        lamp.Enabled = true;
        Frames();
        Assert.Equal("A off", TakeEvents());
        Frames();
        Assert.Equal("A on, A update", TakeEvents());

        lamp.SceneObject.Destroy();
        Frames(2);
        // After Destroy the lamp still gets one update, and then "off" comes before "end".
        Assert.Equal("A update, A off, A end", TakeEvents());
        Assert.DoesNotContain(lamp, QuestManager.instance!.registeredBehaviours);
    }

    [Fact]
    public void A_failing_update_does_not_stop_the_others()
    {
        StartCore();
        Light("A").fails = true;
        Light("B");
        Frames();
        // Drops the hooks of the first frame, whose failing update has already logged one pair of
        // errors. The second frame logs another pair, which shows that a lamp that fails keeps
        // being updated.
        _events.Clear();
        ExpectError("#Core# Exception in managed behaviour");
        ExpectError("broken lamp");
        Frames();
        Assert.Equal("A update, B update", TakeEvents());
        ExpectError("#Core# Exception in managed behaviour");
        ExpectError("broken lamp");
    }

    [Fact]
    public void Behaviours_switched_off_before_the_core_has_loaded_can_come_back()
    {
        var lamp = Light("A");
        Frames();
        lamp.SceneObject.SetActive(false);
        // Without a core there is neither "awake" nor an update, and "start" comes before "on".
        // Once the core runs, the lamp gets "awake" and "on" but no second "start".
        Assert.Equal("A start, A local, A on, A off", TakeEvents());
        StartCore();
        lamp.SceneObject.SetActive(true);
        Frames();
        Assert.Equal("A awake, A on, A update", TakeEvents());
    }

    [Fact]
    public void Children_are_found_by_name()
    {
        var root = new SceneObject("Body");
        var arm = new SceneObject("Arm_L_jnt", root);
        var hand = new SceneObject("Hand", arm);
        var lamp = root.Add<Lamp>();
        // The default search is fuzzy: it ignores case and accepts the beginning of a name, so
        // "arm_l" finds "Arm_L_jnt".
        Assert.Same(arm.Transform, lamp.FastFindChildByName(root.Transform, "arm_l"));
        Assert.Same(hand.Transform, lamp.FastFindChildByName(root.Transform, "HAN"));
        Assert.Null(lamp.FastFindChildByName(root.Transform, "han", inFuzzySearch: false));
        Assert.Null(lamp.FastFindChildByName(root.Transform, "body", InExcludeParent: true));
        Assert.Null(lamp.FastFindChildByName(root.Transform, "tail", inShowMissingError: true));
        ExpectError("Failed to find child: tail in Body");

        hand.DestroyNow();
        // The earlier searches left the hand in a stored list of children. The destroyed entry is
        // noticed, logged, and the list is built again before the search gives null.
        Assert.Null(lamp.FastFindChildByName(root.Transform, "hand"));
        ExpectError("null entry, rebuilding");
    }
}
