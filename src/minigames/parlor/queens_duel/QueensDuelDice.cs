/// <summary>A die of Deruri Dure. The player drags it onto the board, or clicks it to keep it for the second throw.</summary>
public class QueensDuelDice : ParlorDie, IPointerDown, IPointerUp
{
    /// <summary>What a die shows. The number is the strength of a character.</summary>
    public enum EDiceFaceValue { Sword = 0, Vazozor = 1, Kobold = 2, Captain = 3 }

    /// <summary>How long a die lies still before the game goes on. A press ends this.</summary>
    private const float SettleSeconds = 0.75f;

    [Authored] private SceneObject _hoverFX;

    /// <summary>Shown on the player's dice from their landing until they have come to rest.</summary>
    [Authored] private SceneObject _sparkFX;
    [Authored] private SceneObject _playerLook;
    [Authored] private SceneObject _opponentLook;

    /// <summary>Shown around a die that the player keeps.</summary>
    [Authored] private SceneObject _selectionIndicator;

    /// <summary>Surrounds the die while the pointer is over it and the player can take it.</summary>
    [Authored] private SceneObject _light;

    /// <summary>The player keeps the die out of the next throw.</summary>
    [Runtime] public bool isLocked;
    [Runtime] public QueensDuelDiceSpot? OccupiedSpot;

    private QueensDuelDiceManager _diceManager = null!;
    private bool _playerDice, _canSelect, _isSettling, _wasLocked;

    public EDiceFaceValue diceFaceValue => (EDiceFaceValue)QueensDuelRules.FaceOf(diceNumberValue);

    private bool CanBeUsed => _playerDice && !ParlorUIManager.isTutorialWindowUp && !ParlorManager.InputBlocked
        && _diceManager.Game.GameState is QueensDuelGame.EgameState.Select1 or QueensDuelGame.EgameState.Select2;

    public void Init(QueensDuelDiceManager manager, bool inPlayerDice, int index)
    {
        (_diceManager, _playerDice, diceIndex) = (manager, inPlayerDice, index);
        _playerLook.SetActive(inPlayerDice);
        _opponentLook.SetActive(!inPlayerDice);
        initialPosition = placedPosition = Transform.Position;
        _hoverFX.SetActive(false);
        _sparkFX.SetActive(false);
        _selectionIndicator.SetActive(false);
    }

    protected override void OnUpdate() => _light.SetActive(_canSelect && CanBeUsed && Pointers.IsOver(SceneObject));

    public IEnumerator StartShake(bool inPlayFX)
    {
        _canSelect = false;
        _hoverFX.SetActive(inPlayFX);
        yield return SpinInTheAir(() => _diceManager.Shaking);
        _diceManager.PlayLower();
        yield return Fall();
        _diceManager.PlayDiceDrop(inPlayFX);
        _hoverFX.SetActive(false);
        _sparkFX.SetActive(inPlayFX);
        _isSettling = true;
        for (float left = SettleSeconds; left > 0 && _isSettling; left -= Clock.DeltaTime)
            yield return null;
        Settle();
    }

    /// <summary>Ends the die's rest after its landing. Does nothing if it isn't resting.</summary>
    public void Settle()
    {
        if (!_isSettling)
            return;
        (_isSettling, _canSelect) = (false, true);
        _sparkFX.SetActive(false);
        _diceManager.DiceFinishedRolling();
    }

    /// <summary>Shows another side than the one on which the die has fallen. Only the mist makes that possible.</summary>
    public void TurnInTheMist()
    {
        if (diceNumberValue != desiredNumberValue)
            TurnTo(desiredNumberValue);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        // The die in the hand follows the first finger, so a second finger can't take one.
        if (!pointer.MovesMouse)
            return;
        _diceManager.Settle();
        if (!CanBeUsed || !_canSelect)
            return;
        _wasLocked = isLocked;
        _diceManager.SelectedDice(this);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        // Players can also let go of a die while a message is open.
        if (!ReferenceEquals(_diceManager.Selected, this) || !pointer.MovesMouse)
            return;
        // After a quick move on slow frames, the die hasn't followed the pointer to the end yet.
        if (Vector2.DistanceSquared(pointer.Position, pointer.PressPosition) > _diceManager.Game.minMoveDistance)
            _diceManager.Game.MoveDiceTo(pointer.Position);
        _diceManager.SelectedDice(null);
        if (OccupiedSpot.Exists())
        {
            _diceManager.PlaySingleDrop();
            StartRoutine(MoveTo(OccupiedSpot.Transform.Position, 0.25f));
            return;
        }
        bool isNearHome = _diceManager.IsNearHome(this);
        ShowSelected(isNearHome && !_wasLocked && _diceManager.Game.GameState == QueensDuelGame.EgameState.Select1);
        if (!isNearHome)
            _diceManager.PlaySlide();
        StartRoutine(MoveTo(initialPosition, 0.25f));
    }

    /// <summary>Glides to a place.</summary>
    /// <param name="inSpeedMultiplier">How long it takes, as a share of the time to rise.</param>
    public IEnumerator MoveTo(Vector3 inPos, float inSpeedMultiplier)
    {
        _canSelect = false;
        placedPosition = inPos;
        var from = Transform.Position;
        float seconds = _riseTime * inSpeedMultiplier;
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            Transform.Position = Maths.Lerp(from, inPos, time / seconds);
            yield return null;
        }
        Transform.Position = inPos;
        _canSelect = true;
    }

    /// <summary>Keeps the die for the next throw, or lets it go.</summary>
    public void ShowSelected(bool inShow)
    {
        if (inShow != isLocked)
            _diceManager.PlayKeep(inShow);
        isLocked = inShow;
        _selectionIndicator.SetActive(inShow);
        _diceManager.Game.uiManager.diceKeepers[diceIndex].SceneObject.SetActive(inShow);
    }

    public void Cleanup(bool inActive)
    {
        StopAllRoutines();
        (isLocked, OccupiedSpot, _canSelect, _isSettling) = (false, null, false, false);
        PutBack();
        _selectionIndicator.SetActive(false);
        _hoverFX.SetActive(false);
        _sparkFX.SetActive(false);
        SceneObject.SetActive(inActive);
    }
}
