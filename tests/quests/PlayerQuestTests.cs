/*
 * Checks on the server's side that quests belong to the player and not to the room. Guests send
 * commands as a client would, and Told collects the quest messages that come back as one line of
 * text, which the tests compare. OnServer reaches into the running server for what a client cannot
 * do by itself, such as finding the object for an objective or handing out berries. Told empties
 * what has arrived, so an answer must be read before the next step.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Quests.Tests;

/// <summary>Quests that each player has for themselves, whoever else is in the room.</summary>
public class PlayerQuestTests : WorldTest
{
    private const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE, FirstSteps = QuestDefDefines.QUEST_FIRSTSTEPS;
    private const string Berries = CraftableItemDefDefines.INGREDIENT_BERRIES;

    /// <summary>What the server has told about quests since the last call: the command and its fields.</summary>
    private string Told(Guest guest)
    {
        // The clock serves as a marker: once its answer is here, the quest messages sent before it
        // have arrived too. An empty result therefore means that the server had nothing to say,
        // not that it was slow.
        guest.Send(XtCmd.SyncClock);
        Expect(guest, XtCmd.SyncClock);
        var told = new List<string>();
        while (guest.Take(XtCmd.QuestCommand) is { } message)
            told.Add(string.Join(' ', message.Data[XtReader.FirstField..]));
        return string.Join(", ", told);
    }

    private string Open(Guest guest, string quest)
    {
        guest.Send(XtCmd.QuestOpen, quest);
        return Told(guest);
    }

    /// <summary>
    /// Does the work as one of the server's own turns, so that it does not run in the middle of
    /// another. The player must be known under exactly this name, once, or Single throws.
    /// </summary>
    private T OnServer<T>(string player, Func<Player, QuestScripts, T> work) => Server.Services.GetRequiredService<Turns>().Take(() => work(
        Server.Services.GetRequiredService<Players>().All.Single(known => known.Name == player), Server.Services.GetRequiredService<QuestScripts>()));

    /// <summary>Reports what counts for an objective, from a place beside it.</summary>
    private string Report(Guest guest, string player, int objective, int away = 1)
    {
        // Finds the thing whose commands name this objective of the lighthouse quest. First throws
        // if the room has none.
        var (id, place) = OnServer(player, (known, _) =>
        {
            var found = known.Room!.Script!.Objects.Values.First(thing => thing.type == "1" && thing.states!.SelectMany(state => state.cmds)
                .Any(command => command.cmdParams is ["-1", var number, "0", Lighthouse] && number == $"{objective}"));
            return (found.uuid, found.position);
        });
        Move(guest, place + away * Vector3.UnitX, 0);
        guest.Send(XtCmd.WorldObjectActionFinish, id, "0");
        return Told(guest);
    }

    private void Gather(string player) => OnServer(player, (known, scripts) =>
    {
        scripts.Get(known, Berries);
        return 0;
    });

    /// <summary>
    /// Follows one player through the quest while another stays at its start. The first report
    /// completes objective 0 and moves the quest to 1. Objective 1 needs three berries: one is
    /// counted before the player leaves, two after the return, and the third gathering after the
    /// return brings no further message.
    /// </summary>
    [Fact]
    public void Players_in_one_room_are_each_on_their_own_quest_and_find_it_again_later()
    {
        StartGame();
        var friend = Visitor();
        var other = Visitor(SeedAccounts.Ready);
        Assert.Equal("", Told(friend));
        Assert.Equal("81 -1 0 0", Open(friend, Lighthouse));
        Assert.Equal("81 -1 0 0", Open(other, Lighthouse));
        Assert.Equal("", Open(friend, FirstSteps));

        // Only what belongs to the current objective counts, and only from nearby.
        Assert.Equal("", Report(friend, "Friend", objective: 2));
        Assert.Equal("", Report(friend, "Friend", objective: 0, away: 20));
        Assert.Equal("20 -1 0 1, 81 -1 1 0", Report(friend, "Friend", objective: 0));
        Assert.Equal("", Report(friend, "Friend", objective: 0));
        Gather("Friend");
        Gather("Ready");
        Assert.Equal("20 -1 0 1", Told(friend));
        // This player is still at objective 0, so the berry counts for nothing.
        Assert.Equal("", Told(other));

        friend.Dispose();
        friend = Visitor();
        // The same player on a new connection goes on at objective 1, with the one berry still
        // counted.
        Assert.Equal("81 -1 1 0 0 1", Open(friend, Lighthouse));
        Gather("Friend");
        Gather("Friend");
        Gather("Friend");
        Assert.Equal("20 -1 0 2, 20 -1 0 3, 81 -1 2 0", Told(friend));
        Assert.Equal("81 -1 0 0", Open(other, Lighthouse));
    }

    /// <summary>
    /// The reverse of the players above: a new one is given the first steps and gets no answer for
    /// the lighthouse.
    /// </summary>
    [Fact]
    public void New_players_begin_with_their_first_steps()
    {
        StartGame();
        var guest = Visitor(SeedAccounts.New);
        Assert.Equal("81 -1 0 0", Open(guest, FirstSteps));
        Assert.Equal("", Open(guest, Lighthouse));
    }
}
