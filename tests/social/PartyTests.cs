using Tamsel.ChatVoice.Tests;

namespace Tamsel.Social.Tests;

public class PartyTests : ChatTest
{
    private const string Port = "1825";

    private static List<string> Members => [.. (GroupTeamManager.currentGroupMembers ?? []).Select(member => member.Name)];

    [Fact]
    public void A_party_travels_to_its_leader_who_can_pass_it_on()
    {
        ArriveInTalk();
        var guest = Visitor();
        var friend = Other("Friend");
        guest.Send(XtCmd.GroupTeamCreate, "51010");
        guest.Send(XtCmd.GroupTeamAnnounce, "2", "51010");
        Until(() => friend.Bubble.OrNull() is { CurrentGroupTeamJoinState: UI_ActorBubble.GroupTeamJoinState.GroupTeamJoinButton });
        GroupTeamManager.GroupTeamJoin(friend.User!.UUID);
        Until(() => Members is ["Friend", "Ready"]);
        Assert.Equal(("Friend", false), (GroupTeamManager.creator?.Name, GroupTeamManager.iAmHost));

        // Only the leader starts the quest. The others come along, wherever the leader is.
        guest.Send(XtCmd.RoomJoin, Port, "0");
        Assert.True(Expect(guest, XtCmd.RoomJoin).ReadSuccess());
        guest.Send(XtCmd.WorldReady, "", "");
        Expect(guest, XtCmd.WorldObjectInfoAvatarLocal);
        GroupTeamManager.GroupQuest();
        Run(1);
        Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);
        guest.Send(XtCmd.GroupTeamQuest, "51010");
        UntilIn(Port);

        guest.Send(XtCmd.GroupTeamLeave);
        Until(() => GroupTeamManager.iAmHost && Members is ["Ready"]);
        GroupTeamManager.GroupTeamLeave();
        Until(() => GroupTeamManager.currentGroupMembers is null);
    }

    [Fact]
    public void Nobody_joins_a_party_that_is_closed_or_gone()
    {
        ArriveInTalk();
        var guest = Visitor();
        string me = Me;
        guest.Send(XtCmd.GroupTeamJoin, me);
        Assert.False(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        GroupTeamManager.CreateGroup("51010");
        Until(() => GroupTeamManager.iAmHost);
        guest.Send(XtCmd.GroupTeamJoin, me);
        Assert.False(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, "51010");
        Assert.Equal("obgtj", Expect(guest, XtCmd.WorldObjectBroadcast).ReadString());
        guest.Send(XtCmd.GroupTeamJoin, me);
        Assert.True(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        Until(() => Members is ["Ready", "Friend"]);
        guest.Dispose();
        Until(() => Members is ["Ready"]);
    }
}
