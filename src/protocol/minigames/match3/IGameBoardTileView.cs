/// <summary>
/// Shows a tile of the board. The rules call these methods and go on after the given or known seconds: they don't wait for the view. So a
/// view that is late, or has failed, never holds up the game. The tile's new state is set before each call.
/// </summary>
public interface IGameBoardTileView
{
    /// <summary>Seconds in which a tile shrinks when it leaves the board, or before it becomes a booster.</summary>
    const float ShrinkTime = 0.33f, UpgradeTime = 0.25f;

    /// <summary>The tile lies on another cell now. Shows how it gets there.</summary>
    void MoveToCell(GameBoardCell inCell, float inDuration);

    /// <summary>The same, but the tile falls. It lands after the delay and the duration.</summary>
    void DropToCell(GameBoardCell inCell, float inDuration, float delay);

    /// <summary>The tile's kind or booster has changed without an effect.</summary>
    void UpdateTileType();

    /// <summary>The tile has got a shell or lost one. If it was an egg and is none now, it hatches.</summary>
    void OnHealthChanged(int before);

    /// <summary>The tile was an ordinary one and leaves the board. The view shows that and destroys itself.</summary>
    void OnTileMatched(bool clearedByPeacock);

    /// <summary>The tile's booster goes off. Unless it is any colour bomb, the tile shrinks away.</summary>
    void ActivateBoosterTile();

    /// <summary>The booster's effect is over. The view destroys itself when the tile has shrunk away.</summary>
    void RemoveBoosterTile();

    /// <summary>The tile shrinks in <see cref="UpgradeTime"/>. Then it is a booster, and <see cref="PlayBoosterSpawnInFx"/> follows.</summary>
    void DoBoosterUpgradeInPlace();

    /// <summary>The tile appears as a new booster.</summary>
    void PlayBoosterSpawnInFx();

    /// <summary>Two boosters were joined, and one of them is a colour bomb.</summary>
    void PlayBoosterActivatedFx();

    /// <summary>Shows what a booster does, such as a flight along the row.</summary>
    /// <param name="inType">The effect. It can differ from the tile's own booster, which may consist of several.</param>
    /// <param name="x">The column of the effect. It can be another than the tile's.</param>
    void PlayBoosterFx(BoosterType inType, int x, int y);

    /// <summary>The tile is one of the things now that must reach the ground.</summary>
    void ChangeToSpecialOrderTileType();
}
