// The bubble over a creature, with its name and chat.
public partial class ActorBase
{
    private const string BubbleBundle = "UI/Actor/Bubble";

    [Authored] private bool _useBubble = true;
    private UI_ActorBubble? _bubble;

    public bool UseBubble { set => _useBubble = value; }
    public UI_ActorBubble? Bubble => _bubble.OrNull();

    /// <summary>
    /// Removes the bubble of an earlier build first, so that building again doesn't leave two over
    /// one creature. Without a canvas, the creature simply has none.
    /// </summary>
    private IEnumerator BuildBubble()
    {
        _bubble.OrNull()?.SceneObject.Destroy();
        _bubble = null;
        if (UI_ScreenSpaceTransformCanvas.instance is var canvas && canvas.Exists())
        {
            // The callback stores the bubble, so the field stays null until the canvas has made
            // it.
            yield return canvas.InstantiateFromBundleAndSetTarget<UI_ActorBubble>(BubbleBundle, transform,
                UI_ScreenSpaceTransformCanvas.ScreenSpaceTransformType.Namebar, made => _bubble = made);
        }
    }
}
