namespace World_Challenge.Parlor_Game;

/// <summary>
/// Two sets of dice, one for each side of the table. They whirl above their places as if somebody shook them, until they are thrown.
/// </summary>
public class DiceManager : ManagedBehaviour
{
    /// <summary>The distance between two dice that lie beside each other, in widths of a die.</summary>
    private const float Room = 1.35f;
    private const int SpreadRounds = 12;

    /// <summary>The templates of the dice of one set.</summary>
    public List<Dice> dice = [];

    /// <summary>Where the sets are: first the player's, then the opponent's.</summary>
    public List<Transform> spawnLocations = [];

    /// <summary>Walls that keep the dice on their side while they roll.</summary>
    public SceneObject shuffleContainerPlayer;
    public SceneObject shuffleContainerOpponent;

    /// <summary>The radius of the ring in which a set stands.</summary>
    public float spawnOffset = 0.2f;

    /// <summary>How hard the dice are thrown, and how much of that goes up.</summary>
    public float shootMagnitude = 5, shootHeightForce = 0.3f;

    /// <summary>The seconds from the throw until a die is read, and those before and after the throw.</summary>
    public float rollWaitTime = 2, rollDelay = 0.5f;
    public float diceScale = 3;

    /// <summary>How fast the dice whirl, in degrees per second.</summary>
    public float diceShuffleSpeed = 5;
    public float diceResetTime = 1;

    [Authored] private TamselAudioInfo _throw = new();

    /// <summary>The die that the player holds.</summary>
    [Runtime] public Dice? selectedDice;

    /// <summary>The sets, beginning with the opponent's.</summary>
    [Runtime] public List<Dice[]> diceHolder = [];

    private Vector3 _offset;
    private float _offsetDegrees;
    private bool _shufflingDice;

    private int LocationOf(int set) => spawnLocations.Count - 1 - set;

    public void SpawnDice()
    {
        _offsetDegrees = 360f / dice.Count;
        _offset = new Vector3(0, 0, spawnOffset);
        for (int location = spawnLocations.Count - 1; location >= 0; location--)
        {
            var set = new Dice[dice.Count];
            for (int place = dice.Count - 1; place >= 0; place--)
                set[place] = Make(location, place);
            diceHolder.Add(set);
        }
        StartRoutine(ShuffleDice());
    }

    private Dice Make(int location, int place)
    {
        var made = dice[place].SceneObject.Copy(spawnLocations[location].SceneObject, active: true).Get<Dice>()!;
        var at = Vector3.Transform(_offset, Rotations.FromAngles(0, _offsetDegrees * place, 0));
        made.Transform.SetLocal(at, Rng.Rotation(), new Vector3(diceScale));
        made.SceneObject.Name = $"{(location == 1 ? "opponent" : "player")}: {place}";
        made.Init(this, isPlayers: location == 0);
        return made;
    }

    /// <summary>Whirls the dice around their places. The two sets turn in opposite directions.</summary>
    private IEnumerator ShuffleDice()
    {
        _shufflingDice = true;
        var (player, opponent) = (AnyAxis(), AnyAxis());
        while (_shufflingDice)
        {
            float degrees = diceShuffleSpeed * Clock.DeltaTime;
            for (int set = diceHolder.Count - 1; set >= 0; set--)
            {
                var middle = spawnLocations[LocationOf(set)].Position;
                foreach (var die in diceHolder[set])
                {
                    die.Transform.TurnAround(middle, set == 0 ? player : opponent, set == 1 ? degrees : -degrees);
                    die.Transform.LocalRotation *= Rotations.Around(set == 1 ? opponent : player, degrees);
                }
            }
            player = Vector3.Transform(player, Rotations.FromAngles(0, Clock.DeltaTime, 0));
            opponent = Vector3.Transform(opponent, Rotations.FromAngles(0, 0, Clock.DeltaTime));
            yield return null;
        }
    }

    private static Vector3 AnyAxis() => new Vector3(Rng.Range(180f, 360f), Rng.Range(180f, 360f), Rng.Range(180f, 360f)).Normalized();

    /// <summary>Lets the dice of each set pass through each other, or collide again.</summary>
    public void DiceCollision(bool inIgnore)
    {
        foreach (var set in diceHolder)
        {
            for (int i = set.Length - 1; i > 0; i--)
            {
                for (int other = i - 1; other >= 0; other--)
                    set[i].meshCollider.Ignore(set[other].meshCollider, inIgnore);
            }
        }
    }

    public void ShuffleContainersToggle(bool inOn)
    {
        shuffleContainerPlayer.SetActive(inOn);
        shuffleContainerOpponent.SetActive(inOn);
    }

    /// <summary>Throws all dice, and waits until they have been read.</summary>
    public IEnumerator RollDice()
    {
        yield return Wait.Seconds(rollDelay);
        ShuffleContainersToggle(true);
        _shufflingDice = false;
        _throw.Play(SceneObject);
        foreach (var die in AllDice)
            die.StartRoutine(die.Shoot());
        yield return Wait.Seconds(rollWaitTime);
        while (AllDice.Any(static die => die.IsRolling))
            yield return null;
        yield return LayFlat();
        ShuffleContainersToggle(false);
        DiceCollision(true);
    }

    /// <summary>Lays dice that lean or lie on others beside them, with the same side up.</summary>
    private IEnumerator LayFlat()
    {
        foreach (var set in diceHolder)
        {
            Vector3[] places = [.. set.Select(die => Transform.ToLocal(die.Transform.Position) with { Y = diceScale / 2 })];
            Spread(places, diceScale * Room);
            for (int i = 0; i < set.Length; i++)
                StartRoutine(set[i].LayFlat(Transform.ToWorld(places[i]), rollDelay));
        }
        yield return Wait.Seconds(rollDelay);
        yield return null;
    }

    /// <summary>Moves places apart until there is room between them.</summary>
    public static void Spread(Vector3[] places, float room)
    {
        for (int round = 0; round < SpreadRounds; round++)
        {
            for (int i = 1; i < places.Length; i++)
            {
                for (int other = 0; other < i; other++)
                {
                    var way = places[i] - places[other];
                    float distance = way.Length();
                    if (distance >= room)
                        continue;
                    var step = (distance < 1e-4f ? Vector3.UnitX : way / distance) * ((room - distance) / 2);
                    (places[i], places[other]) = (places[i] + step, places[other] - step);
                }
            }
        }
    }

    private IEnumerable<Dice> AllDice => diceHolder.SelectMany(static set => set);

    /// <summary>Brings all dice back to their rings, where they whirl again.</summary>
    public IEnumerator ResetDice()
    {
        for (int set = 0; set < diceHolder.Count; set++)
        {
            for (int place = 0; place < diceHolder[set].Length; place++)
                StartRoutine(diceHolder[set][place].Reset(LocationOf(set), _offset, _offsetDegrees * place));
        }
        yield return Wait.Seconds(diceResetTime);
        yield return null;
        DiceCollision(false);
        StartRoutine(ShuffleDice());
    }

    /// <summary>Turns a die, so that any other side is up.</summary>
    public void PickNew(Dice inDice)
    {
        int side = Rng.Range(1, inDice.sideLocators.Count - 1);
        if (side >= inDice.faceValue)
            side++;
        var middle = inDice.sideLocators[0].Position;
        var (next, up) = (inDice.sideLocators[side].Position - middle, inDice.sideLocators[inDice.faceValue].Position - middle);
        inDice.Transform.Rotation = Rotations.Between(next, up) * inDice.Transform.Rotation;
        inDice.GetFaceValue();
    }
}
