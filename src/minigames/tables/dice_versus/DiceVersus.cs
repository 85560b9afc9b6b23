/*
 * Plays a round as a chain of routines around one update loop. Intro starts the throw, and only
 * when all dice have been read does the state PLAYING let MUpdate work. MUpdate then compares the
 * die that DiceManager reports as held with its own, drags it, and places it on release. The
 * placing that uses up the table's dice starts the tally, which sets the result and calls
 * GameResults. ResultsDone empties the slots and sends the same dice back to their rings. Slots,
 * indicators and placed dice share one index.
 */
namespace World_Challenge.Parlor_Game.Dice_Versus;

/// <summary>
/// Both sides throw the same number of dice, the table behind a screen. The player lays one after another into a slot, and a die of the
/// table comes opposite. The higher die takes the slot, and most slots win.
/// </summary>
public class DiceVersus : ParlorGame
{
    public DiceManager diceManager;

    /// <summary>The screen between the two sides.</summary>
    public SpriteVisual partitionRenderer;
    /// <summary>
    /// There must be as many slots as dice in a set, since the tally starts when the dice run out
    /// and then reads every slot.
    /// </summary>
    public List<Transform> slotsPlayer = [];
    public List<Transform> slotsOpponent = [];

    /// <summary>Lights up the slot for the die in the player's hand. Lost dice slide there, too.</summary>
    public List<Visual> slotIndicatorMeshes = [];

    /// <summary>How far the player can move a die from the middle of their side.</summary>
    public float diceMoveMaxX = 1, diceMoveMaxZ = 1;
    public float partitionChangeTime = 1;
    public float diceToLoseSpotTime = 3;
    public float diceToSlotTime = 0.5f;

    /// <summary>What the player reads during the throw and after it.</summary>
    [Authored, ChartDef("Localization")] private string _waitText = "", _placeText = "";
    [Authored] private TamselAudioInfo _place = new();

    /// <summary>
    /// Drag keeps this on a free slot, and the die goes there on release.
    /// </summary>
    [Runtime] public int closestSlot;

    /// <summary>
    /// Null marks a free slot.
    /// </summary>
    private Dice?[] _slotsDicePlayer = [], _slotsDiceOpponent = [];
    /// <summary>
    /// The table's dice that don't lie opposite a die yet. This is a copy, because Place removes
    /// from it while the manager still needs its full set for the reset.
    /// </summary>
    private List<Dice> _opponentsDice = [];
    /// <summary>
    /// Outlasts the manager's selectedDice until the next update, which is how a release is
    /// noticed.
    /// </summary>
    private Dice? _selectedDice;
    private Color _partitionOpaque;
    private int _playerSlotsWon;

    /// <summary>The dice that the player has not placed yet.</summary>
    public IEnumerable<Dice> FreeDice => diceManager.diceHolder[^1].Where(static die => die.canSelect);

    protected override void MStart()
    {
        base.MStart();
        diceManager.SpawnDice();
        foreach (var indicator in slotIndicatorMeshes)
            indicator.SceneObject.SetActive(false);
        EmptySlots();
        // Must be saved before the first ShowPartition, which overwrites the alpha with 0.
        _partitionOpaque = partitionRenderer.Color;
        ShowPartition(0);
    }

    private void EmptySlots()
    {
        _slotsDicePlayer = new Dice?[slotsPlayer.Count];
        _slotsDiceOpponent = new Dice?[slotsPlayer.Count];
        _playerSlotsWon = 0;
    }

    public override void Intro()
    {
        base.Intro();
        hud.OrNull()?.Say(_waitText);
        StartRoutine(RollDice());
    }

    private IEnumerator RollDice()
    {
        _opponentsDice = [.. diceManager.diceHolder[0]];
        yield return PartitionChange(false);
        yield return diceManager.RollDice();
        gamesState = EGamesState.PLAYING;
        hud.OrNull()?.Say(_placeText);
    }

    private IEnumerator PartitionChange(bool inHide)
    {
        yield return CountDown(partitionChangeTime, left => ShowPartition(inHide ? left / partitionChangeTime : 1 - left / partitionChangeTime));
        // Sets the exact end value, whatever share the last step had.
        ShowPartition(inHide ? 0 : 1);
    }

    private void ShowPartition(float share)
    {
        partitionRenderer.SceneObject.SetActive(share > 0);
        // Scales the authored alpha: 0.8 at a share of 0.5 gives 0.4.
        partitionRenderer.Color = _partitionOpaque with { A = _partitionOpaque.A * share };
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (gamesState != EGamesState.PLAYING)
            return;
        if (!_selectedDice.Exists() && diceManager.selectedDice.OrNull() is { canSelect: true } taken)
            _selectedDice = taken;
        if (!_selectedDice.Exists())
            return;
        // Also runs in the update that sees the release, so that closestSlot fits the final
        // position.
        Drag(_selectedDice);
        if (diceManager.selectedDice.Exists())
            return;
        var dropped = _selectedDice;
        _selectedDice = null;
        Place(dropped, closestSlot);
    }

    private void Drag(Dice die)
    {
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        var ray = camera.ScreenToRay(Mouse.Position);
        // The way along the ray to the level of the table. From 2 above it with a direction Y of
        // -0.5, that is -2 / -0.5 = 4. A ray that is level or points away gives no usable
        // distance, and the die stays where it is.
        float distance = (Transform.Position.Y - ray.Origin.Y) / ray.Direction.Y;
        if (distance > 0 && float.IsFinite(distance))
        {
            var place = die.SceneObject.Parent!.Transform.ToLocal(ray.Origin + ray.Direction * distance);
            die.Transform.LocalPosition = new Vector3(
                Math.Clamp(place.X, -diceMoveMaxX, diceMoveMaxX), die.Transform.LocalPosition.Y, Math.Clamp(place.Z, -diceMoveMaxZ, diceMoveMaxZ));
        }
        float nearest = float.MaxValue;
        for (int slot = slotsPlayer.Count - 1; slot >= 0; slot--)
        {
            // Squares are enough to compare distances. Of two equally near slots, the one with the
            // higher index wins, as the loop runs down.
            float away = Vector3.DistanceSquared(slotsPlayer[slot].Position, die.Transform.Position);
            if (!_slotsDicePlayer[slot].Exists() && away < nearest)
                (closestSlot, nearest) = (slot, away);
        }
        for (int slot = 0; slot < slotsPlayer.Count; slot++)
            slotIndicatorMeshes[slot].SceneObject.SetActive(slot == closestSlot);
    }

    /// <summary>Lays a die of the player into a slot, and any die of the table opposite. Two equal dice never lie there.</summary>
    private void Place(Dice die, int slot)
    {
        _place.Play(SceneObject);
        slotIndicatorMeshes[slot].SceneObject.SetActive(false);
        // Takes the die out of FreeDice and keeps it from being picked up again, until Dice.Reset
        // allows it.
        die.canSelect = false;
        _slotsDicePlayer[slot] = die;
        StartRoutine(DiceToSlot(die, slotsPlayer[slot]));
        var other = _opponentsDice[Rng.Range(0, _opponentsDice.Count)];
        _opponentsDice.Remove(other);
        other.SceneObject.SetParent(slotsOpponent[slot].SceneObject, keepWorld: true);
        other.Transform.LocalPosition = Vector3.Zero;
        _slotsDiceOpponent[slot] = other;
        // PickNew reads the turned die at once, so the tally finds two different values and needs
        // no case for a draw.
        if (die.faceValue == other.faceValue)
            diceManager.PickNew(other);
        if (_opponentsDice.Count == 0)
            StartRoutine(TallyScore());
    }

    private IEnumerator DiceToSlot(Dice inDie, Transform inSlot)
    {
        inDie.SceneObject.SetParent(inSlot.SceneObject, keepWorld: true);
        var from = inDie.Transform.LocalPosition;
        // Short ways take less time: with 0.5 seconds set, a length of 0 takes 0.25 and a length
        // of 0.4 takes 0.35.
        float seconds = Maths.Lerp(diceToSlotTime / 2, diceToSlotTime, from.Length());
        yield return CountDown(seconds, left => inDie.Transform.LocalPosition = from * Maths.Clamp01(left / seconds));
        inDie.Transform.LocalPosition = Vector3.Zero;
    }

    private IEnumerator TallyScore()
    {
        // Gives the last die time to reach its slot before the lost dice move.
        yield return Wait.Seconds(diceToSlotTime + diceManager.rollDelay);
        for (int slot = slotsPlayer.Count - 1; slot >= 0; slot--)
        {
            bool isWon = _slotsDiceOpponent[slot]!.faceValue < _slotsDicePlayer[slot]!.faceValue;
            _playerSlotsWon += isWon ? 1 : 0;
            var lost = isWon ? _slotsDiceOpponent[slot]! : _slotsDicePlayer[slot]!;
            StartRoutine(DiceToLoseSpot(lost.Transform, slotIndicatorMeshes[slot].Transform.Position));
        }
        // Exactly half of the slots is not enough: 2 of 4 loses, 3 of 5 wins.
        gamesResults = _playerSlotsWon > diceManager.dice.Count * 0.5f ? EGamesResults.WIN : EGamesResults.LOSE;
        GameResults();
    }

    private IEnumerator DiceToLoseSpot(Transform inDieTrans, Vector3 inEndPos)
    {
        // Works in world positions, since the die is still a child of its slot and the indicator
        // is not its parent.
        var from = inDieTrans.Position;
        yield return CountDown(diceToLoseSpotTime, left => inDieTrans.Position = Maths.Lerp(inEndPos, from, left / diceToLoseSpotTime));
        inDieTrans.Position = inEndPos;
    }

    protected override IEnumerator ShowResults()
    {
        yield return PartitionChange(true);
        yield return base.ShowResults();
    }

    public override void ResultsDone()
    {
        base.ResultsDone();
        Clear(CleanupAndReset());
    }

    private IEnumerator CleanupAndReset()
    {
        // New arrays make all slots free again, and the count of won slots starts at 0 for the
        // next round.
        EmptySlots();
        yield return diceManager.ResetDice();
    }
}
