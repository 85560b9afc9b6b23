/// <summary>A place in the party: its member, or nobody yet.</summary>
public class UI_PartyMemberItem : BehaviourBase
{
    [Authored] private SceneObject _noUserGroup;
    [Authored] private SceneObject _userGroup;
    [Authored] private KxTextLabel _displayNameText;
    [Authored] private TexturePicture _iconImage;
    [Authored] private SceneObject _partyLeaderGroup;
    [Authored] private Color _meColor = Color.White;
    [Authored] private Color _notMeColor = Color.White;

    public UserInfo? User { get; private set; }

    public void Setup(UserInfo? inUser, bool inIsPartyLeader)
    {
        _noUserGroup.SetActive(inUser is null);
        _userGroup.SetActive(inUser is not null);
        _partyLeaderGroup.SetActive(inIsPartyLeader);
        // The leader mark is set above this, because leadership can change while the member stays
        // the same. An unchanged member needs no new name or face.
        if (inUser == User)
            return;
        User = inUser;
        _displayNameText.Text = Markup.Literal(inUser?.Name);
        _displayNameText.Color = inUser?.UUID == UserManager.Me?.UUID ? _meColor : _notMeColor;
        // Without a user the id is null, which empties the picture. PlayerFace drops a late face
        // if the picture has since been given to another player.
        PlayerFace.Show(_iconImage, inUser?.UUID).FireAndForget();
    }
}
