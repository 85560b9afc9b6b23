/// <summary>The widget of a mark on a map.</summary>
public class UI_MinimapBlip : ManagedBehaviour
{
    /// <summary>Players who are nearer to a portal than this can't travel to it.</summary>
    private const float Near = 5;

    [Authored] private UI_Tooltip _tooltip;
    [Authored] private TamselButton _button;

    /// <summary>Switched off on the small map, where a click on a mark opens the large map like any other click.</summary>
    [Authored] private HitArea _hitArea;

    private MinimapBlip _blip = null!;
    private SceneObject? _visual, _normal, _outside;
    private string _text = "";
    private bool _showing = true;

    /// <summary>Set if the edge of the small map cuts the mark off.</summary>
    public bool isMasked { get; private set; }

    /// <summary>The picture that has the colour of an area.</summary>
    public KxImage? BlipGlow { get; private set; }

    /// <summary>Whether the mark shows where the player is.</summary>
    public bool IsPlayer => _blip.blipType == EBlipType.Player;

    public void Setup(MinimapBlip blip)
    {
        _blip = blip;
        var data = blip.minimapBlipData!;
        SceneObject.Name = $"{data.blipObject.OrNull()?.Name}_Blip";
        isMasked = blip.blipType is not (EBlipType.Area or EBlipType.DailyQuest or EBlipType.MainQuest);
        if (!isMasked && data.blipObject.Exists() && data.blipObjectOutsideMap.Exists()
            && !ReferenceEquals(data.blipObject, data.blipObjectOutsideMap))
        {
            _normal = data.blipObject.Copy(SceneObject, active: false);
            _visual = _outside = data.blipObjectOutsideMap.Copy(SceneObject);
        }
        else
            _visual = (isMasked ? data.blipObject : data.blipObjectOutsideMap.OrNull() ?? data.blipObject).OrNull()?.Copy(SceneObject);
        BlipGlow = _visual.OrNull()?.GetAllInChildren<KxImage>(inactive: true).FirstOrDefault();
        ReadText();
        SetMapState(false, true);
    }

    /// <summary>Reads what the mark is called. A quest can go on while its mark stays.</summary>
    public void ReadText()
    {
        _text = TextOf(_blip);
        if (_text.Length > 0)
            _tooltip.SetOverridingText(_text);
    }

    private static string TextOf(MinimapBlip blip) => blip.blipType switch
    {
        EBlipType.Player => UserManager.Me?.Name ?? "",
        EBlipType.NetworkPlayer or EBlipType.Friend => blip.SceneObject.GetInParents<Avatar_Network>().OrNull()?.User?.Name ?? "",
        EBlipType.MainQuest => QuestManager.instance.OrNull()?.PrimaryQuest?.CurrentObjective.Title ?? "",
        EBlipType.Npc or EBlipType.QuestGiver or EBlipType.DailyQuest or EBlipType.DailyQuestGiver => NameOfCharacter(blip),
        EBlipType.SideQuest when NameOfDailyQuest(blip) is { Length: > 0 } quest => quest,
        _ => NameOfPlace(blip),
    };

    /// <summary>The daily quest to which the mark belongs. Empty for the marks of other side quests.</summary>
    private static string NameOfDailyQuest(MinimapBlip blip) =>
        blip.GetInParents<SocialExpanseDailyQuestObject>().OrNull()?.Get<NetworkedObjectInfo>() is { uuid: { Length: > 0 } quest }
            ? DailyQuestChartData.GetDefWithDefName(quest)?.GetComponent<DailyQuestDefComponent>()?.LocTitle?.localizedString ?? "" : "";

    /// <summary>The character whose spawner is above or beside the mark. Statues have none, but their quest knows their name.</summary>
    private static string NameOfCharacter(MinimapBlip blip)
    {
        var spawner = blip.SceneObject.GetInParents<ActorNPCSpawner>();
        for (var (at, left) = (blip.SceneObject.Parent, 2); !spawner.Exists() && at.Exists() && left > 0; (at, left) = (at.Parent, left - 1))
            spawner = at.GetInChildren<ActorNPCSpawner>();
        if (!spawner.Exists() && blip.GetInParents<QuestMark>().OrNull() is { } mark)
            return QuestChartData.GetDefComponentWithDefID<SocialExpanseDefComponent>(mark.questID)?.QuestGiverName ?? "";
        return spawner.OrNull() is { } found && ActorNPCChartData.GetDefWithDefID(found.actorNPCDefID) is { } character
            ? character.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "" : "";
    }

    private static string NameOfPlace(MinimapBlip blip)
    {
        if (blip.Get<WorldMapLocation>() is { } place)
        {
            // Both maps call a gate the same. The name of the land behind it would promise a journey to that land.
            string name = RoomManager.instance.OrNull()?.CurrentLevelDef?.worldMapInfos
                .Find(info => info.uniqueMapId == place.uniqueMapId)?.localization ?? place.localization;
            if (name.Length > 0)
                return LocalizationChartData.Get(name, "");
        }
        if (blip.GetInParents<Landmark>() is { LandmarkDef: { } landmark })
            return LandmarkMessage.NameOf(landmark);
        return blip.Get<LevelGate>() is { LevelDef.localizedNameID: { Length: > 0 } level } ? LocalizationChartData.Get(level, "") : "";
    }

    public void SetMapState(bool expanded, bool within)
    {
        bool tells = expanded && _text.Length > 0 && MinimapManager.instance.OrNull() is { tooltipsOnBlips: true };
        if (_tooltip.Enabled != tells)
            _tooltip.Enabled = _button.Enabled = _hitArea.Enabled = tells;
        if (!_normal.Exists())
            return;
        var target = expanded || within ? _normal : _outside;
        if (ReferenceEquals(target, _visual))
            return;
        target!.SetActive(_visual!.ActiveSelf);
        _visual.SetActive(false);
        _visual = target;
    }

    /// <summary>Whether the pointer reaches marks that lie below this one on the large map.</summary>
    public void LetPointerThrough(bool lets)
    {
        bool takes = _button.Enabled && !lets;
        if (_hitArea.Enabled != takes)
            _hitArea.Enabled = takes;
    }

    /// <summary>Whether this mark and another one cover each other, and both can tell something.</summary>
    public bool Overlaps(UI_MinimapBlip other) => _tooltip.Enabled && other._tooltip.Enabled
        && Vector3.Distance(Transform.LocalPosition, other.Transform.LocalPosition) < ((Rect)Transform).Width * Transform.LocalScale.X;

    public void Hide(bool hidden)
    {
        if (_showing != hidden)
            return;
        _showing = !hidden;
        _visual.OrNull()?.SetActive(_showing);
    }

    public void SetScale(float scale) => _visual.OrNull()?.Transform.LocalScale = new Vector3(scale);

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        Transform.LocalPosition = position;
        _visual.OrNull()?.Transform.LocalRotation = rotation;
    }

    [Callable]
    public void BtnClicked()
    {
        if (MinimapManager.instance.OrNull() is not { tooltipsOnBlips: true } maps || !_blip.Exists())
            return;
        if (_blip.blipType is EBlipType.NetworkPlayer or EBlipType.Friend)
        {
            string? userId = _blip.SceneObject.GetInParents<Avatar_Network>().OrNull()?.User?.UUID;
            if (!string.IsNullOrEmpty(userId) && userId != UserManager.Me?.UUID)
                UI_ScreenSpaceTransformCanvas.ShowQuickMenu(userId);
        }
        else if (_blip.blipType == EBlipType.Portal)
            AskToTravel().FireAndForget();
        else if (_blip.blipType == EBlipType.MainQuest)
            maps.GateBelow(this).OrNull()?.BtnClicked();
    }

    /// <summary>The question closes when the leader of a party takes the player to another land.</summary>
    private async Task AskToTravel() => Travel(await UI_Window_YesNoPopup.Ask(
        LocalizationChartData.Format(LocalizationDefDefines.MAP_TRAVELMESSAGE, _text),
        LocalizationChartData.GetString(LocalizationDefDefines.MAP_TRAVEL), isQueued: true, isSettled: () => !_blip.Exists()));

    private void Travel(bool isWanted)
    {
        if (!isWanted || !_blip.Exists() || Avatar_Local.instance.OrNull() is not { } player)
            return;
        if (Vector3.Distance(player.Transform.Position, _blip.Transform.Position) <= Near)
            return;
        if (_blip.Get<WorldMapLocation>() is not { } place)
            Dbg.LogWarning("No map location found!");
        else if (place.uniqueMapId.Length == 0)
            Dbg.LogWarning("No unique map ID found!");
        else
        {
            UI_Window_ExpandedMinimap.CloseWindow();
            player.StartRoutine(player.TeleportToWorldLocation(place.uniqueMapId));
        }
    }
}
