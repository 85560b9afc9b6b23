/// <summary>What a tooltip looks like: a text and an arrow to each side.</summary>
public class UI_TooltipBody : BehaviourBase
{
    public Rect body;

    /// <summary>Its object is shown and hidden, and grows.</summary>
    public AlphaGroup canvasGroup;
    public KxTextLabel text;
    public SceneObject arrowUp;
    public SceneObject arrowDown;
    public SceneObject arrowLeft;
    public SceneObject arrowRight;
}
