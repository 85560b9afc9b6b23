using World_Challenge.Casual_Game.Terra_Farming;

namespace Tamsel.App;

/// <summary>Chooses where the scripted player plants a piece of the little farm.</summary>
internal static class FarmPlayer
{
    /// <summary>The piece and the cell for its first block that touch the most plants of the same kind. Null if nothing fits.</summary>
    internal static (TerrafarmingBlockGroup Piece, TerraCell Cell)? Choose(TerraFarming game) => game.Waiting
        .SelectMany(piece => game.Rules.Cells.Select(cell => (Piece: piece!, Cell: cell, Cells: game.Rules.CellsOf(piece!.blockGroupType, cell))))
        .Where(static way => way.Cells?.TrueForAll(static cell => !cell.IsOccupied) ?? false)
        .OrderByDescending(way => way.Cells!.Select((cell, i) => Neighbours(game, cell, way.Piece.blocks[i].blockColorIndex)).Sum())
        .Select(static way => ((TerrafarmingBlockGroup, TerraCell)?)(way.Piece, way.Cell)).FirstOrDefault();

    private static int Neighbours(TerraFarming game, TerraCell cell, int element) => game.Rules.Cells.Count(other =>
        other is { IsOccupied: true, IsHarvested: false } && other.Element == element && TerraFarmingRules.SideTowards(cell, other) >= 0);
}
