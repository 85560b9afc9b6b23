/// <summary>Throws the dice of Deruri Dure, and knows what lies where.</summary>
public partial class QueensDuelDiceManager : BehaviourBase
{
    /// <summary>A column of the board. The first spot is its foot.</summary>
    [Authored]
    public class DiceBoardColumn
    {
        public QueensDuelDiceSpot[] Row = [];
        [Runtime] public int columnScore;
    }

    /// <summary>How long dice spin, in times that they need to rise. Those that break a tie take longer.</summary>
    private const int ShakeBeats = 2, TieBeats = 4;

    [Authored] private QueensDuelDice _diceTemplate;
    [Authored] private float _validSpotDistance = 0.75f;
    [Authored] private float _moveHeightY = 0.17f;
    [Authored] private float _distFromKeepSpotToKeep = 0.5f;
    [Authored] private Transform[] _playerDiceLocators = [];
    [Authored] private Transform[] _playerTieDiceLocators = [];
    [Authored] private Transform[] _opponentDiceLocators = [];
    [Authored] private Transform[] _opponentTieDiceLocators = [];

    public List<DiceBoardColumn> playerPlacementLocators = [];
    public List<DiceBoardColumn> opponentPlacementLocators = [];

    [Runtime] public QueensDuelDice[] playerDice = [];
    [Runtime] public QueensDuelDice[] opponentDice = [];
    [Runtime] public QueensDuelDice[] playerTieDice = [];
    [Runtime] public QueensDuelDice[] opponentTieDice = [];

    private int _numDiceRolling, _numPlayerDiceRolling;
    private bool _isShaking, _awaitsValues;

    /// <summary>
    /// While true, thrown dice keep spinning in the air. They don't fall before the server has said how they lie, or the player would place
    /// other dice than those that count.
    /// </summary>
    public bool Shaking => _isShaking || _awaitsValues;
    public QueensDuelGame Game { get; private set; } = null!;
    public bool IsRolling => _numDiceRolling > 0;

    /// <summary>The player's dice and then the dealer's. The server names them in this order.</summary>
    private IEnumerable<QueensDuelDice> AllDice => playerDice.Concat(opponentDice);

    public void Init(QueensDuelGame game)
    {
        Game = game;
        if (playerDice.Length > 0)
            return;
        playerDice = Make(_playerDiceLocators, true, "Dice");
        opponentDice = Make(_opponentDiceLocators, false, "DealerDice");
        playerTieDice = Make(_playerTieDiceLocators, true, "TieDice");
        opponentTieDice = Make(_opponentTieDiceLocators, false, "DealerTieDice");
        foreach (var die in playerTieDice.Concat(opponentTieDice))
            die.SceneObject.SetActive(false);
    }

    private QueensDuelDice[] Make(Transform[] places, bool isPlayers, string name) => [.. places.Select((place, i) =>
    {
        var die = _diceTemplate.SceneObject.Copy(place.SceneObject, active: true).Get<QueensDuelDice>()!;
        die.SceneObject.Name = $"{name}{i}";
        die.Transform.LocalPosition = Vector3.Zero;
        die.Init(this, isPlayers, i);
        return die;
    })];

    /// <summary>Throws all dice that don't lie on the board and that the player doesn't keep.</summary>
    public IEnumerator StartShake()
    {
        Game.parlorManager.PlaySnap();
        _isShaking = _awaitsValues = true;
        _numPlayerDiceRolling = 0;
        string request = "";
        foreach (var die in AllDice)
        {
            bool isPlayers = playerDice.Contains(die);
            bool isHeld = die.OccupiedSpot.Exists() || die.isLocked;
            if (isPlayers)
                request += isHeld ? "0" : "1";
            if (isHeld)
            {
                if (isPlayers && die.isLocked)
                    die.ShowSelected(false);
                continue;
            }
            _numPlayerDiceRolling += isPlayers ? 1 : 0;
            _numDiceRolling++;
            StartRoutine(die.StartShake(isPlayers));
        }
        PlayThrow();
        Game.parlorManager.SendMove(ParlorCommands.RequestRoll, request, Game.GameState == QueensDuelGame.EgameState.Shake2 ? "2" : "1");
        yield return Wait.Seconds(playerDice[0].RiseTime * (_numPlayerDiceRolling == 0 ? 0.5f : ShakeBeats));
        if (Game.GameState is QueensDuelGame.EgameState.Shake1 or QueensDuelGame.EgameState.Shake2)
            Roll();
    }

    /// <summary>Throws the dice that break a tie.</summary>
    public IEnumerator StartTieShake()
    {
        Game.parlorManager.PlaySnap();
        _isShaking = true;
        _numPlayerDiceRolling = 1;
        foreach (var die in playerTieDice.Concat(opponentTieDice).Where(static die => die.SceneObject.Active))
        {
            _numDiceRolling++;
            StartRoutine(die.StartShake(true));
        }
        PlayThrow();
        yield return Wait.Seconds(playerDice[0].RiseTime * TieBeats);
        if (Game.GameState == QueensDuelGame.EgameState.TieShake)
            Roll();
    }

    /// <summary>Lets the dice fall.</summary>
    public void Roll() => _isShaking = false;

    /// <summary>The player doesn't want to wait until the fallen dice have rested.</summary>
    public void Settle()
    {
        foreach (var die in AllDice.Concat(playerTieDice).Concat(opponentTieDice))
            die.Settle();
    }

    /// <param name="inRollResults">The side of each die, in the order of <see cref="AllDice"/>.</param>
    public void ReceiveRollValues(string inRollResults)
    {
        foreach (var (die, digit) in AllDice.Zip(inRollResults))
            die.desiredNumberValue = digit - '0';
        _awaitsValues = false;
    }

    public void DiceFinishedRolling()
    {
        if (--_numDiceRolling == 0)
            Game.StateUpdate();
    }

    /// <summary>Puts the dealer's dice where the server has placed them. Until then, the mist hides them.</summary>
    public void PlaceOpponentDice(string[] columns)
    {
        foreach (var die in opponentDice)
            die.TurnInTheMist();
        for (int column = 0; column < columns.Length; column++)
        {
            for (int row = 0; row < columns[column].Length; row++)
            {
                if (columns[column][row] == QueensDuelRules.Free)
                    continue;
                var die = opponentDice[columns[column][row] - '0'];
                var spot = opponentPlacementLocators[column].Row[row];
                (spot.OccupyingDice, die.OccupiedSpot) = (die, spot);
                StartRoutine(die.MoveTo(spot.Transform.Position, 0.25f));
            }
        }
    }

    /// <summary>Shows the dice that decide a column.</summary>
    public void ShowTieDice(int column, int playerSide, int opponentSide)
    {
        (playerTieDice[column].desiredNumberValue, opponentTieDice[column].desiredNumberValue) = (playerSide, opponentSide);
        playerTieDice[column].SceneObject.SetActive(true);
        opponentTieDice[column].SceneObject.SetActive(true);
    }

    public void HideUnplayedDice()
    {
        foreach (var die in AllDice.Where(static die => !die.OccupiedSpot.Exists()))
            die.SceneObject.SetActive(false);
    }

    /// <summary>Clears both boards for a new round. The next throw lifts the dice from where they lie.</summary>
    public void Replay()
    {
        ForgetPlaces();
        foreach (var die in AllDice)
        {
            (die.isLocked, die.OccupiedSpot) = (false, null);
            die.SceneObject.SetActive(true);
        }
        foreach (var die in playerTieDice.Concat(opponentTieDice))
            die.Cleanup(false);
    }

    public void Unload()
    {
        StopAllRoutines();
        ForgetPlaces();
        (_isShaking, _awaitsValues, _numDiceRolling) = (false, false, 0);
        foreach (var die in AllDice)
            die.Cleanup(true);
        foreach (var die in playerTieDice.Concat(opponentTieDice))
            die.Cleanup(false);
    }

    private void ForgetPlaces()
    {
        foreach (var spot in playerPlacementLocators.Concat(opponentPlacementLocators).SelectMany(static column => column.Row))
        {
            spot.OccupyingDice = null;
            spot.SceneObject.SetActive(false);
        }
        _selected = null;
    }
}
