/*
 * Runs the match-3 board without scene or server and compares it with recorded results. Begin
 * joins a board to a Player, which takes the part of the game: it notes checksum and score and
 * tells the board when to go on. Play makes one move, and Settle ticks the board's own clock until
 * nothing moves, so no real time is involved. Since the id of a board determines its random
 * numbers, every checksum, score and seed can be compared exactly, and a change to the order of
 * random draws shows up here.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The board of the match-3 game. Client and server play on it, and must come to the same results on every machine.</summary>
public class Match3BoardTests
{
    private sealed class Player : IGameBoardWatcher
    {
        public int CurrentLevelIndex { get; init; }
        public int Score { get; private set; }
        public int Checksum { get; private set; }
        /// <summary>
        /// The board needs its watcher when it is made, so it can only be set afterwards. No move
        /// may be played before that.
        /// </summary>
        public GameBoard? Board { get; set; }

        /// <summary>
        /// The checksum is taken while the move is being sent, so it describes the board at that
        /// moment and not the one after the cascade.
        /// </summary>
        public void SendGameBoardMove(GameBoardMove inMove) => Checksum = Board!.CalculateBoardChecksum();
        /// <summary>
        /// The board waits for this call after a move. Without it, it would not become ready again.
        /// </summary>
        public void OnGameBoardMoveComplete(bool isMove) => Board!.ReadyForNextMove();
        public void OnScored(int points) => Score += points;
    }

    private static (GameBoard, Player) Begin(string id, int level = 0)
    {
        var player = new Player { CurrentLevelIndex = level };
        player.Board = new GameBoard(GameBoardSetup.Orchard, player);
        player.Board.InitializeGameBoard(id);
        return (player.Board, player);
    }

    /// <summary>
    /// A move is two cells, each as X and Y. The board wants the second as a distance: 2, 4, 1, 4
    /// becomes the cell (2, 4) and the step (-1, 0). A negative third number means that the tile is
    /// set off where it is.
    /// </summary>
    private static void Play(GameBoard board, int[] move)
    {
        var cell = board.GetCell(move[0], move[1])!;
        if (move[2] < 0)
            board.ActivateCellInPlace(cell);
        else
            board.MoveCellTile(cell, move[2] - move[0], move[3] - move[1]);
        Settle(board);
    }

    /// <summary>
    /// These three states are the ones in which tiles are still busy. The loop has no limit, so a
    /// board that never leaves them hangs the test.
    /// </summary>
    private static void Settle(GameBoard board)
    {
        while (board.BoardState is GameBoardState.Swapping or GameBoardState.Matching or GameBoardState.Dropping)
            board.Clock.Tick();
    }

    /// <summary>Each line is a board, a move (or nothing for the dizzy bird), and what comes of it.</summary>
    [Theory]
    // A booster appears on the tile that moved last, to the last digit.
    [InlineData("46222afd-89d6-7adc-fd59-a6a10ff9ee2d", 11, 1,
        "AgQEAAACBgAIBgQEAAQAAgIIAgYCAAQIBAIIBAAIBAACBAQACAQCAAYICAQCAAAGBAAGBgQAAgIGBAAEBAIIBg==",
        new[] { 1, 0, 1, 1 }, 2145932478, 540,
        "AgYEAAACBgAICAIGAAQAAgICCAQCAAQIAggIAAAIBAAGAAYECAQCAAQEAAYCAAAGBgIIFgQAAgICBgICCgIIBg==", 154095281284841)]
    // A flyer leaves a colour bomb in its way, and an egg hatches.
    [InlineData("9821e212-28ac-5e6d-92ea-4041d1f9c65f", 2, 0,
        "AgIIAggCAgQAFQAICCoCBgAGAAICBAAGBgIIAgQAACoICAAEAAYICAYGBAgCVgIABAAHBQIBBggFCQMHAQUJAw==",
        new[] { 5, 0, 5, 1 }, -1561403255, 360,
        "AgIIAghWAgQAFQAICAACBgAGAAICBAAGBgIIAgQGACoICAAEAAQICAYGBAgCBgIABAAHBQIIBggFCQMHAQgJAw==", 219036782635721)]
    // A twin trouble that comes back takes its cell before a new booster.
    [InlineData("f1c82a0f-89b6-ed4e-a951-01582933bc40", 2, 1,
        "CAYECAYIBgAAAAYCBAhABAYGCAQAAgYABAYIBgIABAQGQAIEAhgGBAIICAYECAg/PwAGAggGAAgCBAQCBAAABA==",
        new[] { 2, 4, 1, 4 }, -900110507, 1260,
        "CAYECAYIBgAABAYCBAhABAYCAggAAgYABAAACAIABAQGCAYAAhgGBAIGBgoECAg/PwAEAAgGAAgCCAIEBAAABA==", 209405348911482)]
    // A flyer that is hit by another turns.
    [InlineData("9a96c1a5-0fac-653b-f2b4-83dd9d504118", 5, 17,
        "BAgCBgYIKQYCAAgGBBcABAQICAoEAAoEPAoEBggIBAgGFgoVCAIECAAGAggECAIABAgKAgAACgYKCgIIAgACCA==",
        new[] { 1, 4, -1, -1 }, -2009116352, 840,
        "BAgCAAYIKQYCAAgKBBcABAQICAIEAAoEPAoEBAgIBAgABgIGBAgCAAQICggAAAoGCgoCAAIAAggCCAAEAAYABA==", 228774640536966)]
    // Two twin troubles go off again when nothing else happens.
    [InlineData("7a9f8b94-ee41-4bc7-7477-2342b12468f6", 1, 25,
        "CAYCAAgCBgICCAQIBAYAAAQAAgI/AgQABgYABAgIAgQCAj48AgQACAgCAAYCBAQABggCBAAIBAYCBAIABgYIBg==",
        new[] { 2, 4, 3, 4 }, -884609734, 2700,
        "CAgABAAEBgICBAIIAggAAAQGAgQICAQABggGCAIEAgQCCAIAAAgACAgEAAYIAAQABgIICAAABAYCAAgIAAYIBg==", 115659372848130)]
    // Two flyers clear a row and a column.
    [InlineData("34ef7085-c50f-d8d0-1ccf-e563960f7efa", 5, 25,
        "CAgCAgoECAYGVggECgIGAAQCBi0oBAAIBgAKBgAIBAQIAgIACgQGAAYEBgAGAggKCgoICgoIAAQECAACBAACAg==",
        new[] { 4, 2, 3, 2 }, 1349818845, 780,
        "CAgCAgoECAYGVggGCgIGAAYACgYACAQECAICCgoEBgAGBAYKBgIICgoKCAIKCAAEBAgACgQAAgIKAAAICgQKAA==", 188119517900366)]
    // A colour bomb turns all birds of a kind into flyers.
    [InlineData("c386bbc4-cd61-3e30-d8f1-6adf91b7584a", 0, 8,
        "BAIKAgQCAAYCCAYCCAQGCAYCCAAEBAYCAgoEFFYGCAIGBggEAAQIBAYCBgYIAgIECAQIAgIEBAoCCAYIAgIEAA==",
        new[] { 4, 3, 3, 3 }, 2123245934, 1560,
        "AggGAgQEBgACCgQEAAYICAYGCAYCBAgCBgIGAggCAgYIBAgIBgQAAgIIBgIGAggCAAIACAIIAgAEBAYIBAYIAA==", 83023277090134)]
    // Two colour bombs clear the board.
    [InlineData("e719d563-4d54-6136-b8e2-aa30dc415964", 5, 27,
        "CAAABgQAAgYEBAAIBgQICAYEAgAIAAQICAIGCFYIBgIKCAIGVgoGCgQCBAIIBggGCAgGAgACCgoABAAEBggACA==",
        new[] { 4, 3, 4, 4 }, -151305889, 4260,
        "BgoCAAYKAgYGAAYECAYCCAICBAgGCAQGBAIKAAQEBgIECgICCgoAAgYKCgYGBAYECAACCgACAggCAAoIAgoAAA==", 268194145808219)]
    // The dizzy bird shuffles column by column.
    [InlineData("7803a872-daed-85dd-ab94-42a63307f86e", 11, 0,
        "BggGBgICBAgABggsAggCCAYABgIIFAQCAgQAAgACCAYIAgIABAIEAgQGCAgGBAgEAgQIAgAIAggGBAYEBgICBg==",
        new int[0], 1886235573, 2220,
        "AAYGCAgAAgQCBgQCFAQGAgYACAgEBikGBggGBAQCBgYICAQICAQCCAIGBBcACAAKAAIGCAAECgIELAYGAgQACg==", 154268519417091)]
    public void A_move_has_one_result(string id, int level, int moves, string tiles, int[] move, int checksum, int score, string end, long seed)
    {
        var (board, player) = Begin(id, level);
        // The recorded tiles replace those that the id has made, while the random numbers still
        // come from the id.
        board.ResetBoardFromSerializedString(moves, tiles);
        if (move.Length > 0)
        {
            Play(board, move);
            Assert.Equal(checksum, player.Checksum);
        }
        else
        {
            // The shuffle is started directly and not as a move, so there is only its result to
            // compare.
            board.ScrambleTiles();
            Settle(board);
        }
        // The seed is compared too, because one draw more or less could leave the same tiles now
        // and still change every later move.
        Assert.Equal((score, end, seed), (player.Score, board.Serialize(), board.Random.Seed));
    }

    [Fact]
    public void A_game_is_the_same_everywhere()
    {
        var (board, player) = Begin("b0c2af23-372e-4629-a85b-c0e3252b682b");
        board.CreateEggTiles(6);
        // The checksum is compared before the level begins, so a difference in making the board is
        // told apart from one in playing it.
        Assert.Equal(-4424840, board.CalculateBoardChecksum());
        board.BeginLevel();
        var seen = new List<(int, int)>();
        string[] moves = "3 4 3 3, 2 4 2 5, 5 0 5 1, 4 4 3 4, 5 3 4 3, 3 3 4 3, 4 2 5 2, 4 1 4 0, 3 3 4 3, 2 5 1 5, 4 4 4 3, 3 6 3 5".Split(", ");
        foreach (string move in moves)
        {
            Play(board, [.. move.Split(' ').Select(int.Parse)]);
            // The score adds up over the game, while the checksum belongs to the start of the
            // move. The second move, for example, brings 360 - 300 = 60 points.
            seen.Add((player.Checksum, player.Score));
        }
        Assert.Equal(
        [
            (-4424839, 300), (-1140682115, 360), (-404254916, 5160), (-1365496780, 5940),
            (1111525589, 6900), (2021803412, 7260), (-1050270059, 8520), (-1866810499, 10080),
            (567965097, 10140), (-904350231, 10200), (709131515, 10260), (-262993590, 10800),
        ], seen);
    }

    [Fact]
    public void A_level_without_a_move_is_shuffled_until_there_is_one()
    {
        // The number goes into the id, which gives 40 different boards that are the same in every
        // run.
        for (byte i = 0; i < 40; i++)
        {
            var (board, _) = Begin($"{new Guid(i, 0, 0, new byte[8])}");
            // With so many eggs, a single shuffle often brings no move.
            board.CreateEggTiles(40);
            board.BeginLevel();
            Settle(board);
            // The level may not end up out of moves here, so shuffling has to go on until a move
            // exists.
            Assert.Equal(GameBoardState.Ready, board.BoardState);
        }
    }

    [Fact]
    public void Broken_boards_change_nothing()
    {
        var (board, _) = Begin("3f2504e0-4f89-41d3-9a0c-0305e82c3301");
        string before = board.Serialize();
        Assert.Throws<FormatException>(() => board.InitializeGameBoard("no id"));
        // In turn, these are no Base64 at all, three bytes, one byte less than the 64 cells need,
        // and the right length with a value that no tile may have.
        string[] texts = ["?", "AAAA", Convert.ToBase64String(new byte[63]), Convert.ToBase64String([.. Enumerable.Repeat((byte)15, 64)])];
        foreach (string broken in texts)
            Assert.Throws<FormatException>(() => board.ResetBoardFromSerializedString(3, broken));
        // A refused text must not leave half of its tiles or its move count of 3 behind, so the
        // whole board is compared with the one from before.
        Assert.Equal((before, 0), (board.Serialize(), board.MoveCount));
    }

    [Fact]
    public void Only_moves_that_do_something_are_played()
    {
        var (board, _) = Begin("3f2504e0-4f89-41d3-9a0c-0305e82c3301");
        // A board has 64 cells, so the eggs take all of them and leave no plain tile for the
        // special orders. Each tile must still have a health of 1.
        board.CreateEggTiles(64);
        board.CreateSpecialOrderTiles(64);
        Assert.All(board.Cells, static cell => Assert.Equal(1, cell.Tile!.Health));
        // Without any move, the level begins with new places for all tiles, but eggs stay eggs.
        board.BeginLevel();
        Assert.Equal(GameBoardState.Swapping, board.BoardState);
        Settle(board);
        // Eggs alone never make a move, so the shuffling has to give up at some point instead of
        // going on forever.
        Assert.Equal(GameBoardState.OutOfMoves, board.BoardState);

        // The same id fills the board afresh, which replaces the eggs with tiles that can be
        // played.
        board.InitializeGameBoard(board.GameBoardGuid);
        board.BeginLevel();
        string before = board.Serialize();
        // The test depends on this swap doing nothing, so that is made certain before it is tried.
        Assert.DoesNotContain(new GameBoardMove(board.GetCell(1, 0)!, board.GetCell(2, 0)), board.AvailableMoves);
        Play(board, [1, 0, 2, 0]);
        // Here, a plain tile is set off in its place, which does nothing without a booster.
        Play(board, [0, 0, -1, -1]);
        // Neither try may cost a move or leave tiles changed, and the board must accept the next
        // move at once.
        Assert.Equal((before, 0, GameBoardState.Ready), (board.Serialize(), board.MoveCount, board.BoardState));
    }
}
