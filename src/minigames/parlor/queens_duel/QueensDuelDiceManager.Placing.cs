// How the player lays dice on the board.
public partial class QueensDuelDiceManager
{
    private QueensDuelDice? _selected;

    /// <summary>The die in the player's hand.</summary>
    public QueensDuelDice? Selected => _selected;

    /// <summary>The player has dragged the die in the hand, and not only clicked it.</summary>
    public bool HasMoved { get; private set; }

    public bool AllPlaced => playerDice.All(static die => die.OccupiedSpot.Exists());

    /// <param name="inDice">The die that the player has taken, or null if the player has let it go.</param>
    public void SelectedDice(QueensDuelDice? inDice)
    {
        _selected = inDice;
        if (inDice.Exists())
        {
            HasMoved = false;
            _sounds.singlePickup.Play(SceneObject);
        }
        UpdateHighlightedSpots();
        Game.ShowChoice();
    }

    /// <summary>Takes the die in the hand to a point of the table, and lays it where it may lie.</summary>
    public void PlayerMoveDice(Vector3 point)
    {
        if (!_selected.Exists())
            return;
        HasMoved = true;
        if (_selected.isLocked)
            _selected.ShowSelected(false);
        _selected.Transform.Position = point with { Y = _moveHeightY };
        if (_selected.OccupiedSpot.Exists() && !IsNear(_selected.OccupiedSpot))
            TakeFromSpot(_selected);
        if (!_selected.OccupiedSpot.Exists() && FindSpot(_selected).OrNull() is { } spot)
        {
            (spot.OccupyingDice, _selected.OccupiedSpot) = (_selected, spot);
            UpdateHighlightedSpots();
            Game.TallySideScore(true);
        }
    }

    private bool IsNear(QueensDuelDiceSpot spot) => DistanceTo(spot) < _validSpotDistance;

    private float DistanceTo(QueensDuelDiceSpot spot) => Vector3.Distance(_selected!.Transform.Position, spot.Transform.Position);

    private QueensDuelDiceSpot? FindSpot(QueensDuelDice die) => SpotsFor(die).Where(IsNear).MinBy(DistanceTo);

    /// <summary>Characters stand at the feet, swords above them.</summary>
    private IEnumerable<QueensDuelDiceSpot> SpotsFor(QueensDuelDice die) =>
        (die.diceFaceValue != QueensDuelDice.EDiceFaceValue.Sword ? playerPlacementLocators.Select(static column => column.Row[0])
            : playerPlacementLocators.Where(static column => column.Row[0].OccupyingDice.Exists()).SelectMany(static column => column.Row.Skip(1)))
        .Where(static spot => !spot.OccupyingDice.Exists());

    /// <summary>Without its character, a column loses its swords, too.</summary>
    private void TakeFromSpot(QueensDuelDice die)
    {
        var column = playerPlacementLocators.Find(column => column.Row[0] == die.OccupiedSpot);
        foreach (var spot in column?.Row.Skip(1) ?? [])
        {
            if (spot.OccupyingDice.OrNull() is not { } sword)
                continue;
            (spot.OccupyingDice, sword.OccupiedSpot) = (null, null);
            StartRoutine(sword.MoveTo(sword.initialPosition, 0.25f));
            PlaySlide();
        }
        (die.OccupiedSpot!.OccupyingDice, die.OccupiedSpot) = (null, null);
        UpdateHighlightedSpots();
        Game.TallySideScore(true);
    }

    /// <summary>Lights up the spots for the die in the hand.</summary>
    public void UpdateHighlightedSpots()
    {
        var lit = _selected.Exists() ? SpotsFor(_selected).ToHashSet() : [];
        foreach (var spot in playerPlacementLocators.SelectMany(static column => column.Row))
            spot.SceneObject.SetActive(lit.Contains(spot));
    }
}
