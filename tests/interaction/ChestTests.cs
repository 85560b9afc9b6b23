/*
 * Checks locked chests and the lock game from both ends. The first test talks to the server as a
 * guest that sends raw commands, so it can skip steps or repeat them, while the others play
 * through the client with keys and buttons. PickLock plays the lock game for the client tests and
 * needs an interaction with a chest to have been started before it is called. Server state is read
 * and changed inside OnServer, and Until or Run gives the other end time to follow.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Interaction.Tests;

/// <summary>Locked chests.</summary>
public class ChestTests : WorldTest
{
    private const int Trigger = 4;
    private const string BronzeChest = "fernhollow_bronze_chest";
    private const string Lockpicks = "8372", LockGame = "43684";

    [Fact]
    public void Broken_picks_are_gone_and_an_open_chest_pays_once()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.Friend, LevelDefDefines.FERNHOLLOW);
        var room = Part<Rooms>().All.Single();
        string uuid = room.Players.Single().Uuid;
        // Takes the trigger nearest to the point, because the finish command needs the id of one
        // particular thing in the room. The guest is later moved to within a few units of the same
        // point.
        string usedPick = room.Things.Where(thing => thing.Type == Trigger).MinBy(thing => Distance(thing, new Vector3(-38.6f, 2, 8)))!.Id;
        int before = Count();

        // Nobody loses picks from afar.
        Finish(usedPick);
        Move(guest, new Vector3(-36.5f, 2, 8), 0);
        Assert.Equal(before, Count());
        Run(60);
        // Each finish must cost one pick, even when the same trigger is used twice in a row. With
        // 10 picks before, the wait ends at 8.
        Finish(usedPick);
        Finish(usedPick);
        Until(() => Count() == before - 2);

        // Without a pick, the chest stays closed. It isn't used up then.
        SetPicks(0);
        // It also stays closed for whoever hasn't picked its lock.
        foreach (var (picksLock, state) in new[] { (true, "0"), (false, "0"), (true, "2"), (true, "0") })
        {
            // The first round has the lock game but no pick, and ends with "0". Every round leaves
            // one pick behind, so the second fails only because the lock game was not started. The
            // third has both and gets "2". The fourth has both again and still gets "0", since the
            // chest has already paid this player.
            guest.Send(XtCmd.WorldObjectActionStart, BronzeChest);
            Expect(guest, XtCmd.WorldObjectActionStart);
            if (picksLock)
                guest.Send(XtCmd.MinigameStart, LockGame);
            Run(2);
            Finish(BronzeChest);
            Assert.Equal(state, Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
            SetPicks(1);
        }

        void SetPicks(int count) => OnServer(() =>
        {
            // The player's entry for lockpicks must exist even at quantity 0, because the result
            // of the search is used without a check and later rounds raise the same entry to 1
            // again.
            var picks = Part<Tamsel.Server.Items>().FindByDef(uuid, ItemType.Currency, Lockpicks)!;
            picks.Quantity = count;
            Part<Tamsel.Server.Items>().Save(picks);
        });

        int Count()
        {
            int count = 0;
            OnServer(() => count = Part<Goods>().CountOf(uuid, Lockpicks));
            return count;
        }

        void Finish(string id) => guest.Send(XtCmd.WorldObjectActionFinish, id, "0");
    }

    private static float Distance(Thing thing, Vector3 place) =>
        Vector3.Distance(thing.Describe(0).LastMove.position, place);

    /// <summary>
    /// A lost connection doesn't matter, neither in the middle of the game nor when the lock is open. Neither does a line that is held.
    /// </summary>
    [Theory]
    [InlineData("open when the connection is lost")]
    [InlineData("lost in the game")]
    [InlineData("lost at the start of the game")]
    [InlineData("held in the game")]
    public void Whoever_picks_the_lock_opens_the_chest(string state)
    {
        // The wording of the state chooses the path: "open" loses the connection after the win,
        // "lost" during the game, and anything else holds the line. The word "start" also holds
        // the line before the game begins. Rewording a case can therefore change what it tests.
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // The client has to be pointed at the port of the slow link before Arrive. Otherwise its
        // connection would not run through the line that the test holds.
        Tamsel.Protocol.ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        var chest = Objects.Find("BronzeChest")!.Get<LockedChest>()!;
        Avatar_Local.instance!.Transform.Position = chest.Transform.Position + new Vector3(1, 0.2f, 0.6f);
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, chest), 60);
        // To the server, this was a long way.
        Run(1);
        // The second before this lets the jump to the chest reach the server. If the counter were
        // cleared earlier, the jump could still be counted afterwards.
        OnServer(() => Part<Players>().Find(UserManager.Me!.UUID)!.Moves.TooFar = 0);
        // Chests bring likes however many games the player has won today.
        OnServer(() => Part<DailyCounts>().Add(UserManager.Me!.UUID, "worthOfGames", 450));
        int before = UserManager.Me!.Likes;
        Hand.Hold(Key.E);
        Until(static () => QuickGamesBase.instance.Exists());
        Hand.LetGo(Key.E);
        if (state.StartsWith("open", StringComparison.Ordinal))
            PickLock(atEnd: LoseAndReturn);
        else if (state.StartsWith("lost", StringComparison.Ordinal))
        {
            // The server doesn't hear of the start.
            line.IsHeld = state.Contains("start", StringComparison.Ordinal);
            // In the "start" case the callback releases the held line as part of losing the
            // connection. In the other case the line was never held, and the callback changes
            // nothing.
            PickLock(() => LoseConnection(() => line.IsHeld = false));
        }
        else
        {
            // The line is held for the whole game and one second beyond it, so the client has to
            // finish the game without an answer from the server. The 12 likes are awaited only
            // after the release.
            line.IsHeld = true;
            PickLock();
            Run(1);
            line.IsHeld = false;
        }
        Until(() => UserManager.Me!.Likes == before + 12);
        Until(() => chest.isSnoozing || !chest.Enabled);

        void LoseAndReturn()
        {
            LoseConnection();
            UntilReturned();
            // The player reads the result for a moment.
            Run(3);
        }
    }

    /// <summary>Wins the small game of a lock.</summary>
    private void PickLock(Action? meanwhile = null, Action? atEnd = null)
    {
        Until(static () => QuickGamesBase.instance.Exists());
        var game = (LockPickingController)QuickGamesBase.instance!;
        Press("PlayButton");
        meanwhile?.Invoke();
        // Every poll looks for the ring that is moving now and holds Space only while the pick can
        // enter it. Between rings none may be moving, and the key is let go. The key can still be
        // down when the result arrives, hence the release after the loop.
        Until(() =>
        {
            var ring = game.SceneObject.GetAllInChildren<LockPickingRingController>().FirstOrDefault(static ring => ring.moving);
            if (ring.Exists() && ring.CanPickEnterRing())
                Hand.Hold(Key.Space);
            else
                Hand.LetGo(Key.Space);
            return game.QuickGamesResults != QuickGamesBase.EQuickGamesResults.NONE;
        }, 60);
        Hand.LetGo(Key.Space);
        Assert.Equal(QuickGamesBase.EQuickGamesResults.WIN, game.QuickGamesResults);
        // Runs after the win but before the result is dismissed, so a caller can lose the
        // connection while the result is still on screen.
        atEnd?.Invoke();
        Assert.False(game.SceneObject.FindBelow("NoPrize")!.ActiveSelf);
        Press("DoneButton");
    }

    [Theory, InlineData(false, "where the lens is."), InlineData(true, "where the lens was.")]
    public void The_map_in_the_chest_fits_whether_the_lens_is_still_buried(bool hasDug, string end)
    {
        const string lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
        Arrive();
        OnServer(() => Part<PlayerQuests>().Give(Part<Players>().All.Single(), lighthouse, -1, 5));
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(static () => QuestManager.instance!.ObjectiveOf(lighthouse, -1) == 5);
        if (hasDug)
        {
            // Marks the task as done on the server, then waits until the client knows it too.
            // Opening the chest earlier could show the text for a lens that is still buried.
            OnServer(() => Part<PlayerQuests>().Count(Part<Players>().All.Single(), lighthouse, -1, 5, 0));
            Until(static () => QuestManager.instance!.IsTaskDone(lighthouse, -1, 0));
        }
        var chest = Objects.Find("Chest")!.FindBelow("Hidden")!;
        Until(() => chest.Active);
        Avatar_Local.instance!.Teleport(chest.Transform.Position + 1.5f * Vector3.UnitX, Quaternion.Identity);
        Run(1);
        chest.Get<global::Interaction>()!.Interact();
        PickLock();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true });
        Assert.EndsWith(end, CoreWindowManager.GetWindow<UI_Window_Dialog>()!.SceneObject.FindBelow("Line")!.Get<Label>()!.Text);
        Press("NextButton");
        // Gives the dialog time to leave the first line. Without the pause, the next wait could be
        // met by the line that was just dismissed.
        Run(1);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true }, what: "the sketch on the back");
        // The chest that the player has opened stays where it was.
        Press("NextButton");
        Until(() => !chest.Active, what: "the end of the task");
        Assert.True(chest.Parent!.FindBelow("Opened")!.Active);
    }

    [Fact]
    public void Whoever_lands_on_the_Long_Arch_can_open_the_gold_chest()
    {
        Arrive();
        Travel(LevelDefDefines.EMBERCOAST);
        var (chest, player) = (Objects.Find("GoldChest")!.Get<LockedChest>()!, Avatar_Local.instance!);
        // The server brings back whoever has no wings.
        string wings = Part<WorldFacts>().Wings[0];
        OnServer(() => Part<Players>().Find(UserManager.Me!.UUID)!.Look =
            new JsonObject { ["bodyParts"] = new JsonArray(new JsonObject { ["bodyPartDefID"] = wings, ["attached"] = true }) });
        player.Transform.Position = Objects.Find("ArchTop")!.Transform.Position + new Vector3(0, 2, 0);
        Run(3);
        // The player drops from 2 units above the arch and must come to rest level with the chest.
        // Falling through the arch or being brought back would end at another height.
        Assert.InRange(player.Transform.Position.Y, chest.Transform.Position.Y - 0.1f, chest.Transform.Position.Y + 0.3f);
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, chest));
    }
}
