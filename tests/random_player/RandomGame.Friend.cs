/*
 * Lets the player do things with the friend, a second client steered by the test: form a party,
 * trade, visit, or watch the friend use something. FollowQuest is for the player alone. The player
 * acts through the game's managers and buttons, the friend through messages to the server. The
 * given Random decides who begins, who refuses and how long each waits, so steps may cross or fail
 * to fit. Nothing here judges the outcome; that is left to the checks at rest.
 */
using Tamsel.Protocol;

namespace Tamsel.RandomPlayer.Tests;

// What the player begins with the friend, who joins in.
internal sealed partial class RandomGame
{
    /// <summary>Leads a party. The friend joins it, and the two may begin a quest.</summary>
    private void LeadParty(Random random)
    {
        // IsFree comes first because MeetFriend may log the friend in and bring them to this land.
        // The friend it returns has an empty list of received messages.
        if (!IsFree || MeetFriend() is not { } friend)
            return;
        string quest = random.Next(2) == 0 ? PlayerQuests.LightOfYourOwn : PlayerQuests.DarkLighthouse;
        // A party from an earlier action is kept, and the quest drawn above then goes unused.
        if (GroupTeamManager.currentGroupMembers is null)
        {
            GroupTeamManager.CreateGroup(quest);
            GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, quest);
        }
        Run(random.NextSingle());
        GroupTeamManager.AddPlayerToGroup(OnServer("Friend", static player => player.Uuid));
        Run(random.NextSingle());
        // One answer in four is a refusal. It is sent without looking whether the invitation has
        // arrived.
        friend.Send(random.Next(4) == 0 ? XtCmd.GroupTeamInviteReject : XtCmd.GroupTeamInviteAccept, User.UUID);
        Run(2 * random.NextSingle());
        // With 3 or 4 nothing happens, so in two of five cases the party lives on into later
        // actions.
        switch (random.Next(5))
        {
            case 0: GroupTeamManager.GroupQuest(); break;
            case 1: GroupTeamManager.GroupTeamLeave(); break;
            case 2: friend.Send(XtCmd.GroupTeamLeave); break;
        }
    }

    /// <summary>The player and the friend trade. Each step may come too early or not at all, and one of them may leave at any moment.</summary>
    private void Trade(Random random)
    {
        if (!IsFree || MeetFriend() is not { } friend)
            return;
        if (random.Next(2) == 0)
        {
            // Not awaited, because the friend's answer is sent further down in this same method.
            TradeManager.instance!.InviteUserToTrade(OnServer("Friend", static player => player.Uuid)).FireAndForget();
            Run(random.NextSingle());
            friend.Send(random.Next(5) == 0 ? XtCmd.TradeInitiateReject : XtCmd.TradeInitiateAccept);
        }
        else
        {
            friend.Send(XtCmd.TradeInitiate, User.UUID);
            // The request needs time to reach the game before its button can be pressed.
            Run(1);
            Hand.Press("AcceptButton");
        }
        Run(1.5f);
        // Friend and player take turns: both offer, both agree, both confirm. These are only
        // prepared here and run one by one in the loop below.
        Action[] steps =
        [
            () => OfferOfFriend(friend, random), () => Offer(random),
            () => friend.Send(XtCmd.TradeReady, "1"), () => Hand.Press("UI_Window_TradeLobby/AgreeButton"),
            () => friend.Send(XtCmd.TradeReadyAccept), () => Hand.Press("UI_Window_TradeConfirmation/SwapButton"),
        ];
        foreach (var step in steps)
        {
            // About one time in 15 the friend disturbs the trade before a step.
            if (random.Next(15) == 0)
                friend.Send(random.Next(2) == 0 ? XtCmd.TradeExit : XtCmd.TradeReadyReject);
            // The trade may have ended since the last step, so it is looked up each time. Even in
            // a running trade, one step in 15 is left out. Undisturbed and complete trades are
            // therefore (14/15)^12, about 44 % of those that begin.
            if (TradeManager.instance.OrNull()?.CurrentTrade is not null && random.Next(15) > 0)
                step();
            Run(0.2f + random.NextSingle());
        }
        Tell($"{CoreWindowManager.GetFocusedWindow().OrNull()?.Name}");
    }

    private static void Offer(Random random)
    {
        var things = User.Inventory.GetAllOfType(ItemType.Furniture).ToList();
        // Without furniture the player offers nothing, and the trade goes on with that.
        if (things.Count > 0)
            TradeManager.instance!.AddItemToTrade(things[random.Next(things.Count)], 1);
    }

    private void OfferOfFriend(Guest friend, Random random)
    {
        // The game knows only the player's own bag, so the friend's things are looked up on the
        // server.
        string[] things = OnServer("Friend",
            player => Part<Tamsel.Server.Items>().WithComponent(player.Uuid, "Tradable").Select(static item => item.Id).ToArray());
        if (things.Length > 0)
            friend.Send(XtCmd.TradeAddRemoveItem, "1", things[random.Next(things.Length)], "1");
    }

    /// <summary>Goes to the friend's home, or lets the friend come to the player's.</summary>
    private void Visit(Random random)
    {
        if (!IsFree || MeetFriend() is not { } friend)
            return;
        if (random.Next(2) == 0)
            SanctuaryXtHandler.GoToSanctuary(OnServer("Friend", static player => player.Uuid)).FireAndForget();
        else
            friend.Send(XtCmd.SanctuaryJoin, User.UUID, "0");
    }

    /// <summary>The friend uses something in the same land.</summary>
    private void SeeFriendUse(Random random)
    {
        // Doesn't ask for IsFree, since only the friend acts: the player may be in the middle of
        // something else.
        if (MeetFriend() is not { } friend)
            return;
        var things = Objects.All<WorldObject>().Where(static one => one is not (Avatar_Local or Avatar_Network) && one.SceneObject.Active).ToList();
        if (things.Count == 0)
            return;
        var thing = things[random.Next(things.Count)];
        Tell(thing.Name);
        // The friend is moved to the thing first, so that the use is reported from its place.
        SendMove(friend, thing.Transform.Position, random.Next(360), (ActorActionType)random.Next(4));
        friend.Send(XtCmd.WorldObjectActionFinish, thing.Id, $"{random.Next(2)}");
    }

    /// <summary>Does what the current quest asks for: goes to one of its places, and uses what is there.</summary>
    private void FollowQuest(Random random)
    {
        if (!IsFree)
            return;
        // Marks without an active visual part are left out, as they show the player nothing.
        var places = Objects.All<QuestMark>().Where(static one => one.GetAllInChildren<Visual>().Any(static part => part.SceneObject.Active))
            .Select(static one => one.Transform.Position).ToList();
        if (places.Count == 0)
            return;
        var place = places[random.Next(places.Count)];
        // The nearest usable thing may still be far from the mark. With nothing usable, MinBy
        // gives null and only the answers follow.
        var thing = Usable().MinBy(one => Vector3.Distance(one.Transform.Position, place));
        if (thing.Exists())
            Use(thing, random);
        Answer(random);
        Answer(random);
    }
}
