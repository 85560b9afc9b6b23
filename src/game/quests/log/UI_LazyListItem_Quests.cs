/// <summary>A row of the quest log. Hides the names of quests that the player can't do yet.</summary>
public class UI_LazyListItem_Quests : UI_LazyListItem<ILinearQuestData>
{
    private const string Unknown = "???";

    [Authored] private KxTextLabel _questNameText;
    [Authored] private KxTextLabel _questGiverNameText;
    [Authored] private KxImage _questGiverIcon;
    [Authored] private KxImage _banner;
    [Authored] private List<SceneObject> _unlockedObjects = [];
    [Authored] private List<SceneObject> _lockedObjects = [];
    [Authored] private SceneObject _completedGroup;

    /// <summary>
    /// True once the pictures have been requested, not once they have arrived. It keeps repeated
    /// calls of Refresh from requesting them again.
    /// </summary>
    private bool _hasPictures;

    public override void Setup(
        Action<UI_LazyListItem<ILinearQuestData>> inOnClicked, ILinearQuestData inData, UI_LazyItemList<ILinearQuestData> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        // Clears what a former quest left in this row. This must precede Refresh, which requests
        // pictures only while the flag is false.
        _hasPictures = _questGiverIcon.Enabled = _banner.Enabled = false;
        Refresh();
        // The row takes its mark from the list's selection, which may have been made before this
        // row was set up.
        Button.OrNull()?.SetIsOnNoNotify(inItemList.CurrentlySelectedData == inData);
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Data is not { } quest)
            return;
        // With A finished, B current and C after it, A and B are known, while C shows question
        // marks and its locked parts.
        bool isKnown = quest.IsUnlocked || quest.IsCompleted;
        _unlockedObjects.ForEach(part => part.SetActive(isKnown));
        _lockedObjects.ForEach(part => part.SetActive(!isKnown));
        // Pictures of a locked quest aren't requested, as they would give it away. When the quest
        // becomes known, the next Refresh catches up on them.
        if (isKnown && !_hasPictures)
        {
            _hasPictures = true;
            Show(quest.QuestGiverIconDefId, _questGiverIcon, quest);
            Show(quest.BannerDefId, _banner, quest);
        }
        (_questNameText.Text, _questGiverNameText.Text) = isKnown ? (quest.QuestName, quest.QuestGiverName) : (Unknown, Unknown);
        _completedGroup.SetActive(quest.IsCompleted);
        Button.OrNull()?.Interactable = quest.IsCompleted;
    }

    private void Show(string pictureDefId, KxImage image, ILinearQuestData quest)
    {
        // Without a definition the image stays disabled, as Setup left it.
        if (ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(pictureDefId, false) is not { } picture)
            return;
        // With setSprite off, the callback assigns the sprite itself, after checking that the row
        // still shows the same quest.
        CoreSharedUtils.SetIconUsingImageDefComponent(picture, image, CoreSharedUtils.EImageQuality.HQ, sprite =>
        {
            // The row may show another quest by now.
            if (image.Exists() && Data == quest)
                (image.Sprite, image.Enabled) = (sprite, sprite.Exists());
        }, setSprite: false);
    }

    public override void MarkAsSelected(bool inIsSelected)
    {
        base.MarkAsSelected(inIsSelected);
        // The "or" joins two patterns for Data, not two conditions, so a selected row is off in
        // either case. An unselected one can be clicked if its quest is unlocked or completed, and
        // a row without data can't.
        Button.OrNull()?.Interactable = !inIsSelected && Data is { IsUnlocked: true } or { IsCompleted: true };
    }
}
