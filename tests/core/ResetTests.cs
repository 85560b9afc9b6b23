/*
 * Runs whole resets of the game and checks that it comes back complete, keeps what is marked to
 * stay and loses everything else. The path is the same in most tests: StartAll loads the splash
 * scene and waits for the core, a reset is asked for, and the test waits until the core is gone
 * and then loaded again. Fields and methods with CoreResetTarget take part in every reset, and
 * FailToClear throws each time, so a test that resets has to expect its two errors.
 */
using System.Collections;
using Kx.Debug;

namespace Tamsel.Core.Tests;

/// <summary>Resets the game with its real splash and main scenes.</summary>
public class ResetTests : GameTest
{
    private static int _cleared;

    /// <summary>
    /// Without an argument the reset puts the field back to its default of 0; _draft below goes
    /// back to the value given in its attribute.
    /// </summary>
    [CoreResetTarget] private static int _holds;
    [CoreResetTarget("none")] private static string _draft = "none";
    private int _heard;

    public ResetTests() => _cleared = 0;

    /// <summary>
    /// Counts the resets that were really carried out.
    /// </summary>
    [CoreResetTarget]
    private static void Clear() => _cleared++;

    /// <summary>
    /// Fails on purpose, to show that the other targets and the reset itself go on.
    /// </summary>
    [CoreResetTarget]
    private static void FailToClear() => throw new InvalidOperationException("stuck");

    private void StartAll()
    {
        Scenes.Load("Splash");
        UntilLoaded();
    }

    private void UntilLoaded()
    {
        Until(() => global::Core.Loaded);
        // The extra frames let things settle that happen just after the core reports itself
        // loaded.
        Frames(10);
    }

    private void Reset()
    {
        CoreSharedUtils.CoreReset();
        // The second request must not cause a second reset; the count of _cleared in
        // Ten_resets_leave_nothing_behind would show it.
        CoreSharedUtils.CoreReset();
        // The core that is loaded now must go first, or UntilLoaded would be content with the old
        // one.
        Until(() => !global::Core.Loaded);
        UntilLoaded();
        ExpectError("FailToClear");
        ExpectError("stuck");
    }

    /// <summary>
    /// Has no end of its own, so only the reset can stop it.
    /// </summary>
    private static IEnumerator Forever()
    {
        while (true)
            yield return null;
    }

    /// <summary>
    /// Leaves one of each thing that could outlive a reset: endless routines, a playing sound,
    /// hidden HUD parts, objects kept across scenes, a wait that is never fulfilled, and changed
    /// static fields.
    /// </summary>
    private static void LeaveThingsBehind()
    {
        GCR.instance!.StartRoutine(Forever());
        new TamselAudioInfo("event:/World/Waves").Play(new SceneObject("Beach"));
        CoreMessageManager.SendMessage(new HideHUDCommand(true, ["chat"]));
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        new SceneObject("Lamp").KeepAcrossScenes();
        new SceneObject("Crate").Add<CoreDoNotDestroyOnLoad>();
        var dark = new SceneObject("Dark");
        dark.KeepAcrossScenes();
        // An inactive object that is kept across scenes is harder to find, and the reset has to
        // remove it as well.
        dark.SetActive(false);
        QRoutine.StartQRoutine(Forever());
        Kx.Waiters.WaitController.DoAfter(() => false, () => { });
        _holds++;
        _draft += "?";
        FramePace.Hurries = true;
    }

    [Fact]
    public void Ten_resets_leave_nothing_behind()
    {
        StartAll();
        Assert.Equal(43, global::Core.instance!.GetManagerList().Count);
        Assert.All(global::Core.instance.GetManagerList(), manager => Assert.True(manager.loaded, manager.Name));
        Assert.False(SplashCore.instance.Exists());
        // The baseline is taken after one reset, so that a reset game is compared with a reset
        // game and not with a first start.
        Reset();
        UntilAllOpened();
        var before = Census();
        for (int i = 0; i < 10; i++)
        {
            // Added anew in every round. If a single one survived, the "knock" at the end would
            // raise _heard above 0.
            CoreMessageManager.AddListener("knock", _ => _heard++);
            LeaveThingsBehind();
            Frames(2);
            Reset();
        }
        UntilAllOpened();
        CoreMessageManager.SendMessage("knock");
        Assert.Equal(before, Census());
        // One reset before the loop and ten inside it make 11, although Reset asks twice each
        // time.
        Assert.Equal((0, 11), (_heard, _cleared));
        Assert.Equal((0, "none", false), (_holds, _draft, FramePace.Hurries));
    }

    [Fact]
    public void The_game_starts_again_after_the_popup_of_a_fatal_error()
    {
        StartAll();
        CoreSharedUtils.PopupErrorAndResetCoreWithStrings("The world has ended.", "Oh no");
        // The reset waits for the player: it begins when the popup is closed, so the window must
        // be open first.
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        CoreWindowManager.GetWindow<UI_Window_OkPopup>()!.Close(false);
        Until(() => !global::Core.Loaded);
        UntilLoaded();
        ExpectError("FailToClear");
        ExpectError("stuck");
    }

    [Fact]
    public void A_level_that_loads_for_too_long_is_an_error_in_the_log()
    {
        StartAll();
        // Passes the timeout code directly and so needs no level that really loads too long.
        CoreSharedUtils.CoreReset(SplashError.NONE, ErrorCode.LoadingTimeout);
        Until(() => !global::Core.Loaded);
        ExpectError("Loading timeout");
        UntilLoaded();
        ExpectError("FailToClear");
        ExpectError("stuck");
    }

    /// <summary>Waits until everything that the start loads in the background is there, and the notification window has opened.</summary>
    private void UntilAllOpened()
    {
        Until(() => CoreWindowManager.GetWindow<UI_Window_GameplayNotifications>().OrNull() is { IsOpen: true }
            && QRoutineMaster.MasterGroup.CurrentRunningRoutineCount == 0);
        Frames(10);
    }

    /// <summary>
    /// Describes the state of the game as text: the sorted paths of the transforms, the bytes of
    /// sound, the routines and the hidden HUD parts. Sorting makes the order of creation
    /// irrelevant, and an object left over twice shows as an extra line.
    /// </summary>
    private static string Census() =>
        string.Join('\n', Objects.Everywhere<Transform>().Select(transform => transform.Path).Order())
        + $"\n{AudioSystem.Usage.Bytes} bytes of sounds"
        + $"\n{Routines.Count} routines, {QRoutineMaster.MasterGroup.CurrentRunningRoutineCount} of the game's"
        + $"\nHUD hidden by {HideHUDCommand.HideCount} ({HideHUDCommand.IsHidden("chat")}), names by {HideNamebarsCommand.HideCount}";

    [Fact]
    public void A_reset_in_the_middle_of_loading_starts_over_too()
    {
        // Interrupts the start after 0 to 7 frames, so the reset meets a different stage of
        // loading in each round.
        for (int frames = 0; frames < 8; frames++)
        {
            Scenes.Load("Splash");
            Frames(frames);
            Reset();
            Assert.Equal(43, global::Core.instance!.GetManagerList().Count(manager => manager.loaded));
        }
    }

    /// <summary>
    /// Is never ready, so a scene with this content stays in loading until something gives it up.
    /// </summary>
    private sealed class StuckLevel : ISceneContent
    {
        public bool IsReady => false;
        public float Progress => 0.5f;
        public void Prepare() { }
        public List<SceneObject> Build() => [];
    }

    private sealed class StuckSounds : TamselAudioManager
    {
        /// <summary>
        /// Throws when the reset ends the managers; the core must log it by name and carry on.
        /// </summary>
        public override void Deinit() => throw new InvalidOperationException("sound hangs");
    }

    [Fact]
    public void Stuck_levels_and_failing_managers_do_not_block_a_reset()
    {
        StartAll();
        Scenes.AddSource(name => name == "Stuck" ? new StuckLevel() : null);
        Scenes.Load("Stuck", inBackground: true);
        ((GameCore)global::Core.instance!).tamselAudioManager = new SceneObject("Sounds", global::Core.instance!.SceneObject).Add<StuckSounds>();
        Frames(3);
        Reset();
        ExpectError("#Core# (Error) StuckSounds failed to end");
        ExpectError("sound hangs");
        Assert.DoesNotContain("Stuck", Scenes.Loaded.Select(scene => scene.Name));
    }

    [Fact]
    public void Objects_marked_to_stay_survive_a_reset()
    {
        StartAll();
        // The words in the name are what saves the object. LeaveThingsBehind keeps "Lamp" across
        // scenes in the same way but without them, and there the reset has to remove it.
        var kept = new SceneObject("Stone (DO NOT DELETE)");
        kept.KeepAcrossScenes();
        DebugConsoleWindow.Create();
        Frames(2);
        DebugConsoleWindow.instance!.Open();
        // Counted while the console is open, inactive parts included, to find out later whether
        // the reset has taken any of them.
        int parts = DebugConsoleWindow.instance.SceneObject.GetAllInChildren<Transform>(inactive: true).Count();
        bool heard = false;
        // Unlike a listener from AddListener, a static one has to be carried over to the bus of
        // the new core.
        CoreMessageManager.AddStaticListener("knock", _ => heard = true);
        Reset();
        CoreMessageManager.SendMessage("knock");
        Assert.True(kept.Exists() && heard);

        // The console is closed, whole, and opens again.
        var console = DebugConsoleWindow.instance;
        Assert.True(console.Exists() && console.IsInPopupMode);
        console.Open();
        Frames(5);
        Assert.True(console.SceneObject.GetAllInChildren<Transform>(inactive: true).Count() >= parts);
    }
}
