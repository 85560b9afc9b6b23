using System.Globalization;

/// <summary>Shows the time that is left for a challenge, and the scores of the player and of the opponent.</summary>
[NotYetUsed("For challenges against the clock. Buttons and clip events of a scene can start one.")]
public class ChallengeManager : BehaviourBase
{
    /// <summary>In seconds.</summary>
    public float gameTime = 40;
    [Runtime] public float timeRemaining;
    [Runtime] public int playerScore;
    public int daruScore = 12;
    public Label timerText;
    public Label playerScoreText;
    public Label daruScoreText;

    protected override void OnStart()
    {
        base.OnStart();
        daruScoreText.Text = $"{daruScore}";
    }

    protected override void OnUpdate()
    {
        playerScoreText.Text = $"{playerScore}";
        if (timeRemaining <= 0)
            return;
        timeRemaining = MathF.Max(0, timeRemaining - Clock.DeltaTime);
        timerText.Text = timeRemaining.ToString("F2", CultureInfo.CurrentCulture);
    }

    [Callable]
    public void StartGame() => timeRemaining = gameTime;
}
