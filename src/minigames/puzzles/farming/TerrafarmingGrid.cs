namespace World_Challenge.Casual_Game.Terra_Farming;

/// <summary>The board on the table: 37 cells in seven lines.</summary>
public class TerrafarmingGrid : BehaviourBase
{
    /// <summary>The template of all blocks.</summary>
    public SceneObject terrafarmingBlock;

    /// <summary>The colours of an empty cell, and of one that a piece would cover.</summary>
    public Color gridFaceInactive = Color.White, gridFaceActive = Color.White;

    public Color blockEdges = Color.White;

    /// <summary>The size of a block, from one flat side to the other.</summary>
    [Runtime] public float blockZoffset_vertical, blockZoffset_slant, blockXoffset;

    private readonly Dictionary<TerraCell, TerrafarmingBlock> _byCell = [];
    private Routine? _clearing;

    /// <summary>The cells, line by line.</summary>
    [Runtime] public List<TerrafarmingBlock> allBlocks = [];

    protected override void OnStart()
    {
        base.OnStart();
        CreateGrid();
    }

    public void CreateGrid()
    {
        var size = MakeBlock(SceneObject, out var first).faceRenderer.LocalBounds.Size;
        (blockZoffset_vertical, blockZoffset_slant, blockXoffset) = (size.Z, size.Z / 2, size.X * 0.75f);
        first.Destroy();
        foreach (var cell in new TerraFarmingRules([1]).Cells)
        {
            var block = MakeBlock(SceneObject, out var made);
            made.Name = $"{cell.Row} - {cell.Column}";
            block.Transform.LocalPosition = PlaceOf(cell.Place);
            block.ReSetColor(gridFaceInactive, blockEdges);
            allBlocks.Add(block);
        }
        Enabled = false;
    }

    internal TerrafarmingBlock MakeBlock(SceneObject parent, out SceneObject made)
    {
        made = terrafarmingBlock.Copy(parent);
        made.SetActive(true);
        return made.Get<TerrafarmingBlock>()!;
    }

    /// <summary>Lets the board show the cells of a new game. The plants of the last one may still be leaving.</summary>
    internal void Show(TerraFarmingRules rules)
    {
        _byCell.Clear();
        for (int i = 0; i < allBlocks.Count; i++)
        {
            allBlocks[i].Cell = rules.Cells[i];
            _byCell[rules.Cells[i]] = allBlocks[i];
        }
    }

    /// <summary>The plants of the last game leave the board, one after another.</summary>
    internal void Clear()
    {
        StopRoutine(_clearing);
        _clearing = StartRoutine(ClearCells([.. allBlocks.Select(static block => block.Cell)]));
    }

    /// <param name="last">The cells of the game that is over. Where a new game has planted already, nothing is cleared.</param>
    private IEnumerator ClearCells(TerraCell?[] last)
    {
        for (int i = allBlocks.Count - 1; i >= 0; i--)
        {
            if (allBlocks[i].Cell != last[i] && allBlocks[i].Cell!.IsOccupied)
                continue;
            bool wasPlanted = allBlocks[i].uiCanvasGroup.ActiveSelf;
            allBlocks[i].ReSetColor(gridFaceInactive, blockEdges);
            if (wasPlanted)
                yield return null;
        }
    }

    public TerrafarmingBlock BlockOf(TerraCell cell) => _byCell[cell];

    public Vector3 PlaceOf((int Across, int Up) place) => new(place.Across * blockXoffset, 0, place.Up * blockZoffset_slant);
}
