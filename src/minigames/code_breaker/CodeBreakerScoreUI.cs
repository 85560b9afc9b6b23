/// <summary>The score of a solved level. Its parts count up one after another; any key shows all at once.</summary>
public class CodeBreakerScoreUI : BehaviourBase
{
    private const float FirstPause = 0.66f;

    /// <summary>A label with a number beside it.</summary>
    [Authored]
    public class ScoreLine
    {
        public KxTextLabel? scoreLabel;
        public KxTextLabel scoreText;

        public void SetScore(int inScore) => scoreText.Text = $"{inScore}";

        public void Reset() => SetScore(0);

        [NotYetUsed("For points that come one after the other.")]
        public void PunchScoreText() => scoreText.Transform.PunchScale(new Vector3(1.25f), 0.5f, vibrato: 3, elasticity: 0.25f);
    }

    /// <summary>The template of a line.</summary>
    public CodeBreakerScoreLineUI scoreLinePrefab;
    public SceneObject scoreLineContainer;
    public ScoreLine totalScoreLine = new();
    public SceneObject? totalScoreContainer;
    public ScoreBar scoreBar = new();

    /// <summary>Seconds in which the score for three stars would count up.</summary>
    public float scoreFillDuration = 3;

    /// <summary>
    /// The copies made for the current score. ShowScore destroys them before it counts up a new
    /// one.
    /// </summary>
    private readonly List<CodeBreakerScoreLineUI> _scoreItems = [];
    /// <summary>
    /// The first is true while Reveal is at work. The second is set by OnUpdate when a key is
    /// pressed and makes Reveal's counting loop end.
    /// </summary>
    private bool _showingScore, _showingScoreSkip;

    public void ShowScore(
        int timeScore, int ingredientScore, int inBonusFirstGuess, int inBonusLastIngredient, CodeBreakerLevel inLevelData)
    {
        scoreLinePrefab.SceneObject.SetActive(false);
        foreach (var line in _scoreItems)
            line.SceneObject.SafeDestroy();
        _scoreItems.Clear();
        totalScoreLine.Reset();
        scoreBar.Clear(inLevelData);
        // A Reveal that is still running from an earlier call would go on adding lines and writing
        // the total, so it's stopped before the new one starts.
        StopAllRoutines();
        StartRoutine(Reveal([
            (LocalizationDefDefines.CODEBREAKER_INGREDIENTSLEFT, ingredientScore), (LocalizationDefDefines.CODEBREAKER_TIMEBONUS, timeScore),
            (LocalizationDefDefines.CODEBREAKER_LUCKYSHOT, inBonusFirstGuess),
            (LocalizationDefDefines.CODEBREAKER_LASTRESOURCE, inBonusLastIngredient),
        ], inLevelData));
    }

    private IEnumerator Reveal((string Label, int Score)[] parts, CodeBreakerLevel level)
    {
        (_showingScore, _showingScoreSkip) = (true, false);
        yield return Wait.Seconds(FirstPause);
        int total = parts.Sum(static part => part.Score);
        // Points per second. With 3000 points for three stars and a duration of 3, the speed is
        // 1000, so a total of 1500 takes about 1.5 seconds. A total of 6000 raises the speed to
        // 2000, so that counting still takes about 3 seconds.
        float speed = Math.Max(total, level.threeStarScore) / scoreFillDuration, running = 0;
        // Parts without points get no line.
        foreach (var (label, score) in parts.Where(static part => part.Score >= 1))
        {
            var line = scoreLinePrefab.SceneObject.Copy(scoreLineContainer, active: true).Get<CodeBreakerScoreLineUI>()!;
            line.SetLabel(LocalizationChartData.GetString(label));
            _scoreItems.Add(line);
            // After a skip, this loop isn't entered for the remaining parts, so their lines appear
            // in the same frame with their full score.
            for (float count = 0; !_showingScoreSkip && MathF.Round(count) < score;)
            {
                float step = speed * Clock.DeltaTime;
                // Goes on from part to part, while count starts at 0 for each line. The limit
                // keeps the last step from passing the total.
                running = MathF.Min(running + step, total);
                count = MathF.Min(count + step, score);
                line.SetScore((int)MathF.Round(count));
                totalScoreLine.SetScore((int)MathF.Round(running));
                scoreBar.Show(running, level);
                yield return null;
            }
            line.SetScore(score);
        }
        // After a skip, running has stopped short of the total, so label and bar are set to the
        // end value here.
        totalScoreLine.SetScore(total);
        scoreBar.Show(total, level);
        totalScoreContainer.OrNull()?.Transform.PunchScale(new Vector3(0.25f), 0.5f, vibrato: 3, elasticity: 0);
        _showingScore = false;
    }

    /// <summary>
    /// A key pressed during the first pause counts too: the pause still runs to its end, and then
    /// all lines appear at once.
    /// </summary>
    protected override void OnUpdate() => _showingScoreSkip |= _showingScore && Devices.AnyPressed;
}

/// <summary>
/// One part of the score, as a label and its points. CodeBreakerScoreUI copies it from its template
/// and sets both.
/// </summary>
public class CodeBreakerScoreLineUI : BehaviourBase
{
    public KxTextLabel scoreLineLabel;
    public KxTextLabel scoreLineText;

    public void SetLabel(string inLabel) => scoreLineLabel.Text = inLabel;

    public void SetScore(int inScore) => scoreLineText.Text = $"{inScore}";
}
