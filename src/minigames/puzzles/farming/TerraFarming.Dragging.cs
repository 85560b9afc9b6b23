namespace World_Challenge.Casual_Game.Terra_Farming;

// How the player taps, drags and places pieces.
public partial class TerraFarming
{
    /// <summary>How far a piece can be dragged from the middle of the board, and how high it hangs over it.</summary>
    public float moveMaxX = 1, moveMaxZ = 1, selectedBlockYoffset = 0.01f;
    public float placeBlockGroupTime = 0.2f;

    /// <summary>How near a block must be to a cell, as a share of the size of a cell.</summary>
    public float minBlockDistanceScaler = 0.45f;

    /// <summary>A press that moves the pointer less than this is a tap. In points.</summary>
    public float minMoveDist = 6;

    private TerrafarmingBlockGroup? _selectedBlockGroup;
    private Vector3 _selectionOffset;
    private Vector2 _pressed;
    private bool _isDragged;

    /// <summary>The number of pieces on their way to cells. They may still bring a collector or free cells.</summary>
    private int _sliding;

    private static Camera? PlayersCamera => PlayerCamera.instance.OrNull()?.CachedCamera;

    /// <summary>Called with a piece when the player presses it, and with null when the player lets it go.</summary>
    public void BlockGroupSelected(TerrafarmingBlockGroup? inBlockGroup)
    {
        if (_selectedBlockGroup.OrNull() is { } held)
            Release(held);
        _selectedBlockGroup = inBlockGroup;
        if (!inBlockGroup.Exists())
            return;
        (_pressed, _isDragged) = (Mouse.Position, false);
        _selectionOffset = inBlockGroup.Transform.Position - PointUnderPointer() ?? Vector3.Zero;
        // Not below the board, which stays at the table. The player may still hold the piece when the game ends.
        inBlockGroup.SceneObject.SetParent(SceneObject);
    }

    private void Release(TerrafarmingBlockGroup held)
    {
        if (_isDragged)
            Drag(held);
        if (held.canDrop)
        {
            StartRoutine(BlockGroupPlaced(held));
            return;
        }
        held.CanDrop(false);
        if (_isDragged)
        {
            StartRoutine(MoveBlockGroupToSelectionPoint(held, false));
            return;
        }
        held.SceneObject.SetParent(blockGroupEnds[held.spawnIndex].SceneObject);
        held.ToggleColors();
    }

    private Vector3? PointUnderPointer()
    {
        if (PlayersCamera.OrNull() is not { } camera)
            return null;
        var ray = camera.ScreenToRay(Mouse.Position);
        return ray.Hits(grid.Transform.Position, Vector3.UnitY, out float distance) ? ray.At(distance) : null;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (gamesState != EGamesState.PLAYING || _selectedBlockGroup.OrNull() is not { } held)
            return;
        // The release may happen over a window, which then takes it.
        if (!Mouse.IsHeld(MouseButton.Left))
        {
            BlockGroupSelected(null);
            return;
        }
        _isDragged |= Vector2.Distance(Mouse.Position, _pressed) > minMoveDist;
        if (_isDragged)
            Drag(held);
    }

    private void Drag(TerrafarmingBlockGroup held)
    {
        if (PointUnderPointer() is not { } point)
            return;
        held.Transform.Position = point + _selectionOffset;
        var place = held.Transform.LocalPosition;
        held.Transform.LocalPosition =
            new Vector3(Math.Clamp(place.X, -moveMaxX, moveMaxX), selectedBlockYoffset, Math.Clamp(place.Z, -moveMaxZ, moveMaxZ));
        CheckGrid(held);
    }

    /// <summary>Finds the free cells below a piece.</summary>
    private void CheckGrid(TerrafarmingBlockGroup held)
    {
        float near = grid.blockZoffset_vertical * minBlockDistanceScaler;
        foreach (var block in held.blocks)
        {
            var at = held.Transform.LocalPosition + block.Transform.LocalPosition;
            block.hoverBlock = grid.allBlocks.FindLast(cell => cell.Cell is { IsOccupied: false }
                && MathF.Abs(cell.Transform.LocalPosition.X - at.X) < near && MathF.Abs(cell.Transform.LocalPosition.Z - at.Z) < near);
        }
        held.CanDrop(held.blocks.TrueForAll(static block => block.hoverBlock.Exists()));
    }

    private IEnumerator BlockGroupPlaced(TerrafarmingBlockGroup placed)
    {
        placed.canClick = false;
        _sliding++;
        var cells = placed.blocks.ConvertAll(static block => block.hoverBlock!);
        // Another piece can't be dropped here while this one still slides.
        foreach (var cell in cells)
            cell.Cell!.IsOccupied = true;
        var way = cells[0].Transform.Position - placed.blocks[0].Transform.Position;
        yield return placed.Transform.TweenPosition(placed.Transform.Position + way, placeBlockGroupTime).Eased(Ease.Linear);
        var turn = _rules.Place([.. placed.blocks.Zip(cells, static (block, cell) => (cell.Cell!, block.blockColorIndex))], placed.IsCollector);
        for (int i = 0; i < cells.Count; i++)
            ShowPlaced(cells[i], placed.blocks[i]);
        ShowTurn(turn, cells[0]);
        _sliding--;
        if (gamesState == EGamesState.PLAYING)
            SpawnNext(placed.spawnIndex);
        placed.SceneObject.Destroy();
    }
}
