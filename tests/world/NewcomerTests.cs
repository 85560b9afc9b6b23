/*
 * Compares what a player who was in a room all along knows of it with what a later arrival is
 * told. A View turns the messages that a guest has received into short texts under keys that begin
 * with an object's id, so two views can be compared as sorted lists. The main test lets a friend
 * and the server change the room while the host watches, then brings in a newcomer and expects
 * equal facts. Another test searches the server's sources for room messages and demands that View
 * knows each of them, as momentary or as lasting.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Tamsel.World.Tests;

/// <summary>What the server tells the players in a room also stands in its description for those who come later.</summary>
public partial class NewcomerTests : WorldTest
{
    /// <summary>What one player knows of a room, from all messages since they have entered it.</summary>
    private sealed class View(Guest player)
    {
        /// <summary>Messages about moments. Whoever comes later has missed nothing that lasts.</summary>
        internal static readonly XtCmd[] Momentary =
        [
            XtCmd.WorldObjectActionStart, XtCmd.XPUpdate,
            // The objects that have come or gone have messages of their own.
            XtCmd.SanctuaryStateUpdate,
        ];

        /// <summary>
        /// The keys also serve as the list of known commands in
        /// Each_message_to_a_room_is_known_to_this_test, and Facts picks its handler from here.
        /// </summary>
        internal static readonly Dictionary<XtCmd, Action<View, XtReader>> Lasting = new()
        {
            [XtCmd.WorldObjectInfo] = static (view, message) => view.Describe(new WorldObjectInfoMessage(message)),
            [XtCmd.WorldObjectDelete] = static (view, message) => view.Forget(message.ReadString()),
            [XtCmd.WorldObjectUpdate] = static (view, message) => view.Move(new WorldObjectMoveMessage(message)),
            [XtCmd.WorldObjectRespawnRequest] = static (view, message) =>
            {
                var told = new WorldObjectRecievedRespawnMessage(message);
                // This message names the player, while facts are kept under the creature's id.
                // Describe has to have seen the creature before, or the lookup throws.
                view.Place(view._creatures[told.UserUUID], told.position, ActorActionType.None);
            },
            [XtCmd.WorldObjectBroadcast] = static (view, message) =>
            {
                var told = new WorldObjectBroadcastMessage(message);
                // Any other sub command ends the party. Its fact then becomes an empty text, which
                // Facts leaves out, as if there had never been a party.
                bool isOpen = told.SubCmd == WorldObjectBroadcastSubCmd.OverheadBubble.GroupTeamJoin;
                view._facts[$"{told.ObjectId} party"] = isOpen ? told.QuestDefId ?? "" : "";
            },
            [XtCmd.WorldObjectActionFinish] = static (view, message) =>
            {
                var told = new WorldObjectActionFinishMessage(message);
                // Writes "True" or "False" under the same key as Describe, so a thing whose use
                // was watched equals one that was described while cooling down.
                view._facts[$"{told.ObjectId} used up"] = $"{told.interactableState != InteractableState.Active}";
            },
            [XtCmd.WorldObjectGlideEnterExit] = static (view, message) =>
            {
                var told = new WorldObjectGlideEnterExitMessage(message);
                // Zero becomes an empty text, because a newcomer isn't expected to hear of an
                // updraft without players.
                view._facts[$"{told.UUID} players"] = told.numPlayersInVolume == 0 ? "" : $"{told.numPlayersInVolume}";
            },
            [XtCmd.QuestCommand] = static (view, message) =>
            {
                var told = new RecievedQuestCommandMessage(message);
                if (told.Command == EQuestCMD.SET_STATE)
                    view._facts[$"{told.ObjectId} state"] = told.Value == 0 ? "" : $"{told.Value}";
            },
        };

        /// <summary>
        /// A key of _facts is an id alone or an id, a space and an aspect, such as "17 place".
        /// Forget and Without rely on the id standing before the first space. _creatures leads from
        /// a player's id to that of the creature.
        /// </summary>
        private readonly Dictionary<string, string> _facts = [], _creatures = [];
        /// <summary>
        /// The exact positions from which Move measures distances. The texts in _facts are rounded
        /// and wouldn't do for that.
        /// </summary>
        private readonly Dictionary<string, Vector3> _places = [];

        /// <summary>Facts about what isn't there, or is as in every new room, are left out.</summary>
        internal SortedDictionary<string, string> Facts
        {
            // Each reading takes in the messages that have arrived since the last one, applies
            // them in order and clears them, so none counts twice. What earlier readings learned
            // stays in the fields.
            get
            {
                player.Pump();
                foreach (var message in player.Received)
                {
                    // If no command matches, FirstOrDefault gives an empty pair whose Value is
                    // null, and the message is skipped.
                    if (Lasting.FirstOrDefault(known => XtCmdEx.Cmd(known.Key) == message.Cmd).Value is { } read)
                        read(this, message);
                }
                player.Received.Clear();
                return new(_facts.Where(static fact => fact.Value.Length > 0).ToDictionary());
            }
        }

        private void Describe(WorldObjectInfoMessage told)
        {
            // Joined before the data goes to one of the readers below, so the text begins at the
            // cursor as the message left it.
            string details = string.Join(' ', told.Data!.Data[told.Data.cursor..]);
            // Whatever is not an avatar ends in this branch. Without an owner only the question
            // whether a cool-down is left counts, and empty details mean no without being read.
            // With an owner the whole text is kept, so any difference in it shows.
            if (told.DefId != Player.AvatarDefId)
            {
                // Seconds pass between two descriptions.
                if (told.OwnerId.Length == 0)
                    _facts[$"{told.Id} used up"] = $"{details.Length > 0 && ThingDetails.Read(told.Data).CoolDown > 0}";
                else
                    _facts[told.Id] = details;
                return;
            }
            var avatar = AvatarDetails.Read(told.Data);
            // Later respawn messages need this entry to find the creature.
            _creatures[told.OwnerId] = told.Id;
            (_facts[told.Id], _facts[$"{told.Id} party"]) = ($"{avatar.Name} {avatar.Look}", avatar.HostingQuestDefId ?? "");
            Place(told.Id, told.LastMove.position, told.LastMove.actionType);
        }

        private void Forget(string id)
        {
            // The keys are copied into an array first, so that the dictionary isn't changed while
            // it is being searched.
            foreach (string fact in _facts.Keys.Where(fact => fact.Split(' ')[0] == id).ToArray())
                _facts.Remove(fact);
        }

        private void Move(WorldObjectMoveMessage told)
        {
            // An action sets what the creature does. Another move ends that only if it leads more
            // than 0.2 away from the last place set by Place. SetPlace leaves that place alone, so
            // small steps add up: after sitting down, a step of 0.15 keeps the seat, and a second
            // one in the same direction makes 0.3 and ends it.
            if (told.Node.nodeType == WorldObjectMoverNodeType.Action)
                Place(told.ObjectId, told.Node.position, told.Node.actionType);
            else if (Vector3.Distance(told.Node.position, _places[told.ObjectId]) > 0.2f)
                Place(told.ObjectId, told.Node.position, ActorActionType.None);
            else
                SetPlace(told.ObjectId, told.Node.position);
        }

        private void Place(string id, Vector3 place, ActorActionType action)
        {
            _places[id] = place;
            SetPlace(id, place);
            // Only actions that loop go on until somebody comes later. Others become an empty text
            // and vanish from Facts.
            _facts[$"{id} does"] = action.IsLoop() ? $"{action}" : "";
        }

        /// <summary>
        /// One decimal hides tiny differences between two reports of a place, and the invariant
        /// culture keeps the text independent of the machine's language.
        /// </summary>
        private void SetPlace(string id, Vector3 place) =>
            _facts[$"{id} place"] = string.Create(CultureInfo.InvariantCulture, $"{place.X:F1} {place.Y:F1} {place.Z:F1}");
    }

    /// <summary>If this fails, say in <see cref="View"/> how long the new message counts, and tell newcomers what lasts.</summary>
    [Fact]
    public void Each_message_to_a_room_is_known_to_this_test()
    {
        // Climbs from the folder of the running test to the first one that holds .editorconfig,
        // since the sources are found relative to that.
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, ".editorconfig")))
            root = root.Parent!;
        string[] told = [.. Directory.EnumerateFiles(Path.Combine(root.FullName, "src", "server"), "*.cs", SearchOption.AllDirectories)
            .Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
            .SelectMany(static file => TellsRoom().Matches(File.ReadAllText(file)).Select(static match => match.Groups[1].Value)).Distinct()];
        // If the folder or the pattern no longer fitted, nothing would be found and the comparison
        // below would succeed without having checked anything.
        Assert.NotEmpty(told);
        Assert.Empty(told.Except(View.Lasting.Keys.Concat(View.Momentary).Select(static command => $"{command}")));
    }

    /// <summary>
    /// Finds only calls that name the command directly: "Tell(XtCmd.QuestCommand" yields
    /// "QuestCommand", while a command passed in a variable stays unnoticed.
    /// </summary>
    [GeneratedRegex(@"\bTell\(XtCmd\.(\w+)")]
    private static partial Regex TellsRoom();

    [Theory]
    [InlineData(Island)]
    [InlineData(LevelDefDefines.FERNHOLLOW)]
    [InlineData(LevelDefDefines.SANCTUARY)]
    public void Newcomers_know_all_that_the_others_know(string level)
    {
        StartGame();
        var (host, friend) = (Enter(SeedAccounts.Ready), Enter(SeedAccounts.Friend));
        string owner = OnServer("Friend", static player => player.Uuid);
        GoThere(friend);
        // The view exists before the host sets out, so it also takes in the description of the
        // room on arrival.
        var present = new View(host);
        GoThere(host);
        // Kept to prove at the end that the actions below have changed anything a view can see.
        var before = present.Facts;

        // What players do.
        var place = OnServer("Friend", static player => player.Place.Position);
        friend.Send(XtCmd.GroupTeamCreate, QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        friend.Send(XtCmd.GroupTeamAnnounce, "2", QuestDefDefines.QUEST_DARKLIGHTHOUSE);
        Move(friend, place + Vector3.UnitX, 90);
        Move(friend, place + Vector3.UnitX, 90, ActorActionType.Sit_Loop);
        OnServer("Friend", player =>
        {
            // Rooms differ in what they contain, so each step looks for its thing and is left out
            // where there is none.
            var room = player.Room!;
            foreach (var updraft in room.Things.Where(static thing => thing.CountsPlayers))
                Part<Gliding>().EnterUpdraft(player, new GlideEnterExitRequest(updraft.Id, true));
            if (room.Things.Find(static thing => thing is { IsShared: true, CanBeUsedUp: true, IsAway: false }) is { } chest
                && chest.Use(player.Uuid))
                room.Tell(XtCmd.WorldObjectActionFinish, new WorldObjectActionFinishMessage(chest.Id, chest.Type, InteractableState.Snooze));
            if (room.Script?.Objects.Values.FirstOrDefault(static thing => thing.name == "Pot") is { } pot)
                Part<QuestScripts>().Use(player, room, pot.uuid);
            if (room.HomeOwner is not null)
                Decorate(player);
        });
        // Residents walk, sit down and stand up.
        Run(20);

        // Enters only now, so all that was done before can reach this guest through the room's
        // description alone.
        var newcomer = Enter(SeedAccounts.New);
        var late = new View(newcomer);
        GoThere(newcomer);
        // Found by exclusion: neither the friend nor the host, who is called "Ready". Single
        // throws if anybody else is online.
        string newcomerId = OnServer(() => Part<Players>().All.Single(player => player.Uuid != owner && player.Name != "Ready").ObjectId);
        string hostId = OnServer(static player => player.ObjectId);
        var (known, heard) = (present.Facts, late.Facts);
        // The end of the room's description may still be on its way.
        for (int left = 10; left > 0 && !Without(newcomerId, known).SequenceEqual(Without(hostId, heard)); left--)
        {
            Frames();
            (known, heard) = (present.Facts, late.Facts);
        }
        Assert.NotEqual(before, known);
        // The newcomer is taken out of the host's view and the host out of the newcomer's. What is
        // left to compare is the friend, the residents and the things.
        Assert.Equal(Without(newcomerId, known), Without(hostId, heard));

        // A home is joined by its owner's id, any other level by its own. The guest has to report
        // that its world is ready, and the wait for its own avatar shows that the server has gone
        // on from there.
        void GoThere(Guest guest)
        {
            bool isHome = level == LevelDefDefines.SANCTUARY;
            guest.Send(isHome ? XtCmd.SanctuaryJoin : XtCmd.RoomJoin, isHome ? owner : level, "0");
            Assert.True(Expect(guest, XtCmd.RoomJoin).ReadSuccess());
            guest.Send(XtCmd.WorldReady, "", "");
            Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        }

        static IEnumerable<string> Without(string creature, SortedDictionary<string, string> facts) =>
            facts.Where(fact => fact.Key.Split(' ')[0] != creature).Select(static fact => $"{fact.Key}: {fact.Value}");
    }

    /// <summary>
    /// Changes a home in four ways: a new item is placed, one thing is removed, the room's settings
    /// change and a second thing is put away. The list of things is copied before the first change,
    /// and the home needs at least two that don't cover anything.
    /// </summary>
    private void Decorate(Player owner)
    {
        const string Lanterns = "52607";
        var (decorating, home) = (Part<Decorating>(), Part<Homes>().Of(owner.Uuid)!);
        string paper = Part<Tamsel.Server.Items>().Add(owner.Uuid, ItemType.Furniture, Lanterns, ItemComponents.NewThing(ServerTime)).Id;
        string[] things = [.. home.Placements.Values.Where(thing => !Part<WorldFacts>().Furniture[thing.DefId].IsCovering)
            .Select(static thing => thing.ItemId)];
        decorating.Save(owner, new DenStateUpdateRequest([new UpdateItem(paper) { gridId = 0, state = -1 }], [new RemoveItem(things[0])],
            ["""{"roomIndex":0,"brightness":0.2,"rotation":0,"color":"","roomName":"Cave"}"""]));
        decorating.PutAway(owner, things[1]);
    }
}
