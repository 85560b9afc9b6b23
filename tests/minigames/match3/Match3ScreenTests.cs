/*
 * Plays match-3 through the client with a simulated mouse and keyboard, against a server whose
 * data the tests can change directly. Enter usually comes first: it joins the game, starts a round
 * and returns when the board is Ready. The helpers then set the state of the hand and let a frame
 * run, because the game sees input when a frame is processed. Until waits for something to become
 * true, while Run lets a fixed time pass. Some tests call the UI or the board directly to reach a
 * late state quickly.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The bird orchard as players see it and use it with the mouse.</summary>
public class Match3ScreenTests : ItemsTest
{
    /// <summary>
    /// Leaves a new game with a board that takes moves. The short levels are set before the join,
    /// so that the first level is already one of them, and the tutorial counts as seen, so that the
    /// start button leads to the board.
    /// </summary>
    private Match3Game Enter()
    {
        EnterMain();
        Match3Levels.Set(Server);
        MinigameXtHandler.RequestJoin(LevelDefDefines.CASUALGAME_MATCH3);
        Until(() => Match3Game.instance.OrNull() is { GameData: not null } && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the orchard");
        var game = Match3Game.instance!;
        game.HasShownTutorial = true;
        Until(() => game.HasShownTutorial);
        Click("StartButton");
        Until(() => game.gameBoard.BoardState == GameBoardState.Ready);
        return game;
    }

    /// <summary>Buttons take no second click right after the first.</summary>
    private void Click(string button) => Until(() => KxButton.AcceptsClicks && Hand.Press(button), what: button);

    /// <summary>
    /// The offsets x and y are parts of a cell, counted from its middle. The frame lets the game
    /// notice the new place before the test goes on.
    /// </summary>
    private static void PointAt(Match3Game game, GameBoardCell cell, float x = 0, float y = 0)
    {
        Hand.PointAt(OnScreen(game, cell, x, y));
        Frame(0.02f);
    }

    /// <summary>
    /// GridPosToWorldPos gives the corner of a cell, so 0.5 is added to reach its middle. An x of
    /// 0.4 thus lies at 0.9 of the cell's width, still inside the same cell.
    /// </summary>
    private static Vector2 OnScreen(Match3Game game, GameBoardCell cell, float x = 0, float y = 0)
    {
        var point = game.gameBoard.gridCamera.Camera.WorldToScreen(
            game.gameBoard.grid.GridPosToWorldPos(cell.X, cell.Y) + new Vector3(0.5f + x, 0.5f + y, 0));
        return new Vector2(point.X, point.Y);
    }

    /// <summary>
    /// Changes the button and runs one frame, so a press and a release by two calls are seen in two
    /// different frames.
    /// </summary>
    private static void Press(bool isDown)
    {
        if (isDown)
            Hand.Hold(MouseButton.Left);
        else
            Hand.LetGo(MouseButton.Left);
        Frame(0.02f);
    }

    /// <summary>
    /// Covers three ways to use the mouse on one board: a slow drag, a drag within a single frame,
    /// and presses of different lengths on a booster.
    /// </summary>
    [Fact]
    public void A_short_drag_swaps_birds_and_only_a_short_press_sets_off_a_booster()
    {
        var game = Enter();
        var board = game.gameBoard.Board;
        // A known move may have no second cell. Such a move gives no direction to drag in, so it
        // is passed over.
        var swap = board.AvailableMoves.First(static known => known.Cell2 is not null);
        var (one, other) = (swap.Cell1, swap.Cell2!);
        // The step from the first cell to its neighbour, such as (1, 0) or (0, -1). Multiplied by
        // 0.2 or 0.4, it moves the pointer that part of a cell towards the neighbour.
        var (x, y) = (other.X - one.X, other.Y - one.Y);

        PointAt(game, one);
        Press(true);
        PointAt(game, one, 0.2f * x, 0.2f * y);
        Assert.Equal(0, board.MoveCount);
        // The swap happens between 0.2 and 0.4 of a cell, while the button is still down. Letting
        // go afterwards must not add a second move.
        PointAt(game, one, 0.4f * x, 0.4f * y);
        Assert.Equal(1, board.MoveCount);
        Press(false);
        // The available moves are read again below, and they are of use only when the birds have
        // come to rest.
        Until(() => board.BoardState == GameBoardState.Ready);

        // The same in a single long frame.
        var next = board.AvailableMoves.First(static move => move.Cell2 is not null);
        PointAt(game, next.Cell1);
        // No frame runs between Hold, PointAt and the release in Press, so the game gets the whole
        // drag at once and still has to count it.
        Hand.Hold(MouseButton.Left);
        Hand.PointAt(OnScreen(game, next.Cell2!));
        Press(false);
        Assert.Equal(2, board.MoveCount);
        Until(() => board.BoardState == GameBoardState.Ready);

        // A flyer in the middle of a board without matches.
        byte[] tiles = [.. Enumerable.Range(0, 64).Select(static i => (byte)((i % 8 + i / 8 * 2) % 5 * 2))];
        // In the pattern above, neighbours in a row differ by 1 and neighbours in a column by 2,
        // modulo 5, so no two equal tiles touch. Index 27 is 3 * 8 + 3, which is row 3 and column
        // 3.
        tiles[27] = 21;
        board.ResetBoardFromSerializedString(1, Convert.ToBase64String(tiles));
        PointAt(game, board.Cells[27]);
        Press(true);
        // A hold of 3.2 seconds must not count as a press: the count stays at 1 and rises to 2
        // after the short press below.
        Run(3.2f);
        Press(false);
        Assert.Equal(1, board.MoveCount);
        Press(true);
        Press(false);
        Assert.Equal(2, board.MoveCount);
    }

    /// <summary>
    /// Back is pressed three times: it closes the pictures without asking, then opens the question,
    /// then closes the question and frees the input.
    /// </summary>
    [Fact]
    public void The_back_button_asks_before_it_leaves_and_closes_what_is_open()
    {
        var game = Enter();
        Click("PicturesButton");
        Back();
        Assert.False(game.ui.puzzleList.SceneObject.ActiveSelf || game.ui.quitConfirmation.ActiveSelf);
        Back();
        Assert.True(game.ui.quitConfirmation.ActiveSelf && Match3Game.InputBlocked);
        Back();
        Assert.False(game.ui.quitConfirmation.ActiveSelf || Match3Game.InputBlocked);
    }

    /// <summary>
    /// The arrows must move within the question, and Enter must answer it. Once it has closed,
    /// nothing may stay selected, or later keys would still go to a hidden button.
    /// </summary>
    [Fact]
    public void Keys_reach_a_question_and_not_the_game_behind_it()
    {
        var game = Enter();
        Click("LeaveButton");
        Run(0.3f);
        Tap(Key.LeftArrow);
        // With nothing selected the value is null, and Assert.True fails on null as well as on
        // false.
        Assert.True(Focus.Selected.OrNull()?.IsBelowOrSame(game.ui.quitConfirmation));
        Tap(Key.RightArrow);
        Tap(Key.Enter);
        Assert.False(game.ui.quitConfirmation.ActiveSelf || Match3Game.InputBlocked);
        Assert.Null(Focus.Selected);
    }

    [Fact]
    public void A_new_game_asks_before_it_ends_a_saved_one()
    {
        var game = Enter();
        // The board's id tells whether a new game has begun: it stays the same after "No" and
        // changes after "Yes".
        string board = game.gameBoard.Board.GameBoardGuid;
        // Brings the start button back while a game is under way, so that pressing it has
        // something to end.
        Match3UI.SetScreenVisible(game.ui.splashScreen, true);
        Click("StartButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true });
        // "No" is selected.
        Run(1);
        Tap(Key.Enter);
        Run(0.5f);
        Assert.Equal((board, true), (game.gameBoard.Board.GameBoardGuid, game.ui.splashScreen.ActiveSelf));
        Click("StartButton");
        Click("YesButton");
        Until(() => game.gameBoard.Board.GameBoardGuid != board);
    }

    /// <summary>
    /// Holds the key for one frame, then gives the interface 0.4 seconds to react before the caller
    /// checks anything.
    /// </summary>
    private static void Tap(Key key)
    {
        Hand.Hold(key);
        Frame(0.02f);
        Hand.LetGo(key);
        Run(0.4f);
    }

    /// <summary>
    /// The level progress blocks the input, and the results of a finished game then take its place.
    /// Starting again from there has to lift the block too, or the new board would be Ready but
    /// dead.
    /// </summary>
    [Fact]
    public void The_board_can_be_used_again_when_a_game_has_ended_behind_its_progress()
    {
        var game = Enter();
        game.ShowLevelProgress();
        Assert.True(Match3Game.InputBlocked);
        game.ui.ShowResultsScreen(1, 0, 0, new Dictionary<Match3Reward, int>(), isGameProgress: false);
        Click("AgainButton");
        Until(() => game.gameBoard.BoardState == GameBoardState.Ready && !Match3Game.InputBlocked);
    }

    [Fact]
    public void Many_kinds_of_prizes_lie_side_by_side_and_begin_with_likes()
    {
        var game = Enter();
        // Twelve different ingredients are enough to make a long row of prizes.
        string[] things = [.. CraftableItemChartData.GetDefsWithComponent<ItemDefComponent>()
            .Where(static kind => kind.itemType == ItemType.Ingredient).Take(12).Select(static kind => kind.def.defID)];
        game.ui.ShowResultsScreen(40, 0, 0, things.ToDictionary(static thing => new Match3Reward(thing), static _ => 3), isGameProgress: true);
        Run(1);
        var results = game.ui.resultsScreen;
        var view = results.rewardsView.Viewport;
        // The row must start at its left end, where the likes are. The 1 allows for rounding.
        Assert.True(view.AreaOf(results.likesText.Rect).Min.X > view.Area.Min.X - 1);
        // A width near 120 shows that the prizes were not squeezed together to fit.
        Assert.All(results.GetAllInChildren<Match3UI_RewardItem>(), static prize => Assert.Equal(120, prize.Rect.Width, 1f));
    }

    /// <summary>
    /// The clicks are the test: Click tries until the press is accepted, so a buy button hidden
    /// behind the results would make it fail.
    /// </summary>
    [Fact]
    public void The_shop_for_another_try_opens_in_front_of_the_results()
    {
        var game = Enter();
        game.ui.ShowResultsScreen(1, 0, 0, new Dictionary<Match3Reward, int>(), isGameProgress: false);
        Click("RetryButton");
        Click("BuyButton");
    }

    private static void Back()
    {
        Run(0.6f);
        Hand.Hold(Key.Escape);
        Frame(0.02f);
        Hand.LetGo(Key.Escape);
        Run(0.2f);
    }

    /// <summary>
    /// Follows one piece from the server's count to the button and into its picture. It stops being
    /// available once it is placed.
    /// </summary>
    [Fact]
    public void Earned_pieces_wait_on_the_button_until_they_are_in_their_picture()
    {
        var game = Enter();
        string counters = game.GameData!.persistentAchievementDataUserVarDefId;
        var achievement = game.GameData.achievementPuzzles[0].achievements[0];
        var pieces = game.achievementRewardController;
        Assert.Equal(0, pieces.GetAvailablePuzzlePieces(-1));

        // Setting the count to exactly the threshold earns the first piece of the first picture
        // without playing for it. The client hears of it later, hence the wait.
        OnServer(() => Part<UserVars>().Set(
            Part<Players>().Find(Me.UUID)!, counters, achievement.threshold, (int)achievement.achievementType));
        Until(() => pieces.GetAvailablePuzzlePieces(-1) == 1);
        Click("PicturesButton");
        Click("Puzzle");
        Click("TaskPiece");
        Until(() => pieces.GetPuzzlePieceRedemptionStatus(0, 0));
        Assert.Equal(0, pieces.GetAvailablePuzzlePieces(-1));
    }

    /// <summary>
    /// A square window falls under 5x4, and a very wide one, such as 3, gets a name without a
    /// shape.
    /// </summary>
    [Theory]
    [InlineData(1, "Match3ScreenShot_5x4_1080p.png")]
    [InlineData(1.6f, "Match3ScreenShot_16x10_1080p.png")]
    [InlineData(16 / 9f, "Match3ScreenShot_16x9_1080p.png")]
    [InlineData(3, "Match3ScreenShot.png")]
    public void Pictures_for_developers_are_named_after_the_shape_of_the_window(float aspect, string name) =>
        Assert.Equal(name, Match3DebugUtils.ScreenshotName(aspect));

    [Fact]
    public void Prizes_that_come_together_are_shown_one_after_another()
    {
        var toast = Enter().ui.rewardToast;
        foreach (int count in new[] { 2, 3 })
        {
            // Both messages are sent before any frame runs. The toast must show +2 first and keep
            // +3 for later, not overwrite the one with the other.
            CoreMessageManager.SendMessage(new MinigamePrizeGiven(new MinigamePrizeMessage(
                CraftableItemDefDefines.INGREDIENT_BERRIES, count, given: true, Match3Rules.LEVEL_PRIZE_LIST_INDEX, 0)));
        }
        Assert.Equal("+2", toast.rewardCount.Text);
        Until(() => toast.rewardCount.Text == "+3");
        Until(() => !toast.SceneObject.ActiveSelf);
    }

    [Fact]
    public void Players_hear_when_there_are_no_more_prizes_today()
    {
        var game = Enter();
        OnServer(() =>
        {
            var player = Part<Players>().Find(Me.UUID)!;
            // A hundred rounds on today's count are enough for the server to answer the next prize
            // with the message that there are no more.
            for (int i = 0; i < 100; i++)
                Part<DailyCounts>().Add(player.Uuid, "rounds");
            Part<RoundPrizes>().Give(player, "57200", Match3Rules.LEVEL_PRIZE_LIST_INDEX);
        });
        Until(() => game.ui.rewardToast.rewardName.Text == "That's all there is to win today. Playing on is free.", what: "the end of the prizes");
        Assert.False(game.ui.rewardCounter.SceneObject.Active);
        game.ShowLevelProgress();
        Assert.Equal("0", game.ui.resultsScreen.likesText.Text);
    }

    /// <summary>
    /// The score can't be reached with the one move allowed, so that move loses the game. The
    /// results have to win over a question opened while the birds fall, and leave the game
    /// unpaused.
    /// </summary>
    [Fact]
    public void A_hasty_swap_at_the_end_of_a_game_begins_no_new_one()
    {
        var game = Enter();
        game.levelTracker.SetLevelObjectives(
            [new(new(Match3LevelObjectiveType.Score, 1_000_000)), new(new(Match3LevelObjectiveType.Moves, 1))],
            doObjectiveBoardEffects: false, forceVisualEffectUpdate: false);
        game.gameBoard.Board.DoMove(game.gameBoard.Board.AvailableMoves[0]);
        // The birds still fall when the player thinks of leaving.
        game.ui.BtnClicked_QuitConfirmation();
        Until(() => game.ui.resultsScreen.SceneObject.ActiveSelf);
        Assert.False(game.ui.quitConfirmation.ActiveSelf || Match3Game.Paused);
        Run(0.1f);
        // The button refuses a press this early, so a click meant for the board doesn't start a
        // game. Click then waits until the button takes it.
        Assert.False(Hand.Press("AgainButton"));
        Click("AgainButton");
    }

    /// <summary>
    /// The same lost game, but with the rules open in front. Enter must not reach the results
    /// behind them, and the selection moves there after the rules are closed.
    /// </summary>
    [Fact]
    public void Keys_stay_with_the_rules_when_the_game_ends_behind_them()
    {
        var game = Enter();
        game.levelTracker.SetLevelObjectives(
            [new(new(Match3LevelObjectiveType.Score, 1_000_000)), new(new(Match3LevelObjectiveType.Moves, 1))],
            doObjectiveBoardEffects: false, forceVisualEffectUpdate: false);
        game.gameBoard.Board.DoMove(game.gameBoard.Board.AvailableMoves[0]);
        game.ui.BtnClicked_Tutorial();
        Until(() => game.ui.resultsScreen.SceneObject.ActiveSelf);
        Run(1);
        Tap(Key.Enter);
        Assert.True(game.ui.resultsScreen.SceneObject.ActiveSelf);
        Back();
        Assert.True(Focus.Selected.OrNull()?.IsBelowOrSame(game.ui.resultsScreen.SceneObject));
    }

    /// <summary>
    /// Enter isn't used here, because the message has to be open before the join. It must stay in
    /// front while the game loads, and Back must close it without also asking whether to leave.
    /// </summary>
    [Fact]
    public void A_message_from_before_the_game_keeps_the_keys_and_the_back_button()
    {
        EnterMain();
        UI_Window_OkPopup.OpenWindow("", "The birds are waiting.");
        Until(static () => CoreWindowManager.IsPopupInFront);
        MinigameXtHandler.RequestJoin(LevelDefDefines.CASUALGAME_MATCH3);
        Until(static () => Match3Game.instance.OrNull() is { GameData: not null } && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the orchard");
        Assert.True(Focus.Selected.OrNull()?.IsBelowOrSame(CoreWindowManager.GetFocusedWindow()!.SceneObject));
        Back();
        Until(static () => !CoreWindowManager.IsPopupInFront, 3, "the end of the message");
        Assert.False(Match3Game.instance!.ui.quitConfirmation.ActiveSelf);
    }
}
