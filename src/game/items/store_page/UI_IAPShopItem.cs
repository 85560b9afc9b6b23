/// <summary>The card of a product of the store page. Its button works once the picture has come.</summary>
public class UI_IAPShopItem : BehaviourBase
{
    [Authored] private TamselButton _moreInfoBtn;
    [Authored] private SceneObject _loadingGroup;
    [Authored] private SceneObject _loadedGroup;
    [Authored] private KxImage _iapImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private KxTextLabel _priceText;

    private IAPItem? _iapItem;

    /// <summary>
    /// The token comes from the list that made this card, which cancels it when it clears its
    /// cards.
    /// </summary>
    public async Task Setup(IAPItem inItem, CancellationToken inCancel)
    {
        _iapItem = inItem;
        ShowLoaded(false);
        (_nameText.Text, _descriptionText.Text, _priceText.Text) = (inItem.title, inItem.shortDescription, inItem.priceText);
        var picture = await CoreSharedUtils.SetIconUsingURL(inItem.imageURL, null);
        // The list may have destroyed this card during the wait, so nothing on it is touched
        // before both checks.
        if (inCancel.IsCancellationRequested || !this.Exists())
            return;
        // Without a picture the sprite stays as it is, but the card still counts as loaded, so the
        // product can be opened all the same.
        if (picture.Exists())
            _iapImage.Sprite = picture;
        ShowLoaded(true);
    }

    private void ShowLoaded(bool isLoaded)
    {
        _moreInfoBtn.Interactable = isLoaded;
        _loadingGroup.SetActive(!isLoaded);
        _loadedGroup.SetActive(isLoaded);
    }

    [Callable]
    public void BtnClicked_MoreInfo()
    {
        if (_iapItem is not null)
            UI_Window_IAPDetails.OpenWindow(_iapItem);
    }
}
