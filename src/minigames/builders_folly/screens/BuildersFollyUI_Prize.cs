/// <summary>The prize for a star. It stays a secret until the player has won it.</summary>
public class BuildersFollyUI_Prize : BehaviourBase
{
    public SceneObject unknown;

    /// <summary>Shown if the player has got this prize before.</summary>
    public SceneObject owned;
    public TexturePicture image;
    public Label text;

    public void Show(BuildersFollyGame.Reward reward, bool isWon)
    {
        var def = isWon && reward.rewardCount > 0 ? BaseDef.GetDef(reward.rewardDef, false) : null;
        unknown.SetActive(!isWon);
        owned.SetActive(isWon && def is null);
        image.SceneObject.SetActive(def is not null);
        string count = reward.rewardCount > 1 ? $"+ {reward.rewardCount} " : "";
        text.Text = def is not null ? count + def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName : isWon ? "" : "???";
        if (def is not null)
            IconManager.instance.OrFail().AssignIconToRawImage(null, def, null, image, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }
}
