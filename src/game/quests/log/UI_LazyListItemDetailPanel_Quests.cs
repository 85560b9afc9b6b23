/// <summary>Shows the selected quest of the quest log. For the main quest, also shows the current objective.</summary>
public class UI_LazyListItemDetailPanel_Quests : UI_LazyListItemDetailPanel<ILinearQuestData>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _giverNameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private KxImage _questIconImage;
    [Authored] private UI_ObjectiveItem _objectiveItem;
    [Authored] private AlphaGroup _questGroup;
    [Authored] private AlphaGroup? _noQuestGroup;

    protected override void OnStart()
    {
        this.Listen<PrimaryQuestAddedMessage>(_ => ShowObjective());
        this.Listen<PrimaryQuestUpdatedMessage>(_ => ShowObjective());
        // Hides the objective directly instead of asking ShowObjective, so the result doesn't
        // depend on whether the manager still holds the removed quest.
        this.Listen<PrimaryQuestRemovedMessage>(_ => _objectiveItem.SceneObject.SetActive(false));
    }

    public override void Setup(ILinearQuestData? inData)
    {
        base.Setup(inData);
        // Both fades come before the return below, since a null quest must still swap the groups.
        // The old texts are left in place, so they stay readable while their group fades out.
        Fade(_questGroup, Data is not null);
        Fade(_noQuestGroup, Data is null);
        if (Data is not { } quest)
            return;
        (_nameText.Text, _giverNameText.Text, _descriptionText.Text) = (quest.QuestName, quest.QuestGiverName, quest.QuestDescription);
        // The picture arrives through a callback, perhaps later. Until then the image stays off,
        // so that the previous quest's icon never stands beside the new texts. It also stays off
        // if there is no definition.
        _questIconImage.Enabled = false;
        if (ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(quest.QuestIconDefId, true) is { } picture)
        {
            CoreSharedUtils.SetIconUsingImageDefComponent(picture, _questIconImage, CoreSharedUtils.EImageQuality.HQ, sprite =>
            {
                // The player may have selected another quest meanwhile.
                if (_questIconImage.Exists() && Data == quest)
                    (_questIconImage.Sprite, _questIconImage.Enabled) = (sprite, sprite.Exists());
            }, setSprite: false);
        }
        ShowObjective();
    }

    private void ShowObjective()
    {
        // The objective belongs to the main quest, so it shows only if that is the selected quest
        // and also the one that can be done now. A missing manager, main quest or selection gives
        // false, which is why the call below can rely on both manager and quest.
        bool isMain = QuestManager.instance.OrNull()?.PrimaryQuest is { } main && Data is { IsUnlocked: true } && Data.QuestDefId == main.DefId;
        _objectiveItem.SceneObject.SetActive(isMain);
        if (isMain)
            _objectiveItem.Setup(QuestManager.instance!.PrimaryQuest);
    }

    private static void Fade(AlphaGroup? group, bool isIn)
    {
        if (!group.Exists())
            return;
        // Ends a fade that is still running. Otherwise a fade-out begun earlier could switch off
        // the group that is being shown now.
        Tweens.Kill(group);
        if (isIn)
        {
            group.SceneObject.SetActive(true);
            // Starts from zero even if the group was visible, so each newly selected quest fades
            // in.
            group.Alpha = 0;
            group.TweenAlpha(1, FadeSeconds);
        }
        else
            group.TweenAlpha(0, FadeSeconds).OnComplete(() => group.OrNull()?.SceneObject.SetActive(false));
    }
}
