/*
 * Makes new boosters out of matches, joins two boosters into one, and plays what happens when
 * boosters go off. In each round of matches the board calls Begin, then Prepare for each match and
 * Queue for boosted tiles that are matched, waits for GoOff, and ends with PlaceNew. Between these
 * calls, _activated holds the boosters still to go off and _new those still to be placed. Combine
 * runs before such a round and leaves the upgraded cells in CreatedForMove, which the board passes
 * to its match search. The effects are coroutines on the board's clock, so their order and their
 * waits in frames are part of the result.
 */
using MimicJava;
using Run = GameBoardClock.Run;
using Wait = GameBoardClock.Wait;

/// <summary>Makes boosters, joins them and lets them go off.</summary>
internal sealed class GameBoardBoosters(GameBoard board)
{
    /// <summary>
    /// Seconds before each upgrade starts, the first included. Upgrades may overlap, as none waits
    /// for the one before.
    /// </summary>
    private const float TimeBetweenUpgrades = 0.1f;

    /// <summary>The tiles that a booster has hit so far, and the booster that follows it.</summary>
    private sealed class Effect(GameBoardCell cell)
    {
        /// <summary>
        /// Where the booster went off: the centre of its rows, columns or rings, and the place for
        /// NewTile.
        /// </summary>
        public GameBoardCell Cell { get; } = cell;
        /// <summary>
        /// Shared by all handlers of one booster. An egg that only loses a shell counts too.
        /// Activate turns the sum into points once all handlers have ended.
        /// </summary>
        public int Hits { get; set; }
        public GameBoardTile? NewTile { get; set; }
    }

    /// <summary>Boosters that wait to go off.</summary>
    private readonly Queue<(GameBoardCell Cell, GameBoardTile Tile)> _activated = [];
    /// <summary>
    /// PlaceNew works through this list in order, so earlier entries have the first choice of a
    /// free cell.
    /// </summary>
    private readonly List<(GameBoardCell Cell, GameBoardTile Tile)> _new = [];
    private IGameBoardWatcher Watcher => board.Watcher;

    /// <summary>Cells that have got a booster because the player has joined a colour bomb with another one.</summary>
    public List<GameBoardCell> CreatedForMove { get; } = [];

    /// <summary>
    /// The board must read this before it starts GoOff, which empties the queue.
    /// </summary>
    public bool HasActivated => _activated.Count > 0;
    public bool HasNew => _new.Count > 0;

    /// <summary>
    /// Drops what is left of the last round. CreatedForMove is not touched here; Combine clears it.
    /// </summary>
    public void Begin()
    {
        _activated.Clear();
        _new.Clear();
    }

    /// <summary>Makes the boosters that come of a match. They appear when its tiles are gone.</summary>
    public void Prepare(GameBoardMatch match)
    {
        foreach (var (cell, booster) in match.Boosters)
        {
            // Another match may have taken the tile.
            var kind = booster.Type == BoosterType.ColorBomb ? board.Setup.ColorBomb
                : cell.Tile?.Kind ?? match.Select(static other => other.Tile?.Kind).FirstOrDefault(static kind => kind is not null);
            // If no tile of the match is left, there is no kind to take, and no booster comes of
            // it. A colour bomb brings its own kind, so it is made even then.
            if (kind is not null)
                _new.Add((cell, Make(kind, booster.Type)));
        }
    }

    private static GameBoardTile Make(GameBoardTileKind kind, BoosterType booster) =>
        new(kind) { Booster = booster, BoosterUnderlyingTileType = kind };

    public void PlaceNew()
    {
        foreach (var (cell, tile) in _new)
        {
            // The cell can be full because an egg there has only lost a shell, or because an
            // earlier entry has taken it. Of two boosters for the same cell, the first gets it and
            // the second moves to an empty neighbour.
            if ((cell.Tile is null ? cell : FindNextBoosterPosition(cell)) is not { } free)
            {
                Watcher.OnBoosterDiscarded(tile.Booster, cell);
                continue;
            }
            board.PutTile(tile, free);
            tile.View?.PlayBoosterSpawnInFx();
            // Delayed boosters are not reported as added, to match TellRemoved, which reports no
            // removal for them.
            if (!tile.Booster.IsDelayed())
                Watcher.OnBoosterAdded(tile);
        }
        _new.Clear();
    }

    /// <summary>
    /// The fixed order north, south, east, west decides between several empty cells. A neighbour
    /// that is null fails the pattern, so it does not pass for an empty cell.
    /// </summary>
    private static GameBoardCell? FindNextBoosterPosition(GameBoardCell cell) =>
        new[] { cell.North, cell.South, cell.East, cell.West }.FirstOrDefault(static near => near is { Tile: null });

    public void Queue(GameBoardCell cell, GameBoardTile tile)
    {
        // Two effects can reach a booster before either removes it; it must still go off only once
        // for them. This looks only at boosters that are still waiting.
        if (!_activated.Contains((cell, tile)))
            _activated.Enqueue((cell, tile));
    }

    /// <summary>Lets the waiting boosters go off, one each frame, and then those that they have hit.</summary>
    public IEnumerator<Wait> GoOff()
    {
        // Boosters that are hit while the last runs of a round finish are queued again, and so
        // start another round.
        while (_activated.Count > 0)
        {
            var (effects, runs) = (new List<Effect>(), new List<Run>());
            // Boosters that running effects add during this loop still join the same round.
            while (_activated.Count > 0)
            {
                yield return board.Clock.Frames(1);
                var (cell, tile) = _activated.Dequeue();
                effects.Add(new Effect(cell));
                runs.Add(board.Clock.Start(Activate(tile, effects[^1])));
            }
            yield return GameBoardClock.Ends(runs);
            foreach (var effect in effects)
            {
                // Following boosters go before those that came of matches, and later ones before
                // earlier ones: with M in the list, effects A and B give B, A, M.
                if (effect.NewTile is { } tile)
                    _new.Insert(0, (effect.Cell, tile));
            }
        }
    }

    private IEnumerator<Wait> Activate(GameBoardTile tile, Effect effect)
    {
        // Kept in a local, so that the steps after the wait use the type with which the booster
        // went off.
        var type = tile.Booster;
        tile.View?.ActivateBoosterTile();
        TellRemoved(tile);
        if (type == BoosterType.Combo_DoubleColorBomb)
            Watcher.OnBoosterCombo(type);
        // All handlers run side by side, and points and follow-ups wait for the last of them.
        yield return GameBoardClock.Ends([.. HandlersOf(type, tile, effect).Select(board.Clock.Start)]);

        // The delayed types are not listed here, so the chain ends with the second explosion.
        if (type is BoosterType.TwinTrouble or BoosterType.Combo_DoubleTwinTrouble)
        {
            effect.NewTile = Make(tile.Kind,
                type == BoosterType.TwinTrouble ? BoosterType.DelayedTwinTrouble : BoosterType.DelayedDoubleTwinTrouble);
        }
        // The double colour bomb was already reported before its effect; the other combinations
        // follow after theirs.
        if (type.GetBoosterUsageType() == BoosterUsageType.Combo && type != BoosterType.Combo_DoubleColorBomb)
            Watcher.OnBoosterCombo(type);
        if (effect.Hits > 0)
            Watcher.OnScored(effect.Hits * board.Setup.BaseBoosterTileRemoveScore);
        tile.View?.RemoveBoosterTile();
        // OnCellMatched reports no kind for a boosted tile, so colour bombs are reported here.
        for (int i = 0; i < (type == BoosterType.Combo_DoubleColorBomb ? 2 : type.IsAnyColorBomb() ? 1 : 0); i++)
            Watcher.OnTileRemoved(tile.Kind);
    }

    /// <summary>
    /// Counts a joined booster as its parts: a flyer with a twin trouble gives one of each. Flyers
    /// are reported as horizontal whatever their direction. Types not listed, such as delayed ones,
    /// report nothing here.
    /// </summary>
    private void TellRemoved(GameBoardTile tile)
    {
        int flyers = tile.Booster switch
        {
            BoosterType.FlyerHorizontal or BoosterType.FlyerVertical or BoosterType.Combo_FlyerTwinTrouble => 1,
            BoosterType.Combo_DoubleFlyer => 2,
            _ => 0,
        };
        int twins = tile.Booster switch
        {
            BoosterType.TwinTrouble or BoosterType.Combo_FlyerTwinTrouble => 1,
            BoosterType.Combo_DoubleTwinTrouble => 2,
            _ => 0,
        };
        for (int i = 0; i < flyers; i++)
            Watcher.OnBoosterRemoved(tile.Kind, BoosterType.FlyerHorizontal);
        for (int i = 0; i < twins; i++)
            Watcher.OnBoosterRemoved(tile.Kind, BoosterType.TwinTrouble);
    }

    private IEnumerable<IEnumerator<Wait>> HandlersOf(BoosterType type, GameBoardTile tile, Effect effect)
    {
        IEnumerator<Wait> Row(int y) => HandleFlyer(effect.Cell.X, y, BoosterType.FlyerHorizontal, tile, effect);
        IEnumerator<Wait> Column(int x) => HandleFlyer(x, effect.Cell.Y, BoosterType.FlyerVertical, tile, effect);
        var (x, y) = (effect.Cell.X, effect.Cell.Y);
        // The order of the arms matters: the exact types must come before the broader checks that
        // would also accept them. A flyer joined with a twin trouble at (3, 0) gets rows 0, 1 and
        // -1 and columns 3, 4 and 2; HandleFlyer ends at once for row -1.
        return type switch
        {
            BoosterType.FlyerHorizontal => [Row(y)],
            BoosterType.FlyerVertical => [Column(x)],
            BoosterType.Combo_DoubleFlyer => [Row(y), Column(x)],
            BoosterType.Combo_FlyerTwinTrouble => [Row(y), Column(x), Row(y + 1), Row(y - 1), Column(x + 1), Column(x - 1)],
            BoosterType.Combo_DoubleColorBomb => [HandleDoubleColorBomb(effect)],
            _ when type.IsAnyColorBomb() => [HandleColorBomb(tile, effect)],
            BoosterType.TwinTrouble or BoosterType.DelayedTwinTrouble => [HandleTwinTrouble(tile, effect, doLargeExplosion: false)],
            _ when type.IsTwinTrouble() => [HandleTwinTrouble(tile, effect, doLargeExplosion: true)],
            _ => [],
        };
    }

    /// <summary>Colour bombs and the things that must reach the ground withstand all boosters.</summary>
    private bool BoosterCanRemoveTile(GameBoardTile? tile) =>
        tile is { BoosterActivatedByUserOnly: false } && tile.Kind != board.Setup.SpecialOrder;

    /// <summary>Hits a tile that is still there. Two boosters can reach it in the same frame.</summary>
    private void Hit(GameBoardCell cell, GameBoardTile tile, Effect effect, bool isColorBomb = false)
    {
        if (cell.Tile != tile)
            return;
        Watcher.OnPointsShown(board.Setup.BaseBoosterTileRemoveScore, cell, tile, isMatch: false);
        // Neighbours are not attacked, so an egg beside the hit cell keeps its shell.
        board.OnCellMatched(cell, clearedByPeacock: isColorBomb);
        effect.Hits++;
    }

    /// <summary>
    /// Hit only takes the tile away. Without this call, a booster that is hit would vanish without
    /// going off.
    /// </summary>
    private void QueueIfBoosted(GameBoardCell cell, GameBoardTile tile)
    {
        if (tile.IsBoosted)
            Queue(cell, tile);
    }

    private IEnumerator<Wait> HandleFlyer(int x, int y, BoosterType type, GameBoardTile flyer, Effect effect)
    {
        if (board.GetCell(x, y) is null)
            yield break;
        flyer.View?.PlayBoosterFx(type, x, y);
        // The line is taken from the edge, so it does not depend on where the flyer stands.
        var line = type == BoosterType.FlyerHorizontal
            ? board.GetCell(0, y)!.GetCellConnection(Match3CellConnection.Row) : board.GetCell(x, 0)!.GetCellConnection(Match3CellConnection.Column);
        foreach (var cell in line)
        {
            // Skipped cells cost no frame, so a line with gaps is cleared sooner.
            if (!BoosterCanRemoveTile(cell.Tile))
                continue;
            var tile = cell.Tile!;
            // A flyer that is hit flies across, and not along the same line again.
            if (tile.Booster == type)
            {
                // Must happen before the tile is queued and goes off. A horizontal flyer hit in
                // column 4 by another one turns vertical and clears column 4.
                tile.Booster = type == BoosterType.FlyerHorizontal ? BoosterType.FlyerVertical : BoosterType.FlyerHorizontal;
                tile.View?.UpdateTileType();
            }
            QueueIfBoosted(cell, tile);
            yield return board.Clock.Frames(1);
            Hit(cell, tile, effect);
        }
    }

    private IEnumerator<Wait> HandleTwinTrouble(GameBoardTile twin, Effect effect, bool doLargeExplosion)
    {
        twin.View?.PlayBoosterFx(twin.Booster, effect.Cell.X, effect.Cell.Y);
        Watcher.OnExplosion();
        yield return board.Clock.Frames(1);
        HitAll(Match3CellConnection.Neighbors1, effect);
        if (!doLargeExplosion)
            yield break;
        // The first ring is hit after one frame, the second after three. HitAll looks at the cells
        // only then, so it meets what is left by that time.
        yield return board.Clock.Frames(2);
        HitAll(Match3CellConnection.Neighbors2, effect);
    }

    /// <summary>
    /// Hits the whole ring in a single frame, unlike flyers and colour bombs.
    /// </summary>
    private void HitAll(Match3CellConnection ring, Effect effect)
    {
        foreach (var cell in effect.Cell.GetCellConnection(ring))
        {
            if (!BoosterCanRemoveTile(cell.Tile))
                continue;
            QueueIfBoosted(cell, cell.Tile!);
            Hit(cell, cell.Tile!, effect);
        }
    }

    private IEnumerator<Wait> HandleColorBomb(GameBoardTile bomb, Effect effect)
    {
        bomb.View?.PlayBoosterFx(bomb.Booster, effect.Cell.X, effect.Cell.Y);
        // The player has swapped the bomb with a tile of this kind.
        var kind = board.CurrentMove?.GetTileTypeFromMove(effect.Cell);
        // There is no kind from the move once CurrentMove is cleared, which the board does after
        // the first round. Things for the ground withstand boosters, so the bomb would do nothing
        // with their kind.
        if (kind is null || kind == board.Setup.SpecialOrder)
            kind = GetTileTypeWithMostTilesOnBoard();
        foreach (var cell in board.Cells)
        {
            // If the board is empty, kind is null and equals that of the empty cells; the second
            // check then skips them.
            if (cell.Tile?.Kind != kind || !BoosterCanRemoveTile(cell.Tile))
                continue;
            var tile = cell.Tile!;
            QueueIfBoosted(cell, tile);
            yield return board.Clock.Frames(1);
            // Has to come before Hit, which empties the cell. The check keeps out tiles that
            // another effect has removed during the frame.
            if (cell.Tile == tile)
                Watcher.OnClearedWithPeacock(tile.Kind);
            Hit(cell, tile, effect, isColorBomb: true);
        }
    }

    /// <summary>
    /// Takes every removable tile in board order, whatever its kind, one each frame. An egg loses
    /// one shell.
    /// </summary>
    private IEnumerator<Wait> HandleDoubleColorBomb(Effect effect)
    {
        foreach (var cell in board.Cells)
        {
            if (!BoosterCanRemoveTile(cell.Tile))
                continue;
            var tile = cell.Tile!;
            QueueIfBoosted(cell, tile);
            yield return board.Clock.Frames(1);
            Hit(cell, tile, effect, isColorBomb: true);
        }
    }

    /// <summary>Of equally frequent kinds, it is the one that comes first on the board.</summary>
    private GameBoardTileKind? GetTileTypeWithMostTilesOnBoard() => board.Cells.Select(static cell => cell.Tile?.Kind)
        .Where(static kind => kind is not null).GroupBy(static kind => kind).MaxBy(static group => group.Count())?.Key;

    /// <summary>The player joins two boosters. The first one moves onto the second and takes over both effects.</summary>
    public IEnumerator<Wait> Combine(GameBoardCell cell1, GameBoardCell cell2)
    {
        var (joined, other) = (cell1.Tile!, cell2.Tile!);
        // The kind to upgrade is that of the bomb's partner: a bomb and a red flyer upgrade the
        // red tiles, whichever was moved.
        var kind = other.Booster == BoosterType.ColorBomb ? joined.Kind : other.Kind;
        // Must be found before the next step overwrites the booster of the first tile.
        var bomb = other.Booster == BoosterType.ColorBomb ? other : joined.Booster == BoosterType.ColorBomb ? joined : null;
        joined.Booster = BoosterTypeExtensions.GetBoosterCombination(joined.Booster, other.Booster);
        board.MoveTile(joined, cell2, board.Setup.TileSwapSpeed);
        // The second tile takes the free cell without an animation and without a new move time. It
        // stays there until the upgrades are done.
        cell1.Tile = other;
        board.SetBoardState(GameBoardState.Swapping);
        Watcher.OnSwapping();
        CreatedForMove.Clear();
        yield return board.Clock.Seconds(board.Setup.TileSwapSpeed);

        Watcher.OnBoostersCombined();
        bomb?.View?.PlayBoosterActivatedFx();
        if (joined.Booster is BoosterType.Combo_FlyerColorBomb or BoosterType.Combo_TwinTroubleColorBomb)
            yield return GameBoardClock.Ends([board.Clock.Start(UpgradeAll(kind, joined.Booster == BoosterType.Combo_FlyerColorBomb, cell1, cell2))]);
        // Without its booster, the second tile leaves like an ordinary one: it is reported by its
        // kind and does not go off itself.
        other.Booster = BoosterType.None;
        board.OnCellMatched(cell1);
        board.SetBoardState(GameBoardState.Matching);
    }

    /// <summary>Turns all tiles of a kind into flyers or twin troubles, one after another. They go off with the colour bomb.</summary>
    private IEnumerator<Wait> UpgradeAll(GameBoardTileKind kind, bool toFlyers, GameBoardCell cell1, GameBoardCell cell2)
    {
        // Eggs stay as they are, and cell2 holds the joined booster. For flyers, cell1 is left out
        // as well. The selection also decides how the shuffle uses the generator, so client and
        // server must select alike.
        List<GameBoardCell> cells = [.. board.Cells.Where(cell =>
            cell.Tile is { Health: 0 } tile && tile.Kind == kind && cell != cell2 && !(toFlyers && cell == cell1))];
        // The shuffled order also sets the directions: of five cells, the first, third and fifth
        // become horizontal flyers, the others vertical.
        cells.JavaShuffle(board.Random);
        var upgrades = new List<Run>();
        for (int i = 0; i < cells.Count; i++)
        {
            yield return board.Clock.Seconds(TimeBetweenUpgrades);
            upgrades.Add(board.Clock.Start(Upgrade(cells[i].Tile!,
                !toFlyers ? BoosterType.TwinTrouble : i % 2 == 0 ? BoosterType.FlyerHorizontal : BoosterType.FlyerVertical)));
            CreatedForMove.Add(cells[i]);
        }
        // All boosters must be set before Combine lets the board look for matches.
        yield return GameBoardClock.Ends(upgrades);
    }

    private IEnumerator<Wait> Upgrade(GameBoardTile tile, BoosterType booster)
    {
        tile.View?.DoBoosterUpgradeInPlace();
        // The tile stays an ordinary one until this wait is over.
        yield return board.Clock.Seconds(IGameBoardTileView.UpgradeTime);
        (tile.Booster, tile.BoosterUnderlyingTileType) = (booster, tile.Kind);
        tile.View?.PlayBoosterSpawnInFx();
        Watcher.OnBoosterAdded(tile);
    }
}
