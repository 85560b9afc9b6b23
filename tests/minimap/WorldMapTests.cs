/*
 * Plays through the map of all lands as a player would use it, against a running game and server.
 * Nearly every test arrives in the world, opens UI_Window_QuickTravel, waits until the window is
 * open and takes keys, and then looks at the UI_WorldMapLevelButton of a land or at the places and
 * quest marks below it. Journeys are judged by the level that the player ends up in or by the
 * distance to a known object. The map and the camera move over time, so a test must let the game
 * run before it measures or presses anything.
 */
namespace Tamsel.Minimap.Tests;

/// <summary>The map of all lands.</summary>
public class WorldMapTests : WorldTest
{
    [Fact]
    public void The_map_shows_where_the_player_and_a_friend_are()
    {
        Arrive();
        // The friend appears in the player's own room first, because the id needed for following
        // is read from the avatar there.
        var friend = Visitor();
        Until(static () => Objects.All<Avatar_Network>().Exists(static avatar => avatar.ActorName == "Friend"));
        string uuid = Objects.All<Avatar_Network>().Find(static avatar => avatar.ActorName == "Friend")!.User!.UUID;
        RelationshipManager.FollowUser(uuid).FireAndForget();
        // The request to follow is not awaited, so the test waits for both of its effects: the
        // friend is followed and known to be online.
        Until(() => RelationshipManager.UserIsFollowed(uuid) && RelationshipManager.UserIsOnlineImmediate(uuid));
        Assert.Equal("CityUlmora", LandOf<UI_WorldMapFriend>());

        friend.Send(XtCmd.RoomJoin, LevelDefDefines.FERNHOLLOW, "0");
        Assert.True(Expect(friend, XtCmd.RoomJoin).ReadSuccess());
        // The friend's avatar leaves the player's room some time after the server's answer.
        // Opening the map before that could still show the old land.
        Until(() => !WorldObjectManager.GetByUserUUID(uuid).Exists());
        Assert.Equal("Fernhollow", LandOf<UI_WorldMapFriend>());
    }

    [Fact]
    public void Keys_go_from_land_to_land_to_the_way_home_and_into_a_land()
    {
        Arrive();
        UI_Window_QuickTravel.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        Run(1);
        // The map must start with the view of all lands, since the list of names below begins
        // there.
        Assert.True(UI_WorldMapStage.instance!.ShowsLands);
        // The land that has the focus before any key counts as well, so eight keys give nine
        // names.
        var places = new List<string> { Focus.Selected!.Name };
        foreach (var key in new[]
            { Key.RightArrow, Key.UpArrow, Key.DownArrow, Key.RightArrow, Key.DownArrow, Key.UpArrow, Key.Enter, Key.UpArrow })
        {
            // The key stays down for two frames so that the game notices it before it is let go
            // and the focus is read.
            Hand.Hold(key);
            Frames(2);
            Hand.LetGo(key);
            places.Add(Focus.Selected!.Name);
        }
        // Right leads from CityUlmora to MarketPort, up to Fernhollow, down back to MarketPort and
        // right to EmberCoast. Down reaches HomeButton and up returns. Enter opens EmberCoast but
        // leaves the focus on it, and only the next key up moves into the land, to
        // embercoast_terraces.
        Assert.Equal(["CityUlmora", "MarketPort", "Fernhollow", "MarketPort", "EmberCoast", "HomeButton", "EmberCoast", "EmberCoast",
            "embercoast_terraces"], places);
    }

    /// <summary>Opens the map and waits for a mark. Returns the name of the land that it is on.</summary>
    private string LandOf<T>() where T : Component
    {
        UI_Window_QuickTravel.OpenWindow();
        T? mark = null;
        // The condition also stores what it finds, so the mark is known to exist once the wait is
        // over. Inactive marks are passed over, because they may lie below a land where nobody is.
        Until(() => (mark = Objects.All<T>().Find(static found => found.SceneObject.Active)).Exists());
        string land = mark!.GetInParents<UI_WorldMapLevelButton>()!.Name;
        UI_Window_QuickTravel.CloseWindow();
        // Waits until the whole stage is gone. Otherwise a second call could find the mark of the
        // map that is just closing and return the old land.
        Until(static () => !UI_WorldMapStage.instance.Exists());
        return land;
    }

    [Fact]
    public void The_wheel_looks_at_a_land_and_back_but_never_travels()
    {
        Arrive();
        UI_Window_QuickTravel.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        Run(1);
        var land = Objects.All<UI_WorldMapLevelButton>().First(static button => button.Name == "Fernhollow");
        var view = land.GetInParents<Canvas>()!.Camera!;
        // The point is taken before the camera moves, and the pointer stays there for the rest of
        // the test.
        var at = view.WorldToScreen(land.Transform.Position);
        var start = view.Transform.Position;
        Hand.PointAt(new Vector2(at.X, at.Y));
        Frames(3);
        Turn(1);
        var near = view.Transform.Position;
        Assert.True(Vector3.Distance(start, near) > 0.1f);
        // One notch already reaches the near view. Four more must not change the position at all,
        // so this comparison allows no tolerance, unlike the one after the way back.
        for (int i = 0; i < 4; i++)
            Turn(1);
        Assert.Equal(near, view.Transform.Position);
        Turn(-1);
        Assert.Equal(0, Vector3.Distance(start, view.Transform.Position), 0.01f);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true });
        // Looking closer must leave the player on the island, with the map still open.
        Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);

        // So does a double click, although the land moves away below the pointer.
        for (int i = 0; i < 2; i++)
        {
            // Each round takes 0.1 down and 0.1 up, so the second press follows 0.2 after the
            // first. The pointer isn't moved in between.
            Hand.Hold(MouseButton.Left);
            Run(0.1f);
            Hand.LetGo(MouseButton.Left);
            Run(0.1f);
        }
        Run(0.8f);
        Assert.Equal(0, Vector3.Distance(near, view.Transform.Position), 0.01f);

        // Sends one notch of the wheel and runs the game long enough for the camera to come to
        // rest, so that positions can be compared.
        static void Turn(int notch)
        {
            Devices.Send(InputEvent.Turn(new Vector2(0, notch)));
            Run(0.8f);
        }
    }

    /// <summary>The second window covers half of a screen.</summary>
    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1280, 1400)]
    public void Lands_and_their_quests_stay_in_the_picture_when_the_window_becomes_narrower(int width, int height)
    {
        Arrive();
        UI_Window_QuickTravel.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        var lands = Objects.All<UI_WorldMapLevelButton>().FindAll(static button => button.Name is "CityUlmora" or "Fernhollow" or "EmberCoast");
        var land = lands.Find(static button => button.Name == "Fernhollow")!;
        // The size changes while the map is open, so the view has to adapt by itself. The two
        // cases have a ratio of width to height of about 1.33 and 0.91, the second being taller
        // than wide.
        Screen.SetSize(width, height, fullScreen: false);
        Run(1.5f);
        lands.ForEach(shown => AssertSeen(shown.SceneObject));
        land.BtnClicked();
        Run(1.5f);
        AssertSeen(land.SceneObject.GetInChildren<UI_WorldMapQuestSubIcons>()!.SceneObject.FindBelow("Back")!);

        void AssertSeen(SceneObject shown)
        {
            // The camera comes from the canvas of Fernhollow for whatever is checked, since the
            // lands share one picture.
            var view = land.GetInParents<Canvas>()!.Camera!;
            var corners = new Vector3[4];
            ((Rect)shown.Transform).GetCorners(corners);
            // A viewport runs from 0 at the left edge to 1 at the right. Only X is checked, as a
            // narrower window cuts off the sides.
            Assert.All(corners, corner => Assert.InRange(view.WorldToViewport(corner).X, 0, 1));
        }
    }

    [Fact]
    public void A_click_on_the_name_of_a_place_leads_there()
    {
        Arrive();
        UI_Window_QuickTravel.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        var land = Objects.All<UI_WorldMapLevelButton>().First(static button => button.Name == "Fernhollow");
        land.BtnClicked();
        Run(1.5f);
        // The click goes to the label and not to the button around it, so the text itself has to
        // react.
        Assert.True(Hand.Press(land.SubButtons[0].SceneObject.FindBelow("Label")!));
        UntilIn(LevelDefDefines.FERNHOLLOW);
    }

    [Theory]
    [InlineData("Fernhollow")]
    [InlineData("EmberCoast")]
    public void Marks_of_quests_leave_the_names_of_places_free(string name)
    {
        Arrive();
        UI_Window_QuickTravel.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        var land = Objects.All<UI_WorldMapLevelButton>().First(button => button.Name == name);
        land.BtnClicked();
        Run(1.5f);
        var marks = land.SceneObject.GetAllInChildren<UI_WorldMapQuestIcon>().FindAll(static icon => icon.Name.StartsWith("Mark_"));
        // The number is checked first, because the comparison below would also pass with no marks
        // at all.
        Assert.Equal(4, marks.Count);
        foreach (var place in land.SubButtons)
        {
            var label = SeenAt(place.SceneObject.FindBelow("Label")!);
            Assert.All(marks, mark => Assert.False(SeenAt(mark.SceneObject).Overlaps(label), $"{mark.Name} covers {place.Name}"));
        }

        static Area SeenAt(SceneObject shown)
        {
            var corners = new Vector3[4];
            ((Rect)shown.Transform).GetCorners(corners);
            // Joins the four corners, each an area without size, into the smallest upright
            // rectangle around them. Corners (0,0), (0,2), (3,2) and (3,0) give an area from (0,0)
            // to (3,2).
            return corners.Aggregate(Area.Empty, static (area, corner) => area.Join(new Area(corner.AsVector2(), corner.AsVector2())));
        }
    }

    [Fact]
    public void The_mark_of_a_quest_leads_to_the_place_that_is_nearest_to_it()
    {
        Arrive();
        OnServer(player => Part<PlayerQuests>().Give(player, QuestDefDefines.QUEST_DARKLIGHTHOUSE, -1, 5));
        // The quest is given on the server, and the client only learns of it by a message. The map
        // must not be opened before objective 5 has arrived.
        Until(static () => QuestManager.instance!.ObjectiveOf(QuestDefDefines.QUEST_DARKLIGHTHOUSE, RecievedQuestCommandMessage.PrimaryKey) == 5);
        UI_Window_QuickTravel.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        var land = Objects.All<UI_WorldMapLevelButton>().First(static button => button.Name == "Fernhollow");
        land.BtnClicked();
        Run(1.5f);
        // The map calls the quest like the list of tasks.
        string title = QuestManager.instance!.PrimaryQuest!.CurrentObjective.Title!;
        // The mark is searched below the parent of the place buttons. The exception tells a
        // missing mark from one that can't be pressed.
        Assert.True(Hand.Press(land.SubButtons[0].SceneObject.Parent!.FindBelow($"Mark_{title}")
                ?? throw new InvalidOperationException("No mark")));
        UntilIn(LevelDefDefines.FERNHOLLOW);
        var tree = Objects.All<WorldMapLocation>().Find(static place => place.uniqueMapId == "fernhollow_greattree")!.Transform.Position;
        Assert.InRange(Vector3.Distance(tree, Avatar_Local.instance!.Transform.Position), 0, 5);
    }

    /// <summary>No arrow leads to daily quests, so the map must.</summary>
    [Theory]
    [InlineData(LevelDefDefines.EMBERCOAST, "EmberCoast", "Daily_Geysers", "Daily_Fish", "Daily_Moth", "Daily_Soup")]
    [InlineData(LevelDefDefines.FERNHOLLOW, "Fernhollow", "Daily_Crows", "Daily_Sheep", "Daily_Stream")]
    public void The_mark_of_a_daily_quest_leads_there_also_within_its_land(string level, string name, params string[] quests)
    {
        Arrive();
        Travel(level);
        foreach (string quest in quests)
        {
            string title = DailyQuestChartData.GetDefWithDefName(quest)!.GetComponent<DailyQuestDefComponent>()!.LocTitle!.localizedString!;
            UI_Window_QuickTravel.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys,
                what: "the map");
            var land = Objects.All<UI_WorldMapLevelButton>().First(button => button.Name == name);
            land.BtnClicked();
            Run(1.5f);
            Assert.True(Hand.Press(land.SubButtons[0].SceneObject.Parent!.FindBelow($"Mark_{title}")
                ?? throw new InvalidOperationException("No mark")));
            // The player is already in the land, so no change of level shows the arrival. Coming
            // within 12 of any one blip of the quest counts instead.
            var marks = QuestManager.GetWorldObject(quest)!.SceneObject.GetAllInChildren<MinimapBlip>();
            Until(() => marks.Exists(static mark => Vector3.Distance(mark.Transform.Position, Avatar_Local.instance!.Transform.Position) < 12),
                what: title);
            Run(3);
        }
    }

    [Fact]
    public void The_star_shop_shows_the_way_to_the_other_shops()
    {
        Arrive();
        UI_Window_AstralShop_v2.OpenWindow(false);
        Press("UI_Window_AstralShop_v2/OtherShopsButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys, what: "the map");
        Run(1.5f);
        Press("port_market");
        UntilIn(LevelDefDefines.MARKETPORT);
        var stall = Objects.Find("Tansy")!.Transform.Position;
        Assert.InRange(Vector3.Distance(stall, Avatar_Local.instance!.Transform.Position), 0, 12);
    }

    /// <summary>Homes have no map of their own.</summary>
    [Fact]
    public void At_home_the_key_of_the_map_opens_and_closes_that_of_all_lands()
    {
        Arrive();
        // The request is not awaited; the arrival in the new level shows that it has worked.
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Run(1);
        PressM();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true, IsFocused: true }, what: "the map");
        Run(0.5f);
        PressM();
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_QuickTravel>().Exists(), what: "the end of the map");

        // Two frames pass after the press and after the release, so the game sees the key go down
        // and up again before the next step.
        static void PressM()
        {
            Hand.Hold(Key.M);
            Frames(2);
            Hand.LetGo(Key.M);
            Frames(2);
        }
    }

    [Fact]
    public void A_way_over_the_map_to_a_gate_ends_in_front_of_it()
    {
        Arrive();
        Avatar_Local.instance!.TeleportFromMap("island_gate");
        Run(1);
        // The journey names island_gate, but the player has to stand within 1 of a different
        // place, island_gate_arrival.
        var front = Objects.All<WorldMapLocation>().Find(static place => place.uniqueMapId == "island_gate_arrival")!.Transform.Position;
        Assert.InRange(Vector3.Distance(front, Avatar_Local.instance!.Transform.Position), 0, 1);
        // Nothing is loading, so the arrival has not set off a change of level.
        Assert.False(CoreLoadingManager.IsLoading);
    }
}
