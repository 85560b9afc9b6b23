/// <summary>Asks the player for a tile, and whether to draw a third one.</summary>
public class MoonPhasesUIManager : BehaviourBase
{
    public SceneObject hint;
    public SceneObject drawStandWindow;
    public MoonPhasesGame game;

    public void Init()
    {
        hint.SetActive(false);
        ShowDraw(false);
    }

    public void ShowDraw(bool inShow) => ParlorUIManager.Ask(drawStandWindow, inShow);

    [Callable]
    public void BtnClicked_DrawStand(bool inDraw)
    {
        ShowDraw(false);
        game.RequestDrawCard(inDraw);
    }
}
