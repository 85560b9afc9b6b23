/*
 * Tests the match-3 server through plain network messages, so that a test can send what the real
 * client would not. A Rival keeps its own GameBoard, built in Begin from the server's startGame
 * answer, and plays on it without waiting for any animation. The board calls back into the Rival
 * with each move, and the Rival sends it on with a checksum. If the server doesn't agree, it
 * answers with syncClient and its own state, which Answer waits for. A guest has to join the game
 * before the server takes its words.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The server's side of match-3, when clients don't keep to the rules.</summary>
public class Match3ServerTests : NetTest
{
    private const string Orchard = LevelDefDefines.CASUALGAME_MATCH3;

    /// <summary>A client without pictures, which does what it likes.</summary>
    private sealed class Rival(Guest guest) : IGameBoardWatcher
    {
        public int CurrentLevelIndex => 0;
        public GameBoard? Board { get; private set; }

        public void Say(params string[] words) => guest.Send(XtCmd.MinigameMessage, words);

        /// <summary>
        /// Rebuilds the server's board from its answer. The fields are read in the order they were
        /// written: the board, its checksum, then the list of objectives.
        /// </summary>
        public void Begin(XtReader answer)
        {
            Board = new GameBoard(GameBoardSetup.Orchard, this);
            Board.InitializeGameBoard(answer.ReadString());
            int checksum = answer.ReadInt();
            // Eggs and special orders change tiles on the board, so they have to be placed in the
            // order of the list before the checksum can agree.
            foreach (var (type, value) in Match3LevelObjectiveTrackingInfo.ReadList(answer).Select(static tracked => tracked.objective))
            {
                if (type == Match3LevelObjectiveType.RemoveBlockers)
                    Board.CreateEggTiles(value);
                else if (type == Match3LevelObjectiveType.SpecialOrder)
                    Board.CreateSpecialOrderTiles(value);
            }
            Assert.Equal(checksum, Board.CalculateBoardChecksum());
            Board.BeginLevel();
        }

        /// <returns>How many seconds a player needs to see the move. The server takes none before.</returns>
        public float Move()
        {
            // The board runs on its own clock, which is ticked by hand below. A move that would
            // take seconds on screen is over at once, and the difference in frames tells how long
            // a player would have watched.
            long start = Board!.Clock.Frame;
            var move = Board.AvailableMoves.First(static known => known.Cell2 is not null);
            Board.MoveCellTile(move.Cell1, move.Cell2!.X - move.Cell1.X, move.Cell2.Y - move.Cell1.Y);
            while (Board.BoardState != GameBoardState.Ready)
                Board.Clock.Tick();
            return (Board.Clock.Frame - start) * GameBoardClock.FrameTime;
        }

        /// <summary>
        /// Called by the board during MoveCellTile. Cell2 is there because Move picks only moves
        /// with two cells.
        /// </summary>
        void IGameBoardWatcher.SendGameBoardMove(GameBoardMove move) => Say("move", $"{Board!.CalculateBoardChecksum()}",
            $"{move.Cell1.X}", $"{move.Cell1.Y}", $"{move.Cell2!.X}", $"{move.Cell2.Y}");

        /// <summary>
        /// There are no pictures to wait for, so the board is told at once to get ready. Move's
        /// loop ends when it is.
        /// </summary>
        void IGameBoardWatcher.OnGameBoardMoveComplete(bool isMove) => Board!.ReadyForNextMove();
    }

    /// <summary>
    /// Takes one message at each try and drops those with another command. The command itself has
    /// been read by then, so the caller's next read gives the first field after it.
    /// </summary>
    private XtReader Answer(Guest guest, string command)
    {
        XtReader? found = null;
        Until(() => (found = guest.Take(XtCmd.MinigameMessage)) is not null && found.ReadString() == command, what: command);
        return found!;
    }

    [Fact]
    public void Clients_with_a_wrong_board_or_impossible_moves_are_corrected()
    {
        StartGame();
        Match3Levels.Set(Server);
        var guest = Enter(SeedAccounts.Friend);
        var rival = new Rival(guest);
        guest.Send(XtCmd.MinigameJoin, Orchard);
        // There is no game yet.
        rival.Say("move", "1", "0", "0", "0", "1");
        rival.Say("startGame");
        rival.Begin(Answer(guest, "startGame"));
        // The board before any move. Each correction has to bring back exactly this one, which
        // shows that none of the wrong messages changed it.
        string first = rival.Board!.Serialize();

        // A made-up checksum, a swap between far corners, cells outside the board, and a bird set
        // off without cause. The server has to answer each with its own state.
        string[][] wrong =
        [
            ["move", "1", "0", "0", "0", "1"], ["move", $"{rival.Board.CalculateBoardChecksum(1)}", "0", "0", "7", "7"],
            ["move", $"{rival.Board.CalculateBoardChecksum(1)}", "0", "99", "-1", "-1"], ["dizzyBird", $"{rival.Board.CalculateBoardChecksum()}"],
        ];
        foreach (string[] words in wrong)
        {
            rival.Say(words);
            var correction = Answer(guest, "syncClient");
            // The first number is the count of moves, which is still 0.
            Assert.Equal((0, 0, 0, 0, first),
                (correction.ReadInt(), correction.ReadInt(), correction.ReadInt(), correction.ReadInt(), correction.ReadString()));
            Run(1.5f);
        }
        // Too few fields, letters for numbers, a number too large for an int, an empty word and a
        // field too many. None of these may stop the server, as the moves below still have to be
        // played.
        string[][] nonsense = [["move"], ["move", "a", "b", "c", "d", "e"], ["redeemPiece", "-1", "99999999999"], [""], ["startGame", "1"]];
        foreach (string[] words in nonsense)
            rival.Say(words);
        Run(1.5f);
        // Throws away what has come so far, so that the next syncClient belongs to the moves
        // below.
        guest.Pump().Received.Clear();

        // The first moves are played. Nobody can have seen them all in this time.
        for (int i = 0; i < 10; i++)
            rival.Move();
        // The ten moves are sent in an instant, so the server must stop following after the first
        // few and say how many it took.
        int moves = Answer(guest, "syncClient").ReadInt();
        Assert.InRange(moves, 1, 5);
    }

    /// <summary>Clients tell the time of each move themselves.</summary>
    [Fact]
    public void All_moves_together_take_no_longer_than_the_player_was_there()
    {
        StartGame();
        // With 50 moves allowed, the level can't end within the 40 that are sent.
        Match3Levels.Set(Server, moves: 50);
        var guest = Enter(SeedAccounts.Friend);
        var rival = new Rival(guest);
        guest.Send(XtCmd.MinigameJoin, Orchard);
        rival.Say("startGame");
        rival.Begin(Answer(guest, "startGame"));
        Run(20);
        // The time at which each move would be over if the player watched them one after another.
        float[] ends = new float[40];
        for (int i = 0; i < ends.Length; i++)
        {
            float begin = i == 0 ? 0 : ends[i - 1];
            // The time is sent in milliseconds and rounded up, so it is never earlier than the end
            // of the move before. The single steps therefore look right, and only their sum is too
            // long.
            guest.Send(XtCmd.ClientTime, $"{(int)Math.Ceiling(begin * 1000)}");
            ends[i] = begin + rival.Move();
        }
        int moves = Answer(guest, "syncClient").ReadInt();
        // About 20 seconds have passed, and 22 leaves some room. If each move took 3 seconds,
        // seven would end before 22, and one more could have begun, so at most 8 are allowed.
        Assert.InRange(moves, 2, ends.Count(static end => end < 22) + 1);
    }

    private static readonly string[] _packs = ["57210", "57211", "57212"];

    [Fact]
    public void Players_can_buy_another_try_after_the_end_and_only_then()
    {
        StartGame();
        // One move per level, so the game is over after the first.
        Match3Levels.Set(Server, moves: 1);
        var guest = Enter(SeedAccounts.Friend);
        var friend = Part<Players>().All.Single();
        int Count(string thing) => OnServer(() => Part<Goods>().CountOf(friend.Uuid, thing));
        // The player may already own some, so the check at the end compares with this number.
        int before = Count(CraftableItemDefDefines.CURRENCY_STARFRAGMENT);
        OnServer(() => Part<Goods>().Give(friend.Uuid, CraftableItemDefDefines.CURRENCY_STARFRAGMENT, 20));
        var rival = new Rival(guest);
        guest.Send(XtCmd.MinigameJoin, Orchard);
        rival.Say("startGame");
        rival.Begin(Answer(guest, "startGame"));

        // Waits for the shop's answer. A syncClient for the same purchase is sent earlier, so
        // GoesOn can then look once without waiting.
        void Buy(int pack)
        {
            guest.Send(XtCmd.ShopBuyItem, _packs[pack], ShopDefDefines.MISCPURCHASES, "1");
            Expect(guest, XtCmd.ShopBuyItem);
        }

        // The server's board comes before the thing that was bought.
        bool GoesOn() => guest.Take(XtCmd.MinigameMessage) is { } answer && answer.ReadString() == "syncClient";

        // The game isn't over yet.
        Buy(0);
        Assert.False(GoesOn());
        float shown = rival.Move();
        // The client offers the second try, because the player already has the first one.
        Buy(1);
        Assert.True(GoesOn());
        // The server takes no move before the last one could have been seen, so the test waits
        // that long and a second more.
        Run(shown + 1);
        rival.Move();
        // Nobody goes on a second time for the price of the first.
        Buy(0);
        Assert.False(GoesOn());
        // Only the try that was of use has cost anything. A new game begins with none.
        Assert.Equal((1, 20 - 2), (Count("57213"), Count(CraftableItemDefDefines.CURRENCY_STARFRAGMENT) - before));
        rival.Say("startGame");
        // The answer shows that the new game has begun, so the count is read after the tries were
        // taken away.
        Answer(guest, "startGame");
        Assert.Equal(0, Count("57213"));
    }

    [Fact]
    public void A_saved_game_that_cannot_be_read_gives_way_to_a_new_one()
    {
        StartGame();
        var guest = Enter(SeedAccounts.Friend);
        // Writes a state with nothing but an id, before the guest joins. The request to continue
        // must then be answered with startGame, and Begin checks that the new board is whole.
        OnServer(() => Part<Store>().Run("INSERT INTO saved_games (owner, level, state) VALUES (?, ?, ?)",
            Part<Players>().All.Single().Uuid, Orchard, """{"Id":"1"}"""));
        guest.Send(XtCmd.MinigameJoin, Orchard);
        var rival = new Rival(guest);
        rival.Say("continueGame");
        rival.Begin(Answer(guest, "startGame"));
    }

    [Fact]
    public void Pieces_of_a_picture_are_placed_once_and_only_if_they_are_earned()
    {
        StartGame();
        var game = Part<WorldFacts>().Match3[Orchard];
        var guest = Enter(SeedAccounts.Friend);
        var friend = Part<Players>().All.Single();
        guest.Send(XtCmd.MinigameJoin, Orchard);
        var rival = new Rival(guest);
        // The keys are pieces counted over all pictures: picture * PiecesOfPuzzle + piece.
        Dictionary<int, long> Placed() =>
            OnServer(() => Part<UserVars>().GetAll(friend.Uuid, game.PuzzlePieceRedemptionStatusUserVarDefId));

        rival.Say("redeemPiece", "0", "0");
        // This piece isn't earned, so there is no change to wait for, and the test gives the
        // server a moment before it looks.
        Run(0.2f);
        Assert.Empty(Placed());
        OnServer(() =>
        {
            // Raises each count of the second picture to its threshold, which earns all its pieces
            // at once.
            foreach (var piece in game.AchievementPuzzles[1].Achievements)
                Part<UserVars>().Set(friend, game.PersistentAchievementDataUserVarDefId, piece.Threshold, game.IndexOf(piece.AchievementType));
        });
        for (int piece = 0; piece < Match3Rules.PiecesOfPuzzle; piece++)
        {
            // Before each piece, no prize may have come yet: it belongs to the full picture.
            Assert.Null(guest.Take(XtCmd.MinigamePrize));
            rival.Say("redeemPiece", "1", $"{piece}");
            Until(() => Placed().ContainsKey(Match3Rules.PiecesOfPuzzle + piece));
        }
        Assert.Equal(Enumerable.Range(Match3Rules.PiecesOfPuzzle, Match3Rules.PiecesOfPuzzle), Placed().Keys.Order());
        var prize = new MinigamePrizeMessage(Expect(guest, XtCmd.MinigamePrize));
        // One item from the list for pictures, at index 1, the picture just filled.
        Assert.Equal((1, Match3Rules.PUZZLE_PRIZE_LIST_INDEX, 1), (prize.ItemCount, prize.PrizeIndex1, prize.PrizeIndex2));
        // Placing a piece again must not bring the prize a second time.
        rival.Say("redeemPiece", "1", "3");
        Run(0.2f);
        Assert.Null(guest.Take(XtCmd.MinigamePrize));
    }

    [Fact]
    public void Pieces_that_were_earned_by_a_count_over_all_games_can_still_be_placed()
    {
        StartGame();
        var game = Part<WorldFacts>().Match3[Orchard];
        var guest = Enter(SeedAccounts.Friend);
        var friend = Part<Players>().All.Single();
        OnServer(() =>
        {
            // The counts are stored and Store.KeepPieces is run before the join, so the game sees
            // the result of both.
            Part<UserVars>().Set(friend, game.PersistentAchievementDataUserVarDefId,
                [new((int)Match3AchievementType.MakeFlyers, 25, 0), new((int)Match3AchievementType.MakeBombBirds, 79, 0),
                    new((int)Match3AchievementType.HatchPowerups, 100, 0), new((int)Match3AchievementType.HatchPowerups_SingleGame, 9, 0)]);
            Part<Store>().Run(Store.KeepPieces);
        });
        guest.Send(XtCmd.MinigameJoin, Orchard);
        var rival = new Rival(guest);
        foreach (var (picture, piece) in new[] { (0, 13), (1, 9), (2, 8) })
            rival.Say("redeemPiece", $"{picture}", $"{piece}");
        Run(0.5f);
        // Of the three pieces asked for, two are placed. Key 13 is piece 13 of picture 0.
        Assert.Equal([13, 40], OnServer(() => Part<UserVars>().GetAll(friend.Uuid, game.PuzzlePieceRedemptionStatusUserVarDefId)).Keys.Order());
        Assert.Equal(9, OnServer(() => Part<UserVars>().Get(friend.Uuid, game.PersistentAchievementDataUserVarDefId, 53)));
    }

    [Fact]
    public void A_level_with_several_orders_counts_for_each_of_them()
    {
        var counts = new Match3Counts();
        counts.AddLevel([.. new[] { Match3LevelObjectiveType.Score, Match3LevelObjectiveType.SpecialOrder, Match3LevelObjectiveType.Moves }
            .Select(static kind => new Match3LevelObjectiveTrackingInfo(new Match3LevelObjective(kind, 1)))]);
        // Three objectives in one level raise four counts, as the special order and the limit on
        // moves also make a combination. The keys are sorted, so the expected list has to follow
        // the order of the enum.
        Assert.Equal([Match3AchievementType.CompleteOrders, Match3AchievementType.CompleteSpecialOrders, Match3AchievementType.CompleteRushHourOrders,
            Match3AchievementType.CompleteComboOrders], counts.New.Keys.Order());
    }
}
