/*
 * Checks the marks, arrows and windows of the two maps against the places of the real objects in
 * the world. Both maps are run by one MinimapManager, whose blips each carry a mark, and for some
 * an arrow, that appears a while after the blip itself; so the tests wait for a mark before they
 * measure or click it. Blip and Mark look up the first blip of a type and its place on the map.
 * The small map is centred on the player and holds far marks at its rim, while the large one is
 * centred on the level and can be zoomed.
 */
namespace Tamsel.Minimap.Tests;

/// <summary>The small map in the corner of the screen, and the large map.</summary>
public class MinimapTests : WorldTest
{
    private static MinimapManager Maps => MinimapManager.instance!;

    /// <summary>
    /// Throws if there is no blip of this type yet, so callers wait for it first. If there are
    /// several, the first one counts.
    /// </summary>
    private static MinimapBlip Blip(EBlipType type) => Maps.minimapBlips.First(blip => blip.blipType == type);

    /// <summary>
    /// The place is relative to the mark's parent, in map units. On the small map the player is at
    /// zero.
    /// </summary>
    private static Vector3 Mark(EBlipType type) => Blip(type).uiMinimapBlip!.Transform.LocalPosition;

    [Fact]
    public void Marks_on_the_map_lie_where_their_objects_are()
    {
        Arrive();
        // The harvest point's mark is waited for as well, because the end of this test switches it
        // off.
        Until(() => CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpen: true }
            && Maps.minimapBlips.Any(blip => blip.blipType == EBlipType.HarvestPoint && blip.uiMinimapBlip.Exists()));
        var map = Maps.minimapMap!;
        var player = Avatar_Local.instance!.Transform;
        var gate = Blip(EBlipType.Portal).Transform;

        // The gate is outside the map. Its mark is at the edge, in the gate's direction.
        Run(0.5f);
        // The world's X and Z become the map's X and Y; height plays no part.
        var way = new Vector2(gate.Position.X - player.Position.X, gate.Position.Z - player.Position.Z);
        // The radius times the map size is how far the map reaches in the world; the two scales
        // turn that into map units.
        float rim = Maps.Details.radius * map.mapSize * map.mapUnitScale * Maps.Details.mapScale;
        // Makes sure that the gate really lies outside. Otherwise its mark would not be held at
        // the rim and the next check would mean nothing.
        Assert.True(way.Length() > Maps.Details.radius * map.mapSize);
        Assert.Equal(0, Mark(EBlipType.Player).Length(), 0.01f);
        Assert.Equal(0, Vector2.Distance(way.Normalized() * rim, new(Mark(EBlipType.Portal).X, Mark(EBlipType.Portal).Y)), 0.5f);

        Visitor();
        Until(() => Maps.minimapBlips.Any(blip => blip.uiMinimapBlip.Exists() && blip.Get<Avatar_Network>() is { ActorName: "Friend" }),
            what: "the mark of another player");

        // A click on the player's mark, in the middle, counts like one beside it. Marks that only the large map shows are not in its way.
        for (int i = 0; i < 2; i++)
        {
            // Read anew in each pass, because the large map has been open in between and moves the
            // marks.
            var middle = Blip(EBlipType.Player).uiMinimapBlip!.Transform.Position;
            Hand.PointAt(new Vector2(middle.X, middle.Y));
            Hand.Hold(MouseButton.Left);
            // The button stays down for two frames, so that the press and the release are not seen
            // in one.
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Until(() => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true }, what: "the large map");
            UI_Window_ExpandedMinimap.CloseWindow();
            // Both are waited for, since the next click must land on the small map and not on a
            // window that is still closing.
            Until(() => !Maps.IsExpanded && !UI_Window_ExpandedMinimap.instance.Exists());
            Run(0.5f);
        }

        // The large map always shows north at the top and the centre of the level in the middle.
        Hand.Hold(Key.M);
        Frames();
        Hand.LetGo(Key.M);
        Until(() => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Run(0.2f);
        // Taken only after the large map has opened, so that it uses the scale in force now.
        float unit = map.mapUnitScale * Maps.Details.mapScale;
        // The player's position is not subtracted here: the centre of this map is the world's
        // origin. The gate's mark is not held at a rim either.
        Assert.Equal(0, Vector3.Distance(new Vector3(gate.Position.X, gate.Position.Z, 0) * unit, Mark(EBlipType.Portal)), 0.5f);
        Hand.Hold(Key.M);
        Frames();
        Hand.LetGo(Key.M);
        Until(() => !Maps.IsExpanded && !UI_Window_ExpandedMinimap.instance.Exists());
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(() => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        UI_Window_Chat.OpenWindow();
        // Opening the chat must close the large map by itself. Afterwards the player's mark is
        // back in the middle, so the small map has taken over again.
        Until(() => !Maps.IsExpanded && !UI_Window_ExpandedMinimap.instance.Exists());
        Run(0.2f);
        Assert.Equal(0, Mark(EBlipType.Player).Length(), 0.01f);

        // Each of several quick clicks counts.
        float zoom = Maps.Details.zoom;
        for (int i = 0; i < 3; i++)
        {
            // Press tells whether the button could be hit. The clicks are only 0.1 seconds apart,
            // and the sum below shows if one of them was swallowed.
            Assert.True(Hand.Press("UI_Window_Minimap/ZoomInButton"));
            Run(0.1f);
        }
        Assert.Equal(zoom + 3 * Maps.Details.zoomAmount, Maps.Details.zoom, 0.01f);

        Press("UI_Window_Minimap/HarvestButton");
        Run(0.2f);
        // The button hides one kind of mark. The player's mark is checked too, so that hiding all
        // of them would not pass.
        Assert.False(Blip(EBlipType.HarvestPoint).uiMinimapBlip!.SceneObject.Active);
        Assert.True(Blip(EBlipType.Player).uiMinimapBlip!.SceneObject.Active);
    }

    [Fact]
    public void An_arrow_points_to_the_place_of_the_main_quest()
    {
        Arrive();
        Until(() => Maps.minimapBlips.Any(static blip => blip.uiMinimapIndicator.Exists()), what: "the arrow");
        var blip = Maps.minimapBlips.First(static blip => blip.uiMinimapIndicator.Exists());
        // The way there is searched over some frames, and then the arrow turns to its first corner.
        Until(() => blip.navIndicator!.HasPath, what: "the way");
        Run(1);

        var (player, camera) = (Avatar_Local.instance!.Transform, PlayerCamera.instance!.CachedCamera!.Transform);
        // The arrow follows the path, so the goal is its next corner and not the place of the
        // quest itself.
        var way = blip.navIndicator!.GetIndicatorPosition() - player.Position;
        Assert.Equal(EBlipType.MainQuest, blip.blipType);
        // The way is measured along the camera's axes: one along camera.Right gives (1, 0), an
        // arrow to the right, and one along camera.Forward gives (0, 1), an arrow pointing up.
        Assert.Equal(0, Vector2.Distance(Arrow(), new Vector2(Vector3.Dot(way, camera.Right), Vector3.Dot(way, camera.Forward)).Normalized()), 0.1f);

        // A place between the camera and the player is behind the player.
        blip.Transform.Position = player.Position - 2 * (camera.Forward with { Y = 0 }).Normalized();
        Run(2);
        // The place was put 2 units from the player towards the camera. It lies between them only
        // if the camera is farther away than that.
        Assert.True(Vector3.Distance(camera.Position, player.Position) > 3);
        Assert.True(Arrow().Y < -0.9f, $"The arrow points to {Arrow()}");

        // When the mark goes, so does its arrow.
        var arrow = blip.uiMinimapIndicator!.SceneObject;
        blip.SceneObject.SetActive(false);
        Frames();
        Assert.False(arrow.Exists());

        // The mark can go again before its look has loaded.
        blip.SceneObject.SetActive(true);
        blip.SceneObject.SetActive(false);
        // Time enough for a look that was still loading to arrive. It must not bring the blip back
        // into the list.
        Run(0.5f);
        Assert.DoesNotContain(blip, Maps.minimapBlips);

        // An arrow that is not rotated points up, so turning the up vector by its rotation gives
        // the direction it shows.
        Vector2 Arrow() => Vector3.Transform(Vector3.UnitY, blip.uiMinimapIndicator!.Transform.LocalRotation).AsVector2();
    }

    [Fact]
    public void North_stays_in_the_north_while_the_map_turns()
    {
        Arrive();
        var window = CoreWindowManager.GetWindow<UI_Window_Minimap>()!;
        Maps.rotationType = MinimapManager.ERotationType.RotateMap;
        // The player stays in place and only turns by 90 degrees about the vertical axis.
        Avatar_Local.instance!.Teleport(Avatar_Local.instance.Transform.Position, Rotations.FromAngles(0, 90, 0));
        Frames(3);
        var north = (window.MapNorth!.Transform.Position - window.MapPanel.Transform.Position).Normalized();
        // Facing east, the player has north on the left, which is (-1, 0). The letter itself must
        // stay upright, at angle 0. Rounding allows for small deviations, such as -0.99.
        Assert.Equal((-1, 0, 0), (MathF.Round(north.X), MathF.Round(north.Y), MathF.Round(window.MapNorth.Angles.Z)));
    }

    [Fact]
    public void A_friend_beside_the_player_can_be_clicked_on_the_large_map()
    {
        Arrive();
        var here = Avatar_Local.instance!.Transform;
        // One unit to the player's right, so close that the two marks nearly cover each other on
        // the large map.
        Move(Visitor(), here.Position + here.Right, 0);
        var friend = Other("Friend");
        Run(1);
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Run(0.5f);
        // Found through the friend's own avatar and not by type, which could yield the mark of
        // somebody else.
        var mark = Maps.minimapBlips.First(blip => ReferenceEquals(blip.SceneObject.GetInParents<Avatar_Network>(), friend)).uiMinimapBlip!;
        Assert.True(Hand.Press(mark.SceneObject));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true }, 10, "the friend's card");
    }

    [Fact]
    public void The_wheel_zooms_the_large_map_and_nothing_else()
    {
        Arrive();
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Run(1);
        // The parent of the container is what gets scaled and moved, so zoom and offset are both
        // read from it.
        var map = (Rect)UI_Window_ExpandedMinimap.instance!.MapContainer.ParentRect!;
        // Remembered because the same wheel also moves the camera when no map is open. It must be
        // unchanged at the end.
        float distance = TamselCamera.OrbitDistance;
        Hand.PointAt(Screen.Size / 2);
        Frames();
        // One notch, then one second in frames of different length. The gain must be about 0.35
        // each time, so the zoom does not depend on the frame rate.
        foreach (int framesPerSecond in new[] { 15, 60, 240 })
        {
            float before = map.LocalScale.X;
            Devices.Send(InputEvent.Turn(new Vector2(0, 1)));
            // The map goes on zooming for a moment.
            for (int frame = 0; frame < framesPerSecond; frame++)
                Frame(1f / framesPerSecond);
            Assert.Equal(0.35f, map.LocalScale.X - before, 0.03f);
        }
        // Zooming in at one place and out at another shifts the map a little each time. Six rounds
        // let such shifts add up, so that a map drifting out of view would be noticed.
        for (int i = 0; i < 6; i++)
        {
            // In at one place, out at another one.
            Turn(new Vector2(-300, -200), 1);
            Assert.True(map.LocalScale.X > 1.5f);
            Turn(new Vector2(300, 200), -1);
        }
        Assert.Equal(1, map.LocalScale.X, 0.01f);
        // Fully zoomed out, the map may be off the middle, but only by a limited distance.
        Assert.InRange(map.LocalPosition.Length(), 0, 430);
        Assert.Equal(distance, TamselCamera.OrbitDistance, 0.01f);

        static void Turn(Vector2 place, int way)
        {
            Hand.PointAt(Screen.Size / 2 + place);
            for (int notch = 0; notch < 10; notch++)
            {
                Devices.Send(InputEvent.Turn(new Vector2(0, way)));
                Run(0.1f);
            }
            // The zoom goes on for a moment after the last notch, so the scale is read only when
            // it has settled.
            Run(0.5f);
        }
    }

    [Fact]
    public void Whoever_the_player_follows_gets_the_mark_of_a_friend_at_once()
    {
        Arrive();
        Visitor();
        string uuid = Other("Friend").User!.UUID;
        Until(static () => IsMarked(asFriend: false), what: "the mark");
        // The call is not awaited. The test watches the mark instead, which is what the player
        // sees.
        RelationshipManager.FollowUser(uuid).FireAndForget();
        Until(static () => IsMarked(asFriend: true), what: "the mark of a friend");
        RelationshipManager.UnfollowUser(uuid).FireAndForget();
        Until(static () => IsMarked(asFriend: false), what: "the mark of a stranger");

        // A friend's mark is told by clampToEdge: it is held at the edge of the map. Both
        // questions are answered with no while the mark is missing, so a mark that vanished does
        // not pass for a stranger's.
        static bool IsMarked(bool asFriend) => Maps.minimapBlips.Any(blip => blip.uiMinimapBlip.Exists()
            && blip.Get<Avatar_Network>() is { ActorName: "Friend" } && blip.minimapBlipData!.clampToEdge == asFriend);
    }

    [Fact]
    public void The_star_of_the_main_quest_says_what_to_do_now()
    {
        Arrive();
        Until(static () => QuestManager.instance!.PrimaryQuest is not null, what: "the quest");
        var quest = QuestManager.instance!.PrimaryQuest!;
        var star = new SceneObject("Star");
        MinimapBlip.AddBlip(star, EBlipType.MainQuest);
        Until(() => star.Get<MinimapBlip>()!.uiMinimapBlip.Exists(), what: "the mark");
        // The objective changes after the mark has been made, so the tooltip must follow the quest
        // and not keep its first text. The index takes the last objective but one, and so needs at
        // least two.
        quest.SetCurrentObjective(quest.PrimaryObjectives[^2]);
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Assert.Equal(quest.CurrentObjective.Title, star.Get<MinimapBlip>()!.uiMinimapBlip!.SceneObject.GetInChildren<UI_Tooltip>()!.Text);
    }

    [Fact]
    public void Two_fingers_zoom_the_large_map()
    {
        Arrive();
        TouchTrial.IsOn = true;
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Run(1);
        var map = (Rect)UI_Window_ExpandedMinimap.instance!.MapContainer.ParentRect!;
        // The spread must enlarge the map by more than half, the same limit that the wheel has to
        // pass.
        SpreadFingers(new Vector2(100, 80), new Vector2(20, 0));
        Run(0.5f);
        Assert.True(map.LocalScale.X > 1.5f);
    }

    [Fact]
    public void The_large_map_names_games_and_daily_jobs()
    {
        Arrive();
        foreach (var (level, name) in new[] { (LevelDefDefines.MARKETPORT, "Bird orchard"), (LevelDefDefines.FERNHOLLOW, "Crow patrol") })
        {
            Travel(level);
            UI_Window_ExpandedMinimap.OpenWindow();
            // A mark may not have loaded yet or may have no tooltip. Such marks count as no match,
            // and the search goes on until the name turns up.
            Until(() => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true } && Maps.minimapBlips.Any(blip =>
                blip.uiMinimapBlip.OrNull()?.SceneObject.GetInChildren<UI_Tooltip>()?.Text == name), what: name);
        }
    }

    [Fact]
    public void The_star_on_a_gate_hides_neither_the_way_there_nor_the_player()
    {
        Arrive();
        Until(static () => QuestManager.instance!.PrimaryQuest is not null
            && Maps.minimapBlips.Any(static blip => blip.blipType == EBlipType.Portal), what: "the quest and the gate");
        var gate = Blip(EBlipType.Portal);
        var star = new SceneObject("Star");
        // Exactly on the gate, so that the two marks cover each other completely.
        star.Transform.Position = gate.Transform.Position;
        MinimapBlip.AddBlip(star, EBlipType.MainQuest);
        Until(() => star.Get<MinimapBlip>()!.uiMinimapBlip.Exists(), what: "the mark");
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Run(0.5f);
        var mark = star.Get<MinimapBlip>()!.uiMinimapBlip!.SceneObject;
        // Later siblings are drawn over earlier ones. The parents are compared because the marks
        // lie in separate layers, and the player's layer must be above the star's.
        Assert.True(Blip(EBlipType.Player).uiMinimapBlip!.SceneObject.Parent!.SiblingIndex > mark.Parent!.SiblingIndex);
        Assert.Equal("Gate to Market Port", gate.uiMinimapBlip!.SceneObject.GetInChildren<UI_Tooltip>()!.Text);
        // The star lies over the gate's mark, so a press on it has to ask the gate's question all
        // the same.
        Assert.True(Hand.Press(mark));
        Until(static () => CoreWindowManager.IsPopupInFront, 5, "the question");
        // The leader of their party takes the player elsewhere.
        Travel(LevelDefDefines.MARKETPORT);
        // A question that is still loading counts too, since it would otherwise open in the new
        // level.
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)), 5, "the end of the question");
    }
}
