// How the player lays dice on the board.
public partial class QueensDuelDiceManager
{
    private QueensDuelDice? _selected;

    /// <summary>The die in the player's hand.</summary>
    public QueensDuelDice? Selected => _selected;

    public bool AllPlaced => playerDice.All(static die => die.OccupiedSpot.Exists());

    /// <param name="inDice">The die that the player has taken, or null if the player has let it go.</param>
    public void SelectedDice(QueensDuelDice? inDice)
    {
        _selected = inDice;
        if (inDice.Exists())
        {
            _sounds.singlePickup.Play(SceneObject);
            return;
        }
        UpdateHighlightedSpots();
        Game.ShowChoice();
    }

    /// <summary>So near its first place, a die was clicked with a shaky hand, and not dragged.</summary>
    public bool IsNearHome(QueensDuelDice die) => Vector3.Distance(die.Transform.Position, die.initialPosition) <= _distFromKeepSpotToKeep;

    /// <summary>Takes the die in the hand to a point of the table, and lays it where it may lie.</summary>
    public void PlayerMoveDice(Vector3 point)
    {
        if (!_selected.Exists())
            return;
        if (_selected.isLocked)
            _selected.ShowSelected(false);
        _selected.Transform.Position = point with { Y = _moveHeightY };
        if (_selected.OccupiedSpot.Exists() && !IsNear(_selected.OccupiedSpot))
            TakeFromSpot(_selected);
        if (!_selected.OccupiedSpot.Exists() && SpotsFor(_selected).FirstOrDefault(IsNear).OrNull() is { } spot)
        {
            (spot.OccupyingDice, _selected.OccupiedSpot) = (_selected, spot);
            Game.TallySideScore(true);
        }
        UpdateHighlightedSpots();
    }

    private bool IsNear(QueensDuelDiceSpot spot) => Vector3.Distance(_selected!.Transform.Position, spot.Transform.Position) < _validSpotDistance;

    /// <summary>Characters stand at the feet, swords above them. The last column comes first, and in it the lowest place.</summary>
    private IEnumerable<QueensDuelDiceSpot> SpotsFor(QueensDuelDice die)
    {
        var columns = Enumerable.Reverse(playerPlacementLocators);
        return (die.diceFaceValue != QueensDuelDice.EDiceFaceValue.Sword ? columns.Select(static column => column.Row[0])
            : columns.Where(static column => column.Row[0].OccupyingDice.Exists()).SelectMany(static column => column.Row.Skip(1)))
            .Where(static spot => !spot.OccupyingDice.Exists());
    }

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
