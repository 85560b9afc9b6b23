namespace World_Challenge.Parlor_Game.DiceTest;

/// <summary>Throws some dice and reads them. Nobody can win it: it shows whether dice come to rest on a table.</summary>
public class DiceTest : ParlorGame
{
    /// <summary>Dice that still lean against something after this many seconds count with the side that is nearly up.</summary>
    private const float Patience = 4;

    private static readonly int[] _sides = [2, 4, 1, 6, 5, 3];

    public Transform diceLocator;
    public SceneObject die;
    public int numDice = 2;

    [Runtime] public List<SceneObject> dice = [];

    /// <summary>What each die shows. 0 as long as it rolls.</summary>
    [Runtime] public List<int> countedDice = [];
    [Runtime] public bool allDiceCounted;

    private float _left;

    protected override void MStart()
    {
        ResetGame(true);
        gamesState = EGamesState.INITIALIZED;
        base.MStart();
    }

    public void ResetGame(bool newGame)
    {
        if (!newGame)
            dice.ForEach(static old => old.Destroy());
        (allDiceCounted, dice, countedDice) = (false, [], []);
        for (int k = 1; k <= numDice; k++)
        {
            var made = die.Copy(diceLocator.SceneObject, active: true);
            made.Transform.Move(new Vector3(k * 0.1f, 0.2f, 0));
            // Otherwise the side that is up at first would come more often.
            made.Transform.Rotation = Rng.Rotation();
            dice.Add(made);
            countedDice.Add(0);
        }
    }

    public override void Intro()
    {
        base.Intro();
        StartRoutine(RollDice());
    }

    private IEnumerator RollDice()
    {
        yield return Wait.Seconds(0.5f);
        foreach (var one in dice)
        {
            Shoot(one);
            yield return Wait.Seconds(0.5f);
        }
        _left = Patience;
        gamesState = EGamesState.PLAYING;
    }

    public static void Shoot(SceneObject d)
    {
        var body = d.Get<RigidBody>()!;
        float up = (Rng.Value + 0.3f) * 5, forward = (Rng.Value * 0.3f + 0.15f) * 5;
        body.Kick(d.Parent!.Transform.DirectionToWorld(new Vector3(0, up, forward)));
        PlainDie.Whirl(body, new Vector3((Rng.Value + 0.2f) * 5, up, forward));
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (gamesState != EGamesState.PLAYING)
            return;
        _left -= Clock.DeltaTime;
        for (int i = 0; i < dice.Count; i++)
        {
            if (countedDice[i] == 0)
                countedDice[i] = GetDieValue(dice[i]);
        }
        allDiceCounted = !countedDice.Contains(0);
        if (allDiceCounted)
            GameResults();
    }

    public int GetDieValue(SceneObject dieObject) => PlainDie.Read(dieObject.Get<RigidBody>()!, _sides, _left > 0);

    public override void ResultsDone()
    {
        base.ResultsDone();
        ResetGame(false);
    }
}
