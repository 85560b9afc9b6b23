/*
 * Plays the parlor's four tables through the running game and checks what is left behind when
 * rounds, visits and server answers overlap. Apart from the test that plays without a server, a
 * test goes through Enter, which joins the room and waits for the table selection, then sits down
 * with Bet or by pressing the same buttons itself. Time moves on only through calls such as Run,
 * Frames and Until, so their order and lengths decide which moment a check sees. The tests reach
 * the game through Room, the current ParlorManager instance, and mix named button presses with
 * direct calls to its UI manager where a press would be too slow.
 */
using Tamsel.Protocol;

namespace Tamsel.Parlor.Tests;

/// <summary>Players in the parlor who change their mind.</summary>
public class ParlorVisitTests : WorldTest
{
    /// <summary>
    /// This id both requests the room and looks up its definition, so a test that edits the
    /// definition edits that of the room it has entered.
    /// </summary>
    private const string Parlor = "55000";

    /// <summary>
    /// Looked up anew on each use, so it follows the instance of the moment. It may be read only
    /// once the room exists, which is what AwaitRoom makes sure of.
    /// </summary>
    private static ParlorManager Room => ParlorManager.instance!;

    private void Enter()
    {
        Arrive();
        MinigameXtHandler.RequestJoin(Parlor);
        AwaitRoom();
    }

    /// <summary>
    /// The existence check has to come first, because Room is null until the parlor is loaded and
    /// the next condition would throw. The progress screen must be gone too, since the selection
    /// can already be active behind it.
    /// </summary>
    private void AwaitRoom() => Until(
        static () => ParlorManager.instance.Exists() && Room.uiManager.selectGameScreen.Active && !CoreLoadingManager.ProgressScreenIsVisible, 60);

    /// <summary>Presses a button of a panel that may still be opening.</summary>
    private void Choose(string button)
    {
        // The wait precedes the press, so two calls in a row press their buttons at least half a
        // second apart.
        Run(0.5f);
        Press(button);
    }

    /// <summary>
    /// Expects the table selection to be open. The index serves both for parlorGames and for the
    /// button name, so 2 means parlorGames[2] and "game2". On return the bet is accepted, but the
    /// table may not take input yet, which is why callers then wait for Select1, CanChoose or a
    /// full hand.
    /// </summary>
    private void Bet(int game)
    {
        // The player knows the rules.
        Room.HasSeenTutorial(Room.parlorGames[game].gameName);
        Choose($"game{game}");
        Choose("SitDownButton");
        // The highest wager stays 0 until the server has answered for this table, so a positive
        // value means that a bet can be placed.
        Until(() => Room.maxWager > 0);
        Choose("PlaceBetButton");
        Until(() => Room.ParlorState == ParlorManager.EParlorState.PlayGame);
    }

    [Fact]
    public void No_game_begins_when_the_player_has_left_the_table()
    {
        Enter();
        var duel = (QueensDuelGame)Room.parlorGames[0];
        for (int game = 0; game < Room.parlorGames.Length; game++)
        {
            Bet(game);
            // Quicker than any mouse: the game has not begun yet.
            Room.uiManager.BtnClicked_Parlor_X();
            // True confirms that the player leaves. False closes the question and lets the round
            // go on, as IsWon does.
            Room.uiManager.BtnClicked_ExitGame(true);
            Run(2.5f);
            // The duel's display is checked at every table, not only at its own, so that it can't
            // turn up late while another game is being left.
            Assert.Equal((false, false), (Room.parlorGames[game].SceneObject.Active, duel.uiManager.gameHUD.ActiveSelf));
            Choose("StayButton");
        }
        // After all the early departures, the first table must still start a round and show its
        // display.
        Bet(0);
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        Assert.True(duel.uiManager.gameHUD.Active);

        // A second finger takes no die out of the player's hand, wherever it taps.
        var (dice, second) = (duel.diceManager.playerDice, new PointerEvent { MovesMouse = false });
        dice[0].OnPointerDown(new PointerEvent());
        // The untouched die comes first, then the one already held. The second case matters
        // because the release comes from a pointer that didn't pick the die up, and must not put
        // it down.
        foreach (int touched in new[] { 1, 0 })
        {
            dice[touched].OnPointerDown(second);
            dice[touched].OnPointerUp(second);
            Assert.Same(dice[0], duel.diceManager.Selected);
        }
    }

    [Fact]
    public void Games_without_a_table_are_not_offered()
    {
        Enter();
        LevelChartData.GetDefComponentWithDefID<ParlorDefComponent>(Parlor)!.parlorGames
            .RemoveAll(static table => table.parlorGame == ParlorManager.EParlorGame.FourCrows);
        // The selection was already set up when the room opened, so it has to be built again to
        // take in the shortened list.
        Room.uiManager.Init();
        // The third entry is false because Four Crows is the game at index 2. The other buttons
        // keep their places instead of moving up.
        Assert.Equal([true, true, false, true], Room.uiManager.selectGameButtons.Select(static button => button.ActiveSelf));
    }

    [Fact]
    public void Dice_that_were_in_the_air_lie_flat_for_the_next_game()
    {
        Enter();
        Bet(1);
        var game = (MothsAndFlamesGame)Room.parlorGames[1];
        Run(0.7f);
        // Makes sure that the player leaves in the middle of the throw. If all dice had landed by
        // now, the last check would pass without proving anything.
        Assert.Contains(game.allDice, static die => !IsFlat(die));
        Room.uiManager.BtnClicked_Parlor_X();
        Room.uiManager.BtnClicked_ExitGame(true);
        Run(2);
        Assert.All(game.allDice, static die => Assert.True(IsFlat(die)));

        // Reads the private field _body by its name, so renaming that field breaks this test only
        // when it runs.
        static bool IsFlat(ParlorDie die)
        {
            var body = (Transform)typeof(ParlorDie)
                .GetField("_body", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
                .GetValue(die)!;
            // A cube lies flat when one of its three axes is vertical, pointing up or down, hence
            // the absolute value. The limit allows about 2.5 degrees: a die tilted by 10 degrees
            // has at best 0.985 and counts as not flat.
            return new[] { body.Up, body.Right, body.Forward }.Any(static side => MathF.Abs(side.Y) > 0.999f);
        }
    }

    /// <summary>The board is still being cleared when a quick player sits down again.</summary>
    [Fact]
    public void Nothing_of_a_round_is_left_for_the_next_one()
    {
        Enter();
        Bet(0);
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        duel.Shake();
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select2);
        // No die has been laid, so the opponent is sure to win and the lights of a lost lane must
        // come on.
        duel.Attack();
        Until(static () => Room.WinState == ParlorManager.EWinState.Opponent, 30, "the end of a round without dice on the board");
        // At least one light has to be on here, or finding them all off after leaving would say
        // nothing.
        Assert.Contains(duel.LoseLaneFX, static light => light.Active);
        Leave();
        Run(2.5f);
        Assert.All(duel.LoseLaneFX, static light => Assert.False(light.ActiveSelf));

        Choose("StayButton");
        Bet(1);
        Leave();
        // Calls the handlers directly instead of using Choose, whose half-second waits would give
        // the table time to clear.
        Room.uiManager.BtnClicked_SelectGame(1);
        Room.uiManager.BtnClicked_SelectGameStart();
        // A result reaches the new table before any bet is placed there. The win state must still
        // be None 2.5 seconds later, when clearing the old round has had its time as well.
        CoreMessageManager.SendMessage(new ParlorGameCommand(ParlorCommands.MultiplierResults) { MultiplierResults = 3 });
        Run(2.5f);
        Assert.Equal(ParlorManager.EWinState.None, Room.WinState);

        static void Leave()
        {
            Room.uiManager.BtnClicked_Parlor_X();
            Room.uiManager.BtnClicked_ExitGame(true);
        }
    }

    [Fact]
    public void What_a_round_brings_waits_while_the_player_is_asked_whether_to_leave()
    {
        Enter();
        // Set before the bet, so that the pot texts below are known in advance.
        Room.startingWager = 1;
        Bet(1);
        var game = (MothsAndFlamesGame)Room.parlorGames[1];
        Until(() => game.CanChoose);
        game.Choose(game.betSpots[0], picksUp: true);
        Assert.Equal("1 / 3", Room.uiManager.pot.Text);
        // The second choice replaces the first: the text changes from that of spot 0 to that of
        // spot 1 and doesn't add them up.
        game.Choose(game.betSpots[1], picksUp: true);
        Assert.Equal("1 / 2", Room.uiManager.pot.Text);
        game.RequestPlayerPlay();
        // The question opens while the round is being decided. The state goes on to its end behind
        // it, but the screen for that end has to wait for the answer.
        Room.uiManager.BtnClicked_Parlor_X();
        Until(static () => Room.ParlorState is ParlorManager.EParlorState.Payout or ParlorManager.EParlorState.PlayAgain, 30, "the end of the round");
        Assert.True(Room.uiManager.exitGameScreen.Active);
        Assert.False(IsOffered());
        Choose("PlayOnButton");
        Assert.True(IsOffered());

        // Either screen will do, because the outcome isn't fixed: a win leads to the payout, a
        // loss straight to the offer of another round.
        static bool IsOffered() => Room.uiManager.payoutScreen.Active || Room.uiManager.playAgainScreen.Active;
    }

    [Fact]
    public void Players_see_what_they_really_bet_before_they_place_it()
    {
        Enter();
        Room.HasSeenTutorial(Room.parlorGames[0].gameName);
        Choose("game0");
        Choose("SitDownButton");
        Until(static () => Room.maxWager > 0);
        // The lower of the table's limit and the player's funds. With a limit of 100 and 40 likes
        // this is 40, so 41 is typed and the field must show 40.
        int most = Math.Min(Room.maxWager, Room.TotalFunds);
        var amount = Room.uiManager.currentWager;
        Focus.Select(amount.SceneObject);
        Frames();
        // Without the selection the digits would be added to the wager already in the field
        // instead of replacing it.
        amount.SelectAll();
        Hand.Type($"{most + 1}");
        Frames();
        Assert.Equal($"{most}", amount.Text);
    }

    [Fact]
    public void A_bet_counts_however_late_the_server_answers()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // Has to be set before Enter, which opens the connection, or the traffic would go past the
        // link and couldn't be held.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Enter();
        Room.HasSeenTutorial(Room.parlorGames[0].gameName);
        Choose("game0");
        Choose("SitDownButton");
        Until(static () => Room.maxWager > 0);
        // Held only after the table has answered, so that the answer kept back is the one to the
        // bet.
        line.IsHeld = true;
        Choose("PlaceBetButton");
        // Well beyond the ten seconds after which the game asks whether an answer will still come.
        // Even then no error may appear, and the bet must count once the link is released.
        Run(20);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists());
        line.IsHeld = false;
        Until(static () => Room.ParlorState == ParlorManager.EParlorState.PlayGame, what: "the game");
    }

    /// <summary>The player has placed a bet at the first table, or still waits for it to open.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_late_answer_for_one_table_is_not_taken_for_that_of_the_next(bool hasBet)
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Enter();
        foreach (var game in Room.parlorGames)
            Room.HasSeenTutorial(game.gameName);
        // Read before any bet. At the end only the second wager may be missing: from 500 likes and
        // a wager of 10, 490 must be left, which shows that the first bet was returned.
        int likes = UserManager.Me!.Likes;
        // Without a bet, the answer that opens the first table is held back. With one, the link
        // stays open until the table has answered and then holds the answer to the bet.
        line.IsHeld = !hasBet;
        Choose("game0");
        Choose("SitDownButton");
        if (hasBet)
        {
            Until(static () => Room.maxWager > 0);
            line.IsHeld = true;
            Choose("PlaceBetButton");
        }
        // After ten seconds without an answer, the game asks the server whether one will still come.
        Run(11);
        Room.uiManager.BtnClicked_Parlor_X();
        Room.uiManager.BtnClicked_ExitGame(true);
        // The answers arrive while the player sits down at the next table.
        line.IsHeld = false;
        // This waits in real time and runs no frame. The old answers get through the link, but the
        // game can only deal with them in its next frames, when the player is already sitting down
        // elsewhere.
        Thread.Sleep(500);
        // Held again so that the new table's own answer can't arrive yet. A highest wager above 0
        // at the check below could then only come from the old answers.
        line.IsHeld = true;
        int crows = Array.FindIndex(Room.parlorGames, static game => game is FourCrowsGame);
        Room.uiManager.BtnClicked_SelectGame(crows);
        Room.uiManager.BtnClicked_SelectGameStart();
        Run(2);
        Assert.Equal((0, false), (Room.maxWager, CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists()));
        line.IsHeld = false;
        Until(static () => Room.maxWager > 0);
        Choose("PlaceBetButton");
        // The table's own cards have come with its own answer.
        Until(() => ((FourCrowsGame)Room.parlorGames[crows]).Hand.Count > 0, what: "cards");
        // The first bet has come back.
        Assert.Equal((likes - Room.uiManager.Wager, Room.TotalFunds), (UserManager.Me!.Likes, UserManager.Me!.Likes));
    }

    [Fact]
    public void The_house_also_plays_without_a_server()
    {
        // Neither a server nor an address is left, so whatever answers from here on comes from the
        // game itself. Enter can't be used because it joins through the server, so only its last
        // step, AwaitRoom, is called.
        Server.Dispose();
        ServerAddress.Current = null;
        InstalledContent.Folder = Assets.FindFolder();
        Runtime_FakeServer.Runtime_FakeServer_Init("MoonlitParlor");
        AwaitRoom();
        Assert.Equal(500, Room.TotalFunds);
        Bet(1);
        var game = (MothsAndFlamesGame)Room.parlorGames[1];
        for (int round = 0; round < 2; round++)
        {
            Until(() => game.CanChoose);
            game.Choose(game.betSpots[1], picksUp: true);
            game.RequestPlayerPlay();
            Until(() => Room.WinState is ParlorManager.EWinState.Player or ParlorManager.EWinState.Opponent);
            Until(() => Room.ParlorState is ParlorManager.EParlorState.Payout or ParlorManager.EParlorState.PlayAgain);
            // A win has to be acknowledged before another round is offered. After a loss the offer
            // is there at once.
            if (Room.ParlorState == ParlorManager.EParlorState.Payout)
                Choose("ThanksButton");
            Choose("AgainButton");
            // The player is still at the table, so the bet is placed without choosing the game and
            // sitting down again, as Bet would. The last pass thus opens a third round, which
            // isn't played.
            Choose("PlaceBetButton");
        }
    }

    [Fact]
    public void Cards_and_tiles_go_back_before_the_next_round()
    {
        Enter();
        Bet(2);
        var crows = (FourCrowsGame)Room.parlorGames[2];
        // Each pass plays one card and the next waits for a hand that is one smaller: 5, 4, 3, 2.
        // It stops before a single card is left because the second finger needs crows.Hand[1].
        for (int left = 5; left > 1; left--)
        {
            Until(() => crows.Hand.Count == left);
            var card = crows.Hand[0];
            crows.PickupCard(card);
            // A second finger plays nothing, not even the card in the player's hand.
            var finger = new PointerEvent { MovesMouse = false };
            foreach (var touched in new[] { crows.Hand[1], card })
            {
                touched.OnPointerDown(finger);
                touched.OnPointerUp(finger);
                // A card that was picked up still counts as part of the hand, so the number stays
                // the same until DropCard.
                Assert.Equal(left, crows.Hand.Count);
            }
            crows.DropCard(card);
        }
        PlayAgain();
        Until(() => crows.Hand.Count == 5);
        // Leaves while the second round has a full hand, so the cards have to be put away from an
        // unfinished round too.
        Room.uiManager.BtnClicked_Parlor_X();
        Room.uiManager.BtnClicked_ExitGame(true);
        Choose("StayButton");

        Bet(3);
        var moons = (MoonPhasesGame)Room.parlorGames[3];
        Until(() => moons.Choice.Count == 3);
        moons.DropTile(moons.Choice[0]);
        PlayAgain();
        Until(() => moons.Choice.Count == 3);
    }

    /// <summary>A bet on the table is lost with the round, but a win is paid, and can be doubled twice whatever came before.</summary>
    [Fact]
    public void Whoever_leaves_a_won_round_is_paid_and_may_double_the_next_win()
    {
        Enter();
        var moons = (MoonPhasesGame)Room.parlorGames[3];
        // Counts won rounds only and has no step of its own, since a lost round must be repeated.
        // The first win is doubled to the limit and paid on leaving. The second ends the loop with
        // the player still at the table, where the limit must not count as reached.
        for (int doubled = 0; doubled < 2;)
        {
            if (!IsWon(moons))
                continue;
            if (++doubled == 2)
                break;
            moons.Replay(true);
            moons.Replay(true);
            Assert.True(moons.OverDoubleUpLimit());
            Room.uiManager.BtnClicked_Parlor_X();
            Assert.Equal((true, false), (Room.uiManager.winIsPaid.Active, Room.uiManager.betIsLost.Active));
            // Read before the exit is confirmed, because that is what pays the pot out.
            int before = UserManager.Me!.Likes;
            Room.uiManager.BtnClicked_ExitGame(true);
            Until(() => UserManager.Me!.Likes == before + Room.Pot, what: "the win");
            Choose("StayButton");
        }
        Assert.False(moons.OverDoubleUpLimit());
        Until(static () => Room.uiManager.doubleUpScreen.Active);
        Run(0.5f);
        // The key focus must rest on taking the win, so that a careless Enter doesn't risk it.
        Assert.Equal("TakeButton", Focus.Selected.OrNull()?.Name);
    }

    /// <summary>Plays a round of Zezu Roriri, and leaves the table if it is lost.</summary>
    private bool IsWon(MoonPhasesGame moons)
    {
        Room.startingWager = 1;
        Bet(3);
        // Asks to leave in mid-round to see the warning that the bet is lost, the opposite of what
        // a won round shows, and then stays.
        Room.uiManager.BtnClicked_Parlor_X();
        Assert.Equal((false, true), (Room.uiManager.winIsPaid.Active, Room.uiManager.betIsLost.Active));
        Room.uiManager.BtnClicked_ExitGame(false);
        // The condition also plays: each time it is asked, it lays the first tile if three are on
        // offer and presses the draw button if clicks are accepted. It ends as soon as the round
        // is won or lost.
        Until(() =>
        {
            if (moons.Choice.Count == 3)
                moons.DropTile(moons.Choice[0]);
            if (KxButton.AcceptsClicks)
                Hand.Press("DrawButton");
            return Room.ParlorState is ParlorManager.EParlorState.DoubleUp or ParlorManager.EParlorState.PlayAgain;
        }, 90);
        // A win returns with the player still at the table and the offer to double open. A loss
        // goes back to the selection, so that the next call can bet again.
        if (Room.ParlorState == ParlorManager.EParlorState.DoubleUp)
            return true;
        Run(0.5f);
        Choose("EnoughButton");
        Choose("StayButton");
        return false;
    }

    /// <summary>Answers what the parlor asks, until it offers another round, and bets again.</summary>
    private void PlayAgain()
    {
        // At most one button is pressed each time, because the chain stops at the first press that
        // succeeds. The last line only points at the button for another round and so tells when it
        // can be reached, while the press itself follows below.
        Until(() =>
        {
            if (KxButton.AcceptsClicks)
                _ = Hand.Press("DrawButton") || Hand.Press("TakeButton") || Hand.Press("ThanksButton");
            return Hand.PointAt("AgainButton");
        }, 60);
        Choose("AgainButton");
        Choose("PlaceBetButton");
    }

    [Fact]
    public void Pieces_shrink_when_the_player_leaves_and_have_their_size_again_when_the_player_comes_back()
    {
        Enter();
        Bet(1);
        var game = (MothsAndFlamesGame)Room.parlorGames[1];
        Until(() => game.CanChoose);
        var cup = game.cup.Transform;
        var size = cup.LocalScale;
        Room.uiManager.BtnClicked_Parlor_X();
        Room.uiManager.BtnClicked_ExitGame(true);
        Run(0.1f);
        // The cup must be on its way: at least a tenth smaller, but not gone. For a size of 1 that
        // is anything from 0.01 to 0.9.
        Assert.InRange(cup.LocalScale.X, 0.01f, size.X * 0.9f);
        // Dice that are back at their places would float in the air.
        Assert.All(game.allDice, static die => Assert.False(die.SceneObject.Active));
        // The table isn't cleared yet when the player is back.
        Choose("StayButton");
        Assert.True(game.gameBoard.Active);
        Bet(1);
        // Gives whatever is left of the first clearing time to finish, so that it would show if it
        // still shrank or hid pieces of the new round.
        Run(2.5f);
        Until(() => game.CanChoose);
        Assert.Equal(size, cup.LocalScale);
        Assert.All(game.allDice, static die => Assert.True(die.SceneObject.Active));
    }

    /// <summary>On slow machines, the pointer moves far in the last frame of a drag.</summary>
    [Fact]
    public void A_card_that_is_drawn_quickly_to_its_place_is_played()
    {
        Enter();
        Bet(2);
        var crows = (FourCrowsGame)Room.parlorGames[2];
        Until(() => crows.Hand.Count == 5);
        Run(0.5f);
        var start = OnScreen(crows.Hand[0].Transform.Position);
        Hand.PointAt(start);
        Hand.Hold(MouseButton.Left);
        Frame(0.1f);
        // A small move first, in a frame of its own, so that the drag has begun before the long
        // jump.
        Hand.PointAt(start + new Vector2(0, 12));
        Frame(0.1f);
        Hand.PointAt(OnScreen(crows.playerPlayPositions[0].Position));
        // No frame runs between the jump and the release, so the game sees both at once and must
        // use the pointer's new position, not that of the frame before.
        Hand.LetGo(MouseButton.Left);
        Frame(0.1f);
        Assert.Empty(crows.Hand);

        static Vector2 OnScreen(Vector3 place)
        {
            var point = Room.parlorCamera.WorldToScreen(place);
            return new Vector2(point.X, point.Y);
        }
    }

    [Fact]
    public void The_close_button_leads_out_when_no_likes_are_left()
    {
        Enter();
        Room.HasSeenTutorial(Room.parlorGames[0].gameName);
        // Set before sitting down, because the table then shows the screen for empty pockets
        // instead of waiting for a bet.
        Room.TotalFunds = 0;
        Choose("game0");
        Choose("SitDownButton");
        Until(static () => Room.uiManager.noFundsScreen.Active);
        Choose("CloseParlorButton");
        // From here on Room is null and may not be used.
        Until(static () => !ParlorManager.instance.Exists(), 60);
    }

    /// <summary>The rules close in the same frame in which the button for the bet gets the keys back.</summary>
    [Fact]
    public void One_Enter_too_many_after_the_rules_places_no_bet()
    {
        Enter();
        Room.HasSeenTutorial(Room.parlorGames[0].gameName);
        Choose("game0");
        Choose("SitDownButton");
        Until(() => Room.maxWager > 0);
        // Puts the keys on the bet button first, so that it is the one that gets them back when
        // the rules close.
        Focus.SelectByKeys(Room.uiManager.placeBetButton.SceneObject);
        Run(1);
        Room.uiManager.BtnClicked_selectGameTutorial();
        while (ParlorUIManager.isTutorialWindowUp)
        {
            Run(1);
            Press(Key.Enter);
        }
        // The Enter that closed the rules ended the loop, so this one comes just 0.4 seconds later
        // and must do nothing.
        Run(0.4f);
        Press(Key.Enter);
        Run(1);
        Assert.Equal(ParlorManager.EParlorState.PlaceWager, Room.ParlorState);
        // The same key works a second later, which proves that the earlier press was refused for
        // its timing and not because the button had lost the keys.
        Press(Key.Enter);
        Until(() => Room.ParlorState == ParlorManager.EParlorState.PlayGame);
    }

    /// <summary>The next button often lies where the last one was.</summary>
    [Fact]
    public void A_second_click_neither_ends_the_round_nor_leads_out()
    {
        Enter();
        Bet(0);
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        Choose("ThrowButton");
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select2);
        Refuses("AttackButton");
        Room.uiManager.BtnClicked_Parlor_X();
        Choose("LeaveTableButton");
        Refuses("GoOutButton");

        // Tries the button just after the general cooldown, when other buttons would work again,
        // and expects a refusal. Half a second later the button must be reachable, so the refusal
        // can't have come from its absence.
        static void Refuses(string button)
        {
            Run(KxButton.GLOBAL_BUTTON_COOLDOWN);
            Assert.False(Hand.Press(button));
            Run(0.5f);
            Assert.True(Hand.PointAt(button));
        }
    }

    [Fact]
    public void The_mist_lifts_after_the_second_throw_if_it_was_only_the_dealers()
    {
        Enter();
        Bet(0);
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        var spots = duel.diceManager.playerPlacementLocators.SelectMany(static column => column.Row);
        // Lays each die on a spot without dragging. Die and spot refer to each other, so both
        // sides have to be set.
        foreach (var (die, spot) in duel.diceManager.playerDice.Zip(spots))
            (die.OccupiedSpot, spot.OccupyingDice) = (spot, die);
        duel.ShowChoice();
        Choose("AttackButton");
        Until(() =>
        {
            // Checked each time the condition is asked, so the attack screen may not even flash up
            // before the reveal.
            Assert.False(duel.uiManager.attackScreen.Active);
            return duel.GameState == QueensDuelGame.EgameState.Reveal;
        });
    }

    [Fact]
    public void Even_a_shaky_click_keeps_a_die_and_frees_it_again()
    {
        Enter();
        Bet(0);
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        var die = duel.diceManager.playerDice[2];
        foreach (bool isKept in new[] { true, false })
        {
            // Worked out anew for each click, so the pointer still meets the die if the first
            // click has moved it.
            var point = Room.parlorCamera.WorldToScreen(die.Transform.Position);
            Hand.PointAt(new Vector2(point.X, point.Y));
            Frames(2);
            Hand.Hold(MouseButton.Left);
            Frames(2);
            // Five pixels of movement while the button is down must still count as a click and not
            // as a drag.
            Hand.PointAt(new Vector2(point.X + 5, point.Y));
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Run(0.5f);
            Assert.Equal(isKept, die.isLocked);
        }
    }

    [Fact]
    public void Whoever_plays_by_keys_sees_the_die_under_the_pointer_and_throws_again_with_Enter()
    {
        Enter();
        Bet(0);
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        var die = duel.diceManager.playerDice[0];
        var light = die.SceneObject.FindBelow("Lit")!;
        Assert.False(light.Active);
        var point = Room.parlorCamera.WorldToScreen(die.Transform.Position);
        Hand.PointAt(new Vector2(point.X, point.Y));
        Frames(3);
        Assert.True(light.Active);
        // The key acts on the die under the pointer. The focus then has to go to the throw button
        // with its mark showing, or the Enter below would do nothing.
        Hand.Hold(Key.E);
        Frames(3);
        Hand.LetGo(Key.E);
        Run(1);
        Assert.True(die.isLocked);
        Assert.Equal(("ThrowButton", true), (Focus.Selected.OrNull()?.Name, Focus.IsMarked));
        Press(Key.Enter);
        Until(() => duel.GameState == QueensDuelGame.EgameState.Shake2);
        Assert.False(light.Active);
    }

    /// <summary>They would lose without a die on the board.</summary>
    [Fact]
    public void Whoever_presses_only_A_bets_nothing_and_does_not_lift_the_mist()
    {
        ConnectGamepad();
        Enter();
        Room.HasSeenTutorial(Room.parlorGames[0].gameName);
        Choose("game0");
        Choose("SitDownButton");
        Until(() => Room.maxWager > 0);
        PressOften();
        Assert.Equal(ParlorManager.EParlorState.PlaceWager, Room.ParlorState);
        // Only after the player has moved to the bet button on purpose may the same presses place
        // the bet.
        Focus.SelectByKeys(Room.uiManager.placeBetButton.SceneObject);
        PressOften();
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        // These presses throw the dice a second time. The next series must leave the round where
        // it is, since it would otherwise attack with an empty board.
        PressOften();
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select2);
        PressOften();
        Assert.Equal(QueensDuelGame.EgameState.Select2, duel.GameState);
        // The pointer that lays the dice also presses the button.
        Press("AttackButton");
        Assert.Equal(QueensDuelGame.EgameState.Reveal, duel.GameState);

        static void PressOften()
        {
            // Four separate presses spread over about three seconds, so that a screen that opens
            // late still receives some of them.
            for (int i = 0; i < 4; i++)
            {
                Run(0.7f);
                Hand.Hold(PadButton.South);
                Frames(2);
                Hand.LetGo(PadButton.South);
            }
        }
    }

    /// <summary>A message may open while the player holds a piece.</summary>
    [Fact]
    public void Pieces_that_are_let_go_under_a_message_return_to_their_places()
    {
        Enter();
        Bet(0);
        var duel = (QueensDuelGame)Room.parlorGames[0];
        Until(() => duel.GameState == QueensDuelGame.EgameState.Select1);
        Run(0.5f);
        DragUnderMessage(duel.diceManager.playerDice[0].Transform, duel.diceManager.playerDice[1].Transform.Position);
        // As long as a die is held, the buttons do nothing.
        Assert.Null(duel.diceManager.Selected);
        Room.uiManager.BtnClicked_Parlor_X();
        Room.uiManager.BtnClicked_ExitGame(true);
        Choose("StayButton");

        Bet(1);
        var game = (MothsAndFlamesGame)Room.parlorGames[1];
        Until(() => game.CanChoose);
        // Lets the token come to rest, since its position is read next as the place it has to
        // return to.
        Run(1);
        var token = game.crystalToken.Transform;
        var home = token.Position;
        DragUnderMessage(token, game.betSpots[1].selectedPosition);
        Assert.Equal(0, Vector3.Distance(home, token.Position), 0.001f);
    }

    private static void DragUnderMessage(Transform piece, Vector3 place)
    {
        PointAt(piece.Position);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        PointAt(place);
        // Opens while the button is still down, so the release further below happens under the
        // message and the piece has to notice it by itself.
        UI_Window_OkPopup.OpenWindow("", "The moon is up.");
        Run(1);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        CoreWindowManager.GetWindow<UI_Window_OkPopup>()!.Close();
        Run(1);

        static void PointAt(Vector3 place)
        {
            var point = Room.parlorCamera.WorldToScreen(place);
            Hand.PointAt(new Vector2(point.X, point.Y));
            // The game needs frames to see the new position before the next press, message or
            // release.
            Frames(2);
        }
    }
}
