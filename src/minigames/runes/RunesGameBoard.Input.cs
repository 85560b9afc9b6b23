// How the player taps and drags pieces.
public partial class RunesGameBoard
{
    /// <summary>How high a dragged piece hangs over the board.</summary>
    private const float Lift = 0.01f;

    /// <summary>How far a piece hangs above the finger that drags it, as a share of the window's height. The finger would hide its cells.</summary>
    private const float AboveFinger = 0.1f;

    /// <summary>A press that ends sooner, without a drag, turns the piece.</summary>
    public float pickUpTimer = 0.33f;

    /// <summary>How far the pointer has to move before the piece follows it.</summary>
    public float dragThreshold = 0.02f;

    private RuneGroup? _holdingPiece;

    /// <summary>The mouse or the finger that holds the piece. Another finger may rest beside the board.</summary>
    private PointerEvent? _pointer;
    private Vector3 _holdingOffset;
    private float _holdTimer;
    private bool _dragging;

    /// <summary>Cells where the piece in the hand would lie, the one of its pivot first. Empty if it doesn't fit.</summary>
    private readonly List<HexCoord> _lastCanDropCoords = [];

    /// <summary>Cells under the piece in the hand.</summary>
    private readonly List<HexCoord> _lastDropCoords = [];

    private readonly List<HexCoord> _lastPowerupBombHighlightCoords = [];

    private bool CanPickPieceUp => !_holdingPiece.Exists() && !RunesGame.InputBlocked && !game.ui.AnyPopupOpen;

    private void UpdateBoard()
    {
        if (_holdingPiece.Exists())
        {
            _holdTimer += Clock.DeltaTime;
            FollowPointer(_holdingPiece);
        }
        UpdatePowerUpMeter(false);
    }

    private void FollowPointer(RuneGroup piece)
    {
        var target = PointUnder(_pointer!.Position) + _holdingOffset ?? piece.Transform.Position;
        if (!_dragging && Vector3.Distance(target, piece.Transform.Position) >= dragThreshold)
        {
            _dragging = true;
            PlayPickedUpSfxForRuneGroup(piece);
        }
        if (!_dragging)
            return;
        if (_pointer.Id >= 0)
            target = PointUnder(_pointer.Position + new Vector2(0, Screen.Height * AboveFinger)) + _holdingOffset ?? target;
        Drag(piece, target + new Vector3(0, Lift, 0));
    }

    /// <summary>The place on the board under a point of the window.</summary>
    private Vector3? PointUnder(Vector2 pointer)
    {
        var ray = boardCamera.ScreenToRay(pointer);
        return ray.Hits(runeGrid.Transform.Position, Vector3.UnitY, out float distance) ? ray.At(distance) : null;
    }

    private void Drag(RuneGroup piece, Vector3 to)
    {
        piece.Transform.Position = to;
        ClearDropFeedback();
        foreach (var coord in piece.CoordsBelow(runeGrid))
        {
            _lastDropCoords.Add(coord);
            runeGrid.SetOutlineAtCoord(coord, true);
        }
        if (IsPlacing || !CanDropHere(piece, _lastCanDropCoords))
            return;
        foreach (var coord in _lastCanDropCoords)
            runeGrid.SetHighlightAtCoord(coord, true);
        if (!piece.IsBombPowerUp)
            return;
        _lastPowerupBombHighlightCoords.Add(_lastCanDropCoords[0]);
        _lastPowerupBombHighlightCoords.AddRange(runeGrid.Neighbors(_lastCanDropCoords[0]).Select(static tile => tile.pos));
        foreach (var coord in _lastPowerupBombHighlightCoords)
            runeGrid.SetPowerupAOEHighlight(coord, true);
    }

    private bool CanDropHere(RuneGroup piece, List<HexCoord> coords)
    {
        if (!TutorialOn || GetDropCoordsForTutorialStep(TutorialStep) is { } allowed && piece.CanDropForTutorial(runeGrid, allowed))
            return piece.CanDrop(runeGrid, coords);
        coords.Clear();
        return false;
    }

    private void ClearDropFeedback()
    {
        // The cells of a placement that the server is asked about stay marked.
        if (!IsPlacing)
            ClearHighlights();
        foreach (var coord in _lastDropCoords)
            runeGrid.SetOutlineAtCoord(coord, false);
        _lastDropCoords.Clear();
        ClearBombArea();
    }

    private void ClearHighlights()
    {
        foreach (var coord in _lastCanDropCoords)
            runeGrid.SetHighlightAtCoord(coord, false);
        _lastCanDropCoords.Clear();
    }

    private void ClearBombArea()
    {
        foreach (var coord in _lastPowerupBombHighlightCoords)
            runeGrid.SetPowerupAOEHighlight(coord, false);
        _lastPowerupBombHighlightCoords.Clear();
    }

    private void PlayPickedUpSfxForRuneGroup(RuneGroup piece)
    {
        if (piece.GroupType != RuneGroupType.Single || piece.localGrid.GetTile(default).OrNull() is not { } rune)
            RunesAudio.PlayRuneGroupPickedUp();
        else if (rune.IsCyclone)
            RunesAudio.PlayCyclonePickedUp();
        else if (rune.IsPowerUp)
        {
            RunesAudio.PlayBombPickedUp();
            DeactivatePowerUpFx(true);
        }
        else
            RunesAudio.PlayRuneGroupPickedUp();
    }

    public void OnRuneGroupPressed(RuneGroup inPiece, PointerEvent inPointer)
    {
        if (!CanPickPieceUp)
            return;
        if (TutorialOn && TutorialStep == TutorialSteps.RotatePiece)
        {
            RotateForTutorial(inPiece);
            return;
        }
        (_holdingPiece, _pointer, _holdTimer, _dragging) = (inPiece, inPointer, 0, false);
        _holdingOffset = inPiece.Transform.Position - PointUnder(inPointer.Position) ?? Vector3.Zero;
    }

    public void OnRuneGroupReleased(RuneGroup inPiece, PointerEvent inPointer)
    {
        // Another finger may have tapped this piece or a different one meanwhile.
        if (!ReferenceEquals(_holdingPiece, inPiece) || !ReferenceEquals(_pointer, inPointer))
            return;
        // The pointer may have moved since the last frame. Without this, quick drags would end beside their cells.
        FollowPointer(inPiece);
        bool wasDragged = _dragging;
        (_holdingPiece, _dragging) = (null, false);
        if (wasDragged)
            Release(inPiece);
        else if (!TutorialOn && _holdTimer < pickUpTimer && GetSpawnIndexFromRuneGroup(inPiece) is >= 0 and var index)
        {
            game.SendGameCommandRotateTile(index);
            inPiece.RotateTiles();
        }
    }

    private void Release(RuneGroup piece)
    {
        bool isPlaced = !IsPlacing && CanDropHere(piece, _lastCanDropCoords);
        if (!isPlaced)
            ReturnRunePiecesToSpawnPoints(piece);
        else if (TutorialOn)
        {
            ClearHighlights();
            IsPlacing = true;
            FindSpawn(piece)?.RunePiece = null;
            piece.DropOnGrid(runeGrid);
        }
        else
        {
            IsPlacing = true;
            game.SendGameCommandPlaceTile(GetSpawnIndexFromRuneGroup(piece), _lastCanDropCoords[0]);
            piece.WaitForPlacement();
        }
        ClearDropFeedback();
    }
}
