/*
 * Tests three small games: digging, matching three and remembering cards, and also KeyPlan, which
 * draws the boards for keys. Most tests start a game and call its methods directly, which leaves
 * out pointer and animation; those about focus, dragging and touch send real input and let frames
 * pass. Boards are drawn at random, so the tests either search for a cell with the wanted content
 * or overwrite the board with Fill. The tests of keys first clear the drawn ones and then add
 * their own, in an order that decides which key opens first.
 */
using static QGE_RememberTheEmbersObject.EMatchObjectType;
using static QuickGamesBase;
using EKeyState = MatchThreeCellController.EKeyState;

namespace Tamsel.QuickGames.Tests;

/// <summary>The rules of the small games with boards and cards.</summary>
public class BoardGameTests : SmallGameTest
{
    /// <summary>
    /// Numbers stand for cells with that many embers. Leaving after 3 and 1 keeps 3 + 1 = 4 embers
    /// but loses the rare find, while the bomb also takes the embers. A rare and an uncommon find
    /// count 3 together.
    /// </summary>
    [Theory]
    [InlineData("1 3 rare 3 bomb", EQuickGamesResults.LOSE, 0, 0)]
    [InlineData("3 1 rare close", EQuickGamesResults.LOSE, 4, 0)]
    [InlineData("0 take", EQuickGamesResults.WIN, 0, 0)]
    [InlineData("rare uncommon 3 take", EQuickGamesResults.WIN, 3, 3)]
    public void A_geyser_takes_everything_and_leaving_costs_the_finds(string dug, EQuickGamesResults result, int embers, int finds)
    {
        var game = Start<Digging>("Digging");
        var cells = game.SceneObject.GetAllInChildren<DiggingCellController>();
        Assert.Equal((16, 1, 7), (cells.Count, cells.Count(static cell => cell.IsBomb), cells.Count(static cell => cell.IsOpenable)));
        foreach (string what in dug.Split(' '))
        {
            if (what == "close")
                game.Close();
            else if (what == "take")
                game.BtnClicked_Take();
            else
            {
                // A number matches only plain cells, so that a case never digs up a find or the
                // bomb by accident.
                var cell = cells.Find(cell => what switch
                {
                    "bomb" => cell.IsBomb,
                    "rare" => cell.IsRare,
                    "uncommon" => cell.IsUncommon,
                    _ => !cell.IsBomb && !cell.IsRare && !cell.IsUncommon && cell.EmberValue == int.Parse(what),
                });
                // A cell is taken off the list once it is used, so the second 3 in a case finds
                // another cell. Collect is called directly and needs neither clicks nor a cell
                // that is openable.
                cells.Remove(cell!);
                game.Collect(cell!);
            }
        }
        Frames(2);
        Assert.Equal((EQuickGamesState.RESULTS, result, embers, finds),
            (game.QuickGamesState, game.QuickGamesResults, game.GameReward.embers, game.Finds));
    }

    [Fact]
    public void Nothing_is_dug_twice_and_a_deep_cell_takes_longer()
    {
        var game = Start<Digging>("Digging");
        var cell = game.SceneObject.GetAllInChildren<DiggingCellController>().Find(static cell => cell.EmberValue == 3)!;
        int clicks = 0;
        // Counts the clicks until the cell lies open: 3 for an ordinary cell, 5 for a difficult
        // one.
        for (; !cell.IsExposed; clicks++)
            cell.ButtonClicked();
        Assert.Equal(cell.IsDifficult ? 5 : 3, clicks);
        // Goes on clicking the open cell, now with a frame after each click, so that a delayed
        // second reward would show up too.
        for (int i = 0; i < 100; i++)
        {
            cell.ButtonClicked();
            Frames();
        }
        Assert.Equal(3, game.collectedEmbers);
    }

    [Fact]
    public void Arrow_keys_go_on_after_a_click_beside_the_cells()
    {
        Start<Digging>("Digging");
        Frames(2);
        var cell = Focus.Selected;
        // This point has nothing to select, so the click takes the focus away. The next arrow key
        // must bring back the same cell instead of moving on to its neighbour.
        Hand.PointAt(new Vector2(3, 3));
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        Assert.Null(Focus.Selected);
        Hand.Hold(Key.RightArrow);
        Hand.LetGo(Key.RightArrow);
        Frames(2);
        // Without this check the test would also pass if no cell had been selected at the start,
        // since null is the same as null.
        Assert.NotNull(cell);
        Assert.Same(cell, Focus.Selected);
    }

    [Fact]
    public void Every_board_has_three_closed_keys()
    {
        // The plan is random, so one draw would prove little.
        for (int i = 0; i < 300; i++)
        {
            List<(int X, int Y)> moved = [];
            int[][] plan = KeyPlan.Draw(5, 5, ordinary: 4, keys: 3, moved);
            Assert.Equal(3, moved.Count);
            // Kinds 0 to 3 are the ordinary pieces, 4 to 6 the keys. The list of moved pieces runs
            // the other way: its first entry belongs to kind 6, its last to kind 4.
            for (int kind = 4; kind < 7; kind++)
            {
                var places = (from y in Enumerable.Range(0, 5) from x in Enumerable.Range(0, 5) where plan[y][x] == kind select (x, y)).ToList();
                Assert.Equal(3, places.Count);
                Assert.Contains(moved[6 - kind], places);
                // The places are sorted by row and then by column, so the first and the last are
                // the ends. Three in one row at x 0, 1 and 2 span 2 and are a line; at 0, 1 and 3
                // they span 3 and are none.
                bool isLine = places.All(place => place.x == places[0].x) && places[2].y - places[0].y == 2
                    || places.All(place => place.y == places[0].y) && places[2].x - places[0].x == 2;
                Assert.False(isLine);
            }
        }
    }

    /// <summary>Fills the board with a pattern without lines, and puts the pieces of one kind on these places.</summary>
    private static void Fill(MatchThree game, params (int Kind, int X, int Y)[] pieces)
    {
        // Row 0 becomes 0 1 2 3 0 and row 1 becomes 2 3 0 1 2. Neighbours differ by 1 in a row and
        // by 2 in a column, so no two equal pieces touch. The tests use kinds 5 and 6, which the
        // pattern doesn't contain.
        foreach (var cell in game.cellControllers.SelectMany(static row => row))
            cell.SetType((cell.X + 2 * cell.Y) % 4);
        foreach (var (kind, x, y) in pieces)
            game.cellControllers[y][x].SetType(kind);
    }

    [Fact]
    public void Only_pieces_in_lines_of_three_glow()
    {
        var game = Start<MatchThree>("MatchThree");
        game.keyControllers.Clear();
        // An L, and a pair.
        Fill(game, (5, 0, 0), (5, 1, 0), (5, 2, 0), (5, 0, 1), (5, 0, 2), (6, 3, 4), (6, 4, 4));
        game.CheckMatches();
        var glowing = game.cellControllers.SelectMany(static row => row).Where(static cell => cell.IsMatched).Select(static cell => (cell.X, cell.Y));
        // The corner belongs to both lines but is listed once. The order is row by row, as the
        // cells are read.
        Assert.Equal([(0, 0), (1, 0), (2, 0), (0, 1), (0, 2)], glowing);
    }

    [Fact]
    public void Whoever_leaves_keeps_the_keys_that_are_open()
    {
        var game = Start<MatchThree>("MatchThree");
        game.keyControllers.Clear();
        // Kind 5 fills a line, while kind 6 has a gap at x = 2, so just one of the two keys opens
        // before the player leaves.
        Fill(game, (5, 0, 4), (5, 1, 4), (5, 2, 4), (6, 0, 0), (6, 1, 0), (6, 3, 0));
        game.AddKey(game.cellControllers[0][0]);
        game.AddKey(game.cellControllers[4][0]);
        game.CheckMatches();
        game.Close();
        Assert.Equal((EQuickGamesResults.WIN, 1), (game.QuickGamesResults, game.Finds));
        Press("DoneButton");
        Until(() => !game.Exists());
    }

    [Fact]
    public void The_hard_key_waits_for_the_easy_one_and_then_opens_with_it()
    {
        var game = Start<MatchThree>("MatchThree");
        game.keyControllers.Clear();
        Fill(game, (6, 0, 0), (6, 1, 0), (6, 2, 0), (5, 0, 4), (5, 1, 4), (5, 3, 4));
        var (hard, easy) = (game.cellControllers[0][0], game.cellControllers[4][0]);
        // The key added last is the first to open. The line of the hard key is complete from the
        // start, but it stays locked until the easy one has its turn.
        game.AddKey(hard);
        game.AddKey(easy);
        game.CheckMatches();
        Assert.Equal((EKeyState.LOCKED, EKeyState.LOCKED_NEXT_TARGET, 0), (hard.KeyState, easy.KeyState, game.keysCollected));
        game.cellControllers[4][2].SetType(5);
        game.CheckMatches();
        // One check opens both: the easy key is matched now, and the hard one, whose line was
        // already there, follows in the same call. With no key left the game is won.
        Assert.Equal((EKeyState.COLLECTING, EKeyState.COLLECTING, 2), (hard.KeyState, easy.KeyState, game.keysCollected));
        Assert.Equal(EQuickGamesResults.WIN, game.QuickGamesResults);
    }

    [Fact]
    public void The_next_key_stays_in_sight_if_a_piece_is_dragged_through_the_line()
    {
        var game = Start<MatchThree>("MatchThree");
        game.keyControllers.Clear();
        Fill(game, (6, 0, 0), (6, 1, 0), (6, 3, 0), (5, 0, 4), (5, 1, 4), (5, 2, 4));
        var (next, open) = (game.cellControllers[0][0], game.cellControllers[4][0]);
        game.AddKey(next);
        game.AddKey(open);
        game.CheckMatches();
        Assert.Equal((EKeyState.LOCKED_NEXT_TARGET, EKeyState.COLLECTING), (next.KeyState, open.KeyState));
        // The piece has left the line again before the key is in its slot.
        game.cellControllers[4][2].SetType(2);
        // The 2 that was set is what the pattern has at this place, (2 + 2 * 4) % 4, so it breaks
        // the line without making a new one. The check must not take back what the first one
        // decided.
        game.CheckMatches();
        Assert.Equal((EKeyState.LOCKED_NEXT_TARGET, EKeyState.COLLECTING), (next.KeyState, open.KeyState));
    }

    /// <summary>
    /// One place is about 108 wide: 40 is too short to change places, 108 moves the piece by one
    /// and 216 by two.
    /// </summary>
    [Theory]
    [InlineData(40, 0)]
    [InlineData(108, 1)]
    [InlineData(216, 2)]
    public void A_dragged_piece_stays_under_the_pointer(int way, int places)
    {
        var game = Start<MatchThree>("MatchThree");
        game.keyControllers.Clear();
        var piece = game.cellControllers[2][0];
        var pointer = new PointerEvent();
        game.CellClicked(piece, pointer);
        for (int moved = 0; moved < way; moved += 4)
        {
            // The game got this event object when the piece was clicked and isn't told about the
            // movement, so it has to read the position from it in each frame.
            pointer.Position += new Vector2(4, 0);
            Frames();
        }
        Frames(10);
        game.CellReleased(pointer);
        Assert.Equal((places, 2), (piece.X, piece.Y));
    }

    /// <summary>
    /// The first card of a pair starts the count and its partner ends it. MATCH2, two embers, an
    /// ingredient and MATCH2 give 2 embers and 1 find. An ember before any pair card loses, and so
    /// does a different second card, which also costs what was found between.
    /// </summary>
    [Theory]
    [InlineData(EQuickGamesResults.WIN, 2, 1, MATCH2, EMBER, EMBER, INGREDIENT, MATCH2)]
    [InlineData(EQuickGamesResults.WIN, 0, 0, MATCH1, MATCH1)]
    [InlineData(EQuickGamesResults.LOSE, 0, 0, EMBER)]
    [InlineData(EQuickGamesResults.LOSE, 0, 0, MATCH1, EMBER, INGREDIENT, MATCH3)]
    public void Embers_count_between_the_two_cards_of_a_pair(
        EQuickGamesResults result, int embers, int finds, params QGE_RememberTheEmbersObject.EMatchObjectType[] turned)
    {
        var game = Start<QGE_RememberTheEmbers>("RememberTheEmbers");
        foreach (var card in turned)
            game.FoundObject(card);
        Frames(60);
        Assert.Equal((result, embers, finds), (game.QuickGamesResults, game.GameReward.embers, game.Finds));
    }

    [Fact]
    public void Turned_tiles_do_not_sound_on()
    {
        var game = Start<QGE_RememberTheEmbers>("RememberTheEmbers");
        Run(1);
        Assert.Null(game.Get<TamselAudioBehaviour>()!.GetInfo("event:/World/GlowingStone"));
    }

    /// <summary>On slow machines, a quick drag begins and ends within one frame.</summary>
    [Fact]
    public void A_piece_follows_a_drag_within_one_long_frame()
    {
        var game = Start<MatchThree>("MatchThree");
        var piece = game.cellControllers[2][2];
        var place = (Rect)piece.Transform;
        // Pointer positions are in pixels of the screen, so the middle of the cell goes from its
        // own space to the world and then through the camera of the canvas.
        var middle = game.HUDElements!.Get<Canvas>()!.Camera!.WorldToScreen(place.ToWorld(new Vector3(place.Area.Center, 0)));
        Hand.PointAt(new Vector2(middle.X, middle.Y));
        Hand.Hold(MouseButton.Left);
        Hand.PointAt(new Vector2(middle.X + 80, middle.Y));
        Hand.LetGo(MouseButton.Left);
        // Press, movement and release all wait for this single frame. A game that only looked at
        // the pointer once per frame would miss the drag.
        Frame(0.1f);
        Until(() => piece.X == 3, 2);
    }

    [Fact]
    public void Each_thumb_moves_its_own_piece()
    {
        var game = Start<MatchThree>("MatchThree");
        game.keyControllers.Clear();
        var (first, next) = (game.cellControllers[0][0], game.cellControllers[3][3]);
        // Both points are taken before anything moves, because MiddleOf follows the cell to its
        // new place.
        var (from, then) = (MiddleOf(first), MiddleOf(next));
        Devices.Send(InputEvent.TouchDown(0, from));
        Frames(2);
        Devices.Send(InputEvent.TouchMove(0, from + new Vector2(80, 0)));
        Until(() => first.X == 1, 2);
        Run(0.3f);
        // The first finger is still down. The second piece must stay where it is until its own
        // finger moves, and must still obey that finger after the first one is lifted.
        Devices.Send(InputEvent.TouchDown(1, then));
        Run(0.3f);
        Assert.Equal((3, 3), (next.X, next.Y));
        Devices.Send(InputEvent.TouchUp(0));
        Frames(2);
        Devices.Send(InputEvent.TouchMove(1, then + new Vector2(80, 0)));
        Until(() => next.X == 4, 2);
        Devices.Send(InputEvent.TouchUp(1));
        Frames(2);

        Vector2 MiddleOf(MatchThreeCellController cell)
        {
            var place = (Rect)cell.Transform;
            var middle = game.HUDElements!.Get<Canvas>()!.Camera!.WorldToScreen(place.ToWorld(new Vector3(place.Area.Center, 0)));
            return new Vector2(middle.X, middle.Y);
        }
    }
}
