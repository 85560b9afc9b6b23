/// <summary>The page of the player's party. Without one, it offers to form it.</summary>
public class UI_SocialPanel_Party : BehaviourBase
{
    [Authored] private SceneObject _noPartyGroup;
    [Authored] private SceneObject _partyGroup;
    [Authored] private List<UI_PartyMemberItem> _partyMemberItems = [];

    /// <summary>Tells the leader how others join.</summary>
    [Authored] private SceneObject _joinHint;

    /// <summary>The leader's button. It also brings all members to the leader.</summary>
    [Authored] private TamselButton _startQuestButton;

    protected override void OnStart()
    {
        this.ListenForParty(Refresh);
        Refresh();
    }

    private void Refresh()
    {
        // Players whose invitation was declined are alone in a closed party. They can still start one for everybody.
        var members = GroupTeamManager.currentGroupMembers ?? [];
        if (members.Count == 1 && !GroupTeamManager.IsOpen && !GroupTeamManager.HasJoined)
            members = [];
        _noPartyGroup.SetActive(members.Count == 0);
        _partyGroup.SetActive(members.Count > 0);
        for (int i = 0; i < _partyMemberItems.Count; i++)
        {
            var member = members.ElementAtOrDefault(i);
            _partyMemberItems[i].Setup(member, member is not null && member.UUID == GroupTeamManager.creator?.UUID);
        }
        _joinHint.SetActive(GroupTeamManager.iAmHost && GroupTeamManager.IsOpen && members.Count < _partyMemberItems.Count);
        _startQuestButton.Interactable = GroupTeamManager.iAmHost;
    }

    /// <summary>Forms a party for the player's quest, and invites everybody who sees the player.</summary>
    [Callable]
    public void BtnClicked_CreateParty()
    {
        string quest = QuestManager.instance.OrFail().PrimaryQuest?.DefId ?? GroupTeamManager.NoQuest;
        GroupTeamManager.CreateGroup(quest);
        GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, quest);
    }

    [Callable]
    public void BtnClicked_LeaveParty() => GroupTeamManager.GroupTeamLeave();

    [Callable]
    public void BtnClicked_StartQuest()
    {
        if (GroupTeamManager.iAmHost)
            GroupTeamManager.GroupQuest();
    }
}
