/// <summary>
/// Hears what happens on a board, at the moment at which it happens. The client shows it, and the server counts it. Methods that are not
/// needed can be left out.
/// </summary>
public interface IGameBoardWatcher
{
    /// <summary>The index of the player's level. The first is 0.</summary>
    int CurrentLevelIndex { get; }

    /// <summary>The player's move has been counted, and no tile has moved yet. The server must hear of it with the board's checksum.</summary>
    void SendGameBoardMove(GameBoardMove inMove) { }

    /// <summary>The board has settled or is out of moves. The game decides how it goes on.</summary>
    /// <param name="isMove">True once for each move of the player, and false after a scramble or if only the moves have run out.</param>
    void OnGameBoardMoveComplete(bool isMove);

    /// <summary>All tiles are gone, and new ones follow.</summary>
    void OnBoardCleared() { }

    /// <summary>The board has a new tile. The client gives it a view.</summary>
    /// <param name="cellsAbove">From how high above its cell the tile will fall. 0 if it lies there at once.</param>
    void OnTileCreated(GameBoardTile tile, GameBoardCell cell, int cellsAbove) { }

    /// <summary>The board waits for the player's next move.</summary>
    void OnReady() { }

    /// <summary>The player wants to swap tiles that may not be swapped. The board takes no input until they have gone there and back.</summary>
    void OnMoveRefused(GameBoardMove move) { }

    void OnSwapping() { }
    void OnMatchMade(GameBoardMatch match) { }

    /// <summary>The player's score grows.</summary>
    void OnScored(int points) { }

    /// <summary>Something has brought points, which can be shown there. They are part of those that <see cref="OnScored"/> tells.</summary>
    /// <param name="tile">Null if the tile is gone already.</param>
    void OnPointsShown(int points, GameBoardCell cell, GameBoardTile? tile, bool isMatch) { }

    /// <summary>A tile has left the board, other than by the end of a booster.</summary>
    void OnTileRemoved(GameBoardTileKind kind) { }

    /// <summary>A colour bomb has hit a tile.</summary>
    void OnClearedWithPeacock(GameBoardTileKind kind) { }

    /// <summary>The player has made a booster: a flyer, a twin trouble or a colour bomb.</summary>
    void OnBoosterAdded(GameBoardTile tile) { }

    /// <summary>A flyer or twin trouble has gone off. If two were joined, this is told for each.</summary>
    /// <param name="type"><see cref="BoosterType.FlyerHorizontal"/> for all flyers, or <see cref="BoosterType.TwinTrouble"/>.</param>
    void OnBoosterRemoved(GameBoardTileKind kind, BoosterType type) { }

    /// <summary>A twin trouble explodes.</summary>
    void OnExplosion() { }

    /// <summary>Two boosters are joined and begin to work together.</summary>
    void OnBoostersCombined() { }

    /// <summary>Joined boosters have gone off. For two colour bombs, this comes before the first tile is hit.</summary>
    void OnBoosterCombo(BoosterType combo) { }

    /// <summary>An egg has hatched.</summary>
    void OnBlockerRemoved(GameBoardTileKind kind) { }

    void OnSpecialOrderTileRemoved() { }

    /// <summary>The dizzy bird shuffles the tiles.</summary>
    void OnScramble() { }

    /// <summary>A new booster has found no free cell.</summary>
    void OnBoosterDiscarded(BoosterType type, GameBoardCell cell) { }
}
