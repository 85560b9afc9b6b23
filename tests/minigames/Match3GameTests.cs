/*
 * Plays 200 moves of match-3 on a client board and, after each settled move, compares it with the
 * state that the server keeps in its saved_games table. Join puts short levels into the server's
 * facts, enters the world, asks to join and only then builds the scene objects of the game. Start
 * begins a level and waits until the board is ready, and Settle runs frames until a move has
 * played out. The commands that the server sends gather in _heard, which the test reads at its
 * end.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Tamsel.Minigames.Tests;

/// <summary>Games of match-3 between the client and the server.</summary>
public class Match3GameTests : ItemsTest
{
    private const string Orchard = LevelDefDefines.CASUALGAME_MATCH3, Counters = "57111", SavedGame = "57114";

    private readonly List<string> _heard = [];

    private T Part<T>() where T : class => Server.Services.GetRequiredService<T>();

    /// <summary>Levels that are short, and have all kinds of orders.</summary>
    private void SetLevels()
    {
        // The cast holds only as long as the facts keep a Dictionary behind Match3. The entry is
        // replaced before the join, so the game begins with these numbers.
        var facts = Part<WorldFacts>();
        ((Dictionary<string, Match3Facts>)facts.Match3)[Orchard] = new Match3Facts
        {
            LevelGrowthRate = new Match3ScoreGrowth { StartingLevelScore = 1500 },
            SpecialOrders =
                [new Match3OrderBand { FromLevelNumber = 1, IsToLevelInfinite = true, Accessories = 40, Eggs = 40, LimitedMoves = 20, Combo = 40 }],
            SpecialOrderCountRanges =
            [
                new Match3OrderSizeBand
                {
                    // Where minimum and maximum are equal, the size is fixed, as with 30 moves and
                    // 40 moves in a combo. Accessories may still be 1 or 2.
                    FromLevelNumber = 1, IsToLevelInfinite = true,
                    MinimumAccessories = 1, MaximumAccessories = 2, MinimumEggRows = 1, MaximumEggRows = 1,
                    MinimumMoves = 30, MaximumMoves = 30, MinimumMovesInCombo = 40, MaximumMovesInCombo = 40,
                },
            ],
            PowerupIncrement = 0, PersistentAchievementDataUserVarDefId = Counters, SavedGameUserVarDefId = SavedGame,
        };
    }

    private Match3Game Join()
    {
        SetLevels();
        Enter();
        // The listener comes before the request, so that no command sent in answer to the join is
        // missed.
        CoreMessageManager.AddListener<CasualGameCommand>(command => _heard.Add(command.Command));
        MinigameXtHandler.RequestJoin(Orchard);
        Run(0.2f);
        return Build();
    }

    private static Match3Game Build()
    {
        var cell = new SceneObject("Cell").Add<Match3Cell>();
        var tile = new SceneObject("Tile").Add<Match3Tile>();
        var grid = new SceneObject("Grid").Add<Match3Grid>(made => made.cellPrefab = cell);
        var camera = new SceneObject("Camera");
        camera.Add<Camera>();
        // Six looks with the server numbers 0 to 5, so that each kind on the server has its tile
        // on the client.
        var looks = Enumerable.Range(0, 6).Select(static kind => new Match3TileType { typeValueOnServer = kind }).ToList();
        var board = new SceneObject("Board").Add<Match3GameBoard>(made =>
        {
            (made.grid, made.gridCamera, made.tilePrefab, made.spawnTiles) = (grid, camera.Add<Match3GridCamera>(), tile, looks);
            (made.colorBombTileType, made.specialOrderTiles) = (new Match3TileType(), [new Match3TileType()]);
        });
        var game = new SceneObject("Game").Add<Match3Game>(made =>
        {
            (made.LevelDefId, made.gameBoard) = (Orchard, board);
            (made.ui, made.levelTracker) = (new SceneObject("UI").Add<Match3UI>(), new SceneObject("Tracker").Add<Match3LevelObjectiveTracker>());
        });
        Frames(3);
        return game;
    }

    /// <summary>
    /// The row is picked by its owner alone, so this counts on one saved game for the player.
    /// </summary>
    private JsonNode Saved() => JsonNode.Parse(Part<Turns>().Take(() =>
        Part<Store>().First("SELECT state FROM saved_games WHERE owner = ?", static row => row.GetString(0), Me.UUID))!)!;

    private void Start(Match3Game game)
    {
        game.SendGameCommandGameStart();
        Until(() => game.gameBoard.BoardState == GameBoardState.Ready);
    }

    /// <summary>
    /// Runs at most 3000 frames of 0.1 seconds, which is 300 seconds of game time, and then returns
    /// without failing. Done and OutOfMoves count as rest too, because a move can end the level.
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
        // A fixed seed makes the same choices in each run, so a failure can be repeated.
        var random = new Random(7);
        Start(game);
        // Taken once and used for all levels, so the game must keep the same board object when a
        // new level starts.
        var board = game.gameBoard.Board;
        int levels = 0;
        for (int move = 0; move < 200; move++)
        {
            if (board.BoardState == GameBoardState.Done)
                Start(game);
            // A full meter is spent in place of a move. The round skips the comparison, and the
            // one after the next move covers its effect.
            if (game.playerPowerupMeter.Value >= Match3Rules.PowerupMax)
            {
                game.OnPowerupUsed();
                Settle(game);
                continue;
            }
            // Boosters make the longest cascades.
            var all = board.AvailableMoves;
            // Cell2 is null for moves made in place, and the comparison with true then gives
            // false.
            var boosted = all.Where(static known => known.Cell1.Tile!.IsBoosted || known.Cell2?.Tile!.IsBoosted == true).ToList();
            var chosen = boosted.Count > 0 && random.Next(3) == 0 ? boosted[random.Next(boosted.Count)] : all[random.Next(all.Count)];
            // A swap is given as an offset: from column 2 to column 3 in the same row it is 1, 0.
            if (chosen.Cell2 is { } other)
                board.MoveCellTile(chosen.Cell1, other.X - chosen.Cell1.X, other.Y - chosen.Cell1.Y);
            else
                board.ActivateCellInPlace(chosen.Cell1);
            Settle(game);
            levels = Math.Max(levels, game.CurrentLevelIndex);
            var saved = Saved();
            Assert.Equal((board.Serialize(), board.MoveCount, game.playerScore.Value, game.playerPowerupMeter.Value, game.CurrentLevelIndex),
                ((string)saved["Board"]!, (int)saved["MoveCount"]!, (int)saved["Score"]!, (int)saved["Powerup"]!, (int)saved["Level"]!));
        }
        // Shows that the comparisons went on over several levels and not just the first.
        Assert.True(levels > 2);
        Assert.DoesNotContain("syncClient", _heard);
    }
}
