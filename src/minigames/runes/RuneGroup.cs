/// <summary>
/// A piece of one to three runes that the player drags onto the board. Turning it moves the runes through its cells; its shape stays.
/// </summary>
public partial class RuneGroup : BehaviourBase, IPointerDown, IPointerUp
{
    /// <summary>A piece that slides in can be taken after this share of its way.</summary>
    private const float CatchableFrom = 0.7f;

    private const float BobHeight = 0.05f, BobSeconds = 0.5f, SecondsBetweenRunes = 0.05f;

    public HexTile tilePrefab;
    public HexGrid localGrid;
    public BoxCollider? boundingBox;
    public float boundingBoxPadding = 0.05f;
    public float rotateSpeed = 0.25f;
    public float dropDuration = 0.33f;

    private bool _isMoving;
    private Tween? _moveTween;

    public RuneGroupType GroupType { get; private set; }

    /// <summary>False while the piece waits for the server's answer.</summary>
    public bool CanInteract { get; set; }
    public RunesGameBoard? GameBoard { get; private set; }

    public bool IsBombPowerUp =>
        GroupType == RuneGroupType.Single && localGrid.GetTile(default).OrNull() is { runeType: RuneType.PowerUp_Bomb };

    public void CreateGroup(RuneGroupType inGroupType, RunesGameBoard? inBoard)
    {
        (GroupType, GameBoard, CanInteract) = (inGroupType, inBoard, true);
        localGrid.CreateGridWithCoords(tilePrefab, RuneShapes.CellsOf(inGroupType));
        UpdateBoundingBox();
    }

    public void SetRuneTypes(List<RuneType> inRuneTypes, bool inShuffle)
    {
        if (inShuffle)
            inRuneTypes.Shuffle();
        int index = 0;
        foreach (var tile in localGrid.Tiles)
            tile.SetTileType(inRuneTypes[index++]);
    }

    public void RotateTiles()
    {
        if (_tileDropCounter > 0 || GroupType == RuneGroupType.Single)
            return;
        foreach (var tile in localGrid.Tiles)
            tile.pos = RuneShapes.Turn(GroupType, tile.pos);
        localGrid.UpdateTilesOnGrid(true);
        RunesAudio.PlayRuneGroupRotateTiles();
    }

    /// <summary>Puts the cells in the middle of the piece, and makes the area that takes clicks as large as they are.</summary>
    public void UpdateBoundingBox()
    {
        var rotation = Transform.Rotation;
        Transform.Rotation = Quaternion.Identity;
        var box = Bounds.Around(Transform.Position, Vector3.Zero);
        foreach (var tile in localGrid.Tiles)
        {
            if (tile.runeRenderer.Exists())
                box.Add(tile.runeRenderer.Bounds);
        }
        localGrid.Transform.Position -= box.Center - Transform.Position;
        Transform.Rotation = rotation;
        boundingBox = boundingBox.OrNull() ?? SceneObject.Add<BoxCollider>();
        boundingBox.Center = Vector3.Zero;
        boundingBox.Size = box.Size + new Vector3(boundingBoxPadding);
    }

    public void MovePieceTo(Vector3 inPosition, float inDuration, Ease inEase)
    {
        _moveTween?.Kill();
        _isMoving = true;
        _moveTween = Transform.TweenPosition(inPosition, inDuration).Eased(inEase).OnComplete(() => _isMoving = false);
    }

    /// <summary>Lets the runes bob until the server has answered.</summary>
    public void WaitForPlacement()
    {
        CanInteract = false;
        float delay = 0;
        foreach (var tile in localGrid.Tiles)
        {
            tile.Transform.TweenLocalY(BobHeight, BobSeconds).Eased(Ease.InOutQuad).After(delay).Looped(-1, LoopKind.BackAndForth);
            delay += SecondsBetweenRunes;
        }
    }

    /// <summary>Ends what the runes do, and brings them back to their cells.</summary>
    public void KillTweens()
    {
        foreach (var tile in localGrid.Tiles)
        {
            Tweens.Kill(tile.Transform);
            tile.Transform.Position = localGrid.HexCoordToWorldPos(tile.pos);
        }
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary || !CanInteract || !GameBoard.Exists())
            return;
        if (_isMoving)
        {
            if (_moveTween is not { } slide || slide.PlayedShare < CatchableFrom)
                return;
            slide.Kill();
            _isMoving = false;
        }
        GameBoard.OnRuneGroupPressed(this, pointer);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            GameBoard.OrNull()?.OnRuneGroupReleased(this, pointer);
    }
}
