/// <summary>
/// What the player sees in one step of the tutorial: some things stand out from the dimmed kitchen, and the host says what to do.
/// Everything is undone when the object is switched off.
/// </summary>
public class CodeBreakerTutorialStep : BehaviourBase
{
    private const string HighlightLayer = "Exclusive_A";

    public SceneObject? dimmer;
    public Vector3 dimmerOffset;

    /// <summary>If false, the game pauses during the step.</summary>
    public bool allowInteraction;

    /// <summary>Stand out from the dimmed kitchen.</summary>
    public List<SceneObject> layerHighlightObjects = [];

    /// <summary>Objects that are switched on or off during the step.</summary>
    public List<SceneObject> toggleObjects = [];

    /// <summary>Draws what stands out.</summary>
    public Camera? tutorialCamera;
    public List<string> additionalCameraLayers = [];
    public CodeBreakerDialogPopup? tutorialDialog;
    [ChartDef("Localization", Label = "Tutorial Dialog Text")] public string tutorialDialogTextId = "";
    public int dialogEmoteIndex;

    private readonly Dictionary<SceneObject, int> _originalLayers = [];
    private Vector3 _originalLocalPos;

    private bool HasLine => tutorialDialog.Exists() && tutorialDialogTextId.Length > 0;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (dimmer.Exists())
        {
            dimmer.SetActive(true);
            _originalLocalPos = dimmer.Transform.LocalPosition;
            dimmer.Transform.LocalPosition += dimmerOffset;
        }
        foreach (var highlighted in layerHighlightObjects.SelectMany(static root => root.GetAllInChildren<Transform>(inactive: true)))
            _originalLayers.TryAdd(highlighted.SceneObject, highlighted.SceneObject.Layer);
        foreach (var highlighted in layerHighlightObjects)
            highlighted.SetLayerBelow(Layers.Index(HighlightLayer));
        FlipObjects();
        if (tutorialCamera.Exists())
        {
            foreach (string layer in additionalCameraLayers)
                tutorialCamera.LayerCullingShow(layer);
        }
        if (!allowInteraction)
            CodeBreakerGamePausedMessage.Send(true);
        if (HasLine)
            ShowLine();
    }

    protected override void OnDisable()
    {
        if (dimmer.Exists())
        {
            dimmer.SetActive(false);
            dimmer.Transform.LocalPosition = _originalLocalPos;
        }
        foreach (var (highlighted, layer) in _originalLayers)
        {
            if (highlighted.Exists())
                highlighted.Layer = layer;
        }
        _originalLayers.Clear();
        FlipObjects();
        if (tutorialCamera.Exists())
        {
            foreach (string layer in additionalCameraLayers)
                tutorialCamera.LayerCullingHide(layer);
        }
        if (!allowInteraction)
            CodeBreakerGamePausedMessage.Send(false);
        if (HasLine)
            HideLine();
        base.OnDisable();
    }

    /// <summary>Lines pause the game. A step in which the player does something takes that back.</summary>
    private void ShowLine()
    {
        tutorialDialog!.ShowDialogTextById(tutorialDialogTextId, dialogEmoteIndex, false);
        tutorialDialog.tapHint.OrNull()?.SetActive(!allowInteraction);
        if (allowInteraction)
            CodeBreakerGamePausedMessage.Send(false);
    }

    private void HideLine()
    {
        if (allowInteraction)
            CodeBreakerGamePausedMessage.Send(true);
        tutorialDialog!.HidePopup();
    }

    private void FlipObjects()
    {
        foreach (var toggled in toggleObjects)
        {
            if (toggled.Exists())
                toggled.SetActive(!toggled.ActiveSelf);
        }
    }
}
