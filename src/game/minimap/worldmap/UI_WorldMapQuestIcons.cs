/// <summary>Shows which quests wait in a land of the world map: the main quest, and the daily quests that the player hasn't done today.</summary>
public class UI_WorldMapQuestIcons : BehaviourBase
{
    /// <summary>Objectives of a long quest that are in this land.</summary>
    [Authored]
    public class QuestPart
    {
        [ChartDef("Quest")] public string quest = "";
        public int first, last;

        internal bool IsNow(QuestManager quests) =>
            quests.PrimaryQuest is { IsCompleted: false } now && now.DefId == quest
            && quests.ObjectiveOf(quest, QuestCommandMessage.PrimaryKey) is var at && at >= first && at <= last;
    }

    /// <summary>How much of the map is on the screen while a land is selected, in its own units.</summary>
    private const float ShownHeight = 636;
    private const float PanelWidth = 316, Gap = 14;

    private const float LeastDelay = 0.25f, MostDelay = 0.35f, HideSeconds = 0.25f;

    private static readonly List<UI_WorldMapQuestIcons> _all = [];

    [Authored] private UI_WorldMapQuestIcon _iconTemplate;
    [Authored] private UI_WorldMapQuestSubIcons _panelTemplate;
    [Authored] private Transform _panelLocator;
    [Authored] private Transform? _mainQuestLocator;
    [Authored] private Transform[] _dailyQuestLocators = [];
    public List<QuestPart> questParts = [];

    private readonly List<UI_WorldMapQuestIcon> _icons = [];
    private UI_WorldMapQuestSubIcons? _panel;
    private UI_WorldMapLevelButton? _land;

    protected override void OnStart()
    {
        _all.Add(this);
        _iconTemplate.SceneObject.SetActive(false);
        _panelTemplate.SceneObject.SetActive(false);
        _land = GetInParents<UI_WorldMapLevelButton>();
        if (!_land.Exists())
            return;
        _land.SetWorldMapQuestIcons(this);
        string? mainQuest = MainQuestHere(_land.socialExpanseArea);
        var titles = OpenDailyQuests(_land.socialExpanseArea);
        if (mainQuest is null && titles.Count == 0)
            return;
        _panel = _panelTemplate.SceneObject.Copy(_land.subButtonParent!.SceneObject).Get<UI_WorldMapQuestSubIcons>()!;
        _panel.Transform.Position = _panelLocator.Position;
        // On narrow screens, the list covers a part of the land.
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera)
        {
            var place = _panel.Transform.LocalPosition;
            float furthest = ShownHeight / 2 * camera.Aspect - PanelWidth / 2 - Gap;
            _panel.Transform.LocalPosition = place with { X = Math.Clamp(place.X, -furthest, furthest) };
        }
        _panel.SceneObject.SetActive(true);
        if (mainQuest is not null && _mainQuestLocator.Exists())
            Add(mainQuest, _mainQuestLocator, ImageDefDefines.MAP_MAINQUEST);
        for (int i = 0; i < titles.Count; i++)
            Add(titles[i], i < _dailyQuestLocators.Length ? _dailyQuestLocators[i] : null, ImageDefDefines.MAP_DAILYQUEST);
        _panel.CalculatePositions();
        _panel.Transform.LocalScale = Vector3.Zero;
    }

    protected override void OnDestroy() => _all.Remove(this);

    /// <summary>The name of the player's main quest, if it goes on in this land.</summary>
    private string? MainQuestHere(SocialExpanseArea area)
    {
        if (QuestManager.instance.OrNull() is not { } quests)
            return null;
        if (questParts.Exists(part => part.IsNow(quests)))
            return quests.PrimaryQuest!.Title;
        return area != SocialExpanseArea.NONE && quests.LinearQuestListData.CurrentAvailableQuest is { } next && next.QuestSocialExpanseArea == area
            ? next.QuestName : null;
    }

    /// <summary>The titles of the daily quests that the player can still do today.</summary>
    private List<string> OpenDailyQuests(SocialExpanseArea area)
    {
        var list = ListChartData.GetDefComponentWithDefID<ListDefComponent>(area switch
        {
            SocialExpanseArea.REDTUNDRA => ListDefDefines.DAILIES_EMBERCOAST,
            SocialExpanseArea.FOREST => ListDefDefines.DAILIES_FERNHOLLOW,
            _ => ListDefDefines.DAILIES_SWAMP,
        });
        if (UserManager.Me is not { } me || list is null || list.DefIDs.Count != _dailyQuestLocators.Length)
            return [];
        DailyQuestInteractableItemComponent[] known = [.. me.Inventory.GetAllWithComponentAs<DailyQuestInteractableItemComponent>()];
        return [.. Enumerable.Reverse(list.Defs).Select(static def => def.GetComponent<DailyQuestDefComponent>()).OfType<DailyQuestDefComponent>()
            .Where(quest => !known.Any(component => component.DailyQuests.TryGetValue(quest.dailyQuestUUID, out var done)
                && DailyQuestInteractableItemComponent.isTodayDialyQuestCheck(done.lastCompletionTime)))
            .Select(static quest => quest.LocTitle?.localizedString ?? "")];
    }

    private void Add(string questName, Transform? place, string imageDefId)
    {
        _panel!.AddIcon(questName, imageDefId);
        if (place.Exists())
            LoadIcon(SceneObject, questName, place.Position, imageDefId);
    }

    public void LoadIcon(SceneObject parent, string tooltip, Vector3 position, string imageDefId)
    {
        var icon = _iconTemplate.SceneObject.Copy(parent).Get<UI_WorldMapQuestIcon>()!;
        icon.Init(tooltip, position, imageDefId);
        icon.SceneObject.SetActive(true);
        _icons.Add(icon);
    }

    /// <summary>While a land is selected, a list with names replaces its icons, and the other lands have none.</summary>
    public void SetSelected(bool selected)
    {
        ShowIcons(!selected);
        if (_panel.Exists())
        {
            if (selected)
                UI_WorldMapStage.instance.OrNull()?.subButtonPopUp?.Play(SceneObject);
            Show(_panel.Transform, selected, 1);
        }
        HideOthers(this, !selected);
    }

    public static void HideOthers(UI_WorldMapQuestIcons except, bool show)
    {
        foreach (var other in _all.Where(other => !ReferenceEquals(other, except)))
            other.ShowIcons(show);
    }

    public static void HideAll(bool show)
    {
        foreach (var set in _all)
            set.ShowIcons(show);
    }

    private void ShowIcons(bool show)
    {
        foreach (var icon in _icons)
            Show(icon.Transform, show, icon.BaseScale);
    }

    private static void Show(Transform shown, bool show, float scale)
    {
        Tweens.Kill(shown);
        if (show)
        {
            Tweens.Call(Rng.Range(LeastDelay, MostDelay),
                () => shown.TweenScale(scale, Rng.Range(LeastDelay, MostDelay)).Eased(Ease.OutBack), shown);
        }
        else
            shown.TweenScale(0, HideSeconds);
    }

    /// <summary>Shows the picture as soon as it has loaded.</summary>
    internal static void LoadSprite(KxImage image, string imageDefId)
    {
        image.Enabled = false;
        var picture = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId);
        CoreSharedUtils.SetSpriteUsingImageDefComponent(picture, image.SceneObject, sprite =>
        {
            if (image.Exists() && sprite.Exists())
                (image.Sprite, image.Enabled) = (sprite, true);
        });
    }
}
