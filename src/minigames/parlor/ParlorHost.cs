/// <summary>The host of the parlor: plays for the house, and has something to say about it.</summary>
public class ParlorHost : BehaviourBase
{
    private const float LongestWait = 8, SecondsToRead = 5, FadeSeconds = 0.25f;

    [Authored] private ActorNPCSpawner _spawner;
    [Authored] private AlphaGroup _bubble;
    [Authored] private KxTextLabel _words;
    [Authored, ChartDef("Localization")] private List<string> _greetings = [];

    /// <summary>What the host says when the player has won, and when the house has.</summary>
    [Authored, ChartDef("Localization")] private List<string> _aboutWins = [];
    [Authored, ChartDef("Localization")] private List<string> _aboutLosses = [];

    private Routine? _saying;
    private int _next = -1;

    /// <summary>Nobody should see how the host appears behind her table. But if she doesn't come, the parlor opens without her.</summary>
    public IEnumerator WaitUntilThere()
    {
        for (float left = LongestWait; left > 0 && !_spawner.actorSpawned.Exists(); left -= Clock.DeltaTime)
            yield return null;
    }

    public void Greet() => StartRoutine(GreetWhenReady());

    private IEnumerator GreetWhenReady()
    {
        while (!_spawner.ActorBase.Exists())
            yield return null;
        yield return Wait.Seconds(0.8f);
        Act("OpenCape");
        Say(_greetings);
    }

    /// <summary>Throws dice, or lays a card or tile.</summary>
    public void Snap() => Act("Throw");

    /// <summary>Wipes over the table before the first round. Before all others, she mixes.</summary>
    public void ClearTable() => Act("ClearTable");

    /// <summary>Puts cards or tiles back and mixes them.</summary>
    public void Shuffle() => Act("Shuffle");
    public void SlamTable() => Act("TableSlam");

    /// <summary>At the table, she bends over it. Otherwise she stands and waits.</summary>
    public void Attend(bool isInGame) => Moves.OrNull()?.SetBool("InGame", isInGame);

    /// <summary>Says something about the round, and claps until <see cref="StopClapping"/>.</summary>
    public void React(ParlorManager.EWinState inWinState)
    {
        Moves.OrNull()?.SetBool("Clap", true);
        Say(inWinState == ParlorManager.EWinState.Player ? _aboutWins : _aboutLosses);
    }

    public void StopClapping() => Moves.OrNull()?.SetBool("Clap", false);

    private Animator? Moves => _spawner.ActorBase.OrNull()?.BodyAnimator;

    private void Act(string gesture) => Moves.OrNull()?.CrossFade(gesture, FadeSeconds);

    /// <summary>Takes the lines in turn, beginning with any of them.</summary>
    private void Say(List<string> lines)
    {
        if (lines.Count == 0)
            return;
        _next = _next < 0 ? Rng.Range(0, lines.Count) : _next + 1;
        _words.Text = LocalizationChartData.GetString(lines[_next % lines.Count]);
        StopRoutine(_saying);
        _saying = StartRoutine(ShowWords());
    }

    private IEnumerator ShowWords()
    {
        _bubble.SceneObject.SetActive(true);
        for (; _bubble.Alpha < 1; _bubble.Alpha = Math.Min(1, _bubble.Alpha + Clock.DeltaTime / FadeSeconds))
            yield return null;
        yield return Wait.Seconds(SecondsToRead);
        for (; _bubble.Alpha > 0; _bubble.Alpha = Math.Max(0, _bubble.Alpha - Clock.DeltaTime / FadeSeconds))
            yield return null;
        _bubble.SceneObject.SetActive(false);
    }
}
