/// <summary>Points that appear over a tile, and go by themselves.</summary>
public class Match3UI_ScoreFlashup : BehaviourBase
{
    private const float Lifetime = 1.25f, ShortStay = 0.4f, FadeTime = 0.35f, Rise = 0.8f;

    public KxTextLabel scoreText;

    /// <summary>The same text behind it, in a dark colour.</summary>
    public KxTextLabel shadowText;

    /// <param name="onEnd">Gets the flash-up when it can be used again.</param>
    public void Show(int inScore, Color inColor, bool inDoMovement, Action<Match3UI_ScoreFlashup> onEnd)
    {
        (scoreText.Text, scoreText.Color) = ($"{inScore}", Color.Lerp(inColor, Color.White, 0.75f));
        (shadowText.Text, shadowText.Color) = (scoreText.Text, shadowText.Color.WithAlpha(1));
        SceneObject.SetActive(true);
        Transform.LocalScale = new Vector3(0.3f);
        Transform.TweenScale(inDoMovement ? 1.35f : 0.8f, 0.25f).Eased(Ease.OutBack);
        if (inDoMovement)
            Transform.TweenPosition(Transform.Position + new Vector3(0, Rise, 0), Lifetime).Eased(Ease.OutQuad);
        float stays = inDoMovement ? Lifetime - FadeTime : ShortStay;
        shadowText.TweenAlpha(0, FadeTime).Eased(Ease.InQuad).After(stays);
        scoreText.TweenAlpha(0, FadeTime).Eased(Ease.InQuad).After(stays).OnComplete(() =>
        {
            Tweens.Kill(SceneObject);
            SceneObject.SetActive(false);
            onEnd(this);
        });
    }
}
