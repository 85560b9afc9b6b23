/// <summary>A row of the quest log. Hides the names of quests that the player can't do yet.</summary>
public class UI_LazyListItem_Quests : UI_LazyListItem<ILinearQuestData>
{
    private const string Unknown = "???";

    [Authored] private KxTextLabel _questNameText;
    [Authored] private KxTextLabel _questGiverNameText;
    [Authored] private KxImage _questGiverIcon;
    [Authored] private List<SceneObject> _unlockedObjects = [];
    [Authored] private List<SceneObject> _lockedObjects = [];
    [Authored] private SceneObject _completedGroup;

    private bool _iconIsSetup;

    public override void Setup(
        Action<UI_LazyListItem<ILinearQuestData>> inOnClicked, ILinearQuestData inData, UI_LazyItemList<ILinearQuestData> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _iconIsSetup = false;
        _questGiverIcon.Enabled = false;
        Refresh();
        Button.OrNull()?.SetIsOnNoNotify(inItemList.CurrentlySelectedData == inData);
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Data is not { } quest)
            return;
        bool isKnown = quest.IsUnlocked || quest.IsCompleted;
        _unlockedObjects.ForEach(part => part.SetActive(isKnown));
        _lockedObjects.ForEach(part => part.SetActive(!isKnown));
        if (isKnown && !_iconIsSetup && ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(quest.QuestGiverIconDefId, false) is { } picture)
        {
            _iconIsSetup = true;
            CoreSharedUtils.SetIconUsingImageDefComponent(picture, _questGiverIcon, CoreSharedUtils.EImageQuality.HQ, sprite =>
            {
                // The row may show another quest by now.
                if (_questGiverIcon.Exists() && Data == quest)
                    (_questGiverIcon.Sprite, _questGiverIcon.Enabled) = (sprite, sprite.Exists());
            }, setSprite: false);
        }
        (_questNameText.Text, _questGiverNameText.Text) = isKnown ? (quest.QuestName, quest.QuestGiverName) : (Unknown, Unknown);
        _completedGroup.SetActive(quest.IsCompleted);
        Button.OrNull()?.Interactable = quest.IsCompleted;
    }

    public override void MarkAsSelected(bool inIsSelected)
    {
        base.MarkAsSelected(inIsSelected);
        Button.OrNull()?.Interactable = !inIsSelected && Data is { IsUnlocked: true } or { IsCompleted: true };
    }
}
