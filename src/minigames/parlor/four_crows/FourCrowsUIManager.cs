/// <summary>Counts the crows of Ziro Vodor, and says what to do.</summary>
public class FourCrowsUIManager : BehaviourBase
{
    public SceneObject gameHUD;
    public KxTextLabel scoreText;

    /// <summary>Marks beside the number of crows, for a won round and for a lost one.</summary>
    public SceneObject winIndicator, loseIndicator;

    /// <summary>Shown as long as the player has to play a card.</summary>
    public SceneObject hint;

    /// <param name="isWon">Null as long as the round isn't decided.</param>
    public void ShowWin(bool? isWon)
    {
        winIndicator.SetActive(isWon == true);
        loseIndicator.SetActive(isWon == false);
    }

    public void ShowScore(int crows) => scoreText.Text = $"{crows} / {FourCrowsRules.MostCrows}";
}
