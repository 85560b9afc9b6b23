/// <summary>A bar that fills with the score. Its three stars light up on the way.</summary>
[Authored]
public class ScoreBar
{
    public KxImage? fillbar;
    public Color starColorFilled = Color.White;
    public Color starColorUnfilled = new(0.5f, 0.5f, 0.5f);
    public ScoreStar star1 = new();
    public ScoreStar star2 = new();
    public ScoreStar star3 = new();

    /// <summary>
    /// The fill at the end of the last `Show`, from 0 to 1. Comparing it with the new fill tells
    /// which stars were passed in between.
    /// </summary>
    private float _lastFill;

    private ScoreStar[] Stars => [star1, star2, star3];

    /// <summary>
    /// Call this before a new count: with `_lastFill` back at 0, stars can light again. Without a
    /// level, the stars keep the score thresholds they had.
    /// </summary>
    public void Clear(CodeBreakerLevel? level)
    {
        _lastFill = 0;
        fillbar.OrNull()?.FillAmount = 0;
        foreach (var star in Stars)
            star.SetStarColor(starColorUnfilled);
        if (level is null)
            return;
        star1.SetStarScoreThreshold(level.oneStarScore);
        star2.SetStarScoreThreshold(level.twoStarScore);
        star3.SetStarScoreThreshold(level.threeStarScore);
    }

    /// <summary>The bar reaches a star exactly when the score does, and stops at the third one.</summary>
    public float FillFor(float score, CodeBreakerLevel level) => Maths.Clamp01(
        score < level.oneStarScore ? Maths.InverseLerp(0, level.oneStarScore, score) * star1.fillThreshold
        : score < level.twoStarScore
            ? Maths.Lerp(star1.fillThreshold, star2.fillThreshold, Maths.InverseLerp(level.oneStarScore, level.twoStarScore, score))
        : Maths.Lerp(star2.fillThreshold, star3.fillThreshold, Maths.InverseLerp(level.twoStarScore, level.threeStarScore, score)));

    public void Show(float score, CodeBreakerLevel level)
    {
        // Without a bar, no star lights up either, and `_lastFill` stays as it was.
        if (!fillbar.Exists())
            return;
        float fill = FillFor(score, level);
        fillbar.FillAmount = fill;
        foreach (var star in Stars)
        {
            // A star reacts only when the fill crosses its threshold upwards. At a threshold of
            // 0.4, going from 0.3 to 0.5 lights it, but 0.5 to 0.6 skips it.
            if (_lastFill >= star.fillThreshold || fill < star.fillThreshold)
                continue;
            star.SetStarColor(starColorFilled);
            star.PunchStar();
            CodeBreakerAudio.PlayScoreFillbarStarFilled();
        }
        // Set after the loop, so that one big jump can light several stars.
        _lastFill = fill;
    }
}
