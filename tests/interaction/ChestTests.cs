using System.Globalization;
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Interaction.Tests;

/// <summary>The locked chest in Fernhollow.</summary>
public class ChestTests : WorldTest
{
    private const int Trigger = 4;
    private const string BronzeChest = "fernhollow_bronze_chest", DigSpot = "fernhollow_dig1";
    private const string Lockpicks = "8372", LockGame = "43684";

    [Fact]
    public void Broken_picks_are_gone_and_an_open_chest_pays_once()
    {
        StartGame();
        var guest = InFernhollow(SeedAccounts.Friend);
        var room = Part<Rooms>().All.Single();
        string uuid = room.Players.Single().Uuid;
        string usedPick = room.Things.Where(thing => thing.Type == Trigger).MinBy(thing => Distance(thing, new Vector3(-38.6f, 2, 8)))!.Id;
        int before = Count();

        // Nobody loses picks from afar.
        Finish(usedPick);
        Move(guest, new Vector3(-36.5f, 2, 8), 0);
        Assert.Equal(before, Count());
        Run(60);
        Finish(usedPick);
        Finish(usedPick);
        Until(() => Count() == before - 2);

        // Without a pick, the chest stays closed. It isn't used up then.
        SetPicks(0);
        // It also stays closed for whoever hasn't picked its lock.
        foreach (var (picksLock, state) in new[] { (true, "0"), (false, "0"), (true, "2"), (true, "0") })
        {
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

    [Fact]
    public void Each_player_digs_something_up_once_a_day()
    {
        StartGame();
        foreach (string email in new[] { SeedAccounts.Friend, SeedAccounts.Ready })
        {
            var guest = InFernhollow(email);
            Assert.Equal(0, CoolDown(guest));
            Move(guest, new Vector3(4, 2.5f, -38), 0);
            Run(10);

            // Whoever hasn't dug long enough finds nothing and can try again.
            guest.Send(XtCmd.WorldObjectActionStart, DigSpot);
            Expect(guest, XtCmd.WorldObjectActionStart);
            guest.Send(XtCmd.WorldObjectActionFinish, DigSpot, "0");
            Expect(guest, XtCmd.WorldObjectActionCancel);

            guest.Send(XtCmd.WorldObjectActionStart, DigSpot);
            Expect(guest, XtCmd.WorldObjectActionStart);
            Run(3);
            guest.Send(XtCmd.WorldObjectActionFinish, DigSpot, "0");
            Assert.Equal("0", Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
            // The spot is empty after the player comes back, and full again the next day.
            guest.Send(XtCmd.WorldReady, "", "");
            Assert.InRange(CoolDown(guest), 1, 24 * 60 * 60);
        }
    }

    [Fact]
    public void A_dig_spot_disappears_for_the_player_until_the_next_day()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW);
        UntilIn(LevelDefDefines.FERNHOLLOW);
        Until(() => WorldObjectManager.GetByObjectId(DigSpot).Exists());
        var spot = WorldObjectManager.GetByObjectId(DigSpot)!.SceneObject;
        int uses = 0;
        CoreMessageManager.AddListener<InteractableUsedUpMessage>(message => uses += message.Used.SceneObject == spot ? 1 : 0);
        // After a lost connection, the server says it twice.
        foreach (long secondsLeft in new[] { 60, 60, 0 })
        {
            OnServer(() =>
            {
                var player = Part<Players>().Find(UserManager.Me!.UUID)!;
                player.Send(XtCmd.WorldObjectInfo, player.Room!.Things.Single(static thing => thing.Id == DigSpot).Describe(secondsLeft));
            });
            Run(2);
            Assert.Equal(secondsLeft == 0, spot.Active);
        }
        Assert.Equal((1, Vector3.One, true), (uses, spot.Transform.LocalScale, spot[0].ActiveSelf));
        Assert.True(spot.Get<Interactable>()!.Enabled);
    }

    [Fact]
    public void Nobody_waits_for_years_after_the_clock_was_wrong()
    {
        StartGame();
        Enter(SeedAccounts.Friend);
        string uuid = Part<Players>().All.Single().Uuid;
        long Left(string thing) => OnServer(() => Part<OwnFinds>().SecondsLeft(uuid, thing));
        void Empty(string thing) => Assert.True(OnServer(() => Part<OwnFinds>().TryEmpty(uuid, thing)));

        var today = DateOnly.FromDateTime(DateTime.UtcNow);
        Empty("today");
        SetDate(today.AddYears(5));
        Empty("later");
        SetDate(today);
        ContinueServer();
        Assert.InRange(Left("today"), 1, 24 * 60 * 60);
        Assert.InRange(Left("later"), 1, 24 * 60 * 60);
    }

    /// <summary>Reads in how many seconds the player can dig at the spot.</summary>
    private long CoolDown(Guest guest)
    {
        while (true)
        {
            var info = Expect(guest, XtCmd.WorldObjectInfo);
            if (info.ReadString() == DigSpot)
                return long.Parse(info.Data[^2], CultureInfo.InvariantCulture);
        }
    }

    private Guest InFernhollow(string email)
    {
        var guest = Enter(email);
        guest.Send(XtCmd.RoomJoin, LevelDefDefines.FERNHOLLOW, "0");
        Assert.True(Expect(guest, XtCmd.RoomJoin).ReadSuccess());
        guest.Send(XtCmd.WorldReady, "", "");
        Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        return guest;
    }

    [Fact]
    public void Whoever_picks_the_lock_opens_the_chest()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW);
        UntilIn(LevelDefDefines.FERNHOLLOW);
        var chest = Objects.Find("BronzeChest")!.Get<LockedChest>()!;
        Avatar_Local.instance!.Transform.Position = chest.Transform.Position + new Vector3(1, 0.2f, 0.6f);
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, chest), 60);
        // The server follows the player at the speed of a creature.
        Run(20);
        int before = UserManager.Me!.Likes;
        Hand.Hold(Key.E);
        Until(() => QuickGamesBase.instance.Exists());
        Hand.LetGo(Key.E);
        var game = (LockPickingController)QuickGamesBase.instance!;
        Press("PlayButton");
        // A lost connection in the middle of the game doesn't matter.
        LoseConnection();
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
        Press("DoneButton");
        Until(() => UserManager.Me!.Likes == before + 12);
        Until(() => chest.isSnoozing || !chest.Enabled);
    }

    [Fact]
    public void Whoever_lands_on_the_Long_Arch_can_open_the_gold_chest()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.EMBERCOAST);
        UntilIn(LevelDefDefines.EMBERCOAST);
        var (chest, player) = (Objects.Find("GoldChest")!.Get<LockedChest>()!, Avatar_Local.instance!);
        // The server brings back whoever has no wings.
        string wings = Part<WorldFacts>().Wings[0];
        OnServer(() => Part<Players>().Find(UserManager.Me!.UUID)!.Look =
            new JsonObject { ["bodyParts"] = new JsonArray(new JsonObject { ["bodyPartDefID"] = wings, ["attached"] = true }) });
        player.Transform.Position = Objects.Find("ArchTop")!.Transform.Position + new Vector3(0, 2, 0);
        Run(3);
        Assert.InRange(player.Transform.Position.Y, chest.Transform.Position.Y - 0.1f, chest.Transform.Position.Y + 0.3f);
        Until(() => ReferenceEquals(InteractionManager.instance!.PrimaryInteractable, chest));
    }
}
