// Moves the map and the marks in each frame.
[LateOrder(310)]
public partial class MinimapManager
{
    /// <summary>
    /// Marks and picture are placed by separate calculations. A change to scale, zoom, flip or
    /// turning has to be made in both UpdateBlip and UpdateMap, or the marks drift away from the
    /// picture.
    /// </summary>
    protected override void OnLateUpdate()
    {
        // The photo mode hides the small map, but players can open the large one.
        if (!(_showMap || IsExpanded) || Avatar_Local.instance.OrNull() is not { } player || minimapMap.OrNull() is not { Enabled: true } map)
            return;
        var hud = CoreWindowManager.GetWindow<UI_Window_Minimap>();
        if (IsExpanded)
        {
            if (UI_Window_ExpandedMinimap.instance.OrNull() is not { } expanded)
                return;
            // The large map keeps north at the top whatever rotationType says.
            UpdateElements(map, player.Transform, hud.OrNull()?.MapContainer, ERotationType.RotatePlayer);
            UpdateMap(map, expanded.MapPanel, expanded.MapContainer, null, player.Transform, ERotationType.RotatePlayer);
        }
        else if (hud.Exists())
        {
            UpdateElements(map, player.Transform, hud.MapContainer, rotationType);
            UpdateMap(map, hud.MapPanel, hud.MapContainer, hud.MapNorth, player.Transform, rotationType);
        }
    }

    private void UpdateElements(MinimapMap map, Transform player, Rect? facing, ERotationType rotation)
    {
        // This has to come first, because UpdateBlip hides marks that are on another floor than
        // the player.
        PlayerMinimapLevel = map.FloorAt(player.Position.Y);
        for (int i = 0; i < _minimapBlips.Count; i++)
            UpdateBlip(map, _minimapBlips[i], player, facing, rotation);
        // The overlaps are tested only after all marks have their positions for this frame.
        if (IsExpanded)
            FreeMarksBelowPlayer();
        var goal = FindGoal(player.Position);
        for (int i = 0; i < _minimapBlips.Count; i++)
            UpdateIndicator(_minimapBlips[i], _minimapBlips[i] == goal, player);
        SortGroups(IsExpanded ? _expandedGroups : _hudGroups);
    }

    /// <summary>The nearest place of the player's task. The arrow points there. Null if the task has no place in this level.</summary>
    internal MinimapBlip? FindGoal(Vector3 player)
    {
        MinimapBlip? nearest = null;
        float least = float.PositiveInfinity;
        for (int i = 0; i < _minimapBlips.Count; i++)
        {
            var blip = _minimapBlips[i];
            if (!blip.uiMinimapIndicator.Exists() || !blip.hasArrow)
                continue;
            // Height counts here, unlike in the positions on the map. At equal distances the mark
            // that comes first in the list wins.
            float distance = Vector3.DistanceSquared(blip.cachedTransform.Position, player);
            if (distance < least)
                (nearest, least) = (blip, distance);
        }
        return nearest;
    }

    /// <summary>The player's own mark lies above all others and does nothing. Friends who stand beside the player must still be clicked.</summary>
    private void FreeMarksBelowPlayer()
    {
        if (_minimapBlips.Find(static blip => blip.blipType == EBlipType.Player).OrNull()?.uiMinimapBlip.OrNull() is not { } own)
            return;
        bool covers = false;
        for (int i = 0; i < _minimapBlips.Count && !covers; i++)
            covers = _minimapBlips[i].uiMinimapBlip.OrNull() is { } other && !ReferenceEquals(other, own) && own.Overlaps(other);
        // Also called with false, so that the player's mark takes the pointer again once nothing
        // lies below it.
        own.LetPointerThrough(covers);
    }

    /// <summary>
    /// Zoom isn't included. Callers multiply by it themselves, because most marks move with the
    /// zoom but don't grow with it.
    /// </summary>
    private float ScaleOf(MinimapMap map) => Details.mapScale * (IsExpanded ? map.largeMapScale : 1);

    /// <summary>The mark of a gate that another mark covers. Where a quest leads through a gate, its star lies there.</summary>
    internal UI_MinimapBlip? GateBelow(UI_MinimapBlip mark) => _minimapBlips.Find(blip =>
        blip.blipType == EBlipType.Portal && blip.uiMinimapBlip.OrNull()?.Overlaps(mark) == true).OrNull()?.uiMinimapBlip;

    private void UpdateMap(MinimapMap map, Rect panel, Rect container, Rect? north, Transform player, ERotationType rotation)
    {
        var details = Details;
        var turn = Rotations.FromAngles(0, 0, (rotation == ERotationType.RotateMap ? player.Angles.Y : 0) + (map.flip180 ? 180 : 0));
        float scale = ScaleOf(map) * details.zoom;
        if (north.Exists())
        {
            // The letter goes round with the map, but stays upright.
            north.ParentRect!.LocalRotation = turn;
            north.Rotation = panel.Rotation;
        }
        var fromPlayer = new Vector2(map.mapCenter.X - player.Position.X, map.mapCenter.Z - player.Position.Z);
        // The picture moves against the player, who stays in the middle of the small map. A player
        // 10 m beyond the map's centre along X gives an X of -10 before scaling. The large map
        // stays centred.
        var offset = IsExpanded ? Vector2.Zero : fromPlayer * map.mapUnitScale * scale;
        if (rotation == ERotationType.RotateMap)
            offset = TurnWith(player, offset);
        // A flipped map is turned by 180 degrees, so its offset changes sign on both axes.
        container.SetLocal(new Vector3(map.flip180 ? -offset : offset, 0), turn, new Vector3(scale, scale, 1));
    }

    /// <summary>Turns an offset on a map with north at the top, for a map with the player's direction at the top.</summary>
    private static Vector2 TurnWith(Transform player, Vector2 offset)
    {
        Vector3 forward = player.Forward, right = player.Right;
        // An example: forward is (1, 0, 0) and right is (0, 0, -1). A place 10 m ahead has the
        // offset (10, 0), which becomes (0, 10), the top of the map. This needs right.Z to be the
        // negative of forward.X, as for a player who stands level.
        return new(offset.X * right.X - offset.Y * forward.X, offset.Y * forward.Z - offset.X * right.Z);
    }

    /// <param name="isNearest">Whether this is the nearest place of the task. Only that one has an arrow.</param>
    private void UpdateIndicator(MinimapBlip blip, bool isNearest, Transform player)
    {
        if (blip.uiMinimapIndicator.OrNull() is not { } indicator)
            return;
        // The goal's arrow is the only one that can be on, and the large map turns it off too.
        bool shown = isNearest && blip.Enabled && !IsExpanded;
        if (indicator.SceneObject.ActiveSelf != shown)
            indicator.SceneObject.SetActive(shown);
        if (shown && PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera)
        {
            // GetIndicatorPosition also runs the timer of the search for a way, so only the mark
            // with the visible arrow searches. Marks without a navIndicator are pointed at
            // directly.
            var next = blip.navIndicator.OrNull()?.GetIndicatorPosition() ?? blip.cachedTransform.Position;
            indicator.PointAlong(next - player.Position, camera.Transform);
        }
    }

    private void UpdateBlip(MinimapMap map, MinimapBlip blip, Transform player, Rect? facing, ERotationType rotation)
    {
        if (blip.uiMinimapBlip.OrNull() is not { } widget || blip.minimapBlipData.OrNull() is not { } data)
            return;
        bool shown = blip.Enabled && ShouldBlipDisplay(blip.blipType);
        if (widget.SceneObject.ActiveSelf != shown)
            widget.SceneObject.SetActive(shown);
        if (!shown)
            return;
        var details = Details;
        // On the large map, places are measured from the middle of the map, on the small one from
        // the player.
        Vector3 place = blip.cachedTransform.Position, from = IsExpanded ? map.Transform.Position + map.mapCenter : player.Position;
        Vector2 way = new(place.X - from.X, place.Z - from.Z);
        // The radius is in metres and shrinks with the zoom: a radius of 0.093 on a map of size
        // 1000 shows 93 m at zoom 1 and 46.5 m at zoom 2. The distance of 0 on the large map keeps
        // outsideHideDistance from hiding marks there.
        float distance = IsExpanded ? 0 : way.Length(), radius = details.radius / details.zoom * map.mapSize;
        bool within = !IsExpanded && distance < radius;
        // On the small map, a mark beyond the radius is seen only if it is clamped to the edge or
        // may show outside. An outsideHideDistance of -1 means no limit. The floor has to match on
        // both maps.
        bool isSeen = blip.SceneObject.Active
            && (IsExpanded ? data.forceShowInFullscreenMap || blip.forceDisplayOnExpandedMap : within || data.clampToEdge || data.showOutsideOfMap)
            && (data.outsideHideDistance == -1 || distance <= data.outsideHideDistance)
            && map.FloorAt(place.Y) == PlayerMinimapLevel;
        widget.Hide(!isSeen);
        // Hidden marks lie in the middle. They must not take the clicks there.
        widget.SetMapState(IsExpanded && isSeen, within);
        if (!isSeen)
            return;

        // On the small map, areas grow with the zoom like the ground they cover, while other marks
        // keep their size.
        float scale = blip.blipType == EBlipType.Area ? details.blipAreaScale * (IsExpanded ? 1 : details.zoom) : details.blipScale;
        if (!data.freezeScale)
            scale *= map.mapUnitScale * ScaleOf(map);
        if (widget.Transform.LocalScale.X != scale)
            widget.Transform.LocalScale = new Vector3(scale);

        var position = way * map.mapUnitScale * ScaleOf(map);
        if (rotation == ERotationType.RotateMap)
            position = TurnWith(player, position);
        // Shortens the way to the radius but keeps its direction. At a distance of 186 m and a
        // radius of 93 m, the position is halved.
        if (!IsExpanded && !within && data.clampToEdge)
            position *= radius / distance;
        // Zoom comes after the clamping. The radius was divided by it, so both cancel out and
        // clamped marks stay on the same edge at each zoom.
        position *= details.zoom;

        float turn = 0;
        // The player's own mark turns only while north is at the top, since otherwise the map
        // turns instead. Marks beyond the edge point along their direction from the middle: (0,
        // 50) gives 90 degrees, before the nudge and the flip are added. Others can follow the
        // facing of their object, relative to the turned map.
        if (blip.blipType == EBlipType.Player)
        {
            if (rotation == ERotationType.RotatePlayer && data.rotateToFacing)
                turn = -blip.cachedTransform.Angles.Y;
            turn += map.flip180 ? 180 : 0;
        }
        else if (!widget.isMasked && !within && !IsExpanded && data.blipObjectOutsideMapRotateToMapEdge)
            turn = MathF.Atan2(position.Y, position.X) * (180 / MathF.PI) + displayOffscreenRotationNudge + (map.flip180 ? 180 : 0);
        else if (data.rotateToFacing && facing.Exists())
            turn = facing.Angles.Z - blip.cachedTransform.Angles.Y;
        widget.SetPositionAndRotation(new Vector3(map.flip180 ? -position : position, 0), Rotations.FromAngles(0, 0, turn));
    }
}
