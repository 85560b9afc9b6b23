/// <summary>A land on the world map, or a place in one.</summary>
public class UI_WorldMapLevelButton : UI_WorldMapButton
{
    /// <summary>As long as <see cref="UI_LoadingBlocker"/> needs to go away. Lands that look ready must take clicks.</summary>
    private const float FadeSeconds = 0.5f;

    /// <summary>All buttons that show a name.</summary>
    private static readonly List<UI_WorldMapLevelButton> _named = [];

    [ChartDef("Level")] public string levelDefId = "";

    /// <summary>The area of the land, if it has quests of its own.</summary>
    public SocialExpanseArea socialExpanseArea = SocialExpanseArea.NONE;

    /// <summary>The parent of the buttons for the places within this land.</summary>
    public Transform? subButtonParent;
    public Vector3 vignetteOffset;

    [Authored] private KxImage? _levelImage;
    [Authored] private SceneObject? _levelName;

    /// <summary>Shows the name of the place.</summary>
    [Authored] private KxTextLabel? _placeName;

    private LevelDefComponent.WorldMapInfo? _place;
    private UI_WorldMapQuestIcons? _questIcons;

    /// <summary>True once the pictures are there, or will never come.</summary>
    public bool FinishedLoading { get; private set; }

    protected override void OnStart()
    {
        if (_levelName.Exists())
            _named.Add(this);
        StartRoutine(Init());
    }

    protected override void OnDestroy() => _named.Remove(this);

    public IEnumerator Init()
    {
        FinishedLoading = false;
        FadeOutImmediate();
        while (UI_WorldMapStage.instance.OrNull()?.subLevelButton.Exists() != true)
            yield return null;
        var level = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(levelDefId);
        if (_place is null && level is not null && subButtonParent.Exists())
            WorldMapDataSet(level.worldMapInfos, subButtonParent);
        if (!_levelImage.Exists() || level?.GetComponent<Icon2DDefComponent>()?.imageDefID is not { } picture)
        {
            FinishedLoading = true;
            yield break;
        }
        CoreSharedUtils.SetIconUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(picture), _levelImage,
            CoreSharedUtils.EImageQuality.HQ, _ => FinishedLoading = true);
    }

    /// <summary>Makes a button for each place that players can travel to.</summary>
    public void WorldMapDataSet(List<LevelDefComponent.WorldMapInfo> infos, Transform parent)
    {
        foreach (var info in infos)
        {
            if (info.worldBlipType is EBlipType.None or EBlipType.SpawnPoint
                || LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(info.level) is not { IsAvailable: true })
                continue;
            var button = UI_WorldMapStage.instance!.subLevelButton.SceneObject.Copy(parent.SceneObject, active: false).Get<UI_WorldMapLevelButton>()!;
            button.Transform.LocalPosition = new Vector3(info.worldMapPosition, 0);
            button.Transform.LocalScale = Vector3.Zero;
            button.SetLevelDetails(info, parent);
            SubButtons.Add(button);
            button.SceneObject.SetActive(true);
        }
    }

    public void SetLevelDetails(LevelDefComponent.WorldMapInfo info, Transform parent)
    {
        SceneObject.Name = info.uniqueMapId;
        (_place, levelDefId, subButtonParent) = (info, info.level, parent);
        string name = LocalizationChartData.Get(GetLocalizationId(info), "");
        if (_placeName.Exists())
            _placeName.Text = name;
        var pictures = SceneObject.GetAllInChildren<KxImage>(inactive: true);
        foreach (var picture in pictures)
            picture.SceneObject.SetActive(false);
        GetSprite(info, sprite =>
        {
            foreach (var picture in pictures.Where(picture => picture.Exists() && sprite.Exists()))
            {
                picture.Sprite = sprite;
                picture.SceneObject.SetActive(true);
            }
        });
    }

    /// <summary>The text with the name of a place. Places without their own are called like their land, or by what they are.</summary>
    public static string GetLocalizationId(LevelDefComponent.WorldMapInfo info)
    {
        if (info.localization.Length > 0)
            return info.localization;
        return LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(info.level) is { localizedNameID: { Length: > 0 } name } ? name
            : GetTooltipDefId(info);
    }

    public static string GetTooltipDefId(LevelDefComponent.WorldMapInfo info) => info.worldBlipType switch
    {
        EBlipType.Portal => LocalizationDefDefines.MAP_PORTAL,
        EBlipType.Clothing => LocalizationDefDefines.MAP_CLOTHING,
        EBlipType.Dye => LocalizationDefDefines.MAP_DYE,
        EBlipType.Lounge => LocalizationDefDefines.MAP_LOUNGE,
        EBlipType.Furniture => LocalizationDefDefines.MAP_FURNITURE,
        _ => "",
    };

    /// <summary>Shows the name of this place below its sign, or above it if quests have their marks below.</summary>
    internal void KeepNameFree(UI_WorldMapQuestSubIcons quests)
    {
        if (_placeName.OrNull()?.Rect.ParentRect.OrNull() is not { } label)
            return;
        var below = label.LocalPosition with { Y = -MathF.Abs(label.LocalPosition.Y) };
        bool isCovered = quests.Covers(label.Area.Move((Transform.LocalPosition + below).AsVector2()));
        label.LocalPosition = isCovered ? -below : below;
    }

    public void SetWorldMapQuestIcons(UI_WorldMapQuestIcons icons) => _questIcons = icons;

    public void GetSprite(LevelDefComponent.WorldMapInfo info, Action<Sprite?> callback)
    {
        string? picture = info.worldBlipType switch
        {
            EBlipType.BlackMarket => ImageDefDefines.MAP_BLACKMARKET,
            EBlipType.Clothing => ImageDefDefines.MAP_CLOTHING,
            EBlipType.Dye => ImageDefDefines.MAP_DYE,
            EBlipType.Furniture => ImageDefDefines.MAP_FURNITURE,
            EBlipType.Lounge => ImageDefDefines.MAP_LOUNGE,
            EBlipType.Portal => ImageDefDefines.MAP_PORTAL,
            EBlipType.TradingPost => ImageDefDefines.MAP_TRADINGPOST,
            EBlipType.HarvestPoint => ImageDefDefines.MAP_HARVESTPOINT,
            EBlipType.Uncrafting => ImageDefDefines.MAP_UNCRAFTING,
            EBlipType.CasualGame => ImageDefDefines.MAP_CASUALGAME,
            _ => null,
        };
        if (picture is null)
        {
            Dbg.LogError($"Blip type not supported on Map {info.worldBlipType}");
            callback(null);
            return;
        }
        CoreSharedUtils.SetSpriteUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(picture), SceneObject, callback);
    }

    public void FadeIn() => GetInChildren<AlphaGroup>().OrNull()?.TweenAlpha(1, FadeSeconds).Eased(Ease.InQuad);

    public void FadeOutImmediate()
    {
        if (GetInChildren<AlphaGroup>() is { } group)
            group.Alpha = 0;
    }

    public override void GoToLevel() =>
        RoomManager.instance.OrFail().TeleportToLevel(levelDefId, inFromWorldMap: true, inCheckAlreadyInLevel: false, _place);

    /// <summary>
    /// Selects the land, or takes the player as near to one of its quests as the map can. Players who are nearer already stay where they are.
    /// </summary>
    /// <param name="quest">The mark of the quest. Null if the map doesn't show where it is.</param>
    internal void GoToQuest(Transform? quest)
    {
        if (!UI_WorldMapStage.instance.OrFail().IsWayTo(this))
        {
            BtnClicked();
            return;
        }
        var place = NearestPlace(quest);
        if (RoomManager.instance.OrFail().CurrentLevelDefID != levelDefId)
        {
            RoomManager.instance!.TeleportToLevel(levelDefId, inFromWorldMap: true, inCheckAlreadyInLevel: false, place);
            return;
        }
        UI_Window_QuickTravel.CloseWindow();
        if (place is not null && Avatar_Local.instance.OrNull() is { } player
            && DistanceTo(quest!, place.worldMapPosition) < DistanceTo(quest!, UI_WorldMapPeople.PlaceOf(player.Transform.Position).AsVector2()))
            player.StartRoutine(player.TeleportToWorldLocation(place.uniqueMapId));
    }

    /// <summary>Also finds the places without a button.</summary>
    private LevelDefComponent.WorldMapInfo? NearestPlace(Transform? quest) => quest.Exists()
        ? LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(levelDefId)?.worldMapInfos
            .MinBy(place => DistanceTo(quest, place.worldMapPosition))
        : null;

    private float DistanceTo(Transform quest, Vector2 place) => Vector2.Distance(subButtonParent!.ToLocal(quest.Position).AsVector2(), place);

    public override void SetSelected(bool selected)
    {
        base.SetSelected(selected);
        if (_questIcons.Exists())
            _questIcons.SetSelected(selected);
        else if (socialExpanseArea == SocialExpanseArea.NONE)
            UI_WorldMapQuestIcons.HideAll(!selected);
        foreach (var other in _named.Where(other => !ReferenceEquals(other, this)))
            other._levelName.OrNull()?.SetActive(!selected);
    }
}
