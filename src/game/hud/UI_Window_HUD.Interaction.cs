// The two buttons for interactions with something near the player.
public partial class UI_Window_HUD
{
    [Authored] private SceneObject _groupButton0;
    [Authored] private SceneObject _groupButton1;
    [Authored] private KxImage _interactionIcon0;
    [Authored] private KxImage _interactionIcon1;

    /// <summary>Shows a button with a picture, or hides the button if there is no picture.</summary>
    /// <param name="inButtonId">0 or 1.</param>
    /// <param name="inImageDefId">The picture's id; empty to hide the button.</param>
    /// <param name="inInteractButtonEnabled">Lets the button choose its picture and action by itself.</param>
    [NotYetUsed("For buttons that scenes add to the HUD.")]
    public void SetButtonIcon(int inButtonId, string inImageDefId, bool inInteractButtonEnabled)
    {
        if (IconOf(inButtonId).OrNull() is not { } icon)
            return;
        if (icon.Get<UI_InteractButton>() is { } interact)
            interact.Enabled = inInteractButtonEnabled;
        icon.Sprite = null;
        SetButtonActive(inButtonId, inImageDefId.Length > 0);
        if (inImageDefId.Length > 0 && ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(inImageDefId) is { } image)
            CoreSharedUtils.SetIconUsingImageDefComponent(image, icon, CoreSharedUtils.EImageQuality.HQ);
    }

    [NotYetUsed("For buttons that scenes add to the HUD.")]
    public void SetButtonActive(int inButtonId, bool inActive)
    {
        if (inButtonId == 0)
            _groupButton0.SetActive(inActive);
        else if (inButtonId == 1)
            _groupButton1.SetActive(inActive);
    }

    private KxImage? IconOf(int button) => button switch
    {
        0 => _interactionIcon0,
        1 => _interactionIcon1,
        _ => null,
    };
}
