/// <summary>Shows a product of the store page: what it holds, and what it costs.</summary>
public class UI_Window_IAPDetails : UI_Window
{
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private KxTextLabel _priceText;
    [Authored] private KxImage _iapImage;

    /// <summary>Opens the list of everything in the pack.</summary>
    [Authored] private TamselButton _infoBtn;
    [Authored] private Transform _descriptionParent;
    [Authored] private UI_IAPDetailItem _detailTemplate;

    private readonly List<UI_IAPDetailItem> _detailItems = [];
    /// <summary>
    /// Replaced by each Setup and cancelled on closing, so a load can tell that its result is no
    /// longer wanted.
    /// </summary>
    private CancellationTokenSource _cancellationTokenSource = new();
    private IAPItem? _iapItem;
    /// <summary>
    /// False from the start of Setup until the picture and all lines are there. The opening
    /// animation waits for it.
    /// </summary>
    private bool _setupCompleted;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(IAPItem inItem) =>
        CoreWindowManager.OpenWindow<UI_Window_IAPDetails>(window => window.Setup(inItem).FireAndForget());

    public static void QueueWindow(IAPItem inItem) => CoreWindowManager.QueueWindow<UI_Window_IAPDetails>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItem).FireAndForget());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_IAPDetails>();

    public async Task Setup(IAPItem inItem)
    {
        _setupCompleted = false;
        // An earlier Setup that still waits for its picture holds the old token. It must be
        // cancelled before the source is replaced, or it would later put its own product's picture
        // and lines here.
        _cancellationTokenSource.Cancel();
        _cancellationTokenSource = new CancellationTokenSource();
        var cancel = _cancellationTokenSource.Token;
        _iapItem = inItem;
        (_nameText.Text, _descriptionText.Text, _priceText.Text) = (inItem.title, inItem.shortDescription, inItem.priceText);
        var picture = await CoreSharedUtils.SetIconUsingURL(inItem.imageURL, null);
        if (cancel.IsCancellationRequested)
            return;
        if (picture.Exists())
            _iapImage.Sprite = picture;
        // A product without a pack gives null here, and null > 1 is false, so the button is
        // hidden. One entry hides it too, two show it.
        _infoBtn.SceneObject.SetActive(inItem.BundlePack?.CraftableItems.Count > 1);
        // The window can be set up again for another product, so the lines of the previous one go
        // first.
        _detailItems.ForEach(static line => line.SceneObject.Destroy());
        _detailItems.Clear();
        // The lines are added in the order of the rewards, whichever picture comes first, and the
        // wait ends with the slowest. Without rewards it ends at once.
        if (string.IsNullOrEmpty(inItem.longDescription))
            await Task.WhenAll((inItem.rewards ?? []).Select(reward => AddLine().Setup(reward, cancel)).ToList());
        else
            AddLine().Setup(inItem.longDescription);
        _setupCompleted = true;
    }

    private UI_IAPDetailItem AddLine()
    {
        // The copy stays inactive until its Show call has filled it, so no line appears with the
        // template's content.
        var line = _detailTemplate.SceneObject.Copy(_descriptionParent.SceneObject, active: false).Get<UI_IAPDetailItem>()!;
        _detailItems.Add(line);
        return line;
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceFilled());

    private IEnumerator OpenOnceFilled()
    {
        while (!_setupCompleted)
            yield return null;
        PlayOpenAnimation();
    }

    [Callable]
    public void BtnClicked_BundleContents()
    {
        if (_iapItem?.BundlePack is { } pack)
            UI_Window_SimpleItemList.OpenWindow(_iapItem.title, pack.GenerateItemList());
    }

    [Callable]
    public void BtnClicked_Purchase()
    {
        // This only hands the product over to be paid for. The window closes without waiting for a
        // result.
        if (_iapItem is not null)
            IAPManager.instance.OrFail().PurchaseItem(_iapItem);
        Close();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _cancellationTokenSource.Cancel();
    }
}

/// <summary>A line about a product: a text, and a small picture if there is one.</summary>
public class UI_IAPDetailItem : BehaviourBase
{
    [Authored] private KxImage _bulletPointImage;
    [Authored] private KxTextLabel _descriptionText;

    public void Setup(string inLongDescription) => Show(inLongDescription, null);

    public async Task Setup(IAPItemReward inReward, CancellationToken inCancel)
    {
        // A reward without an address skips the loading and is shown at once as text alone.
        var picture = string.IsNullOrEmpty(inReward.imageURL) ? null : await CoreSharedUtils.SetIconUsingURL(inReward.imageURL, null);
        if (!inCancel.IsCancellationRequested && this.Exists())
            Show(inReward.description ?? "", picture);
    }

    private void Show(string text, Sprite? picture)
    {
        _descriptionText.Text = text;
        // Text stands to the left beside a picture, and in the centre without one.
        _descriptionText.Align = picture.Exists() ? Alignment.Left : Alignment.Center;
        _bulletPointImage.SceneObject.SetActive(picture.Exists());
        if (picture.Exists())
            _bulletPointImage.Sprite = picture;
        SceneObject.SetActive(true);
    }
}
