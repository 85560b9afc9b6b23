/*
 * Plays clients that flood, cheat or stay silent, and damages the files of the server, to see that
 * it limits, refuses or repairs without harm to others. Most tests start the game with its server
 * and join it with bare clients from Visitor or Enter. These send raw commands with Send and wait
 * for answers with Expect or Take, while OnServer looks into or changes the server's own state.
 * The later tests start separate servers in folders of their own, or use single parts such as
 * Store, PlayerText and Door directly.
 */
using System.Numerics;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Net.Tests;

/// <summary>What the server does about clients that send more, longer or other things than the game would.</summary>
public class StrictServerTests : WorldTest
{
    [Fact]
    public void Others_get_few_moves_of_a_client_that_floods_but_always_the_last()
    {
        StartGame();
        var flooder = Visitor();
        var witness = Visitor(SeedAccounts.Ready);
        Run(2);
        const int sent = 200;
        // The number of the move travels as a coordinate. The witness finds it in Data[5], behind
        // the id of the mover in Data[2].
        for (int i = 1; i <= sent; i++)
            flooder.Send(XtCmd.WorldObjectUpdate, "2", $"{i}", "0", "0", "0", "0", "0", "0", "0", "0", "1", "1");
        var heard = new List<string>();
        Until(() =>
        {
            // Takes all waiting moves before the check, and ignores those of objects that are not
            // players.
            while (witness.Take(XtCmd.WorldObjectUpdate) is { } move)
            {
                if (move.Data[2].StartsWith("player", StringComparison.Ordinal))
                    heard.Add(move.Data[5]);
            }
            // The last move must arrive even if those before it were dropped. Otherwise others
            // would see the player in a wrong place for good.
            return heard.LastOrDefault() == $"{sent}";
        });
        // Of 200 moves, at least 10 keep the movement visible and at most 100 show that the flood
        // was cut. The flooder stays connected.
        Assert.InRange(heard.Count, 10, 100);
        Assert.Equal(0, flooder.Losses);
    }

    [Fact]
    public void A_client_whose_commands_are_a_lot_of_work_is_read_more_slowly()
    {
        StartGame();
        // 45,000 equal digits pack into a very short frame, so the client sends little while the
        // server has much to unpack.
        string packed = XtFrame.Compress($"%xt%o%zsb%-1%5%0%{new string('0', 45_000)}%");
        foreach (string command in new[] { packed, "%xt%o%als%-1%no such item%", "%xt%o%wr%-1%%%" })
        {
            var player = Enter(SeedAccounts.Friend);
            for (int i = 0; i < 20; i++)
                player.SendRaw(command);
            // The server reads the commands of a client in order, so this answer comes only after
            // the costly ones. It must be missing after two seconds and still arrive later: the
            // client is slowed down, not cut off.
            player.Send(XtCmd.SyncClock);
            Run(2);
            Assert.Null(player.Take(XtCmd.SyncClock));
            Expect(player, XtCmd.SyncClock);
            player.Dispose();
        }
    }

    [Fact]
    public void Only_developers_get_what_the_console_asks_for()
    {
        string settings = Path.Combine(DataFolder, "server", "settings.json");
        // Has to happen before StartGame. If the text to replace isn't found, the file stays as it
        // is, and the case of the developer fails below.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"Developers\": []", $"\"Developers\": [\"{SeedAccounts.Ready}\"]"));
        StartGame();
        foreach (string email in new[] { SeedAccounts.Friend, SeedAccounts.Ready })
        {
            var player = Enter(email);
            string uuid = (string)Authenticate(email, PasswordOf(email)).Answer["uuid"]!;
            // Works as a barrier. The answer to this command shows that the server has handled
            // what the same client sent before it.
            void Settle()
            {
                player.Send(XtCmd.SyncClock);
                Expect(player, XtCmd.SyncClock);
            }
            int Gifts() => OnServer(() => Part<Items>().Of(uuid, ItemType.Gift).Count);
            // No wool at all counts as 0, as the item doesn't exist then.
            int Wool() => OnServer(() => Part<Items>().FindByDef(uuid, ItemType.Ingredient, "50000")?.Quantity ?? 0);

            Settle();
            // Entering the world can bring messages of its own. They are thrown away so that a
            // later XPUpdate can only come from the command.
            player.Received.Clear();
            int before = Gifts(), wool = Wool();
            player.Send(XtCmd.GiftGiveDEBUG, uuid, Goods.Likes, $"{(int)ItemType.Currency}", "1", "1");
            player.Send(XtCmd.XPGiveDEBUG);
            player.Send(XtCmd.ItemAdd_DEBUG, "50000", "3");
            // Wool is no enigma.
            player.Send(XtCmd.ItemAdd_ENIGMA, "50000", "3");
            Settle();
            bool isDeveloper = email == SeedAccounts.Ready;
            // Only differences count, whatever the account had before. The friend must get (false,
            // 0, 0) and the developer (true, 1, 3). Wool would rise by 6 if the second command
            // accepted it too.
            Assert.Equal((isDeveloper, isDeveloper ? 1 : 0, isDeveloper ? 3 : 0),
                (player.Take(XtCmd.XPUpdate) is not null, Gifts() - before, Wool() - wool));
        }
    }

    [Fact]
    public void A_player_who_goes_on_over_another_connection_leaves_nobody_behind()
    {
        StartGame();
        var (_, account) = Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend));
        var old = Enter(SeedAccounts.Friend);
        // The server reads the last of them only after a while.
        for (int i = 0; i < 150; i++)
            old.Send(XtCmd.RoomJoin, Island, "0");
        var next = Connect();
        // Uses the session id of the old connection, so the server treats this as the same player
        // who goes on, and closes the old link.
        next.LogIn((string)account["uuid"]!, (string)account["auth_token"]!, (int)old.Reply!["params"]!["sessionId"]!);
        Until(() => next.Pump().Reply is not null);
        Assert.Equal(1, (int)next.Reply!["status"]!);
        Until(() => old.Pump().Losses == 1);
        // Gives the server time to come to the joins that are still waiting from the old
        // connection. If one were carried out now, it would put a player into a room whom nobody
        // removes.
        Run(5);
        Assert.Empty(OnServer(() => Part<Rooms>().All.SelectMany(room => room.Players).ToList()));
    }

    [Fact]
    public void What_is_used_up_stays_so_for_players_who_leave_and_come_back()
    {
        StartGame();
        var player = Visitor();
        // Tries to harvest the first such thing and returns whether that was possible. Single also
        // demands that exactly one room exists, and throws otherwise.
        bool Use() => OnServer(() => Part<Rooms>().All.Single().Things.First(thing => thing.Type == Thing.HarvestItem).Use("somebody"));
        void ComeBack()
        {
            player.Send(XtCmd.RoomJoin, Island, "0");
            Expect(player, XtCmd.RoomJoin);
        }
        Assert.True(Use());
        // The state of the script is a second thing to remember, beside the used harvest item.
        OnServer(() => Part<Rooms>().All.Single().Script!.States["a tin"] = 1);
        ComeBack();
        // The player left the room and joined it again at once, and the item is still used up.
        Assert.False(Use());
        // The server sends the stored states of the script only after the client reports that its
        // world is ready.
        player.Send(XtCmd.WorldReady, "", "");
        Until(() => player.Take(XtCmd.QuestCommand) is { } state && $"{state}".Contains("a tin"), what: "the state of the tin");
        player.Send(XtCmd.RoomJoin, "58", "0");
        Expect(player, XtCmd.RoomJoin);
        // A room without players is kept for about a minute. After that the island is made anew,
        // and its things can be used again.
        Run(61);
        ComeBack();
        Until(Use);
    }

    [Fact]
    public void Others_see_only_what_a_look_may_have()
    {
        StartGame();
        var witness = Visitor(SeedAccounts.Ready);
        var player = Enter(SeedAccounts.Friend);
        player.Send(XtCmd.ItemListOfTypeRequest, $"{(int)ItemType.AvatarLook}");
        var items = Expect(player, XtCmd.ItemListResponse).ReadJsonCompressed()!.AsArray();
        var item = items.First(look => (string?)look!["defId"] == Starters.Cat)!;
        // A copy, so that the changes below don't touch the received item. A node also can't
        // belong to two trees at once.
        var look = (JsonObject)item["components"]!["AvatarLook"]!["info"]!.DeepClone();
        look["filler"] = new string('x', 1000);
        // Clothing with an inventory id that the player doesn't own. It must not be shown to
        // others.
        var stolen = new JsonObject { ["itemInvID"] = "somebody-elses", ["clothingItemDefID"] = "42159", ["attached"] = true };
        look["clothingItems"] = new JsonArray(stolen);
        var decal = new JsonObject { ["defID"] = "40461" };
        var decals = new JsonArray(decal, new JsonObject { ["defID"] = "made-up" });
        look["bodyParts"]!.AsArray().Add(new JsonObject { ["bodyPartDefID"] = "made-up", ["attached"] = true });
        // The look now holds this very array, not a copy. Decals that are added to it further down
        // are therefore part of the next look that is sent.
        look["bodyParts"]![0]!["_decalEntries"] = decals;
        player.Send(XtCmd.AvatarLookCustomize, (string)item["id"]!, "A\nname", "2", look.ToJsonString());
        // The last field of the answer is the id of the item if the look was accepted, and empty
        // if it was refused.
        Assert.Equal((string)item["id"]!, Expect(player, XtCmd.AvatarLookCustomize).Data[^1]);
        player.Send(XtCmd.RoomJoin, Island, "0");
        player.Send(XtCmd.WorldReady, "", "");
        string seen = "";
        // The text of the whole message is searched, so a forbidden value would be found wherever
        // it is.
        Until(() => witness.Take(XtCmd.WorldObjectInfo) is { } info && (seen = $"{info}").Contains("%player"), what: "the creature");
        Assert.Contains(Starters.Cat, seen);
        Assert.DoesNotContain("xxx", seen);
        Assert.DoesNotContain("somebody", seen);

        // The known decal stays although the invented one beside it is removed, so a single bad
        // entry doesn't cost the whole list.
        Assert.Contains("40461", seen);
        Assert.DoesNotContain("made-up", seen);

        // A look that is too long is refused.
        look["filler"] = new string('x', LookRequest.LongestLook);
        player.Send(XtCmd.AvatarLookCustomize, (string)item["id"]!, "", "2", look.ToJsonString());
        Assert.Equal("", Expect(player, XtCmd.AvatarLookCustomize).Data[^1]);
        look.Remove("filler");

        // Of one with wrong values or with too many decals, the rest is kept.
        int most = Part<WorldFacts>().MaxDecals;
        // Ends with two entries more than allowed. One of them is the invented decal, so one too
        // many remains after that is dropped. With a limit of 10, there are 12 entries, 11 of them
        // known, and 10 are kept.
        while (decals.Count <= most + 1)
            decals.Add(decal.DeepClone());
        look["eyeShapeScale"] = "wide";
        var kept = Save();
        Assert.Equal((most, false), (DecalsOf(kept["info"]!).Count, ((JsonObject)kept["info"]!).ContainsKey("eyeShapeScale")));

        // The content may have allowed more before. Players keep those that they have.
        Save(stored => DecalsOf(stored).Add(decal.DeepClone()));
        Assert.Equal(most + 1, DecalsOf(Save()["info"]!).Count);

        // Sends the look, checks that it was accepted, and returns what the server has stored. The
        // change is applied after that, directly on the stored item and past the checks for
        // clients.
        JsonNode Save(Action<JsonNode>? change = null)
        {
            player.Send(XtCmd.AvatarLookCustomize, (string)item["id"]!, "", "2", look.ToJsonString());
            Assert.Equal((string)item["id"]!, Expect(player, XtCmd.AvatarLookCustomize).Data[^1]);
            return OnServer(() =>
            {
                var stored = Part<Items>().OfAll(ItemType.AvatarLook).Find(known => known.Id == (string)item["id"]!)!;
                change?.Invoke(stored.Components["AvatarLook"]!["info"]!);
                Part<Items>().Save(stored);
                return stored.Components["AvatarLook"]!;
            });
        }

        static JsonArray DecalsOf(JsonNode look) => look["bodyParts"]![0]!["_decalEntries"]!.AsArray();
    }

    // Each change as "index=value". A value that the server refuses changes nothing.
    [Theory]
    [InlineData(UserVarType.Any, "0=5 0=3", "3")]
    [InlineData(UserVarType.Any, "0=5 1=3", "5")]
    [InlineData(UserVarType.Counter, "0=5 0=3", "5")]
    [InlineData(UserVarType.Highest, "0=5 0=7 0=6", "7")]
    [InlineData(UserVarType.Lowest, "0=5 0=3 0=4", "3")]
    [InlineData(UserVarType.Bit, "0=1 0=0 0=2", "0")]
    [InlineData(UserVarType.BitOnOnly, "0=1 0=0", "1")]
    public void The_type_of_a_variable_decides_about_new_values(UserVarType type, string changes, string result)
    {
        StartGame();
        var variables = Part<WorldFacts>().Variables;
        // Replaces the facts of the running server, so it comes after StartGame and before the
        // first change. Variable 2 differs only in that clients may not set it.
        variables["1"] = new VariableFacts(type, ClientMaySet: true, HasSeveralValues: false);
        variables["2"] = variables["1"] with { ClientMaySet = false };
        var player = Enter(SeedAccounts.New);
        bool Set(string defId, string value, string index)
        {
            player.Send(XtCmd.UserVarSet, defId, value, "0", index);
            return Expect(player, XtCmd.UserVarSet).ReadSuccess();
        }
        // In "0=5", the character before the sign is the index and the rest the value, so an index
        // has one digit. Answers are ignored here, as some changes are refused on purpose. With
        // Highest, 5 and 7 are accepted and 6 is refused, which leaves 7. With "0=5 1=3", index 1
        // is refused because the variable has only one value.
        foreach (string change in changes.Split(' '))
            Set("1", change[2..], change[..1]);
        Assert.False(Set("2", "1", "0"));
        Assert.False(Set("no variable", "1", "0"));
        // Drops lists that came earlier, or Expect would return one of them instead of the answer
        // to the next request.
        while (player.Take(XtCmd.ItemListResponse) is not null) { }
        player.Send(XtCmd.ItemListOfTypeRequest, $"{(int)ItemType.UserVar}");
        var item = Assert.Single(Expect(player, XtCmd.ItemListResponse).ReadJsonCompressed()!.AsArray());
        // The text is compared as a whole, so a refused index would also show as an extra key.
        Assert.Equal($"{{\"0\":{result}}}", item!["components"]!["UserVar"]!["values"]!.ToJsonString());
    }

    [Fact]
    public void Players_go_only_to_those_who_allow_it_and_to_rooms_with_a_free_place()
    {
        StartGame();
        var host = Visitor(SeedAccounts.Ready);
        var guest = Enter(SeedAccounts.Friend);
        guest.Send(XtCmd.RelationshipFollowingFindPlayerUUID, "ready");
        string uuid = Expect(guest, XtCmd.RelationshipFollowingFindPlayerUUID).Data[^1];
        // Asks to follow the host and returns whether the answer allows it. A "1" in Data[2] means
        // yes.
        bool MayGo()
        {
            guest.Send(XtCmd.RelationshipFollowerJumpToRoom, uuid);
            return Expect(guest, XtCmd.RelationshipFollowerJumpToRoom).Data[2] == "1";
        }
        // Both settings have to keep this guest out.
        foreach (var audience in new[] { Audience.NoOne, Audience.FollowsOnly })
        {
            host.Send(XtCmd.UserVarSet, UserVars.GoToPrivacy, $"{(int)audience}", "0", "0");
            Assert.True(Expect(host, XtCmd.UserVarSet).ReadSuccess());
            Assert.False(MayGo());
        }
        host.Send(XtCmd.UserVarSet, UserVars.GoToPrivacy, "0", "0", "0");
        Expect(host, XtCmd.UserVarSet);

        var room = OnServer(() =>
        {
            var room = Part<Players>().Find(uuid)!.Room!;
            // Fills the room with the host again and again, which saves the connections of that
            // many players. It runs on the server, so nobody can join or leave in between.
            while (!room.IsFull)
                room.Add(Part<Players>().Find(uuid)!);
            return room;
        });
        guest.Send(XtCmd.RelationshipFollowerJumpToRoom, uuid);
        // The privacy setting allows the jump now. The refusal therefore comes as an answer to the
        // join, with the reason that the room is full.
        Assert.Equal(["false", RoomJoinError.RoomFull], Expect(guest, XtCmd.RoomJoin).Data[2..]);
        // One free place is enough.
        OnServer(() => room.Remove(room.Players[0]));
        Assert.True(MayGo());
    }

    [Fact]
    public void Players_who_are_alone_can_go_to_a_friend_who_has_begun_a_game_there()
    {
        StartGame();
        var (friend, player) = (Visitor(SeedAccounts.Ready), Visitor());
        // The friend is alone in the game, so there is still a place for the player who follows.
        friend.Send(XtCmd.MinigameJoin, TobogganRules.Level);
        Assert.True(Expect(friend, XtCmd.RoomJoin).ReadSuccess());
        player.Send(XtCmd.RelationshipFollowingFindPlayerUUID, "ready");
        player.Send(XtCmd.RelationshipFollowerJumpToRoom, Expect(player, XtCmd.RelationshipFollowingFindPlayerUUID).Data[^1]);
        Assert.True(Expect(player, XtCmd.RoomJoin).ReadSuccess());
        // Only in rooms of this list, residents walk and other players arrive.
        Assert.Contains(Island, OnServer(() => Part<Rooms>().All.Select(static room => room.LevelDefId).ToArray()));
    }

    [Fact]
    public void A_message_to_another_player_that_is_too_long_is_dropped()
    {
        StartGame();
        var sender = Enter(SeedAccounts.Friend);
        var receiver = Enter(SeedAccounts.Ready);
        sender.Send(XtCmd.RelationshipFollowingFindPlayerUUID, "ready");
        string uuid = Expect(sender, XtCmd.RelationshipFollowingFindPlayerUUID).Data[^1];
        // One character over the limit. The sender gets no error that this test could wait for, so
        // a short message follows.
        sender.Send(XtCmd.DirectGenericMessage, uuid, new string('x', DirectGenericMessageRequest.LongestText + 1));
        sender.Send(XtCmd.DirectGenericMessage, uuid, "short");
        // Messages keep their order. The long one would have come first and been taken here if it
        // had been passed on.
        Assert.Equal("short", Expect(receiver, XtCmd.DirectGenericMessage).Data[^1]);
    }

    [Fact]
    public void Strangers_may_not_stay_on_any_link()
    {
        StartGame();
        // Connects to the game port and never sends a login.
        using var silent = new Guest(Server.Address.Game);
        int lost = 0;
        var links = new[] { Server.Address.Chat, Server.Address.Voice }.Select(port =>
        {
            // The root of the environment is needed to get through the TLS handshake. The link
            // must be lost for its silence and not for its certificate.
            var link = new PersistentServiceClient(false, isSecured: true) { extraRoot = NetworkManager.Environment!.ExtraRoot };
            link.onConnectionLost += () => lost++;
            link.Connect(ServerAddress.Host, port);
            return link;
        }).ToList();
        Until(() =>
        {
            // A loss is reported only while the queue is processed, so both links need this call
            // in each round.
            links.ForEach(link => link.ProcessEventQueue());
            return lost == 2 && silent.Pump().Losses == 1;
        }, seconds: 60);
    }

    [Fact]
    public void Damaged_files_of_the_server_are_kept_or_made_anew()
    {
        string folder = Path.Combine(DataFolder, "other"), settings = Path.Combine(folder, "settings.json");
        var lines = new List<string>();
        var options = new ServerOptions { DataFolder = folder, ContentFolder = "", PasswordRounds = 1000 };
        // Keeps only errors and worse. The counts below would be wrong with the usual lines of a
        // start.
        LocalServer Start() => LocalServer.Start(options, (level, line) =>
        {
            if (level >= LogLevel.Error)
                lines.Add(line);
        });
        string certificate;
        // The first start creates the settings and the certificate that are damaged next.
        using (var first = Start())
            certificate = first.Address.Certificate;
        // Writes a word where a number belongs, which makes the file invalid JSON at a known
        // place.
        string broken = File.ReadAllText(settings).Replace("\"IdleMinutes\": 10,", "\"IdleMinutes\": ten,");
        File.WriteAllText(settings, broken);
        File.WriteAllText(Path.Combine(folder, "links.pfx"), "damaged");
        using (var second = Start())
            Assert.NotEqual(certificate, second.Address.Certificate);
        // The file with the mistake stays as the owner wrote it, so the other settings in it
        // aren't lost.
        Assert.Equal(broken, File.ReadAllText(settings));
        int mistake = 1 + broken[..broken.IndexOf("ten,", StringComparison.Ordinal)].Count(letter => letter == '\n');
        Assert.Contains($"line {mistake}.", Assert.Single(lines));
        lines.Clear();
        // Position 1 is right behind the opening brace. The error must name the setting, so that
        // the owner can find it.
        File.WriteAllText(settings, broken.Replace("ten,", "10,").Insert(1, "\"Suspended\": [\"Bob\"],"));
        Start().Dispose();
        Assert.Contains("Suspended", Assert.Single(lines));
        // An owner's comments stay, also if a setting is missing.
        string noted = broken.Replace("ten,", "10,").Replace("\"Popup\": \"\",", "// \"Popup\": \"Back at eight\",");
        File.WriteAllText(settings, noted);
        Start().Dispose();
        Assert.Equal(noted, File.ReadAllText(settings));

        // Another program can hold the file for a while. The server starts without it, and doesn't replace it.
        using (new FileStream(settings, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Start().Dispose();
        Assert.Equal(noted, File.ReadAllText(settings));

        // The write-ahead log would still belong to the old database, so it goes before the file
        // is overwritten. Delete does nothing if there is no log.
        File.Delete(Path.Combine(folder, "server.db-wal"));
        File.WriteAllText(Path.Combine(folder, "server.db"), new string('x', 10_000));
        // A damaged copy doesn't replace it. Both are kept when the player begins anew.
        File.WriteAllText(Path.Combine(folder, "server.db.copy"), new string('y', 10_000));
        // With both the data and the copy damaged, the server refuses to start instead of
        // beginning anew unasked. The first letter shows that the file wasn't touched.
        var problem = Assert.Throws<DamagedDataException>(Start);
        Assert.Equal('x', File.ReadAllText(Path.Combine(folder, "server.db"))[0]);
        // Only this call moves the files away, into one folder whose name begins with "damaged-".
        // The next start then finds no data and makes new.
        problem.SetAside();
        Start().Dispose();
        string aside = Assert.Single(Directory.GetDirectories(folder, "damaged-*"));
        Assert.Equal(["server.db", "server.db.copy"], Directory.GetFiles(aside).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void Content_of_another_version_is_reported_as_such()
    {
        string content = Path.Combine(DataFolder, "old");
        Directory.CreateDirectory(content);
        File.WriteAllText(Path.Combine(content, "world.json"), """{ "quickGames": { "43681": { "embers": 5 } } }""");
        var options = new ServerOptions { DataFolder = Path.Combine(DataFolder, "new"), ContentFolder = content, PasswordRounds = 1000 };
        // The message must contain the folder, so that the owner knows which content is meant.
        Assert.Contains(content, Assert.Throws<OutdatedContentException>(() => LocalServer.Start(options, null)).Message);
    }

    [Fact]
    public void The_copy_is_made_later_if_the_data_could_not_be_opened()
    {
        string folder = Path.Combine(DataFolder, "moved"), away = folder + "-away";
        Directory.CreateDirectory(folder);
        using var store = new Store(new ServerOptions { DataFolder = folder, ContentFolder = "" }, NullLogger<Store>.Instance);
        // With the folder gone, the copy can't be made. The first Checkpoint must neither throw
        // nor count as done, or the second one would skip the copy.
        Directory.Move(folder, away);
        store.Checkpoint();
        Directory.Move(away, folder);
        store.Checkpoint();
        Assert.True(File.Exists(Path.Combine(folder, "server.db.copy")));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(0)]
    [InlineData(20_000)]
    public void A_copy_replaces_damaged_or_missing_data(int? bytesLeft)
    {
        string folder = Path.Combine(DataFolder, "copied"), file = Path.Combine(folder, "server.db");
        var options = new ServerOptions { DataFolder = folder, ContentFolder = "", PasswordRounds = 1000 };
        LocalServer.Start(options, null).Dispose();
        string before = ReadAccounts();
        using (var database = new SqliteConnection($"Data Source={file};Pooling=False"))
        {
            // Makes the copy while the data is whole. Each case then damages only the main file.
            database.Open();
            new SpareCopy(file).Renew(database);
        }
        File.Move(file, file + ".whole");
        // With null, the file is missing altogether, with 0 it is empty, and with 20,000 only its
        // beginning is left. The whole file has to be at least that long, or the range throws.
        if (bytesLeft is { } left)
            File.WriteAllBytes(file, File.ReadAllBytes(file + ".whole")[..left]);
        LocalServer.Start(options, null).Dispose();
        // The same accounts show that the copy was used and no new data was made.
        Assert.Equal(before, ReadAccounts());
        // The damaged file is kept beside the new one with its length unchanged. Length throws for
        // a missing file, so one of 0 bytes is expected even if there was no data.
        Assert.Equal(bytesLeft ?? 0, new FileInfo(file + ".damaged").Length);

        string ReadAccounts()
        {
            using var database = new SqliteConnection($"Data Source={file};Mode=ReadOnly;Pooling=False");
            database.Open();
            using var command = database.CreateCommand();
            // Joins the ids of all accounts into one text, which makes two states easy to compare.
            command.CommandText = "SELECT group_concat(uuid) FROM accounts";
            return (string)command.ExecuteScalar()!;
        }
    }

    private sealed class NextYear : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => System.GetUtcNow().AddYears(1);
    }

    [Fact]
    public void Links_work_again_after_the_clock_was_a_year_ahead()
    {
        var options = new ServerOptions { DataFolder = Path.Combine(DataFolder, "ahead"), ContentFolder = "", PasswordRounds = 1000 };
        // Leaves a certificate in the folder that begins in the future. It would be refused as not
        // yet valid once the clock is right again.
        LocalServer.Start(options with { Time = new NextYear() }, null).Dispose();
        using var server = LocalServer.Start(options, null);
        using var certificate = X509Certificate2.CreateFromPem(server.Address.Certificate);
        // The second start must have replaced it. NotBefore is in local time, so it is converted
        // before it is compared.
        Assert.True(certificate.NotBefore.ToUniversalTime() < TimeProvider.System.GetUtcNow());
    }

    /// <summary>
    /// Line breaks, tabs and characters that look empty become one space each, so "\n\n" gives two.
    /// Characters that are invisible or turn the direction of the text are removed. The joiner
    /// inside an emoji and letters of other scripts must stay, as the last row shows.
    /// </summary>
    [Theory]
    [InlineData("Hello\n\nModerator: go\taway", "Hello  Moderator: go away")]
    [InlineData("a\uFFFEb\uFDD0c", "abc")]
    [InlineData("a\u2800\u3164\u00A0b", "a   b")]
    [InlineData("a\u202Eb\u2066c\0d\u001Be\u2028f", "abcde f")]
    [InlineData("Ünï 🦊 50% 👩‍🚀 مرحبا", "Ünï 🦊 50% 👩‍🚀 مرحبا")]
    public void Texts_of_players_stay_on_their_line(string written, string cleaned) => Assert.Equal(cleaned, PlayerText.Clean(written));

    /// <summary>
    /// The door measures with timestamps, so with this clock no time passes and no new places open
    /// during the test.
    /// </summary>
    private sealed class StoppedTime : TimeProvider
    {
        public override long GetTimestamp() => 0;
    }

    [Fact]
    public void Of_thousands_who_knock_at_once_some_come_in_and_some_wait_and_the_rest_is_sent_away()
    {
        var door = new Door(new StoppedTime(), perSecond: 10);
        // ToList lets all 1000 knock before the first result is looked at.
        var strangers = Enumerable.Range(0, 1000).Select(_ => door.Enter(TestContext.Current.CancellationToken)).ToList();
        // The first 10 are let in at once, as the rate allows. Those from index 60 on are refused
        // at once. The 50 in between may wait, so nothing is checked about them.
        Assert.All(strangers[..10], stranger => Assert.True(stranger.IsCompleted && stranger.Result));
        Assert.All(strangers[60..], stranger => Assert.True(stranger.IsCompleted && !stranger.Result));
        // A crowd must leave a trace in the log without filling it: of 1000 questions, 1 to 50 may
        // be allowed.
        Assert.InRange(strangers.Count(_ => door.MayLog()), 1, 50);
    }
}
