/// <summary>Counts the crows of Ziro Vodor, and says what to do.</summary>
public class FourCrowsUIManager : BehaviourBase
{
    public SceneObject gameHUD;
    public KxTextLabel scoreText;

    /// <summary>Shown as long as the player has to play a card.</summary>
    public SceneObject hint;

    public void ShowScore(int crows) => scoreText.Text = $"{crows} / {FourCrowsRules.MostCrows}";
}
