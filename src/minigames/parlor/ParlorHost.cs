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
        Act(ActorActionType.GetAttention);
        Say(_greetings);
    }

    public void Snap() => Act(ActorActionType.Throw);

    public void React(ParlorManager.EWinState inWinState)
    {
        bool playerWins = inWinState == ParlorManager.EWinState.Player;
        Act(playerWins ? ActorActionType.Excited : ActorActionType.Yes);
        Say(playerWins ? _aboutWins : _aboutLosses);
    }

    private void Act(ActorActionType action) => _spawner.ActorBase.OrNull()?.SetAction(action);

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
