/// <summary>The visible parts of a tooltip: the text, and an arrow for each direction.</summary>
public class UI_TooltipBody : BehaviourBase
{
    public Rect body;

    /// <summary>The object that appears and disappears.</summary>
    public AlphaGroup canvasGroup;
    public KxTextLabel text;
    public SceneObject arrowUp;
    public SceneObject arrowDown;
    public SceneObject arrowLeft;
    public SceneObject arrowRight;
}
