namespace World_Challenge.Casual_Game.Terra_Farming;

/// <summary>A piece of one to three blocks. The player drags it to the board; a tap moves the elements through its blocks.</summary>
public class TerrafarmingBlockGroup : BehaviourBase, IPointerDown, IPointerUp
{
    public enum EBlockGroupType
    {
        NONE = 0, COLLECT = 1, SINGLE = 2, DOUBLE_VERTICAL = 3, DOUBLE_SLANT_UP = 4, DOUBLE_SLANT_DOWN = 5, TRIPLE_VERTICAL = 6,
        TRIPLE_SLANT_UP = 7, TRIPLE_SLANT_DOWN = 8, TRIPLE_ARCH_TOP = 9, TRIPLE_ARCH_BOTTOM = 10, TRIPLE_ARCH_TR = 11, TRIPLE_ARCH_TL = 12,
        TRIPLE_ARCH_BR = 13, TRIPLE_ARCH_BL = 14, TRIPLE_LEFT = 15, TRIPLE_RIGHT = 16,
    }

    public enum EDirections { VERTICAL_UP = 0, VERTICAL_DOWN = 1, SLANT_UP = 2, SLANT_DOWN = 3 }

    private bool _isTurning;

    [Runtime] public TerraFarming game = null!;
    [Runtime] public List<TerrafarmingBlock> blocks = [];

    /// <summary>The place from which it was dealt.</summary>
    [Runtime] public int spawnIndex = -1;

    /// <summary>All of its blocks have a free cell below them.</summary>
    [Runtime] public bool canDrop;

    /// <summary>False while it slides.</summary>
    [Runtime] public bool canClick;
    [Runtime] public EBlockGroupType blockGroupType;

    public bool IsCollector => blocks[0].isCollector;

    public void CreateBlockGroup()
    {
        var grid = game.grid;
        var places = TerraFarmingRules.PlacesOf(blockGroupType).ConvertAll(grid.PlaceOf);
        var box = Bounds.Around(places[0], Vector3.Zero);
        foreach (var place in places)
            box.Add(Bounds.Around(place, new Vector3(grid.blockZoffset_vertical)));
        foreach (var place in places)
        {
            var block = grid.MakeBlock(SceneObject, out var made);
            made.Name = $"{blockGroupType}-{blocks.Count}";
            block.Transform.LocalPosition = place - box.Center with { Y = 0 };
            block.ReSetColor(Color.White, grid.blockEdges);
            blocks.Add(block);
        }
        SceneObject.Add<BoxCollider>(it => it.Size = box.Size);
    }

    /// <param name="inCollectorColor">The element of a collector. -1 for a common piece, whose blocks all have different elements.</param>
    public void Colorize(int inCollectorColor)
    {
        List<int> elements = [0, 1, 2];
        for (int i = blocks.Count - 1; i >= 0; i--)
        {
            int element = inCollectorColor >= 0 ? inCollectorColor : elements[Rng.Range(0, elements.Count)];
            elements.Remove(element);
            blocks[i].blockColorIndex = element;
            blocks[i].isCollector = inCollectorColor >= 0;
            blocks[i].Show(inCollectorColor >= 0 ? game.collectorImage : game.elementImages[element], game.elementColors[element]);
        }
    }

    /// <summary>Each block moves to the place of the next one.</summary>
    public void ToggleColors()
    {
        if (_isTurning || blocks.Count == 1)
            return;
        _isTurning = true;
        var places = blocks.ConvertAll(static block => block.Transform.LocalPosition);
        for (int i = 0; i < blocks.Count; i++)
        {
            var move = blocks[i].Transform.TweenLocalPosition(places[(i + 1) % blocks.Count], game.colorToggleSpeed).Eased(Ease.Linear);
            if (i == 0)
                move.OnComplete(() => _isTurning = false);
        }
    }

    /// <summary>Marks the cells below the piece, if all of them are free.</summary>
    public void CanDrop(bool inCanDrop)
    {
        foreach (var cell in game.grid.allBlocks.Where(static cell => cell.Cell is { IsOccupied: false }))
        {
            bool isCovered = inCanDrop && blocks.Exists(block => ReferenceEquals(block.hoverBlock, cell));
            cell.FaceColor = isCovered ? game.grid.gridFaceActive : game.grid.gridFaceInactive;
        }
        canDrop = inCanDrop;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!IsMain(pointer) || !canClick || game.gamesState != CasualGame.EGamesState.PLAYING)
            return;
        // Quick players tap again, or drag the piece away, while its blocks still move.
        foreach (var block in blocks)
            Tweens.Kill(block.Transform, complete: true);
        game.BlockGroupSelected(this);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (IsMain(pointer))
            game.BlockGroupSelected(null);
    }

    /// <summary>A second finger doesn't let go of the piece that the first one holds.</summary>
    private static bool IsMain(PointerEvent pointer) => pointer is { Button: PointerButton.Primary, MovesMouse: true };
}
