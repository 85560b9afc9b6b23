/// <summary>One of the three stars on the bar that shows a score.</summary>
[Authored]
public class ScoreStar
{
    private static readonly Vector3 _punch = new(2);

    public KxImage? star;

    /// <summary>The share of the bar that must be full for the star to light up, from 0 to 1.</summary>
    public float fillThreshold;

    /// <summary>Shows the score that the star needs.</summary>
    public KxTextLabel? scoreThresholdText;

    public void SetStarColor(Color inColor)
    {
        if (star.Exists())
            star.Color = inColor;
    }

    public void SetStarScoreThreshold(int inScore)
    {
        if (scoreThresholdText.Exists())
            scoreThresholdText.Text = $"{inScore}";
    }

    public void PunchStar() => star.OrNull()?.Transform.PunchScale(_punch, 0.5f, vibrato: 3, elasticity: 0.25f);
}
