/*
 * Tests windows that nobody asked for, such as gifts, help, trade requests and messages, in a
 * client with a server at its side. A test arrives in the world, has such a window queued by
 * CoreWindowManager, CalmMoment, the server or a guest's command, and checks when it shows, who
 * has the keys and what a press does. Until waits for what must happen, as windows take time to
 * load; Run lets time pass so that what must not happen gets its chance. Gifts opened aside are a
 * case of their own: the player walks on beside them, and they give way to other windows.
 */
using System.Numerics;
using Server;
using Tamsel.Server;
using static QuickGamesBase;

namespace Tamsel.Hud.Tests;

/// <summary>Windows that open by themselves, in the middle of something else.</summary>
public class UnaskedWindowTests : WorldTest
{
    private const string WingedLook = "40471", Nest = "64165";

    /// <summary>
    /// False both for a window that doesn't exist and for one that is there but not open. Tests
    /// that need it to be gone ask for Exists instead.
    /// </summary>
    private static bool IsOpen<T>() where T : UI_Window => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true };

    /// <summary>
    /// Only queues the message. Callers have to wait until it is in front, or check that it is held
    /// back.
    /// </summary>
    private static void Announce() =>
        CoreWindowManager.QueueOkWindow("Announcement", "The server restarts soon.", CoreWindowManager.QueuePriority.High);

    /// <summary>
    /// Expects a single message. With a second one behind it, a popup would still be in front after
    /// the press and the wait would not end.
    /// </summary>
    private void ReadMessage()
    {
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !CoreWindowManager.IsPopupInFront);
    }

    /// <summary>Presses something again and again until a window has come, and a little longer.</summary>
    private void GoOnPressing<T>(Action hold, Action letGo) where T : UI_Window
    {
        // Every check of the condition also taps once, so the taps go on at about ten a second
        // while the window loads. The wait ends when the window exists, which may be before it is
        // open.
        Until(() =>
        {
            Tap();
            return CoreWindowManager.GetWindow<T>().Exists();
        });
        // These taps fall into the window's first 0.4 seconds, where a press still belongs to what
        // the player was doing. The quiet second afterwards lets a wrongly accepted press finish
        // closing the window before the caller looks.
        for (int i = 0; i < 4; i++)
            Tap();
        Run(1);

        void Tap()
        {
            hold();
            Run(0.06f);
            letGo();
            Run(0.04f);
        }
    }

    /// <summary>
    /// Covers both sides of the rule: presses that run on from before are ignored, but a new one
    /// after a pause must answer at once.
    /// </summary>
    [Fact]
    public void A_press_that_was_meant_for_something_else_answers_no_question()
    {
        Arrive();
        var guest = Visitor();
        Run(1);
        // The player jumps around with a gamepad.
        guest.Send(XtCmd.TradeInitiate, UserManager.Me!.UUID);
        GoOnPressing<UI_Window_ReceiveTradeRequest>(static () => Hand.Hold(PadButton.South), static () => Hand.LetGo(PadButton.South));
        Assert.True(IsOpen<UI_Window_ReceiveTradeRequest>());
        // The same button as before, now after a second without presses, so it counts as an
        // answer.
        Hand.Hold(PadButton.South);
        Hand.LetGo(PadButton.South);
        Until(static () => !IsOpen<UI_Window_ReceiveTradeRequest>(), 5);
        // Ends the trade that the answer may have begun, so that it can't get in the way of the
        // messages below.
        TradeManager.instance!.ExitTrade();
        Run(2);

        // Either key can close a message, so either could do so by accident.
        foreach (var key in new[] { Key.Enter, Key.Escape })
        {
            Announce();
            GoOnPressing<UI_Window_OkPopup>(() => Hand.Hold(key), () => Hand.LetGo(key));
            Assert.True(IsOpen<UI_Window_OkPopup>(), $"{key} has closed the message.");
            ReadMessage();
            Run(1);
        }
    }

    [Fact]
    public void A_hasty_second_press_asks_no_question_again()
    {
        Arrive();
        UI_Window_Settings.OpenWindow();
        Until(static () => IsOpen<UI_Window_Settings>());
        Run(0.5f);
        // Enter acts on the selected control, so the button has to be selected first.
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_Settings>()!.SceneObject.FindBelow("LogOutButton")!);
        // Four presses, 0.16 seconds apart. The first asks the question; the others come while it
        // loads or has just opened and must neither answer it nor ask for another.
        for (int i = 0; i < 4; i++)
        {
            Hand.Hold(Key.Enter);
            Run(0.06f);
            Hand.LetGo(Key.Enter);
            Run(0.1f);
        }
        Until(static () => IsOpen<UI_Window_YesNoPopup>());
        Press("UI_Window_YesNoPopup/NoButton");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        // A second question left in the queue would show up in this time, after the first is
        // answered.
        Run(1);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Assert.True(IsOpen<UI_Window_Settings>());
    }

    [Fact]
    public void News_also_comes_in_games_once_the_player_has_had_the_first_talk()
    {
        const string parlor = "55000";
        Arrive();
        BeginHelp();
        // The join must come after the quest is there, since the test is about players who have
        // already got that far.
        Until(static () => QuestManager.instance!.PrimaryQuest is not null);
        MinigameXtHandler.RequestJoin(parlor);
        Until(static () => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: parlor }, 60, "the parlor");
        // Asked only after the parlor's level has loaded, because entering a room is also an
        // arrival and must not count as the first one.
        Assert.False(QuestManager.instance!.HasJustArrived);
    }

    [Fact]
    public void A_quick_game_waits_until_a_message_is_read_and_gifts_wait_for_its_end()
    {
        Arrive();
        EndFirstSteps();
        // Lifts the player to level 2 before the game begins. The gift that is awaited at the end
        // must not come up during play.
        OnServer(() => Part<Experience>().Give(Part<Players>().Find(UserManager.Me!.UUID)!, 90));
        Until(static () => XPManager.instance!.PlayerLevel is { LevelNumber: 2 });
        Run(0.5f);
        QuickGamesBase? game = null;
        QuickGamesBase.Start(Nest, new SceneObject("Sign"), pays: false, started => game = started);
        // The game is handed over by the callback some time later. The condition reads the
        // captured variable anew at each check.
        Until(() => game.Exists());
        Press("PlayButton");
        Until(() => game!.QuickGamesState == EQuickGamesState.PLAYING);
        // The game would go on behind the log, so a click on a notification must not open it.
        NotificationManager.instance!.AddSystemNotification(new Notification("Saffron: Hello", null));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().OrNull() is { IsShowing: true });
        Run(0.5f);
        // Hand.Press tells whether the click was taken, and here it must not be.
        Assert.False(Hand.Press("UI_Window_SystemNotifications/Panel"));
        Announce();
        Until(static () => CoreWindowManager.IsPopupInFront);
        // A game left alone would be over long before this minute ends. That it is still being
        // played shows that it stands still behind the message.
        Run(60);
        Assert.Equal(EQuickGamesState.PLAYING, game!.QuickGamesState);
        ReadMessage();
        // Whoever does nothing may lose after a few seconds.
        Until(() => game.QuickGamesState == EQuickGamesState.RESULTS, 60, "the end of the game");
        // The results are still part of the game: for seven seconds no popup may cover them, and
        // only the button for leaving makes room for the gift.
        Run(7);
        Assert.False(CoreWindowManager.IsPopupInFront);
        Press("DoneButton");
        Until(static () => IsOpen<UI_Window_ItemPopup>(), 10, "the gift");
    }

    [Fact]
    public void No_gift_opens_while_a_quick_game_loads()
    {
        Arrive();
        EndFirstSteps();
        // Lets the arrival pass, so that only the loading game can be what holds the gift back.
        Run(5);
        QuickGamesBase? game = null;
        QuickGamesBase.Start(Nest, new SceneObject("Sign"), pays: false, started => game = started);
        // Await runs the queueing itself at a calm moment. As long as the game loads, not even an
        // entry in the queue may appear.
        CalmMoment.Await(static () => UI_Window_ItemPopup.QueueWindow(
            "A gift", "OK", BaseDef.GetDef(CraftableItemDefDefines.CLASS00_REDFOX), isAside: true));
        Until(() => game.Exists());
        Run(2);
        Assert.False(CoreWindowManager.HasQueuedWindow);
    }

    /// <summary>
    /// Each of these keys closes a gift and also has a use in the world or for other windows. One
    /// press must not do both.
    /// </summary>
    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.E)]
    [InlineData(Key.Escape)]
    public void Players_walk_on_beside_a_gift_and_a_key_that_closes_it_does_nothing_else(Key key)
    {
        Arrive();
        EndFirstSteps();
        var bush = Objects.Find("Berries")!.Transform.Position;
        // Puts the creature next to something that can be gathered, so that a key which slips
        // through the gift would have an effect that the listener counts.
        Avatar_Local.instance!.Teleport(bush - Vector3.UnitZ, Quaternion.Identity);
        Until(static () => InteractionManager.instance!.PrimaryInteractable.Exists(), what: "the bush");
        int gathered = 0;
        CoreMessageManager.AddListener<InteractableHarvestedMessage>(_ => gathered++);
        // Two gifts, worth 1 and 2 likes. After the first is closed one is left, after the second
        // none, which is what the loop counts down.
        PushGifts(1, 2);
        foreach (int left in new[] { 1, 0 })
        {
            Until(IsOpen<UI_Window_ItemPopup>, what: "a gift");
            // The gift has to be open for a while before a key counts as meant for it.
            Run(1.5f);
            var start = Avatar_Local.instance.Transform.Position;
            Tap(Key.A);
            Assert.NotEqual(start, Avatar_Local.instance.Transform.Position);
            // The step back keeps the creature near the bush, so that it stays within reach for
            // the key that follows.
            Tap(Key.D);
            Assert.True(IsOpen<UI_Window_ItemPopup>());
            Tap(key);
            Until(() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == left, what: "the end of the gift");
        }
        // Three more taps take about 0.6 seconds in all. A player who goes on tapping right after
        // the last gift must not open the chat, focus a window or gather anything.
        for (int i = 0; i < 3; i++)
        {
            Tap(key);
            Assert.False(UI_Window_Chat.isChatting || CoreWindowManager.GetFocusedWindow().Exists());
        }
        Assert.False(InteractionManager.instance!.CurrentInteractable.Exists());
        Assert.Equal(0, gathered);

        void Tap(Key tapped)
        {
            Hand.Hold(tapped);
            Run(0.1f);
            Hand.LetGo(tapped);
            Run(0.1f);
        }
    }

    /// <summary>
    /// The face on the prompt is pressed both without and with touch controls; the separate button
    /// for interaction is tried with touch only.
    /// </summary>
    [Theory]
    [InlineData(false, "InteractionPrompt/Face")]
    [InlineData(true, "InteractionPrompt/Face")]
    [InlineData(true, "InteractionButton")]
    public void Sticks_clicks_and_taps_reach_the_world_beside_a_gift(bool isTouched, string button)
    {
        ConnectGamepad();
        Arrive();
        EndFirstSteps();
        TouchTrial.IsOn = isTouched;
        PushGifts(1);
        Until(IsOpen<UI_Window_ItemPopup>, what: "the gift");
        Run(1);
        // Both are remembered because a stick can walk or move the selection. Beside a gift it
        // must walk and leave the selection alone.
        var (start, selected) = (Avatar_Local.instance!.Transform.Position, Focus.Selected);
        Hand.Push(PadAxis.LeftY, 1);
        Run(1);
        Hand.Push(PadAxis.LeftY, 0);
        Assert.True(Vector3.Distance(start, Avatar_Local.instance.Transform.Position) > 1);
        Assert.Same(selected, Focus.Selected);

        // Places the creature so that the prompt and the button have somebody to talk to.
        StandBefore(Objects.Find("Quill")!);
        Run(0.5f);
        Press(button);
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen, 5, "the talk");
        // The talk has to begin without closing the gift, or the press would have gone to both.
        Assert.True(IsOpen<UI_Window_ItemPopup>());
    }

    /// <summary>Players answer what they see, whichever window has come first.</summary>
    [Fact]
    public void A_gift_is_hidden_while_another_window_has_the_keys()
    {
        ConnectGamepad();
        Arrive();
        EndFirstSteps();
        Visitor();
        // The player card needs the UUID of somebody else.
        string friend = Other("Friend").User!.UUID;
        (string Name, Action Open)[] windows =
        [
            (nameof(UI_Window_Settings), static () =>
            {
                // Goes through the gamepad instead of OpenWindow, so that the way from the button
                // to the window is tested beside a gift. Two frames make sure that the press is
                // noticed.
                Hand.Hold(PadButton.Start);
                Frames(2);
                Hand.LetGo(PadButton.Start);
            }),
            (nameof(UI_Window_Notifications), static () => UI_Window_Notifications.OpenWindow()),
            (nameof(UI_Window_Social), UI_Window_Social.OpenWindow),
            (nameof(UI_Window_PlayerCard), () => UI_Window_PlayerCard.OpenWindow(friend)),
            (nameof(UI_Window_Chat), UI_Window_Chat.OpenAndWrite),
        ];
        // Five windows in two orders make ten rounds. Each must end with the gift gone, or the
        // next round would find two.
        foreach (var (name, open) in windows)
        {
            // In the first order the gift is already seen when the window comes. In the second
            // both are asked for in the same moment, and either may be ready first.
            foreach (bool isTogether in new[] { false, true })
            {
                UI_Window_ItemPopup.QueueWindow("A gift", "OK", BaseDef.GetDef(CraftableItemDefDefines.CLASS00_REDFOX), isAside: true);
                if (!isTogether)
                    Until(IsGiftSeen, 5, "the gift");
                open();
                // The gift counts as open all the time; it has only lost the keys to the named
                // window. The second that follows lets a late change of focus show.
                Until(() => IsOpen<UI_Window_ItemPopup>() && CoreWindowManager.GetFocusedWindow().OrNull()?.Name == name, 10, name);
                Run(1);
                Assert.False(IsGiftSeen(), name);
                Press(Key.Escape);
                Until(IsGiftSeen, 5, $"the gift after {name}");
                Run(1);
                Press(Key.Enter);
                Until(static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists(), 5, "the end of the gift");
            }
        }
    }

    /// <summary>
    /// IsOpen isn't enough here, since a gift that makes way stays open. It is seen only when it
    /// has the focus and its canvas is drawn.
    /// </summary>
    private static bool IsGiftSeen() =>
        CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsFocused: true } gift && gift.canvas!.Enabled;

    /// <summary>On touch screens, the chat leaves no room, and the gift waits until it is closed.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_gift_never_covers_the_chat(bool isTouched)
    {
        Arrive();
        EndFirstSteps();
        TouchTrial.IsOn = isTouched;
        PushGifts(1);
        Until(IsGiftSeen, what: "the gift");
        // OpenWindow is used without writing here, yet the chat must still hide the gift for as
        // long as it takes the keys.
        CoreWindowManager.OpenWindow<UI_Window_Chat>();
        Until(IsOpen<UI_Window_Chat>, what: "the chat");
        Run(1);
        Assert.False(IsGiftSeen());
        // This ends only the writing.
        Press(Key.Escape);
        Run(1);
        // The chat is still open at this point. Without touch controls there is room for both, and
        // the gift returns beside it; with them it stays hidden until the chat is closed.
        Assert.Equal(!isTouched, IsGiftSeen());
        // Both panels are converted into the HUD's space, since areas of different windows can't
        // be compared as they are.
        var space = (Rect)CoreWindowManager.GetWindow<UI_Window_HUD>()!.Transform;
        var panel = (Rect)CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.SceneObject.Find("Panel")!.Transform;
        if (!isTouched)
            Assert.False(space.AreaOf(panel).Overlaps(space.AreaOf(HudObstacles.Chat!)));
        CoreWindowManager.CloseWindow<UI_Window_Chat>();
        Until(IsGiftSeen, what: "the gift after the chat");
    }

    [Fact]
    public void A_gift_makes_way_for_a_shop()
    {
        const string wool = "50000";
        Arrive();
        EndFirstSteps();
        // The second gift waits behind the first all the time and must not slip in between the
        // shop and its messages.
        PushGifts(1, 2);
        Until(IsOpen<UI_Window_ItemPopup>, what: "the gift");
        var gift = CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!;
        UI_Window_Shop_Ingredient.OpenWindow(
            ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(ShopDefDefines.BASICINGREDIENTSHOP));
        Until(IsOpen<UI_Window_Shop_Ingredient>, what: "the shop");
        var shop = CoreWindowManager.GetWindow<UI_Window_Shop_Ingredient>()!;
        // Buys twice, because the critical moment is the end of the first message: the focus must
        // go back to the shop and not to the gift, and buying must still work.
        for (int bought = 1; bought <= 2; bought++)
        {
            int before = UserManager.Me!.Inventory.GetItemCount(wool);
            shop.OnItemCraftInitiated(BaseDef.GetDef(wool)!, 1);
            // Waits for the item as well as for the message, since they may not come in the same
            // frame.
            Until(() => UserManager.Me.Inventory.GetItemCount(wool) == before + 1 && CoreWindowManager.IsPopupInFront, 5, "the wool");
            // The gift is open but has neither the focus nor a drawn canvas while the message lies
            // over the shop.
            Assert.Equal((true, false, false), (gift.IsOpen, gift.IsFocused, gift.canvas!.Enabled));
            Run(1);
            Press(Key.Enter);
            Until(() => shop.IsFocused, 5, "the shop again");
        }
        shop.Close();
        Until(() => gift.canvas!.Enabled && gift.IsFocused, 5, "the gift again");
        Run(1);
        // The gift has the keys again, so Enter closes it as if nothing had come between.
        Press(Key.Enter);
        Until(() => !gift.Exists());
    }

    [Fact]
    public void Friends_reach_players_who_leave_a_gift_open()
    {
        Arrive();
        EndFirstSteps();
        var guest = Visitor();
        PushGifts(1, 2);
        Until(IsOpen<UI_Window_ItemPopup>, what: "the gift");
        // The guest needs a team before it can invite somebody into it.
        guest.Send(XtCmd.GroupTeamCreate, "-1");
        guest.Send(XtCmd.GroupTeamInvite, UserManager.Me!.UUID);
        // The question must not queue behind the gift, which could stay open for as long as the
        // player likes.
        Until(IsOpen<UI_Window_YesNoPopup>, 5, "the question");
        Run(1);
        Press("UI_Window_YesNoPopup/NoButton");
        Until(static () => !IsOpen<UI_Window_YesNoPopup>());
        // Both gifts must have survived the question: one is left after the first press, none
        // after the second.
        foreach (int left in new[] { 1, 0 })
        {
            Until(IsOpen<UI_Window_ItemPopup>, what: "a gift");
            Run(1.5f);
            Press("UI_Window_ItemPopup/ButtonA");
            Until(() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == left, what: "the end of the gift");
        }
    }

    /// <summary>
    /// On the ground the same gamepad button jumps, so holding it after the gift has closed could
    /// make the creature leap.
    /// </summary>
    [Fact]
    public void The_button_that_closes_a_gift_does_nothing_else_however_long_it_is_held()
    {
        ConnectGamepad();
        Arrive();
        EndFirstSteps();
        PushGifts(1);
        Until(IsOpen<UI_Window_ItemPopup>, what: "the gift");
        Run(1.5f);
        Hand.Hold(PadButton.South);
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        // The button is still down in these 50 frames. Checking every frame also catches a jump
        // that is over before the end.
        for (int i = 0; i < 50; i++)
        {
            Frames();
            Assert.True(Avatar_Local.instance!.IsGrounded);
        }
        Hand.LetGo(PadButton.South);
        Frames(2);
        // After a release the button is free again, so a new press has to jump. Otherwise the test
        // would also pass if the button had gone dead.
        Hand.Hold(PadButton.South);
        Until(static () => !Avatar_Local.instance!.IsGrounded, 1, "a jump");
        Hand.LetGo(PadButton.South);
    }

    /// <summary>
    /// The sizes run from 4:3 through 16:9 to a long phone screen. 4:3 is tried with and without
    /// touch controls, as it leaves the least room at the sides.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, true)]
    [InlineData(1440, 1080, true)]
    [InlineData(1440, 1080, false)]
    [InlineData(2340, 1080, true)]
    public void A_gift_hides_neither_the_creature_nor_a_control(int width, int height, bool isTouched)
    {
        Arrive();
        EndFirstSteps();
        Screen.SetSize(width, height, fullScreen: false);
        TouchTrial.IsOn = isTouched;
        PushGifts(1);
        Until(IsOpen<UI_Window_ItemPopup>, what: "the gift");
        Run(1);
        var hud = CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject;
        var space = (Rect)hud.Transform;
        var panel = space.AreaOf((Rect)CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.SceneObject.Find("Panel")!.Transform);
        // The part that lies on the screen equals the whole panel only if nothing sticks out.
        Assert.Equal(panel, panel.Intersect(space.Area));
        // The camera keeps the creature near the middle, so a square of 240 by 240 around the
        // centre stands for it.
        var creature = new Area(space.Area.Center, space.Area.Center).Grow(120);
        Assert.False(panel.Overlaps(creature), "the creature");
        // A control that is missing or inactive can't be hidden and passes. That lets one list of
        // names serve both kinds of screen.
        foreach (string name in new[] { "Stick", "Jump", "ChatButton", "IAPShopButton" })
            Assert.False(hud.FindBelow(name) is { Active: true } control && panel.Overlaps(space.AreaOf((Rect)control.Transform)), name);
    }

    [Fact]
    public void Busy_players_own_what_is_in_a_gift_at_once_and_read_of_it_later_even_after_a_new_login()
    {
        Arrive();
        // A hidden HUD makes the player count as busy, so the gift may be credited but not shown.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        // This number is kept across the restart. All later sums start from it: 60 more from the
        // first gift, and 67 with the 7 of the second.
        int likes = UserManager.Me!.Likes;
        PushGifts(60);
        Until(() => UserManager.Me.Likes == likes + 60, 1, "what was in the gift");
        Run(2);
        Assert.False(CoreWindowManager.HasQueuedWindow);
        Restart();
        // This one comes while the player is away.
        OnServer(() => Part<StoredGifts>().Add(
            Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid, new AmountFacts(Goods.Likes, 7), GiftFromType.ClosedBetaGift));
        Arrive();
        Until(() => UserManager.Me!.Likes == likes + 67, what: "what was in the other one");
        EndFirstSteps();
        // One window for each gift, the one that was credited while the player was busy and the
        // one that came while they were away.
        for (int i = 0; i < 2; i++)
        {
            Until(IsOpen<UI_Window_ItemPopup>, what: "a gift");
            Press("UI_Window_ItemPopup/ButtonA");
            Until(static () => !IsOpen<UI_Window_ItemPopup>());
        }
        Run(2);
        // Reading must not pay a second time: the likes stay at 67 more, no gift is left in the
        // inventory and no window waits.
        Assert.Equal((likes + 67, 0, false),
            (UserManager.Me!.Likes, UserManager.Me.Inventory.GetAllOfType(ItemType.Gift).Count, CoreWindowManager.HasQueuedWindow));
    }

    [Fact]
    public void Players_without_room_for_a_gift_read_so_once_when_they_collect_it()
    {
        Arrive();
        EndFirstSteps();
        // Gives as many likes as an int can hold, so that not even one more fits.
        OnServer(() => Part<Goods>().Give(UserManager.Me!.UUID, Goods.Likes, int.MaxValue));
        PushGifts(1);
        Until(IsOpen<UI_Window_ItemPopup>, what: "the gift");
        Press("UI_Window_ItemPopup/ButtonA");
        Until(IsOpen<UI_Window_OkErrorPopup>, what: "the reason");
        Press("UI_Window_OkErrorPopup/OkButton");
        // The gift couldn't be collected and may be tried again. In a whole minute that must not
        // bring the gift or the error back.
        Run(60);
        Assert.False(CoreWindowManager.HasQueuedWindow);
    }

    /// <summary>
    /// Each number makes one stored gift with that many likes, so PushGifts(1, 2) sends two gifts
    /// together. The work runs on the server's side, and the player must be logged in, because the
    /// UUID comes from UserManager.Me.
    /// </summary>
    private void PushGifts(params int[] likes) => OnServer(() =>
    {
        var player = Part<Players>().Find(UserManager.Me!.UUID)!;
        StoredGifts.Push(player, [.. likes.Select(count =>
            Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Goods.Likes, count), GiftFromType.SeasonPassTier))]);
    });

    /// <summary>Players get pauses between windows that nobody has asked for. Other tests would only take longer.</summary>
    private sealed class Pauses : IDisposable
    {
        /// <summary>
        /// The flag is static and so shared with other tests. Used with using, it is reset even
        /// when an assertion fails.
        /// </summary>
        internal Pauses() => CalmMoment.HasPauses = true;

        public void Dispose() => CalmMoment.HasPauses = false;
    }

    [Fact]
    public void Gifts_and_help_come_one_at_a_time_with_a_pause_and_not_at_the_moment_of_the_arrival()
    {
        // Switched on before the arrival, because the pause after arriving is part of what is
        // tested.
        using var pauses = new Pauses();
        Arrive();
        EndFirstSteps();
        // The gift is asked for first, yet the help is expected first: the order of the calls
        // doesn't decide which one comes.
        CalmMoment.Await(static () => UI_Window_ItemPopup.QueueWindow(
            "A gift", "OK", BaseDef.GetDef(CraftableItemDefDefines.CLASS00_REDFOX), isAside: true));
        CalmMoment.Open<UI_Window_GlideTutorial>();
        Run(8);
        Assert.False(CoreWindowManager.HasQueuedWindow);
        Until(static () => IsOpen<UI_Window_GlideTutorial>(), 20, "help");
        UI_Window_GlideTutorial.CloseWindow();
        Until(static () => !CoreWindowManager.HasQueuedWindow);
        // The help has just closed, and a full minute must stay empty. The gift then has another
        // minute, so it comes between about 60 and 120 seconds after the help.
        Run(60);
        Assert.False(CoreWindowManager.HasQueuedWindow);
        Until(static () => IsOpen<UI_Window_ItemPopup>(), 60, "the gift");
    }

    [Fact]
    public void Help_waits_while_the_player_does_something_and_comes_soon_after_an_interruption()
    {
        using var pauses = new Pauses();
        Arrive();
        EndFirstSteps();
        CalmMoment.Open<UI_Window_GlideTutorial>();
        // Twelve rounds of five seconds. The pointer goes to a new place each time, from 400 to
        // 455, since only a real movement counts as doing something.
        for (int second = 0; second < 60; second += 5)
        {
            Hand.PointAt(new Vector2(400 + second, 300));
            Run(5);
            Assert.False(CoreWindowManager.HasQueuedWindow);
        }
        // The queue is filled as soon as the window begins to load, before anything can be seen.
        // The test needs this gap.
        Until(static () => CoreWindowManager.HasQueuedWindow, 20, "help that loads");
        // The player walks on while it loads.
        Hand.Hold(Key.W);
        // A short step is enough to send the loading window back.
        Run(0.3f);
        Hand.LetGo(Key.W);
        Assert.False(IsOpen<UI_Window_GlideTutorial>());
        // The interrupted help comes again within 20 seconds and doesn't have to sit through a
        // full pause.
        Until(static () => IsOpen<UI_Window_GlideTutorial>(), 20, "the help");
    }

    [Fact]
    public void Whoever_was_writing_goes_on_after_a_message()
    {
        Arrive();
        UI_Window_Feedback.OpenWindow(FeedbackCategory.Other);
        Until(static () => IsOpen<UI_Window_Feedback>());
        var field = CoreWindowManager.GetWindow<UI_Window_Feedback>()!.GetInChildren<InputField>()!;
        // Typing needs an active field. The message takes the keys away from it, and the field
        // must get them back by itself.
        field.Activate();
        Hand.Type("The sea");
        Frames(2);
        Announce();
        Until(static () => CoreWindowManager.IsPopupInFront);
        ReadMessage();
        Run(0.5f);
        Hand.Type(" is blue.");
        Frames(2);
        // The complete sentence shows that the second half was added at the end and didn't replace
        // the first.
        Assert.Equal("The sea is blue.", field.Text);
        UI_Window_Feedback.CloseWindow();

        // A gift doesn't take the keys that the chat has left for a message.
        UI_Window_ItemPopup.QueueWindow("A gift", "OK", BaseDef.GetDef(CraftableItemDefDefines.CLASS00_REDFOX), isAside: true);
        UI_Window_Chat.OpenAndWrite();
        Until(static () => UI_Window_Chat.isChatting);
        // This message has the default priority. The announcement that follows has a high one and
        // opens although the first is still unread.
        CoreWindowManager.QueueOkWindow("Gale waves.");
        Until(static () => Messages.Count() == 1);
        Announce();
        Until(static () => Messages.Count() == 2);
        // Pressed directly and not through ReadMessage, which would wait in vain while the other
        // message is in front.
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => CoreWindowManager.Windows.Count(static window => window is UI_Window_OkPopup) == 1);
        ReadMessage();
        // The keys return to the chat after both messages, although a gift has been waiting for
        // them the whole time.
        Until(static () => UI_Window_Chat.isChatting, 5);
    }

    [Fact]
    public void The_rest_of_a_sentence_answers_no_question()
    {
        Arrive();
        var guest = Visitor();
        UI_Window_Chat.OpenAndWrite();
        Until(static () => UI_Window_Chat.isChatting);
        var field = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<InputField>()!;
        Hand.Type("Shall we");
        // The player thinks about the next word. The question comes then, but they look at the keys.
        Run(1.5f);
        guest.Send(XtCmd.TradeInitiate, UserManager.Me!.UUID);
        Until(static () => IsOpen<UI_Window_ReceiveTradeRequest>());
        // After only one second the player may not have noticed the question yet.
        Run(1);
        // Letters right before Enter or Escape show that the player is still writing, so the key
        // ends the word and must not accept or refuse the trade.
        foreach (var end in new[] { Key.Enter, Key.Escape })
        {
            Tap(Key.G);
            Tap(Key.O);
            Tap(end);
            Run(0.5f);
            Assert.True(IsOpen<UI_Window_ReceiveTradeRequest>(), $"{end} has answered the question.");
        }
        // With the half second at the end of the loop, the keys have now rested for about a
        // second. Enter alone is then taken as an answer.
        Run(0.5f);
        Tap(Key.Enter);
        Until(static () => !IsOpen<UI_Window_ReceiveTradeRequest>(), 5);
        Until(static () => UI_Window_Chat.isChatting, 5);
        Run(0.5f);
        Hand.Type(" swim?");
        Frames(2);
        // The letters typed during the question went neither into the field nor to the question,
        // and the text from before has been kept.
        Assert.Equal("Shall we swim?", field.Text);

        // The creature can walk beside this question. Whoever was writing meant the letter for the message, so the next key doesn't answer yet.
        // For everybody else it was a step, and the next key answers.
        foreach (bool isWriting in new[] { true, false })
        {
            // The first round still has the chat from above, the second closes it. That is the
            // only difference between them.
            if (!isWriting)
            {
                UI_Window_Chat.CloseWindow();
                Until(static () => !UI_Window_Chat.isChatting);
            }
            Run(1.5f);
            UI_Window_YesNoPopup.QueueWindow("", "Come along?");
            Until(static () => IsOpen<UI_Window_YesNoPopup>());
            Run(1);
            Tap(Key.D);
            Tap(Key.Escape);
            Run(0.5f);
            // D comes before Escape in both rounds. After writing, Escape is ignored and the
            // question stays; without a chat, D was a step and Escape closes it.
            Assert.Equal(isWriting, IsOpen<UI_Window_YesNoPopup>());
            // Needed for the first round, where the question is still open and would stand in the
            // way of the next.
            UI_Window_YesNoPopup.CloseWindow();
            Until(static () => !CoreWindowManager.IsPopupInFront);
            Run(0.5f);
        }

        static void Tap(Key key)
        {
            Hand.Hold(key);
            Run(0.06f);
            Hand.LetGo(key);
            Run(0.1f);
        }
    }

    [Fact]
    public void A_message_waits_until_the_player_has_landed()
    {
        Arrive();
        var foot = Objects.First<WindUpdraft>()!.Transform.Position;
        var avatar = GrowWings(foot + new Vector3(0, 0.5f, 0));
        Until(static () => GlidingManager.instance!.IsInUpdraft);
        // Two taps of Space take the creature off the ground and let the updraft lift it.
        for (int i = 0; i < 2; i++)
        {
            Hand.Hold(Key.Space);
            Run(0.1f);
            Hand.LetGo(Key.Space);
            Run(0.2f);
        }
        // A height of more than 6 above the foot gives a glide that lasts longer than the 0.7
        // seconds of waiting below.
        Until(() => avatar.Transform.Position.Y > foot.Y + 6, 15, "the top");
        Hand.Hold(Key.W);
        Until(static () => !GlidingManager.instance!.IsInUpdraft, 10, "the way out of the updraft");
        CoreWindowManager.QueueOkWindow("Gale waves.");
        Run(0.3f);
        Announce();
        Run(0.4f);
        // Checked first, because the absence of a popup proves something only while the creature
        // is still in the air.
        Assert.Equal(ActorBase.EGlideState.Gliding, avatar.GlideState);
        Assert.False(CoreWindowManager.IsPopupInFront);
        Until(() => avatar.GlideState == ActorBase.EGlideState.None, 20, "the landing");
        Hand.LetGo(Key.W);
        // Both messages must open after the landing; neither may be lost or replaced by the other.
        Until(static () => Messages.Count() == 2, 10, "both messages");
    }

    /// <summary>
    /// Teleports first and then changes the look, which is rebuilt over some time. Callers may only
    /// try to glide once the wings are there and the build is complete, so this waits for both.
    /// </summary>
    private Avatar_Local GrowWings(Vector3 at)
    {
        var avatar = Avatar_Local.instance!;
        avatar.Teleport(at, Quaternion.Identity);
        avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>(WingedLook)!.serializedActorInfo!);
        Until(() => avatar.HasWings && avatar.BuildState == ActorBuildState.Built);
        return avatar;
    }

    [Fact]
    public void Players_with_a_gamepad_can_travel_over_the_map_in_a_glide()
    {
        ConnectGamepad();
        Arrive();
        var avatar = GrowWings(Avatar_Local.instance!.Transform.Position);
        // Thirty units up leave enough time to glide, open the map and get the question before
        // landing.
        avatar.Teleport(avatar.Transform.Position + new Vector3(0, 30, 0), Quaternion.Identity);
        Until(() => !avatar.IsGrounded);
        Frames(2);
        Hand.Hold(PadButton.South);
        Until(() => avatar.GlideState == ActorBase.EGlideState.Gliding, 2);
        Hand.LetGo(PadButton.South);
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => IsOpen<UI_Window_ExpandedMinimap>());
        MinimapManager.instance!.minimapBlips.First(static blip => blip.blipType == EBlipType.Portal).uiMinimapBlip!.BtnClicked();
        // The player has chosen the portal on the map, so the question must not wait for the
        // landing as an unasked message would.
        Until(static () => CoreWindowManager.IsPopupInFront, 5, "the question");
        Assert.Equal(ActorBase.EGlideState.Gliding, avatar.GlideState);
    }

    [Fact]
    public void Players_who_open_a_window_in_a_glide_get_its_messages_at_once()
    {
        Arrive();
        var avatar = GrowWings(Avatar_Local.instance!.Transform.Position);
        avatar.Teleport(avatar.Transform.Position + new Vector3(0, 30, 0), Quaternion.Identity);
        Until(() => !avatar.IsGrounded);
        Frames(2);
        Hand.Hold(Key.Space);
        Until(() => avatar.GlideState == ActorBase.EGlideState.Gliding, 2);
        Hand.LetGo(Key.Space);
        // An opened window already takes the player's attention from the glide, so there is no
        // reason left to hold a message back. Without it the message would wait for the landing.
        UI_Window_Settings.OpenWindow();
        Until(static () => IsOpen<UI_Window_Settings>());
        Announce();
        Until(static () => CoreWindowManager.IsPopupInFront, 5, "the message");
        Assert.Equal(ActorBase.EGlideState.Gliding, avatar.GlideState);
    }

    /// <summary>
    /// Read anew from the list of windows at every use. Messages that are queued or still loading
    /// don't count, so an empty result means that none is shown, not that none is waiting.
    /// </summary>
    private static IEnumerable<UI_Window> Messages => CoreWindowManager.Windows.Where(static window => window is UI_Window_OkPopup { IsOpen: true });

    [Fact]
    public void Messages_and_help_wait_for_the_end_of_a_sentence_a_film_and_a_photo()
    {
        Arrive();
        EndFirstSteps();
        UI_Window_Chat.OpenAndWrite();
        Until(static () => UI_Window_Chat.isChatting);
        // The message is queued after the only d, with eight characters to come. At 0.2 seconds
        // each, it has to wait for about 1.6 seconds of writing.
        foreach (char letter in "Good morning")
        {
            Hand.Type($"{letter}");
            Run(0.2f);
            if (letter == 'd')
                Announce();
        }
        Assert.Empty(Messages);
        // The message must not have swallowed a letter, either.
        Assert.Equal("Good morning", CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<InputField>()!.Text);
        ReadMessage();
        UI_Window_Chat.CloseWindow();

        // The film may not be able to start at once, so the attempt is repeated until it reports
        // success.
        Until(static () => CinematicManager.instance!.TryPlayCutscene("LighthouseLit"), what: "the film");
        Announce();
        Run(2);
        Assert.Empty(Messages);
        CinematicManager.instance!.TrySkipCutscene(true);
        Run(1);
        // Skipping doesn't end the film for the player, so the message must still be held back.
        Assert.Empty(Messages);
        // The last picture of the film stays until then.
        Press(Key.Enter);
        ReadMessage();

        UI_Window_SelfieMode.OpenWindow();
        Until(static () => IsOpen<UI_Window_SelfieMode>());
        CalmMoment.Open<UI_Window_GlideTutorial>();
        Run(2);
        // The help must wait and must not push the photo mode aside.
        Assert.True(IsOpen<UI_Window_SelfieMode>());
        UI_Window_SelfieMode.CloseWindow();
        Until(static () => IsOpen<UI_Window_GlideTutorial>());
    }

    [Fact]
    public void Nobody_interrupts_a_film_of_the_photo_mode_and_windows_are_back_after_a_message()
    {
        Arrive();
        var guest = Visitor();
        UI_Window_SelfieMode.OpenWindow();
        Until(static () => IsOpen<UI_Window_SelfieMode>());
        CoreWindowManager.GetWindow<UI_Window_SelfieMode>()!.BtnClicked_StartRecording();
        Run(0.5f);
        // Recording hides the canvas of the windows. A request would be invisible now, and the
        // player couldn't answer it.
        Assert.False(UI_CanvasRoot.instance!.WindowCanvas.Enabled);
        guest.Send(XtCmd.TradeInitiate, UserManager.Me!.UUID);
        // The guest is told of the refusal and isn't left waiting for an answer.
        Expect(guest, XtCmd.TradeInitiateFail);
        // Notifications wait for the end of the film, too.
        var news = CoreWindowManager.GetWindow<UI_Window_GameplayNotifications>()!;
        NotificationManager.instance!.AddGameplayNotification(new Notification("A find", null));
        Run(5);
        Assert.False(news.canvas!.Enabled);
        // The find already has its item while its canvas is hidden, so it is kept for later and
        // not dropped.
        Assert.Contains(news.GetAllInChildren<UI_GameplayNotificationItem>(), static toast => toast.Notification.messageText == "A find");
        Announce();
        ReadMessage();
        Assert.True(news.canvas.Enabled);
        // Reading the message has to bring back both the windows and the keys for walking,
        // although the recording goes on.
        Assert.Equal((true, true), (UI_CanvasRoot.instance.WindowCanvas.Enabled, TamselInputManager.instance!.IsGameplayActionCategoryEnabled));
        Assert.True(VideoRecorderManager.instance!.IsRecording);
        VideoRecorderManager.instance.CancelRecording();
        // The same request as before gets through once the recording has ended, so the refusal was
        // only for its duration.
        guest.Send(XtCmd.TradeInitiate, UserManager.Me.UUID);
        Until(static () => IsOpen<UI_Window_ReceiveTradeRequest>());
    }

    [Fact]
    public void Nobody_closes_a_message_behind_the_loading_screen()
    {
        Arrive();
        Announce();
        Until(static () => Messages.Any());
        // The message is still open when the new level begins to load and hides it.
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        Until(static () => CoreLoadingManager.ProgressScreenIsVisible);
        Run(1);
        Hand.Hold(Key.Enter);
        Hand.LetGo(Key.Enter);
        UntilIn(LevelDefDefines.MARKETPORT);
        // This press needs the message to be there. It would fail if Enter had closed it unseen or
        // the change of level had thrown it away.
        ReadMessage();
    }

    [Fact]
    public void Time_goes_on_when_no_game_stops_it_any_more()
    {
        // A challenge in the world and the quick game that it has started both wait for the same message.
        TimeHold challenge = default, game = default;
        challenge.Set(true);
        game.Set(true);
        // One of two holds is gone, but time must stand still until the last one is released.
        // Setting the scale straight back to 1 here would let the game run on behind the message.
        challenge.Set(false);
        Assert.Equal(0, Clock.TimeScale);
        game.Set(false);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public void Players_are_asked_for_a_trade_after_a_glide_although_a_request_before_it_was_withdrawn()
    {
        Arrive();
        var guest = Visitor();
        bool isGliding = true;
        // Stands in for a glide: the window manager asks this function whether the keys are
        // needed, so the test can end the glide by changing a variable.
        CoreWindowManager.NeedsKeys = () => isGliding;
        guest.Send(XtCmd.TradeInitiate, UserManager.Me!.UUID);
        // The request has reached the client, but its window is held back. Waiting for the trade
        // makes sure that the withdrawal comes after it.
        Until(static () => TradeManager.instance!.CurrentTrade is not null);
        guest.Send(XtCmd.TradeInitiateCancel);
        Until(static () => TradeManager.instance!.CurrentTrade is null);
        guest.Send(XtCmd.TradeInitiate, UserManager.Me.UUID);
        Until(static () => TradeManager.instance!.CurrentTrade is not null);
        isGliding = false;
        Until(static () => IsOpen<UI_Window_ReceiveTradeRequest>(), 5);
        // The player never saw the first request, so no message may tell of its withdrawal.
        Assert.Empty(Messages);
    }

    [Fact]
    public void Players_read_that_a_request_was_withdrawn_before_they_get_the_next_one()
    {
        Arrive();
        var guest = Visitor();
        guest.Send(XtCmd.TradeInitiate, UserManager.Me!.UUID);
        // Here the question has been seen before it is withdrawn, so the player must be told why
        // it vanished.
        Until(static () => IsOpen<UI_Window_ReceiveTradeRequest>());
        guest.Send(XtCmd.TradeInitiateCancel);
        Until(static () => Messages.Any());
        guest.Send(XtCmd.TradeInitiate, UserManager.Me.UUID);
        Until(static () => TradeManager.instance!.CurrentTrade is not null);
        // The second request is already known to the client and gets a full second to push in
        // front of the unread message.
        Run(1);
        Assert.False(IsOpen<UI_Window_ReceiveTradeRequest>());
        ReadMessage();
        Until(static () => IsOpen<UI_Window_ReceiveTradeRequest>(), 5);
        Assert.Empty(Messages);
    }
}
