using Microsoft.Extensions.DependencyInjection;
using Tamsel.Server;

namespace Tamsel.Interaction.Tests;

/// <summary>The locked chest in Fernhollow.</summary>
public class ChestTests : WorldTest
{
    private const int Treasure = 13, Trigger = 4;
    private const string Lockpicks = "8372";

    private T Part<T>() where T : class => Server.Services.GetRequiredService<T>();

    [Fact]
    public void Broken_picks_are_gone_and_an_open_chest_pays_once()
    {
        StartGame();
        var guest = Enter(SeedAccounts.Friend);
        guest.Send(XtCmd.RoomJoin, LevelDefDefines.FERNHOLLOW, "0");
        Assert.True(Expect(guest, XtCmd.RoomJoin).ReadSuccess());
        guest.Send(XtCmd.WorldReady, "", "");
        Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        var room = Part<Rooms>().All.Single();
        string uuid = room.Players.Single().Uuid;
        string chest = room.Things.Single(thing => thing.Type == Treasure).Id, usedPick = room.Things.Single(thing => thing.Type == Trigger).Id;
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
        foreach (string state in new[] { "0", "2", "0" })
        {
            guest.Send(XtCmd.WorldObjectActionStart, chest);
            Expect(guest, XtCmd.WorldObjectActionStart);
            Run(2);
            Finish(chest);
            Assert.Equal(state, Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1]);
            SetPicks(1);
        }

        void SetPicks(int count) => Part<Turns>().Take(() =>
        {
            var picks = Part<Tamsel.Server.Items>().FindByDef(uuid, ItemType.Currency, Lockpicks)!;
            picks.Quantity = count;
            Part<Tamsel.Server.Items>().Save(picks);
        });

        int Count()
        {
            int count = 0;
            Part<Turns>().Take(() => count = Part<Goods>().CountOf(uuid, Lockpicks));
            return count;
        }

        void Finish(string id) => guest.Send(XtCmd.WorldObjectActionFinish, id, "0");
    }

    [Fact]
    public void Whoever_picks_the_lock_opens_the_chest()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW);
        UntilIn(LevelDefDefines.FERNHOLLOW);
        var chest = Objects.First<LockedChest>()!;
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
        Until(() => UserManager.Me!.Likes == before + 20);
        Until(() => chest.isSnoozing || !chest.Enabled);
    }
}
