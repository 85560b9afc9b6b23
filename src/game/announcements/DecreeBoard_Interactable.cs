/// <summary>The news board in the world. It shows the pictures of the current notices in turn, and opens their window.</summary>
public class DecreeBoard_Interactable : Interactable
{
    private const float PollSeconds = 1;

    /// <summary>The board's largest sheet.</summary>
    [Authored] private SpriteVisual _sign;

    /// <summary>How many seconds each picture stays.</summary>
    [Authored] private float _cycleTimer = 7;

    private List<string> _imageDefIds = [];

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(CycleImages());
    }

    public override bool ContinuousHarvest() => false;

    public async Task GetDecrees()
    {
        var decrees = await DecreeSrvHandler.RequestDecrees();
        if (Core.IsResetting || !this.Exists())
            return;
        _imageDefIds = [.. decrees.items.Where(static decree => decree.decreeLayoutType == DecreeItem.DecreeLayoutType.Billboard)
            .Select(static decree => decree.imageDefId)];
    }

    public IEnumerator CycleImages()
    {
        while (true)
        {
            foreach (string id in _imageDefIds)
            {
                if (!BaseDef.isValidDefID(id) || ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(id, true) is not { } image)
                    continue;
                CoreSharedUtils.SetSpriteUsingImageDefComponent(image, SceneObject, picture =>
                {
                    if (picture.Exists() && _sign.Exists())
                        _sign.Sprite = picture;
                });
                yield return Wait.Seconds(_cycleTimer);
            }
            // Notices begin and end at midnight. Players may stand before the board at that moment.
            GetDecrees().FireAndForget();
            yield return Wait.Seconds(PollSeconds);
        }
    }

    public override void RequestInteraction(EInteractableMessage inMessage)
    {
        base.RequestInteraction(inMessage);
        if (inMessage == EInteractableMessage.Finish)
            UI_Window_Decrees.OpenWindow();
    }
}
