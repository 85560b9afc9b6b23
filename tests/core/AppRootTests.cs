/*
 * Tests how the core starts its managers from templates, what happens to managers that fail, and
 * how a manager that arrives with a level joins later. The nested managers override a few hooks
 * and write to one shared static list, because Roots.Template takes only a type and leaves no
 * place to hand over a recorder. The starting tests fill the core's slots in the Roots.Start
 * callback, run frames, and then compare the recorded order and the loaded flags.
 */
using System.Collections;

namespace Tamsel.Core.Tests;

public class AppRootTests : GameTest
{
    private static readonly List<string> _events = [];

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so this empties what an earlier test
    /// left in the static list.
    /// </summary>
    public AppRootTests() => _events.Clear();

    private class Quests : QuestManager
    {
        public override void Init() => _events.Add("quests");
    }

    private class Rooms : RoomManager
    {
        /// <summary>
        /// Spans two yields so that a manager started too early would show: "quests" may come only
        /// after "rooms end".
        /// </summary>
        public override IEnumerator InitRoutine()
        {
            _events.Add("rooms begin");
            yield return null;
            yield return null;
            _events.Add("rooms end");
        }

        /// <summary>Does nothing, because this test has no levels.</summary>
        public override void MStart() { }
    }

    private class Trades : TradeManager
    {
        public override void Init() => _events.Add("trades");

        public override IEnumerator FinishRoutine()
        {
            _events.Add("trades finish");
            yield return null;
        }
    }

    private class BrokenGifts : GiftManager
    {
        public override void Init() => throw new InvalidOperationException("no gifts");
    }

    private class BrokenXP : XPManager
    {
        public override bool HasInitRoutine() => true;

        /// <summary>
        /// Throws after a yield, so the failure strikes while the core is stepping the routine,
        /// unlike BrokenGifts, which fails in a plain Init call.
        /// </summary>
        public override IEnumerator InitRoutine()
        {
            yield return null;
            throw new InvalidOperationException("no levels");
        }
    }

    private class Shaders : GlobalShaderManager
    {
        public override void MUpdate() => _events.Add("frame");
    }

    [Fact]
    public void Managers_start_in_slot_order_and_the_core_reports_itself_once()
    {
        CoreMessageManager.AddListener(CoreEventID.CoreLoaded, _ => _events.Add("loaded"));
        CoreMessageManager.AddListener<CoreFinishManagerMessage>(CoreEventID.OnCoreFinishManager,
            message => _events.Add("finishing " + message.Name));
        // The slots are assigned as trades, quests, rooms, but the start is expected as rooms,
        // quests, trades. The order therefore comes from the core and not from the assignments.
        var core = Roots.Start(core =>
        {
            core.tradeManager = Roots.Template<Trades>();
            core.questManager = Roots.Template<Quests>();
            core.roomManager = Roots.Template<Rooms>();
        });
        // When Start returns, Rooms has run up to its first yield and the managers after it are
        // still waiting.
        Assert.Equal(["rooms begin"], _events);
        Assert.Equal((2, false), (core.currentSplashProgressNumber, global::Core.Loaded));

        Frames(5);
        Assert.Equal(["rooms begin", "rooms end", "quests", "trades", "finishing Tamsel.Core.Tests.AppRootTests+Trades", "trades finish", "loaded"],
            _events);
        Assert.Equal((4, true), (core.currentSplashProgressNumber, global::Core.Loaded));
        Assert.Same(core.questManager, QuestManager.instance);
        Assert.Same(core.roomManager, ManagerBase.GetInstanceForManagerName("RoomManager"));
        Assert.Same(core.SceneObject, core.questManager!.SceneObject.Parent);
    }

    [Fact]
    public void A_manager_that_fails_stays_out_and_is_named()
    {
        var core = Roots.Start(core =>
        {
            core.giftManager = Roots.Template<BrokenGifts>();
            core.xpManager = Roots.Template<BrokenXP>();
            core.globalShaderManager = Roots.Template<Shaders>();
        });
        Frames(4);
        Assert.True(global::Core.Loaded);
        // A failure in Init and one in InitRoutine both leave loaded false, yet the core finishes
        // loading and the shader manager still gets its frames.
        Assert.Equal((false, false, true), (core.giftManager!.loaded, core.xpManager!.loaded, core.globalShaderManager!.loaded));
        Assert.Contains("frame", _events);
        ExpectError("#Core# (Error) BrokenGifts");
        ExpectError("no gifts");
        ExpectError("#Core# (Error) BrokenXP");
        ExpectError("no levels");
    }

    [Fact]
    public void A_manager_of_a_level_joins_the_core_and_leaves_it_with_its_object()
    {
        int loads = 0;
        CoreMessageManager.AddListener(CoreEventID.CoreLoaded, _ => loads++);
        var core = Roots.Start();
        Frames(2);
        var level = new SceneObject("Level").Add<IconManager>();
        Frames(2);
        Assert.Same(level, core.iconManager);
        Assert.Same(level, IconManager.instance);
        // The count stays at 1 because a manager that joins after the start must not send
        // CoreLoaded a second time.
        Assert.Equal((1, true, true), (loads, level.sceneManager, level.loaded));

        level.SceneObject.Destroy();
        Frames(1);
        Assert.False(core.iconManager.Exists());
        Assert.Null(IconManager.instance);
        Assert.True(global::Core.Loaded);
    }
}
