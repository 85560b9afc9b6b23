/// <summary>Shows on the world map where the player is, and in which lands their friends are.</summary>
public class UI_WorldMapPeople : BehaviourBase
{
    private const int MaxAway = 9;

    /// <summary>The width of a land's picture.</summary>
    private const float PictureWidth = 458;

    [Authored] private UI_WorldMapStage _stage;
    [Authored] private SceneObject _me;

    /// <summary>A friend's mark. Each friend gets a copy.</summary>
    [Authored] private UI_WorldMapFriend _friend;

    /// <summary>Friends in other lands stand around the picture. The angles are in degrees, from the right against the clock.</summary>
    [Authored] private float _firstAngle = 130, _nextAngle = 17, _distance = 235;

    private readonly Dictionary<UI_WorldMapLevelButton, int> _away = [];
    private readonly List<UI_WorldMapFriend> _friends = [];
    private bool _showsNames;

    private IEnumerable<UI_WorldMapLevelButton> Lands => _stage.RootButton.SubButtons.OfType<UI_WorldMapLevelButton>();

    protected override void OnStart()
    {
        _stage.OnLevelButtonSelected += ShowNames;
        StartRoutine(ShowAll());
    }

    private IEnumerator ShowAll()
    {
        while (!Lands.All(static land => land.FinishedLoading))
            yield return null;
        if (RoomManager.instance.OrNull()?.CurrentLevelDef is { } level && LandOf(level).OrNull() is { } here
            && Avatar_Local.instance.OrNull() is { } player)
        {
            _me.SetParent(here.subButtonParent!.SceneObject, keepWorld: false);
            _me.Transform.LocalPosition = PlaceOf(player.Transform.Position);
            _me.Transform.LocalRotation = Rotations.FromAngles(0, 0, -player.Transform.Angles.Y);
            _me.SetActive(true);
        }
        foreach (var friend in RelationshipManager.instance.OrNull()?.Follows.ToArray() ?? [])
        {
            if (RelationshipManager.UserIsOnlineImmediate(friend.userUUID))
                ShowFriend(friend.userUUID).FireAndForget();
        }
    }

    /// <summary>The land on the map that shows a level. New players have a level of their own on the island, with the same map.</summary>
    private UI_WorldMapLevelButton? LandOf(LevelDefComponent? level) => level is null ? null : Lands.FirstOrDefault(land =>
        LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(land.levelDefId)?.minimapBundleIdRef == level.minimapBundleIdRef);

    private async Task ShowFriend(string uuid)
    {
        var creature = WorldObjectManager.GetByUserUUID(uuid);
        string? level = creature.Exists() ? RoomManager.instance.OrNull()?.CurrentLevelDef?.defID
            : (await RelationshipOnlineStatusXtHandler.RequestOnlineStatus(uuid))?.levelDefId;
        // The player may have closed the map before the answer came.
        if (!this.Exists() || LandOf(LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(level)).OrNull() is not { } land)
            return;
        int away = _away.GetValueOrDefault(land);
        if (!creature.Exists() && away == MaxAway)
            return;
        var mark = _friend.SceneObject.Copy(land.subButtonParent!.SceneObject).Get<UI_WorldMapFriend>()!;
        if (creature.Exists())
            mark.Transform.LocalPosition = PlaceOf(creature.transform.Position);
        else
        {
            var (sin, cos) = MathF.SinCos((_firstAngle + _nextAngle * away) * Maths.ToRadians);
            mark.Transform.LocalPosition = new Vector3(cos, sin, 0) * _distance;
            _away[land] = away + 1;
        }
        _friends.Add(mark);
        mark.ShowName(_showsNames);
        mark.SceneObject.SetActive(true);
        await mark.Setup(uuid);
    }

    /// <summary>The point on the picture of the current land.</summary>
    internal static Vector3 PlaceOf(Vector3 place) => MinimapManager.instance.OrNull()?.minimapMap.OrNull() is { } map
        ? new Vector3(place.X - map.mapCenter.X, place.Z - map.mapCenter.Z, 0) * (PictureWidth / map.mapSize)
        : Vector3.Zero;

    /// <summary>Names are only legible near by.</summary>
    private void ShowNames(UI_WorldMapButton? selected)
    {
        _showsNames = selected is UI_WorldMapLevelButton;
        foreach (var friend in _friends)
            friend.ShowName(_showsNames);
    }
}
