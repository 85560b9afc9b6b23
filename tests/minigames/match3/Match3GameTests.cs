/*
 * Plays match-3 in the client and compares it with what the server has saved for the player. Join
 * enters the orchard and notes the names of all game commands in _heard, Start begins a game, and
 * Settle runs frames until the board rests. Saved then reads the server's state from its database.
 * A "syncClient" among the commands shows that the server had to replace the client's board, so
 * the tests check whether and how often it came. The later tests cover bought tries, a lost
 * connection and a restart of both sides.
 */
using System.Text.Json.Nodes;

namespace Tamsel.Minigames.Tests;

/// <summary>Games of match-3 between the client and the server.</summary>
public class Match3GameTests : ItemsTest
{
    private const string Orchard = LevelDefDefines.CASUALGAME_MATCH3;

    private readonly List<string> _heard = [];

    /// <summary>Logs in and enters the orchard, without seeing the world before.</summary>
    private Match3Game Join()
    {
        EnterMain();
        Match3Levels.Set(Server);
        CoreMessageManager.AddListener<CasualGameCommand>(command => _heard.Add(command.Command));
        MinigameXtHandler.RequestJoin(Orchard);
        Until(() => Match3Game.instance.OrNull() is { GameData: not null } && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the orchard");
        return Match3Game.instance!;
    }

    /// <summary>
    /// The state is read on the server's side and belongs to the current player. It fails if no
    /// game has been saved for that player.
    /// </summary>
    private JsonNode Saved() => JsonNode.Parse(OnServer(() =>
        Part<Store>().First("SELECT state FROM saved_games WHERE owner = ?", static row => row.GetString(0), Me.UUID))!)!;

    private void Start(Match3Game game)
    {
        game.SendGameCommandGameStart();
        Until(() => game.gameBoard.BoardState == GameBoardState.Ready);
    }

    /// <summary>
    /// The board rests when it is ready, done or out of moves. After 3000 frames, which are 300
    /// seconds of the game, the wait ends without an error, and the checks that follow have to
    /// notice it.
    /// </summary>
    private static void Settle(Match3Game game)
    {
        for (int i = 0; i < 3000 && game.gameBoard.BoardState is not (GameBoardState.Ready or GameBoardState.Done or GameBoardState.OutOfMoves); i++)
            Frame(0.1f);
    }

    [Fact]
    public void Both_sides_have_the_same_board_after_200_moves()
    {
        var game = Join();
        // The fixed seed makes the same choices on every run, so a difference between the two
        // sides can be repeated.
        var random = new Random(7);
        Start(game);
        var board = game.gameBoard.Board;
        int best = 0;
        for (int move = 0; move < 200; move++)
        {
            if (board.BoardState == GameBoardState.Done)
                Start(game);
            if (game.playerPowerupMeter.Value >= Match3Rules.PowerupMax)
            {
                game.OnPowerupUsed();
                Settle(game);
                // The highest score is kept apart, because a new game begins its score again.
                best = Math.Max(best, game.playerScore.Value);
                // A use of the powerup takes the place of a move in this round. The comparison is
                // left out here and made after the next move.
                continue;
            }
            // Boosters make the longest cascades.
            var all = board.AvailableMoves;
            // A move without a second cell sets off a tile in its place. The comparison with true
            // counts that missing cell as not boosted.
            var boosted = all.Where(static known => known.Cell1.Tile!.IsBoosted || known.Cell2?.Tile!.IsBoosted == true).ToList();
            // If there are boosted moves, one of them is taken in about a third of the cases.
            // Otherwise, any move will do.
            var chosen = boosted.Count > 0 && random.Next(3) == 0 ? boosted[random.Next(boosted.Count)] : all[random.Next(all.Count)];
            if (chosen.Cell2 is { } other)
                board.MoveCellTile(chosen.Cell1, other.X - chosen.Cell1.X, other.Y - chosen.Cell1.Y);
            else
                board.ActivateCellInPlace(chosen.Cell1);
            Settle(game);
            best = Math.Max(best, game.playerScore.Value);
            var saved = Saved();
            // Board, number of moves, score, powerup and level are compared after each move, so
            // the first difference shows the move that caused it.
            Assert.Equal((board.Serialize(), board.MoveCount, game.playerScore.Value, game.playerPowerupMeter.Value, game.CurrentLevelIndex),
                ((string)saved["Board"]!, (int)saved["MoveCount"]!, (int)saved["Score"]!, (int)saved["Powerup"]!, (int)saved["Level"]!));
        }
        Assert.DoesNotContain("syncClient", _heard);

        // The server has counted along.
        Run(3);
        int levels = _heard.Count(static command => command == "goToLevel");
        // At least one level must have been completed, or the comparison of the counts would be
        // empty.
        Assert.NotEqual(0, levels);
        var counts = new CachedUserVar(game.GameData!.persistentAchievementDataUserVarDefId);
        Assert.Equal((best, levels), (counts[(int)Match3AchievementType.HighScore], counts[(int)Match3AchievementType.CompleteOrders]));
    }

    private static void MoveOnce(Match3Game game)
    {
        var move = game.gameBoard.Board.AvailableMoves.First(static known => known.Cell2 is not null);
        game.gameBoard.Board.MoveCellTile(move.Cell1, move.Cell2!.X - move.Cell1.X, move.Cell2.Y - move.Cell1.Y);
        Settle(game);
    }

    [Fact]
    public void Players_who_buy_another_try_play_on()
    {
        var game = Join();
        // The levels are set once more after Join, which sets them without this limit, and before
        // the game starts. A single move then uses up the level.
        Match3Levels.Set(Server, moves: 1);
        // The player needs these to pay for the pack that is bought below.
        OnServer(() => Part<Goods>().Give(Me.UUID, CraftableItemDefDefines.CURRENCY_STARFRAGMENT, 9));
        Start(game);
        MoveOnce(game);
        Assert.Equal((GameBoardState.Done, true), (game.gameBoard.BoardState, game.ui.resultsScreen.SceneObject.Active));
        string pack = game.MinigameData!.retryPurchaseDefs[0].defID;
        NetworkManager.SendServerMessage(XtCmd.ShopBuyItem, new BuyItemRequest(pack, ShopDefDefines.MISCPURCHASES, 1));
        Until(() => game.gameBoard.BoardState == GameBoardState.Ready);
        Assert.Equal((1, false), (game.GetRetriesUsed(), game.ui.resultsScreen.SceneObject.Active));
        // The same screen is opened while the new moves are still unused, to read the text for
        // that case.
        game.ShowLevelProgress();
        string withMoves = game.ui.resultsScreen.retryText.Text;
        game.ui.resultsScreen.Hide();
        MoveOnce(game);
        Assert.Equal(GameBoardState.Done, game.gameBoard.BoardState);
        // More moves are promised only to players who have used all of theirs.
        Assert.Equal(("Another try", "5 more moves"), (withMoves, game.ui.resultsScreen.retryText.Text));
        // The server must have accepted the move after the purchase as well, or its board would be
        // one move behind.
        Assert.Equal(game.gameBoard.Board.Serialize(), (string)Saved()["Board"]!);
    }

    [Fact]
    public void After_a_lost_connection_the_game_goes_on_where_the_server_has_seen_it()
    {
        var game = Join();
        Start(game);
        MoveOnce(game);
        string known = game.gameBoard.Board.Serialize();
        OnServer(() => Part<Players>().Find(Me.UUID)!.Session.End("Test"));
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        // The server never hears of this move.
        MoveOnce(game);
        // The client has counted two moves by itself. The count falls back to 1 only when the
        // server's board arrives.
        Until(() => game.gameBoard.Board.MoveCount == 1, what: "the server's board");
        Assert.Equal(known, game.gameBoard.Board.Serialize());
        MoveOnce(game);
        // The count of 2 on the server shows that play goes on from the restored board and that
        // the lost move was not added.
        Until(() => (int)Saved()["MoveCount"]! == 2, what: "the next move");
        Assert.Single(_heard, "syncClient");
    }

    [Fact]
    public void A_game_goes_on_after_the_end_of_the_server_and_of_the_program()
    {
        var game = Join();
        Start(game);
        // The first level is played to its end, so that the saved game contains more than a fresh
        // start would.
        while (game.CurrentLevelIndex == 0)
        {
            MoveOnce(game);
            // The next level comes from the server.
            Run(game.levelTracker.AllObjectivesComplete ? 6 : 0);
        }
        var (tiles, score, moves, basket) = (game.gameBoard.Board.Serialize(), game.playerScore.Value, game.gameBoard.Board.MoveCount, Basket());
        // With an empty basket, the comparison at the end could not tell a restored one from a new
        // one.
        Assert.NotEqual("0", basket);
        ContinueServer();
        Restart();

        game = Join();
        // This command continues the saved game, where the one in Start would begin another.
        game.SendGameCommandGameContinue();
        Until(() => game.gameBoard.Board.MoveCount == moves);
        Assert.Equal((tiles, score, basket), (game.gameBoard.Board.Serialize(), game.playerScore.Value, Basket()));

        // The text of the basket is filled in when the results are shown, so the screen is opened
        // and closed before it is read.
        string Basket()
        {
            game.ShowLevelProgress();
            game.ui.resultsScreen.Hide();
            return game.ui.resultsScreen.likesText.Text;
        }
    }
}
