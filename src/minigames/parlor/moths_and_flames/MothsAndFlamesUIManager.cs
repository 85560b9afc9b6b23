/// <summary>Asks for a bet in Vuzur ozo Vededa.</summary>
public class MothsAndFlamesUIManager : BehaviourBase
{
    public SceneObject placeBetScreen;
    public SceneObject placeBetHint;
    public SceneObject placeBetButton;
    public MothsAndFlamesGame game;

    public void ShowPlaceBet(bool inShow) => placeBetScreen.SetActive(inShow);

    /// <summary>Until the player has chosen, a hint stands in the button's place.</summary>
    public void ShowPlaceBetButton(bool inShow)
    {
        placeBetButton.SetActive(inShow);
        placeBetHint.SetActive(!inShow);
    }

    [Callable]
    public void BtnClicked_PlaceBet()
    {
        ShowPlaceBet(false);
        // Nothing but the cup counts now.
        game.parlorManager.uiManager.HideDuringTutorial.SetActive(false);
        game.RequestPlayerPlay();
    }
}
