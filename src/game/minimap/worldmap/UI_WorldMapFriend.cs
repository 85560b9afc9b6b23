/// <summary>A friend's face on the world map.</summary>
public class UI_WorldMapFriend : BehaviourBase
{
    [Authored] private TexturePicture _face;
    [Authored] private KxTextLabel _name;
    [Authored] private SceneObject _nameCard;

    public async Task Setup(string uuid)
    {
        // Not awaited, so that the name doesn't have to wait for the face.
        PlayerFace.Show(_face, uuid).FireAndForget();
        var user = await UserManager.GetUserInfoAsync(uuid);
        // The mark may have been destroyed during the await, and its label with it.
        if (this.Exists())
            _name.Text = Markup.Literal(user?.Name);
    }

    public void ShowName(bool show) => _nameCard.SetActive(show);
}
