/*
 * Drives a server as several guests and compares, as one line of text, what each of them is told
 * about quests. Open and Report send a guest's own commands, while OnServer reaches PlayerQuests
 * and WorldFacts from inside to set up progress quickly. Told returns what has come since the last
 * reading, so a bare call between steps clears the way for the next comparison. Several tests
 * change the quest's definition while a player has progress and then open the quest again, which
 * shows how stored progress finds its place in the new one.
 */
using System.Text.Json.Nodes;

namespace Tamsel.Stories.Tests;

/// <summary>Quests that each player has for themselves, whoever else is in the room.</summary>
public class PlayerQuestTests : WorldTest
{
    /// <summary>
    /// The seeded account decides which of the two can be opened. Friend gets Lighthouse and an
    /// empty answer for FirstSteps, and for the New account it is the other way round.
    /// </summary>
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, FirstSteps = QuestDefDefines.QUEST_FIRSTSTEPS;
    private const string Berries = CraftableItemDefDefines.INGREDIENT_BERRIES;

    /// <summary>
    /// The answer also holds whatever came earlier and was not read yet. Tests that skip a reading
    /// therefore compare only the end of it.
    /// </summary>
    private string Open(Guest guest, string quest)
    {
        guest.Send(XtCmd.QuestOpen, quest);
        return Told(guest);
    }

    /// <summary>Reports what counts for an objective, from a place beside it.</summary>
    private string Report(Guest guest, string player, int objective, int away = 1)
    {
        // Takes the first object in the player's room whose script counts for task 0 of this
        // objective. List -1 is the main quest, and side quests are numbered from 0. An objective
        // without such an object in the room makes the lookup throw.
        var (id, place) = OnServer(player, known =>
        {
            var found = QuestPlaces.Of(known.Room!, list: -1, objective, task: 0);
            return (found.uuid, found.position);
        });
        // The guest must stand there before the action is sent, because the distance decides
        // whether it counts: one unit is near enough, 20 units are not.
        Move(guest, place + away * Vector3.UnitX, 0);
        guest.Send(XtCmd.WorldObjectActionFinish, id, "0");
        return Told(guest);
    }

    /// <summary>
    /// Goes straight to the quest code, without an object in the room. Berries count only while the
    /// current objective asks for them, so after one call for each player Friend is told "task 0 at
    /// 1" and Ready, still at objective 0, nothing.
    /// </summary>
    private void Gather(string player) => OnServer(player, known => Part<QuestScripts>().Get(known, Berries));

    /// <summary>Without enough places, players would look for the last one in vain.</summary>
    [Fact]
    public void Each_task_has_enough_places_where_it_can_be_done()
    {
        var facts = Part<WorldFacts>();
        // Groups the things by a key of quest, list, objective and task, such as "53801 -1 0 0",
        // which must be built just like the name in the query below. Levels without a script drop
        // out, and the tutorial city is left out by name.
        var counts = facts.Levels.Where(static level => level.Key != LevelDefDefines.TUTORIALCITYULMORA)
            .Select(static level => level.Value.Script).OfType<string>().SelectMany(QuestPlaces.CountsOf)
            .ToLookup(static count => count.Task, static count => count.Thing);
        // A task is missing if none of its places may count again, which an empty thing would
        // show, and it has fewer different things than its target. With a target of 3 and the
        // things a, a and b there are two, so it is listed.
        var missing =
            from quest in facts.Quests
            from list in quest.Value.Lists
            from objective in list.Value.Index()
            from task in objective.Item.Targets.Index()
            let name = $"{quest.Key} {list.Key} {objective.Index} {task.Index}"
            where !counts[name].Contains("") && counts[name].Distinct().Count() < task.Item
            orderby name
            select name;
        // The server itself notices the first creature, and what stands at home.
        Assert.Equal([$"{FirstSteps} -1 0 0", "53801 -1 0 0", "53801 -1 1 0"], missing);
    }

    [Fact]
    public void Players_in_one_room_are_each_on_their_own_quest_and_find_it_again_later()
    {
        StartGame();
        var friend = Visitor();
        var other = Visitor(SeedAccounts.Ready);
        Assert.Equal("", Told(friend));
        Assert.Equal("main: objective 0", Open(friend, Lighthouse));
        Assert.Equal("main: objective 0", Open(other, Lighthouse));
        Assert.Equal("", Open(friend, FirstSteps));

        // Only what belongs to the current objective counts, and only from nearby.
        Assert.Equal("", Report(friend, "Friend", objective: 2));
        Assert.Equal("", Report(friend, "Friend", objective: 0, away: 20));
        Assert.Equal("main: task 0 at 1, main: objective 1", Report(friend, "Friend", objective: 0));
        // Objective 0 is done by now, so the same object counts no more.
        Assert.Equal("", Report(friend, "Friend", objective: 0));
        Gather("Friend");
        Gather("Ready");
        Assert.Equal("main: task 0 at 1", Told(friend));
        Assert.Equal("", Told(other));

        // The next guest is a new connection for the same account. What it is told about earlier
        // progress can only come from what the server has kept.
        friend.Dispose();
        friend = Visitor();
        Assert.Equal("main: objective 1 with task 0 at 1", Open(friend, Lighthouse));
        // Objective 1 needs three berries, and one was counted before the player left. The first
        // two calls bring it to 2 and 3, and the third finds objective 2 and counts for nothing.
        Gather("Friend");
        Gather("Friend");
        Gather("Friend");
        Assert.Equal("main: task 0 at 2, main: task 0 at 3, main: objective 2", Told(friend));
        Assert.Equal("main: objective 0", Open(other, Lighthouse));
    }

    [Fact]
    public void A_new_version_of_a_quest_asks_nobody_for_what_is_done()
    {
        StartGame();
        var friend = Visitor();
        Open(friend, Lighthouse);
        Report(friend, "Friend", objective: 0);
        Gather("Friend");
        Told(friend);
        // Begins the socks, which are side quest 0, and counts one of the tasks in their first
        // step.
        OnServer("Friend", player =>
        {
            Part<PlayerQuests>().Give(player, Lighthouse, 0, 0);
            Part<PlayerQuests>().Count(player, Lighthouse, 0, 0, task: 0);
        });
        // One berry is enough now, and one sock.
        var lists = Part<WorldFacts>().Quests[Lighthouse].Lists;
        // These are the lists that the server itself is using, changed in place. Each check below
        // builds on the changes before it.
        var objectives = lists[-1];
        // The stored count is 1, so with this target objective 1 is done and the player goes on to
        // 2.
        objectives[1].Targets[0] = 1;
        // Takes out tasks 1 and 2. Task 0 has been counted, so the first step of the socks is done
        // as well.
        lists[0][0].Targets.RemoveRange(1, 2);
        Told(friend);
        Assert.EndsWith("main: objective 2, side 0: objective 1", Open(friend, Lighthouse));
        // The player stays at the same step if there are others before it, or fewer, and the socks are another list.
        objectives.Insert(0, new ObjectiveFacts("new", [1]));
        (lists[0], lists[1]) = (lists[1], lists[0]);
        // The new step in front turns objective 2 into 3, and the exchanged lists turn side 0 into
        // side 1.
        Assert.EndsWith("main: objective 3, side 1: objective 1", Open(friend, Lighthouse));
        // Takes out the new step and the old first one, so 3 becomes 1.
        objectives.RemoveRange(0, 2);
        Assert.EndsWith("main: objective 1, side 1: objective 1", Open(friend, Lighthouse));
        // The steps that were left are gone. Nobody can do anything for the end of the quest.
        objectives.RemoveRange(0, objectives.Count - 1);
        // Just the last step is left and has become objective 0. Opening the quest takes the
        // player there, and the quest counts as finished.
        Assert.Contains("main: objective 0", Open(friend, Lighthouse));
        Assert.True(OnServer("Friend", player => Part<PlayerQuests>().HasFinished(player.Uuid, Lighthouse)));
    }

    [Fact]
    public void Steps_that_an_author_takes_out_cost_the_player_nothing()
    {
        StartGame();
        var friend = Visitor();
        OnServer("Friend", player =>
        {
            Part<PlayerQuests>().Give(player, Lighthouse, 0, 0);
            Part<PlayerQuests>().Count(player, Lighthouse, 0, 0, task: 0);
        });
        // Finishes objectives 0 to 2, so the player stands at 3.
        Do(0, 1, 2);
        // The player's step is gone together with the one before it, and a side quest is missing for a while.
        Deliver(static lists =>
        {
            // Without objectives 2 and 3, the former objective 4 is number 2, and the player must
            // go on there.
            lists["-1"]!.AsArray().RemoveRange(2, 2);
            lists.Remove("0");
        });
        Assert.Contains("main: objective 2", Open(friend, Lighthouse));
        // Whatever XPUpdate is found below must come from the step that is finished next.
        friend.Received.Clear();
        Do(2);
        Expect(friend, XtCmd.XPUpdate);
        // Each delivery starts from the unchanged definition, so an empty change brings back the
        // steps and the side quest. The player has finished the former objective 4 meanwhile and
        // goes on at 5, not at the 3 that was skipped.
        Deliver(static _ => { });
        Assert.EndsWith("main: objective 5, side 0: objective 0 with task 0 at 1", Open(friend, Lighthouse));

        // Reads the targets when it is called, so its numbers mean the objectives of the
        // definition delivered last.
        void Do(params int[] objectives) => OnServer("Friend", player =>
        {
            foreach (int objective in objectives)
            {
                foreach (var (task, target) in Part<WorldFacts>().Quests[Lighthouse].Lists[-1][objective].Targets.Index())
                {
                    for (int i = 0; i < target; i++)
                        Part<PlayerQuests>().Count(player, Lighthouse, -1, objective, task);
                }
            }
        });

        // The call needs base, because the plain name means this local function here.
        void Deliver(Action<JsonObject> change) => OnServer(() => base.Deliver(world => change(world["quests"]![Lighthouse]!["lists"]!.AsObject())));
    }

    /// <summary>The side quests after it get other numbers meanwhile.</summary>
    [Fact]
    public void A_side_quest_that_is_missing_for_a_while_changes_no_other()
    {
        const int cinder = 1, benches = 2, bell = 3;
        StartGame();
        var friend = Visitor();
        OnServer("Friend", player =>
        {
            foreach (int list in new[] { cinder, benches })
            {
                Part<PlayerQuests>().Give(player, Lighthouse, list, 0);
                Part<PlayerQuests>().Count(player, Lighthouse, list, 0, task: 0);
            }
        });
        Told(friend);
        // One count finishes the first step of cinder but not that of benches. Cinder is listed
        // last although it was given first.
        Assert.Equal("main: objective 0, side 2: objective 0 with task 0 at 1, side 1: objective 1", Open(friend, Lighthouse));
        OnServer(() => Deliver(static world =>
        {
            var lists = world["quests"]![Lighthouse]!["lists"]!.AsObject();
            // Moves every later side quest down by one until no next number is found: 2 replaces
            // 1, then 3 becomes 2. Remove also frees the node from its parent, without which it
            // could not be put under another key.
            for (int list = cinder; lists.Remove($"{list + 1}", out var next); list++)
                lists[$"{list}"] = next;
        }));
        Assert.Equal("main: objective 0, side 1: objective 0 with task 0 at 1", Open(friend, Lighthouse));
        // What is stored now still knows the missing one.
        OnServer("Friend", player => Part<PlayerQuests>().Give(player, Lighthouse, bell - 1, 0));
        Told(friend);
        OnServer(() => Deliver(static _ => { }));
        // Bell was given as number 2 while the numbers were shifted and must show up as 3. Cinder
        // must still be at objective 1, although progress was stored while it was missing.
        Assert.Equal("main: objective 0, side 2: objective 0 with task 0 at 1, side 3: objective 0, side 1: objective 1", Open(friend, Lighthouse));
    }

    [Fact]
    public void A_side_quest_with_another_title_is_not_done_twice()
    {
        const int socks = 0, cinder = 1, tin = 4;
        StartGame();
        // Authors could once give two side quests the same titles. Their numbers still tell them apart.
        Deliver(null);
        var friend = Visitor();
        OnServer("Friend", player =>
        {
            foreach (int list in new[] { tin, socks, cinder })
                Part<PlayerQuests>().Give(player, Lighthouse, list, 0);
            // Only cinder gets a count. If equal titles led to a mix-up, objective 1 would show at
            // side 0.
            Part<PlayerQuests>().Count(player, Lighthouse, cinder, 0, task: 0);
        });
        Told(friend);
        // This one has only one step, so nothing but its place tells that it is the same.
        Deliver("a better title");
        Assert.Equal("main: objective 0, side 0: objective 0, side 4: objective 0, side 1: objective 1", Open(friend, Lighthouse));

        // A delivery starts from the unchanged definition, so the equal titles have to be set
        // again each time. Null leaves the title of the tin as it is.
        void Deliver(string? titleOfTin) => OnServer(() => base.Deliver(world =>
        {
            var lists = world["quests"]![Lighthouse]!["lists"]!;
            lists[$"{tin}"]![0]!["name"] = titleOfTin ?? (string?)lists[$"{tin}"]![0]!["name"];
            // Copies the titles as strings, because a node that already belongs to the socks
            // cannot be given a second parent.
            foreach (int step in new[] { 0, 1 })
                lists[$"{cinder}"]![step]!["name"] = (string?)lists[$"{socks}"]![step]!["name"];
        }));
    }

    /// <summary>For example, one for the summer and one for the winter.</summary>
    [Fact]
    public void Side_quests_that_take_turns_can_both_be_done()
    {
        const int cinder = 1;
        StartGame();
        var friend = Visitor();
        OnServer("Friend", player =>
        {
            Part<PlayerQuests>().Give(player, Lighthouse, cinder, 0);
            Part<PlayerQuests>().Count(player, Lighthouse, cinder, 0, task: 0);
        });
        Told(friend);
        // Both titles and the first task change together, so number 1 now stands for another side
        // quest. What was done for the first must not show up for it.
        OnServer(() => Deliver(static world =>
        {
            var objectives = world["quests"]![Lighthouse]!["lists"]![$"{cinder}"]!;
            (objectives[0]!["name"], objectives[0]!["tasks"]![0], objectives[1]!["name"]) = ("snow", "shovel", "no snow");
        }));
        Assert.Equal("main: objective 0", Open(friend, Lighthouse));
        OnServer("Friend", player => Part<PlayerQuests>().Give(player, Lighthouse, cinder, 0));
        Told(friend);
        OnServer(() => Deliver(static _ => { }));
        // The first side quest is back with its step done, although another one held its number
        // and was given in between.
        Assert.Equal("main: objective 0, side 1: objective 1", Open(friend, Lighthouse));
    }

    [Fact]
    public void What_players_have_done_stays_with_its_task_when_authors_add_others()
    {
        const int oil = 4;
        StartGame();
        var friend = Visitor();
        OnServer("Friend", player =>
        {
            Part<PlayerQuests>().Give(player, Lighthouse, -1, oil);
            Part<PlayerQuests>().Count(player, Lighthouse, -1, oil, task: 2, thing: "jug");
        });
        var objective = Part<WorldFacts>().Quests[Lighthouse].Lists[-1][oil];
        // Just the words of the task change here. They are put back afterwards, so that the next
        // check tries the title alone.
        string words = objective.Tasks![2];
        objective.Tasks[2] = "better words";
        Assert.EndsWith("main: objective 4 with task 2 at 1", Open(friend, Lighthouse));
        objective.Tasks[2] = words;
        var objectives = Part<WorldFacts>().Quests[Lighthouse].Lists[-1];
        // The copy shares its lists with the first objective. Only the title differs, and putting
        // the first one back undoes it.
        objectives[oil] = objective with { Name = "a better title" };
        Assert.EndsWith("main: objective 4 with task 2 at 1", Open(friend, Lighthouse));
        objectives[oil] = objective;
        // A task's number is its index in both lists, so each insertion and removal has to be made
        // in both. One more in front turns task 2 into 3, and taking out the first two turns 3
        // into 1.
        objective.Targets.Insert(0, 1);
        objective.Tasks.Insert(0, "new");
        Assert.EndsWith("main: objective 4 with task 3 at 1", Open(friend, Lighthouse));
        objective.Targets.RemoveRange(0, 2);
        objective.Tasks.RemoveRange(0, 2);
        Assert.EndsWith("main: objective 4 with task 1 at 1", Open(friend, Lighthouse));
    }

    [Fact]
    public void The_reward_belongs_to_whoever_has_done_the_work_even_if_their_game_shows_no_quest()
    {
        StartGame();
        var friend = Visitor();
        var other = Visitor(SeedAccounts.Ready);
        // Only Ready opens the quest. Friend is given objective 6 on the server, without ever
        // asking for the quest.
        Open(other, Lighthouse);
        OnServer("Friend", player => Part<PlayerQuests>().Give(player, Lighthouse, -1, 6));
        Report(friend, "Friend", objective: 6);
        Assert.NotNull(friend.Take(XtCmd.GiftPush));
        Told(other);
        Assert.Null(other.Take(XtCmd.GiftPush));
    }

    [Fact]
    public void New_players_begin_with_their_first_steps()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.New);
        Assert.Equal("main: objective 0", Open(guest, FirstSteps));
        Assert.Equal("", Open(guest, Lighthouse));
    }

    [Fact]
    public void Side_finds_count_once_and_whoever_has_them_all_wins_a_prize()
    {
        StartGame();
        var guest = Visitor();
        Open(guest, Lighthouse);
        var sock = OnServer("Friend", static player => QuestPlaces.Of(player.Room!, list: 0, objective: 0, task: 0));
        Move(guest, sock.position + Vector3.UnitX, 0);
        guest.Send(XtCmd.WorldObjectActionFinish, sock.uuid, "0");
        // The first find also begins the side quest, so its objective is told before the count.
        Assert.Equal("side 0: objective 0, side 0: task 0 at 1", Told(guest));
        guest.Send(XtCmd.WorldObjectActionFinish, sock.uuid, "0");
        Assert.Equal("", Told(guest));

        // One kind has more finds than the others. Nothing counts beyond its number.
        var quests = Part<PlayerQuests>();
        // Every kind is tallied three times, whatever it needs. A kind that needs one is told
        // once, and the other two tallies bring no message.
        OnServer("Friend", player =>
        {
            for (int kind = 0; kind < 5; kind++)
            {
                for (int find = 0; find < 3; find++)
                    quests.Tally(player, Lighthouse, kind);
            }
            quests.Give(player, Lighthouse, -1, 7);
        });
        Assert.EndsWith("Treasures: 2, Puzzles: 1, Puzzles: 1, Puzzles: 1, main: objective 7", Told(guest));
        var gift = guest.Take(XtCmd.GiftPush)!;
        Assert.Equal(["1", "1"], [gift.Data[^3], gift.Data[^1]]);
        // The gift message alone would not prove that the prize is kept, so the furniture stored
        // for the player is read too.
        string[] owned = OnServer("Friend", player =>
            Part<Items>().Of(player.Uuid, ItemType.Furniture).Select(static item => item.DefId).ToArray());
        Assert.Contains("53201", owned);
    }

    /// <summary>The tracker shows the first side quest. The others are behind an arrow.</summary>
    [Fact]
    public void Side_quests_that_are_done_come_after_the_others()
    {
        StartGame();
        var guest = Visitor();
        Open(guest, Lighthouse);
        // The buried tin is done as soon as it is found. The socks are still open.
        OnServer("Friend", player => Part<PlayerQuests>().Give(player, Lighthouse, 4, 0));
        OnServer("Friend", player => Part<PlayerQuests>().Give(player, Lighthouse, 0, 0));
        Told(guest);
        // The tin was given first, so the order of giving alone would put it before the socks.
        Assert.Equal("main: objective 0, side 0: objective 0, side 4: objective 0", Open(guest, Lighthouse));
    }
}
