/// <summary>Shows which quests wait in a land of the world map: the main quest, and the daily quests that the player hasn't done today.</summary>
public class UI_WorldMapQuestIcons : BehaviourBase
{
    /// <summary>Objectives of a long quest that are in this land.</summary>
    [Authored]
    public class QuestPart
    {
        [ChartDef("Quest")] public string quest = "";
        public int first, last;

        /// <summary>Where to go, from the middle of the land. At 0, the map doesn't show the place.</summary>
        public Vector2 place;

        /// <summary>Quests of a single land have no title. They come from the list of quests that the player can begin.</summary>
        internal bool IsNow(QuestManager quests) =>
            quests.PrimaryQuest is { IsCompleted: false, Title.Length: > 0 } now && now.DefId == quest
            && quests.ObjectiveOf(quest, RecievedQuestCommandMessage.PrimaryKey) is var at && at >= first && at <= last;
    }

    /// <summary>The height of the part of the map that is seen while a land is selected. In very narrow windows, it is more.</summary>
    private const float ShownHeight = 636;
    private const float LandRadius = 235, PanelWidth = 316, LeastPanelWidth = 220, Gap = 14;

    private const float LeastDelay = 0.25f, MostDelay = 0.35f, HideSeconds = 0.25f;

    private static readonly List<UI_WorldMapQuestIcons> _all = [];

    [Authored] private UI_WorldMapQuestIcon _iconTemplate;
    [Authored] private UI_WorldMapQuestSubIcons _panelTemplate;
    [Authored] private Transform _panelLocator;
    [Authored] private Transform? _mainQuestLocator;
    [Authored] private Transform[] _dailyQuestLocators = [];
    public List<QuestPart> questParts = [];

    /// <summary>Where the daily quests are, in the order of the land's list.</summary>
    public Vector2[] dailyQuestPlaces = [];

    private readonly List<UI_WorldMapQuestIcon> _icons = [];
    private UI_WorldMapQuestSubIcons? _panel;
    private UI_WorldMapLevelButton? _land;

    /// <summary>The place of the quest list on wide screens. On narrow ones, it moves towards the land.</summary>
    private Vector3 _panelPlace;

    /// <summary>The proportions of the screen for which the quest list has its place and width.</summary>
    private float _aspect;

    protected override void OnStart()
    {
        _all.Add(this);
        _iconTemplate.SceneObject.SetActive(false);
        _panelTemplate.SceneObject.SetActive(false);
        _land = GetInParents<UI_WorldMapLevelButton>();
        if (!_land.Exists())
            return;
        _land.SetWorldMapQuestIcons(this);
        var mainQuest = MainQuestHere(_land.socialExpanseArea);
        var dailies = OpenDailyQuests(_land.socialExpanseArea);
        if (mainQuest is null && dailies.Count == 0)
            return;
        _panel = _panelTemplate.SceneObject.Copy(_land.subButtonParent!.SceneObject).Get<UI_WorldMapQuestSubIcons>()!;
        _panel.Transform.Position = _panelLocator.Position;
        _panelPlace = _panel.Transform.LocalPosition;
        FitPanel(_panel);
        _panel.SceneObject.SetActive(true);
        if (mainQuest is { } main && _mainQuestLocator.Exists())
            Add(main, _mainQuestLocator, ImageDefDefines.MAP_MAINQUEST);
        for (int i = 0; i < dailies.Count; i++)
            Add(dailies[i], i < _dailyQuestLocators.Length ? _dailyQuestLocators[i] : null, ImageDefDefines.MAP_DAILYQUEST);
        _panel.CalculatePositions();
        _panel.Transform.LocalScale = Vector3.Zero;
    }

    /// <summary>The player may change the size of the window.</summary>
    protected override void OnUpdate()
    {
        if (_panel.OrNull() is { } panel)
            FitPanel(panel);
    }

    /// <summary>On narrow screens, the list is narrower, too, and covers the land only if it would be too narrow to read.</summary>
    private void FitPanel(UI_WorldMapQuestSubIcons panel)
    {
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera || camera.Aspect == _aspect)
            return;
        _aspect = camera.Aspect;
        float edge = ShownHeight / 2 * MathF.Max(_aspect, UI_WorldMapStage.NarrowestAspect) - Gap;
        float width = Math.Clamp(edge - LandRadius, LeastPanelWidth, PanelWidth);
        panel.Narrow(PanelWidth - width);
        float furthest = edge - width / 2;
        panel.MoveTo(_panelPlace with { X = Math.Clamp(_panelPlace.X, -furthest, furthest) });
    }

    protected override void OnDestroy() => _all.Remove(this);

    /// <summary>The player's main quest, if it goes on in this land. It has the name of its current objective, as in the list of tasks.</summary>
    private (string Name, Vector2 Place)? MainQuestHere(SocialExpanseArea area)
    {
        if (QuestManager.instance.OrNull() is not { } quests)
            return null;
        if (questParts.Find(part => part.IsNow(quests)) is { } now)
            return (quests.PrimaryQuest!.CurrentObjective.Title ?? "", GoalOf(now.quest) ?? now.place);
        return area != SocialExpanseArea.NONE && quests.LinearQuestListData.CurrentAvailableQuest is { } next && next.QuestSocialExpanseArea == area
            ? (next.QuestName, GoalOf(next.QuestDefId) ?? questParts.Find(part => part.quest == next.QuestDefId)?.place ?? Vector2.Zero) : null;
    }

    /// <summary>Where the arrow leads the player for a quest. Null outside this land, where only the beginning of a quest is known.</summary>
    private Vector2? GoalOf(string quest) =>
        RoomManager.instance.OrNull()?.CurrentLevelDefID == _land!.levelDefId && Avatar_Local.instance.OrNull() is { } player
        && MinimapManager.instance.OrNull()?.FindGoal(player.Transform.Position).OrNull() is { } goal
        && goal.GetInParents<QuestMark>().OrNull()?.questID == quest
            ? UI_WorldMapPeople.PlaceOf(goal.Transform.Position).AsVector2() : null;

    /// <summary>The daily quests that the player can still do today.</summary>
    private List<(string Name, Vector2 Place)> OpenDailyQuests(SocialExpanseArea area)
    {
        var list = ListChartData.GetDefComponentWithDefID<ListDefComponent>(area switch
        {
            SocialExpanseArea.REDTUNDRA => ListDefDefines.DAILIES_EMBERCOAST,
            SocialExpanseArea.FOREST => ListDefDefines.DAILIES_FERNHOLLOW,
            _ => ListDefDefines.DAILIES_SWAMP,
        });
        if (UserManager.Me is null || list is not { DefIDs.Count: > 0 })
            return [];
        if (list.DefIDs.Count != _dailyQuestLocators.Length)
        {
            Dbg.LogError($"The map shows no daily quests of {area}: there are {list.DefIDs.Count} in its list, "
                + $"and the map has places for exactly {_dailyQuestLocators.Length}.", this);
            return [];
        }
        return [.. list.Defs.Select((def, i) => (Quest: def.GetComponent<DailyQuestDefComponent>(), Place: dailyQuestPlaces.ElementAtOrDefault(i)))
            .Reverse()
            .Where(static daily => daily.Quest is { } quest && !DailyQuestInteractableItemComponent.IsDoneToday(quest.dailyQuestUUID))
            .Select(static daily => (daily.Quest!.LocTitle?.localizedString ?? "", daily.Place))];
    }

    /// <param name="quest">The quest, and where it is in the land.</param>
    /// <param name="locator">Where its icon is while the whole world is shown.</param>
    /// <param name="imageDefId">The picture of quests of this kind.</param>
    private void Add((string Name, Vector2 Place) quest, Transform? locator, string imageDefId)
    {
        _panel!.AddIcon(quest.Name, imageDefId, quest.Place == Vector2.Zero ? null : _land!.subButtonParent!.ToWorld(new Vector3(quest.Place, 0)));
        if (locator.Exists())
            LoadIcon(SceneObject, quest.Name, locator.Position, imageDefId);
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
            {
                UI_WorldMapStage.instance.OrFail().subButtonPopUp?.Play(SceneObject);
                foreach (var place in _land!.SubButtons.OfType<UI_WorldMapLevelButton>())
                    place.KeepNameFree(_panel);
            }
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
