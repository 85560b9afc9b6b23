/// <summary>Shows what the keeper of a shop says, in a bubble above the keeper's head.</summary>
public class UI_ShopDialoguePanel : BehaviourBase
{
    private const string ShowTweens = "Shop_ShowDialog", HideTweens = "Shop_HideDialog";
    private const float Gap = 6;

    [Authored] private KxTextLabel dialogueText;

    private UI_Stage? _stage;

    /// <param name="inStage">The stage on which the keeper stands. Null if it has not loaded.</param>
    public void SetStage(UI_Stage? inStage) => _stage = inStage;

    /// <summary>Follows the keeper, who moves in the picture when the player zooms.</summary>
    protected override void OnLateUpdate()
    {
        if (_stage.OrNull()?.SpeechPlace.OrNull() is not { } place || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        var point = CoreSharedUtils.WorldToElementPosition(
            Rect.ParentRect!, camera, place.Position, dialogueText.Canvas.OrNull()?.Outermost.Camera);
        // On narrow screens, the bubble would reach over the list.
        float leftmost = Rect.ParentRect!.Area.Left + Rect.Width + Gap;
        Transform.LocalPosition = new Vector3(MathF.Max(point.X, leftmost), point.Y, 0);
    }

    public void ShowDialogTextById(string inLocalizationDefId) => ShowDialogText(LocalizationChartData.GetString(inLocalizationDefId));

    /// <param name="inText">The line. May hold expressions, which play on the panel.</param>
    public void ShowDialogText(string inText)
    {
        CoreUIUtils.PlayTweenGroup(ShowTweens, forward: true, startOver: true);
        dialogueText.Text = DialogUtils.ParseDialog(inText, SceneObject, SceneObject);
    }

    public void CloseDialogText() => CoreUIUtils.PlayTweenGroup(HideTweens, forward: true, startOver: true);
}
