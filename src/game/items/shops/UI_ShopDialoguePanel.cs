/// <summary>Shows what the keeper of a shop says.</summary>
public class UI_ShopDialoguePanel : BehaviourBase
{
    private const string ShowTweens = "Shop_ShowDialog", HideTweens = "Shop_HideDialog";

    [Authored] private KxTextLabel dialogueText;

    public void ShowDialogTextById(string inLocalizationDefId) => ShowDialogText(LocalizationChartData.GetString(inLocalizationDefId));

    /// <param name="inText">The line. May hold expressions, which play on the panel.</param>
    public void ShowDialogText(string inText)
    {
        CoreUIUtils.PlayTweenGroup(ShowTweens, forward: true, startOver: true);
        dialogueText.Text = DialogUtils.ParseDialog(inText, SceneObject, SceneObject);
    }

    public void CloseDialogText() => CoreUIUtils.PlayTweenGroup(HideTweens, forward: true, startOver: true);
}
