/*
 * Runs scripts of levels on the server and checks what guests and the game's own player get told.
 * The first three tests play with the island's own objects; the later ones put a small script into
 * a room, built with Thing and Do, and start it with QuestScripts.Use or with a guest's message.
 * Work on the server's data goes through OnServer, while Next, Expect and Take read what a guest
 * has received. Tests that compare exact commands empty the guest's queue first, or older commands
 * would be taken for their own.
 */
namespace Tamsel.Quests.Tests;

/// <summary>What the game server runs for the objects of a level, as their graphs say.</summary>
public class ScriptTests : WorldTest
{
    [Fact]
    public void A_tin_that_somebody_opens_is_open_for_all_and_gives_its_likes_once()
    {
        Arrive();
        var tin = Objects.Find("BiscuitTin")!.Get<NetworkedObjectInfo>()!;
        var hinge = tin.SceneObject.FindBelow("Hinge")!.Transform;
        Until(() => ReferenceEquals(WorldObjectManager.GetByObjectId(tin.uuid), tin));
        var guest = Visitor();
        Move(guest, tin.Transform.Position + Vector3.UnitX, 0);
        Run(3);
        int before = Likes();

        // Open returns the last field of the server's reply: "2" when the tin opens, "0" while it
        // is already open. The five likes come with the first of the two calls only.
        Assert.Equal("2", Open(guest, tin.uuid));
        Until(() => tin.State == 1 && hinge.Angles.X != 0);
        Assert.Equal(before + 5, Likes());
        Assert.Equal("0", Open(guest, tin.uuid));
        Assert.Equal(before + 5, Likes());

        // Players who come later see it open, until the sea brings a new one.
        var later = Visitor(SeedAccounts.New);
        // The newcomer may be told about other objects first, so commands are passed over until
        // the tin's comes.
        RecievedQuestCommandMessage told;
        do
            told = new RecievedQuestCommandMessage(Expect(later, XtCmd.QuestCommand));
        while (told.ObjectId != tin.uuid);
        Assert.Equal((EQuestCMD.SET_STATE, 1), (told.Command, told.Value));
        OnServer(() =>
        {
            var room = Part<Rooms>().All.Single();
            // At 590 the tin yields no change yet. It closes during the wait below, and can then
            // be opened with "2" again.
            Assert.Empty(room.Things.Single(thing => thing.Id == tin.uuid).Recover(590));
        });
        Until(() => tin.State == 0);
        Assert.Equal("2", Open(guest, tin.uuid));
    }

    [Fact]
    public void A_soup_takes_three_and_feeds_each_player_once_a_day()
    {
        Arrive();
        var pot = Objects.Find("SoupPot")!.FindBelow("Pot")!.Get<NetworkedObjectInfo>()!;
        Until(() => pot.State == 1, what: "the first thing in the pot");
        var guest = Visitor();
        // So far from the lighthouse, the player doesn't discover it, which would give experience too.
        Move(guest, pot.Transform.Position - new Vector3(2.9f, 0, 6.4f), 0);
        Run(3);
        void Stir() => guest.Send(XtCmd.WorldObjectActionFinish, pot.uuid, "0");
        // The pot gets its first thing without the guest, so two stirs bring it from 1 to 3. A
        // third one while it cooks must not move the state.
        Stir();
        Stir();
        Until(() => pot.State == 3);
        Stir();
        Run(2);
        Assert.Equal(3, pot.State);
        Until(() => pot.State > 3, what: "the soup");
        float water = Surface("Water");
        Until(() => new[] { "Green", "Orange", "Violet" }.Any(soup => Surface(soup) > water), what: "a soup above the water");

        // An answer without a question does nothing.
        guest.Send(XtCmd.WorldObjectAskResponse, pot.uuid, "1");
        for (int bowl = 0; bowl < 2; bowl++)
        {
            // Both bowls ask the question, but the experience comes once: the total is 15 after
            // two answers, and no second XPUpdate is waiting.
            Stir();
            while (new RecievedQuestCommandMessage(Expect(guest, XtCmd.QuestCommand)).Command != EQuestCMD.ASK)
                continue;
            guest.Send(XtCmd.WorldObjectAskResponse, pot.uuid, "1");
        }
        Run(1);
        Assert.Equal(15, new XPUpdateServerMessage(Expect(guest, XtCmd.XPUpdate)).totalXP);
        Assert.Null(guest.Take(XtCmd.XPUpdate));

        static float Surface(string name) => Objects.Find("SoupPot")!.FindBelow(name) is { Active: true } it ? it.Transform.Position.Y : 0;
    }

    /// <param name="isNewServer">Whether another program runs the server after the return.</param>
    /// <param name="isLoggedIn">Whether the player answers only when the game is connected again, but not in the room yet.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void An_answer_without_a_connection_counts_after_the_return(bool isNewServer, bool isLoggedIn)
    {
        Arrive();
        var pot = Objects.Find("SoupPot")!.FindBelow("Pot")!.Get<NetworkedObjectInfo>()!;
        Until(() => pot.State == 1);
        Avatar_Local.instance!.Teleport(pot.Transform.Position - new Vector3(2.9f, -0.5f, 6.4f), Quaternion.Identity);
        Run(3);
        void Stir() => WorldXtHandler.RequestWorldObjectInteractionFinish(pot.uuid);
        Stir();
        Stir();
        Until(() => pot.State > 3, what: "the soup");
        Stir();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForAnswer: true }, what: "the question");
        // LoseConnection breaks only the connection, while ContinueServer brings another server,
        // so there the open question must survive the change of servers too.
        if (isNewServer)
        {
            ContinueServer();
            Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        }
        else
            LoseConnection();
        if (isLoggedIn)
        {
            Until(static () => NetworkManager.IsLoggedIn);
            QuestManager.NetworkObjectAskResponse(pot.uuid, "1");
        }
        else
        {
            // Presses again in each round until the button takes it. The check after it proves
            // that the answer was given while offline.
            Until(static () => Hand.Press("Answer0"));
            Assert.False(NetworkManager.IsLoggedIn);
        }
        Until(static () => XPManager.instance!.PlayerLevel?.TotalXP == 15, what: "the soup's experience");
    }

    /// <summary>A command in one line: the object, the number of the command, and its values.</summary>
    private static NetworkObjectCmd Do(string line, params (string Answer, NetworkObjectCmd[] Commands)[] branches)
    {
        // "npc 3 0" becomes actor npc, command 3 and the parameters ["0"]. Without branches the
        // list is empty, not null.
        string[] words = line.Split(' ');
        return new NetworkObjectCmd
        {
            actor = words[0], cmd = words[1], cmdParams = [.. words[2..]],
            branches = [.. branches.Select(branch => new NetworkObjectState { name = branch.Answer, cmds = [.. branch.Commands] })],
        };
    }

    private static CompileNetworkObjectInfo Thing(string id, int type, string state, params NetworkObjectCmd[] commands) =>
        new() { uuid = id, type = $"{type}", local = "2", states = [new NetworkObjectState { name = state, cmds = [.. commands] }] };

    private void OnServer(Action<Player, Room, QuestScripts> work) => OnServer("Friend", player =>
        work(player, player.Room!, Part<QuestScripts>()));

    /// <summary>The next command for the quests' things. Commands for the island's own things, which have longer ids, are left out.</summary>
    private string Next(Guest guest)
    {
        // For a change of state, the last three fields are the command, the object and its value:
        // "1 door 8" sets door to 8.
        string[] told;
        do
            told = Expect(guest, XtCmd.QuestCommand).Data[^3..];
        while (Guid.TryParse(told[1], out _));
        return string.Join(' ', told);
    }

    [Fact]
    public void A_question_at_the_start_of_a_level_can_be_answered()
    {
        StartGame();
        var guest = Visitor();
        // Throws away what the arrival has sent, a frame at a time, until nothing more is waiting.
        while (guest.Take(XtCmd.QuestCommand) is not null)
            Frames();
        OnServer((player, _, _) =>
        {
            var script = new QuestExportObject { actors = [Thing("start", 18, "0", Do("npc 3 0", ("1", [Do("npc 1 1")])))] };
            // The script goes in packed, so the room has to unpack it first.
            var room = new Room(99, "test", new LevelFacts { Script = QuestExportObject.Pack(script.ToJson()) });
            room.Add(player);
            (player.Room, player.IsReady) = (room, false);
        });
        // This message makes the room's start object ask. Next drops the question, and the answer
        // "1" then runs the branch that sets npc to 1.
        guest.Send(XtCmd.WorldReady, "", "");
        Next(guest);
        guest.Send(XtCmd.WorldObjectAskResponse, "npc", "1");
        Assert.Equal("1 npc 1", Next(guest));
    }

    [Fact]
    public void Objects_ask_count_wait_and_change_each_other()
    {
        StartGame();
        var guest = Visitor();
        while (guest.Take(XtCmd.QuestCommand) is not null)
            Frames();

        OnServer((player, room, scripts) =>
        {
            // Using npc asks a question, and the rest of its commands waits. Answer "1" sets npc
            // to 1 and adds 1 to count; the commands after the question then add another 1. At 2,
            // count enters the one state it has, finds the condition of command 53 met and sets
            // door to 8, not 9. Last, bell starts as a timer.
            room.Script = new RoomScript(new QuestExportObject
            {
                actors =
                [
                    Thing("npc", 1, "0", Do("npc 3 0", ("1", [Do("npc 1 1"), Do("count 12 0")])), Do("count 12 0"), Do("bell 26 0")),
                    Thing("count", 7, "2", Do("count 53 2", ("1", [Do("door 1 8")]), ("0", [Do("door 1 9")]))),
                    Thing("bell", 8, "0", Do("0 20 -1 0 4"), Do("0 41 30583 7")),
                    Thing("one", 7, "1", Do("one 1 2"), Do("one 1 1")),
                ],
            });
            scripts.Use(player, room, "npc");
        });
        Next(guest);
        Run(3);
        Assert.Null(guest.Take(XtCmd.QuestCommand));

        // The rest goes on with the answer, and only the first answer counts.
        int before = Likes();
        guest.Send(XtCmd.WorldObjectAskResponse, "npc", "1");
        guest.Send(XtCmd.WorldObjectAskResponse, "npc", "1");
        Assert.Equal(["1 npc 1", "1 count 1", "1 count 2", "1 door 8"], [Next(guest), Next(guest), Next(guest), Next(guest)]);
        // After one second the timer is still running, so the likes are unchanged. They come with
        // its two commands, the first of which Next reads.
        Run(1);
        Assert.Equal(before, Likes());
        Assert.Equal("-1 4 1", Next(guest));
        Assert.Equal(before + 12, Likes());
        Assert.Null(guest.Take(XtCmd.QuestCommand));

        OnServer((player, room, scripts) => scripts.Use(player, room, "nobody"));
        // By now npc is in state 1, so its replaced state has that name. Using it sets one to 1,
        // which sets it to 2, which sets it to 1 again; the script has to stop this circle with an
        // error.
        OnServer((player, room, scripts) =>
        {
            room.Script!.Objects["one"].states!.Add(new NetworkObjectState { name = "2", cmds = [Do("one 1 1")] });
            room.Script.Objects["npc"].states![0] = new NetworkObjectState { name = "1", cmds = [Do("one 1 1")] };
            scripts.Use(player, room, "npc");
        });
        ExpectError("change each other without end");
    }

    [Fact]
    public void A_turn_that_fails_starts_no_soup()
    {
        StartGame();
        var guest = Visitor();
        OnServer((_, room, _) => room.Script = new RoomScript(new QuestExportObject
        {
            actors = [Thing("pot", 1, "0", Do("pot 1 3"), Do("boils 26 0")), Thing("boils", 8, "0", Do("pot 1 4"))],
        }));
        // The exception ends the turn after pot was set to 3 and the timer was started. Neither
        // may last: three seconds later, pot is still 0 and no change is noted.
        Assert.Throws<InvalidOperationException>(() => OnServer((player, room, scripts) =>
        {
            scripts.Use(player, room, "pot");
            throw new InvalidOperationException();
        }));
        Run(3);
        Assert.Equal((0, 0), OnServer("Friend", static player => (player.Room!.Script!.StateOf("pot"), player.Room.Script.Changes.Count)));
    }

    [Fact]
    public void A_question_that_an_author_has_written_wrong_stops_neither_its_timer_nor_others()
    {
        StartGame();
        var guest = Visitor();
        while (guest.Take(XtCmd.QuestCommand) is not null)
            Frames();
        OnServer((player, room, scripts) =>
        {
            // Both timers start in one turn. The parameter "what" is no number, so the question
            // fails, but the command behind it still sets door to 1, and the second timer sets it
            // to 2.
            room.Script = new RoomScript(new QuestExportObject
            {
                actors =
                [
                    Thing("npc", 1, "0", Do("first 26 0"), Do("second 26 0")), Thing("first", 8, "0", Do("npc 3 what"), Do("door 1 1")),
                    Thing("second", 8, "0", Do("door 1 2")),
                ],
            });
            scripts.Use(player, room, "npc");
        });
        Assert.Equal(["1 door 1", "1 door 2"], [Next(guest), Next(guest)]);
        Run(1);
        ExpectError("The command \"3\" of object npc");
        Assert.Null(guest.Take(XtCmd.QuestCommand));
    }

    [Fact]
    public void A_timer_that_another_one_has_stopped_does_nothing()
    {
        StartGame();
        var guest = Visitor();
        while (guest.Take(XtCmd.QuestCommand) is not null)
            Frames();
        OnServer((player, room, scripts) =>
        {
            // Command 26 starts a timer and 27 stops it. Here first goes off and stops second, so
            // door gets 1 and never 2.
            room.Script = new RoomScript(new QuestExportObject
            {
                actors =
                [
                    Thing("npc", 1, "0", Do("first 26 0"), Do("second 26 0")),
                    Thing("first", 8, "0", Do("second 27 0"), Do("door 1 1")),
                    Thing("second", 8, "0", Do("door 1 2")),
                ],
            });
            scripts.Use(player, room, "npc");
        });
        Assert.Equal("1 door 1", Next(guest));
        Run(3);
        Assert.Null(guest.Take(XtCmd.QuestCommand));
    }

    [Fact]
    public void A_character_puts_sketches_together_and_always_answers()
    {
        StartGame();
        var guest = Visitor();
        string Shown()
        {
            // Puts in a fresh script at each call and lets keeper answer. A reply must arrive even
            // if it unlocks nothing, since Expect waits for one.
            OnServer(static (player, room, scripts) =>
            {
                room.Script = new RoomScript(new QuestExportObject { actors = [Thing("keeper", 1, "0", Do($"0 84 1 1 {ShopDefDefines.CLOTHIER}"))] });
                scripts.Use(player, room, "keeper");
            });
            return string.Join(' ', new ShopUnlockItemResponse(Expect(guest, XtCmd.ShopUnlockItem)).ItemsUnlocked);
        }
        Assert.Equal("", Shown());
        OnServer((player, _, _) =>
        {
            // ToList reads the whole sequence, so the giving is done even if it happens while
            // reading.
            foreach (string sketch in new[] { "50122", "50127" })
                _ = Part<Goods>().GiveFound(player.Uuid, sketch, 1).ToList();
        });
        // The two sketches make 50304 once; the next call has nothing new to report.
        Assert.Equal("50304", Shown());
        Assert.Equal("", Shown());
    }

    [Fact]
    public void A_trigger_goes_off_once_for_each_time_that_a_player_is_in_it()
    {
        StartGame();
        var guest = Visitor();
        var place = new Vector3(-4, 1.5f, -17.5f);
        OnServer(() =>
        {
            var gate = Thing("gate", 4, "0", Do("door 12 0"));
            (gate.position, gate.radius) = (place, "10");
            Part<Rooms>().All.Single().Script = new RoomScript(new QuestExportObject { actors = [gate] });
        });
        int State() => OnServer(() => Part<Rooms>().All.Single().Script!.StateOf("door"));
        void Enter(Vector3 where)
        {
            Move(guest, where, 0);
            Run(5);
            guest.Send(XtCmd.WorldObjectActionFinish, "gate", "0");
            guest.Send(XtCmd.WorldObjectActionFinish, "gate", "0");
            // SyncClock serves as a fence: its reply shows that the two messages before it have
            // been handled.
            guest.Send(XtCmd.SyncClock);
            Expect(guest, XtCmd.SyncClock);
        }

        // With radius 10, a point 14 away is outside. The way leads out (0), in (1), a step within
        // (still 1), out, and in again (2), although Enter reports twice at every stop.
        Enter(place + 14 * Vector3.UnitZ);
        Assert.Equal(0, State());
        Enter(place);
        Enter(place + Vector3.UnitX);
        Assert.Equal(1, State());
        Enter(place + 14 * Vector3.UnitZ);
        Enter(place);
        Assert.Equal(2, State());
    }

    private string Open(Guest guest, string tin)
    {
        guest.Send(XtCmd.WorldObjectActionStart, tin);
        Expect(guest, XtCmd.WorldObjectActionStart);
        Run(1);
        guest.Send(XtCmd.WorldObjectActionFinish, tin, "0");
        return Expect(guest, XtCmd.WorldObjectActionFinish).Data[^1];
    }

    private int Likes() => OnServer("Friend", player => Part<Items>().FindByDef(player.Uuid, ItemType.Currency, "2327")?.Quantity ?? 0);
}
