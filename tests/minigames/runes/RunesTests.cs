/*
 * Plays at the rune table with client and server together, and checks that both agree and that the
 * table copes with odd input. SitDown joins the table and starts to record the server's answers to
 * placements in _placed; Play then begins a game and waits until the pieces lie ready. Tests move
 * pieces by mouse or touch, or send raw commands, and wait for _placed to grow before they
 * compare. Game and Board can be used only once the table has loaded.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>Games at the rune table, with the mouse and the server.</summary>
public class RunesTests : WorldTest
{
    private const string RuneTable = LevelDefDefines.CASUALGAME_RUNES, BestScore = "57401";

    /// <summary>
    /// Refused placements are recorded too. The tests use the count to tell that the server has
    /// answered, and the last entry for what it said.
    /// </summary>
    private readonly List<RunesPlaceTileMessage> _placed = [];

    private static RunesGame Game => RunesGame.instance!;
    private static RunesGameBoard Board => Game.gameBoard;

    private void SitDown()
    {
        Arrive();
        // The listener is there before the request to join, so no answer to a placement can be
        // missed.
        CoreMessageManager.AddListener<CasualGameCommand>(command =>
        {
            if (command.Command == "placeTile")
                _placed.Add(new RunesPlaceTileMessage(command.Data));
        });
        MinigameXtHandler.RequestJoin(RuneTable);
        Until(() => RunesGame.instance.Exists() && Game.gameData is not null && !CoreLoadingManager.ProgressScreenIsVisible, 60);
    }

    private void Play()
    {
        Game.HasShownTutorial = true;
        // The flag is read back before the button is pressed, so that the game begins without the
        // tutorial.
        Until(() => Game.HasShownTutorial);
        Press("PlayRunesButton");
        UntilReady();
        // The camera comes to the table.
        Run(2);
    }

    /// <summary>
    /// While a piece is being placed or a slot is empty, a search through the slots would meet
    /// missing pieces or an old board.
    /// </summary>
    private void UntilReady() => Until(static () => !Board.IsPlacing && Board.spawns.TrueForAll(static spawn => spawn.RunePiece.Exists()));

    private static Vector2 OnScreen(Vector3 place)
    {
        var point = Board.boardCamera.WorldToScreen(place);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Where the middle of a piece must be, so that its pivot is over a cell.</summary>
    private static Vector2 PointFor(RuneGroup piece, HexCoord place) =>
        OnScreen(Board.runeGrid.HexCoordToWorldPos(place) + piece.Transform.Position - piece.localGrid.HexCoordToWorldPos(default));

    /// <summary>The finger that drags the piece is below it, and hides none of its cells.</summary>
    private static Vector2 FingerFor(RuneGroup piece, HexCoord place) => PointFor(piece, place) - new Vector2(0, Screen.Height / 10);

    /// <summary>Drags a piece with the mouse until its pivot is over a cell.</summary>
    private static void Drag(RuneGroup piece, HexCoord place)
    {
        // Frames pass between pointing, pressing, moving and letting go, so that the game sees
        // them as separate steps of a drag and not as one click.
        Hand.PointAt(OnScreen(piece.Transform.Position));
        Frames(2);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.PointAt(PointFor(piece, place));
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
    }

    /// <summary>The place where most equal runes touch. With any other, the first pieces of a game may score nothing.</summary>
    private static (RuneGroup Piece, HexCoord Place) FindPlace() => Board.spawns
        .SelectMany(static spawn => Board.runeGrid.Tiles.Select(tile => (Piece: spawn.RunePiece!, Place: tile.pos)))
        .Where(static choice => choice.Piece.CanDrop(Board.runeGrid, choice.Place))
        .MaxBy(static choice => choice.Piece.localGrid.Tiles.Sum(rune =>
            Board.runeGrid.Neighbors(choice.Place + rune.pos).Count(next => next.runeType == rune.runeType)));

    [Fact]
    public void Client_and_server_count_the_same()
    {
        int prizes = 0;
        CoreMessageManager.AddListener<MinigamePrizeGiven>(_ => prizes++);
        SitDown();
        Play();
        Assert.Equal(0, PaidGames());
        // Plays at least four pieces, and goes on until a prize has come. As one piece is laid per
        // round, i is also the number of answers to expect.
        for (int i = 1; i <= 4 || prizes == 0; i++)
        {
            Run(0.8f);
            var (piece, place) = FindPlace();
            Drag(piece, place);
            Until(() => _placed.Count == i);
            UntilReady();
            // The client has counted on its own board, the server on its own. A difference in
            // score or meter shows up at the very piece that caused it.
            Assert.Equal((_placed[^1].Score, _placed[^1].PowerupMeter), (Board.Score, Board.powerUpMeter));
        }
        Assert.True(Board.Score > 0);
        // The game counts as one paid game, however many prizes it has brought.
        Assert.Equal(1, PaidGames());
        int score = Board.Score;
        // The best score must have reached the client's saved value before the table is closed.
        Until(() => new CachedUserVar(BestScore).Value == score);
        Press("CloseGameButton");
        Run(0.5f);
        Press("LeaveRunesButton");
        UntilIn(Island);

        int PaidGames() => OnServer(player => Part<DailyCounts>().Of(player.Uuid, "runes"));
    }

    [Fact]
    public void Two_elements_that_are_full_at_once_show_their_own_next_prizes()
    {
        SitDown();
        Play();
        // The server refuses this placement. What it tells next could follow from a good one.
        Game.SendGameCommandPlaceTile(7, default);
        // The refusal must be in before the made-up prizes are sent, so that it can't interfere
        // with them.
        Until(() => _placed.Count == 1);
        for (int element = 0; element < 2; element++)
            CoreMessageManager.SendMessage(new MinigamePrizeSelected(new MinigamePrizeMessage("50425", 5 + element, given: false, element, 0)));
        Game.OnRuneLevelUp(RuneType.Flame, 1);
        Assert.Equal((true, false), (Shows(Game.ui.flameUI, "+5"), Shows(Game.ui.floraUI, "+6")));
        Game.OnRuneLevelUp(RuneType.Flora, 1);
        Run(2);
        // Flame must still show its own +5 after Flora has filled up as well.
        Assert.Equal((true, true), (Shows(Game.ui.flameUI, "+5"), Shows(Game.ui.floraUI, "+6")));

        static bool Shows(RunesUI.RuneTypeGroupUI panel, string count) =>
            panel.GetCurrentPrizeIconImage().GetInChildren<KxTextLabel>() is { } label && label.Text == count;
    }

    [Fact]
    public void Players_read_whether_full_bars_still_bring_prizes()
    {
        SitDown();
        Press("CloseGameButton");
        Game.ui.OnBackButton();
        Run(1);
        // After the close button and then the back button, no question may be left open, and the
        // table must still be there for Play.
        Assert.False(Game.ui.quitPopup.Active || CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Play();
        Game.ShowProgress();
        Assert.Equal(LocalizationChartData.GetString(LocalizationDefDefines.RUNES_NOPRIZES), Shown());
        // The game that has begun has brought nothing, and doesn't count.
        foreach (var (games, text) in new[] { (39, LocalizationDefDefines.RUNES_NOPRIZES), (1, LocalizationDefDefines.RUNES_NOMOREPRIZES) })
        {
            OnServer(player =>
            {
                for (int i = 0; i < games; i++)
                    Part<DailyCounts>().Add(player.Uuid, "runes");
            });
            Press("PlayOnRunesButton");
            // A new game is begun after the count has changed, and its progress is then shown.
            Game.PlayGame(false);
            Frames(2);
            UntilReady();
            Game.ShowProgress();
            Assert.Equal(LocalizationChartData.GetString(text), Shown());
        }
        Game.ui.OnBackButton();
        Assert.False(Game.ui.resultsScreen.SceneObject.Active);

        static string Shown() => Game.ui.resultsScreen.allResults.noRewards.GetInChildren<KxTextLabel>()!.Text;
    }

    /// <summary>Some steps of the tutorial stop the time. It must go on wherever the player is next.</summary>
    [Fact]
    public void A_lost_connection_ends_the_tutorial_and_the_player_is_back_in_the_world()
    {
        SitDown();
        Press("ShowMeButton");
        Until(static () => Board.tutorialSpawn.RunePiece.Exists());
        Board.GoToTutorialStep(RunesGameBoard.TutorialSteps.ScorePowerup, 0);
        Assert.Equal(0, Clock.TimeScale);
        // A click goes on with the next step, but not one on a button. Enter does so wherever the mouse rests.
        Until(static () => KxButton.AcceptsClicks && Hand.PointAt("HelpButton"));
        Frames(2);
        Press(Key.Enter);
        Assert.Equal(RunesGameBoard.TutorialSteps.ScoreMetersReward, Board.NextTutorialStep);
        // Goes back to the same step, this time to click while the mouse still rests on the help
        // button. The click must open the help and leave the next step as it was.
        Board.GoToTutorialStep(RunesGameBoard.TutorialSteps.ScorePowerup, 0);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Until(static () => Game.ui.tutorialScreen.Active);
        Game.ui.OnBackButton();
        Assert.Equal(RunesGameBoard.TutorialSteps.ScorePowerup, Board.NextTutorialStep);
        LoseConnection();
        UntilIn(Island);
        // The connection was lost while a tutorial step was open, so both the stopped clock and
        // the hidden display must have been restored on the way out.
        Assert.Equal((1, false), (Clock.TimeScale, HideHUDCommand.Hidden));
    }

    [Fact]
    public void The_server_refuses_what_a_player_can_not_do()
    {
        SitDown();
        // Sends raw words past the client's own checks, waits for one more answer and expects a
        // refusal.
        void Place(params string[] words)
        {
            int answers = _placed.Count;
            MinigameXtHandler.SendMessage(["placeTile", .. words]);
            Until(() => _placed.Count == answers + 1);
            Assert.Equal(RuneRules.Refused, _placed[^1].PlaceGroupIndex);
        }

        // Without a game, nobody gets an answer.
        MinigameXtHandler.SendMessage(["placeTile", "0", "0", "0"]);
        Play();
        // The start of a game takes several exchanges with the server, so an answer to the early
        // command would have arrived by now.
        Assert.Empty(_placed);
        // Refused in turn are a cell off the board, a slot below the first and a slot beyond the
        // last.
        Place("0", "9", "9");
        Place("-1", "0", "0");
        Place("7", "0", "0");
        // These three are not waited for. The refusal after them shows that the server still
        // handles this player's commands.
        MinigameXtHandler.SendMessage(["rotateTile", "-5"]);
        MinigameXtHandler.SendMessage(["placeTile", "a", "b"]);
        MinigameXtHandler.SendMessage(["gameOver"]);
        Place("-2", "0", "0");
        // Ending a game without a valid placement must not leave a best score.
        Assert.Equal(0, new CachedUserVar(BestScore).Value);
    }

    [Fact]
    public void A_message_from_before_the_game_keeps_the_back_button()
    {
        Arrive();
        // The message has to be open before the table is requested, so this test can't use
        // SitDown.
        UI_Window_OkPopup.OpenWindow("", "The table is free.");
        Until(static () => CoreWindowManager.IsPopupInFront);
        MinigameXtHandler.RequestJoin(RuneTable);
        Until(static () => RunesGame.instance.OrNull() is { gameData: not null } && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the table");
        Run(0.6f);
        Press(Key.Escape);
        Until(static () => !CoreWindowManager.IsPopupInFront, 3, "the end of the message");
    }

    /// <summary>With two thumbs, players tap a piece while they still drag another one.</summary>
    [Fact]
    public void A_second_finger_does_not_lay_down_its_own_piece()
    {
        SitDown();
        Play();
        var (piece, place) = FindPlace();
        int slot = Board.GetSpawnIndexFromRuneGroup(piece);
        // Takes the next slot and wraps around after the last: with three slots, slot 2 leads to
        // slot 0.
        var other = Board.spawns[(slot + 1) % Board.spawns.Count].RunePiece!;
        var target = FingerFor(piece, place);
        Devices.Send(InputEvent.TouchDown(0, OnScreen(piece.Transform.Position)));
        Frames(2);
        Devices.Send(InputEvent.TouchMove(0, target));
        Frames(2);
        Devices.Send(InputEvent.TouchDown(1, OnScreen(other.Transform.Position)));
        Frames(2);
        // Finger 1 is lifted while finger 0 still drags. If this ended the drag, or laid down the
        // tapped piece, the slot in the first answer or the wait for it would fail.
        Devices.Send(InputEvent.TouchUp(1));
        Frames(2);
        Devices.Send(InputEvent.TouchUp(0));
        Until(() => _placed.Count == 1);
        Assert.Equal(slot, _placed[0].PlaceGroupIndex);
    }

    /// <summary>Whoever holds a tablet has a thumb on its edge.</summary>
    [Fact]
    public void A_piece_follows_the_finger_that_has_taken_it()
    {
        SitDown();
        Play();
        var (piece, place) = FindPlace();
        // Taken before the drag, because the piece's position changes as it follows the finger.
        var start = OnScreen(piece.Transform.Position);
        var target = FingerFor(piece, place);
        // The resting finger comes first and gets id 0, so the piece must follow finger 1 and not
        // simply the first touch.
        Devices.Send(InputEvent.TouchDown(0, new Vector2(20, 20)));
        Devices.Send(InputEvent.TouchDown(1, start));
        Frames(2);
        Devices.Send(InputEvent.TouchMove(1, (start + target) / 2));
        Frames(2);
        // A third finger touches the same piece.
        Devices.Send(InputEvent.TouchDown(2, OnScreen(piece.Transform.Position)));
        Devices.Send(InputEvent.TouchUp(2));
        Frames(2);
        // Finger 2 has touched and left the piece halfway. The drag must still belong to finger 1,
        // or the piece would not reach its cell.
        Devices.Send(InputEvent.TouchMove(1, target));
        Frames(2);
        Devices.Send(InputEvent.TouchUp(1));
        Until(() => _placed.Count == 1, 5, "the piece on the board");
        Assert.Equal(place, _placed[0].PlaceCoord);
    }
}
