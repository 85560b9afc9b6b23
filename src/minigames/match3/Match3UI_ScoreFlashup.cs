/// <summary>Points that appear over a tile, and go by themselves.</summary>
public class Match3UI_ScoreFlashup : BehaviourBase
{
    private const float Lifetime = 1.25f, FadeTime = 0.15f, Rise = 0.8f;

    public KxTextLabel scoreText;

    /// <summary>The same text behind it, in white.</summary>
    public KxTextLabel shadowText;

    /// <param name="onEnd">Gets the flash-up when it can be used again.</param>
    public void Show(int inScore, Color inColor, bool inDoMovement, Action<Match3UI_ScoreFlashup> onEnd)
    {
        (scoreText.Text, scoreText.Color) = ($"{inScore}", inColor);
        (shadowText.Text, shadowText.Color) = (scoreText.Text, shadowText.Color.WithAlpha(1));
        SceneObject.SetActive(true);
        Transform.LocalScale = new Vector3(0.3f);
        Transform.TweenScale(1, 0.25f).Eased(Ease.OutBack);
        if (inDoMovement)
            Transform.TweenPosition(Transform.Position + new Vector3(0, Rise, 0), Lifetime).Eased(Ease.OutQuad);
        shadowText.TweenAlpha(0, FadeTime).After(Lifetime - FadeTime);
        scoreText.TweenAlpha(0, FadeTime).After(Lifetime - FadeTime).OnComplete(() =>
        {
            Tweens.Kill(SceneObject);
            SceneObject.SetActive(false);
            onEnd(this);
        });
    }
}
