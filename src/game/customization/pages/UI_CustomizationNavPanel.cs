/// <summary>Shows the pages that lead to the current one. A click on one goes back to it.</summary>
public class UI_CustomizationNavPanel : BehaviourBase
{
    [Authored] private UI_CustomizationPageNavigationController _navigationController;
    [Authored] private UI_CustomizationBreadcrumb _breadcrumbTemplate;
    [Authored] private SceneObject _breadcrumbDividerTemplate;
    [Authored] private SceneObject _breadcrumbLayout;
    [Authored] private TamselButton _backButton;

    private readonly List<SceneObject> _breadCrumbItems = [];

    protected override void OnStart()
    {
        // Later changes arrive through the event. A page opened before this point has already
        // raised it, so that page is drawn directly below.
        _navigationController.OnNavigation += Refresh;
        if (_navigationController.CurrentPage.OrNull() is { } shown)
            Refresh(shown);
    }

    public void Refresh(UI_CustomizationPageInfo inCurrentPage)
    {
        foreach (var item in _breadCrumbItems)
            item.Destroy();
        _breadCrumbItems.Clear();
        // A stack lists its newest entry first, so it is reversed to start at the root. On the way
        // Root, Body, Hair, the stack yields Body, Root; reversed, it gives Root, Body, and Hair
        // is added last. The controller updates the stack before it raises the event, so the path
        // is current here.
        foreach (var page in _navigationController.PageStack.Reverse())
            Add(page, _breadCrumbItems.Count > 0);
        // A page without a title gets no divider, or the path would end in a dangling one.
        Add(inCurrentPage, _breadCrumbItems.Count > 0 && inCurrentPage.PageTitle.Length > 0);
        _backButton.OrNull()?.Interactable = _navigationController.PageStack.Count > 0;
    }

    private void Add(UI_CustomizationPageInfo page, bool withDivider)
    {
        // Dividers go into the same list as the crumbs, so the next Refresh destroys them too. The
        // first crumb gets none, because the list is still empty then.
        if (withDivider)
            _breadCrumbItems.Add(_breadcrumbDividerTemplate.Copy(_breadcrumbLayout, active: true));
        var crumb = _breadcrumbTemplate.SceneObject.Copy(_breadcrumbLayout, active: true);
        crumb.Get<UI_CustomizationBreadcrumb>()!.Setup(page, _navigationController);
        _breadCrumbItems.Add(crumb);
    }

    [Callable]
    public void BtnClicked_Back() => _navigationController.NavigateBack();
}

/// <summary>One of the pages that lead to the current one.</summary>
public class UI_CustomizationBreadcrumb : BehaviourBase
{
    [Authored] private KxTextLabel _pageNameText;

    private UI_CustomizationPageInfo? _pageInfo;
    private UI_CustomizationPageNavigationController? _navigationController;

    public void Setup(UI_CustomizationPageInfo inPage, UI_CustomizationPageNavigationController inController)
    {
        (_pageInfo, _navigationController) = (inPage, inController);
        _pageNameText.Text = inPage.PageTitle;
        // The current page is only a heading: there is nothing to go back to.
        if (!inController.PageStack.Contains(inPage))
            Get<TamselButton>().OrNull()?.Navigation = new Navigation { Mode = NavigationMode.None };
    }

    [Callable]
    public void BtnClicked_GoToPage()
    {
        // The page may have been destroyed since Setup. For the current page a click has no
        // effect, as the controller ignores pages that are not in its stack.
        if (_pageInfo.Exists())
            _navigationController.OrNull()?.NavigateBackToPage(_pageInfo);
    }
}

/// <summary>A button that goes back to the previous page, for windows without a <see cref="UI_CustomizationNavPanel"/>.</summary>
[NotYetUsed("For windows without a UI_CustomizationNavPanel.")]
public class UI_CustomizationGoToPreviousPage : BehaviourBase
{
    private const string NoPage = "Customize";

    [Authored] private KxTextLabel _pageNameText;
    [Authored] private TamselButton _button;
    [Authored] private UI_CustomizationPageInfo? _pageInfo;
    [Authored] private UI_CustomizationPageNavigationController? _navController;

    protected override void OnCreate()
    {
        _button.onClick.Add(GoToPreviousPage);
        // Shows the fallback title only if neither reference was authored. With either one set,
        // the label keeps its authored text until Setup is called.
        if (!_navController.Exists() && !_pageInfo.Exists())
            Setup(null, null);
    }

    public void Setup(UI_CustomizationPageNavigationController? inController, UI_CustomizationPageInfo? inPage)
    {
        (_navController, _pageInfo) = (inController, inPage);
        _pageNameText.Text = inPage.OrNull()?.PageTitle ?? NoPage;
    }

    public void GoToPreviousPage()
    {
        // The page only enables the button and names it. The destination is the top of the
        // controller's stack, so callers of Setup should pass that page.
        if (_pageInfo.Exists())
            _navController.OrNull()?.NavigateBack();
    }
}
