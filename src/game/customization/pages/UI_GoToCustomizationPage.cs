/// <summary>A link to a page. A badge shows the number of new items there.</summary>
public class UI_GoToCustomizationPage : BehaviourBase, IListEntry
{
    [Authored] private TamselButton _button;
    [Authored] private KxTextLabel? _text;
    [Authored] private Picture? _icon;
    [Authored] private UI_UnreadCount? _unreadCount;

    private UI_CustomizationPageNavigationController? _navController;

    public TamselButton button => _button;
    public UI_CustomizationPageInfo? pageInfo { get; private set; }

    protected override void OnCreate() => _button.onClick.Add(GoToCustomizationPage);

    public void Setup(UI_CustomizationPageNavigationController? inController, UI_CustomizationPageInfo? inPage)
    {
        (_navController, pageInfo) = (inController, inPage);
        // A missing page gives null here, and null == true is false, so the link is locked both
        // without a page and with one that fails its check.
        _button.Interactable = inPage.OrNull()?.CheckIsValid() == true;
        if (!inPage.Exists())
            return;
        SceneObject.Name = "To" + inPage.Name;
        if (_text.Exists())
            _text.Text = inPage.PageTitle;
        // A page without an icon also switches the picture off, so no icon of an earlier page
        // stays visible after another Setup.
        if (_icon.Exists())
            (_icon.Sprite, _icon.Enabled) = (inPage.Icon, inPage.Icon.Exists());
        var news = InventoryHelperManager.instance;
        // The pattern also fails when there is no manager, so the wings then count as not new. New
        // wings add 1 to the badge on top of the unread item types.
        bool hasNewWings = inPage.UseWingUnlockUnreadRecursive && news.OrNull() is { HasUnlockedWings: true, WingUnlockIsUnread: true };
        _unreadCount.OrNull()?.Setup(inPage.GetUnreadItemTypes(), hasNewWings ? 1 : 0);
    }

    public void GoToCustomizationPage()
    {
        if (!pageInfo.Exists() || !_navController.Exists())
            return;
        _navController.NavigateForwardToPage(pageInfo);
        // Setup shows the wing news by UseWingUnlockUnreadRecursive, but only UseWingUnlockUnread
        // clears it here. A page with just the recursive flag therefore shows the news and leaves
        // it unread.
        if (pageInfo.UseWingUnlockUnread && InventoryHelperManager.instance.OrNull() is { } news)
            news.WingUnlockIsUnread = false;
    }
}
