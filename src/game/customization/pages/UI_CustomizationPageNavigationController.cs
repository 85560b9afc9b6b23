using Kx.Waiters;

/// <summary>Changes between pages. Two panels take turns: one leaves with the old page while the other enters with the new one.</summary>
public class UI_CustomizationPageNavigationController : BehaviourBase
{
    private const int InitialPoolSize = 10;

    [Authored] private UI_CustomizationPageBody _bodyA;
    [Authored] private UI_CustomizationPageBody _bodyB;
    [Authored] private UI_GoToCustomizationPage _navButtonTemplate;

    private readonly Stack<UI_CustomizationPageInfo> _pageStack = [];
    private UI_CustomizationPageInfo? _currentPage;
    private UI_CustomizationPageBody? _currentBody;
    private Waiter? _follow;

    /// <summary>Called with the new page after each change.</summary>
    public event Action<UI_CustomizationPageInfo>? OnNavigation;

    /// <summary>The pages on the way to the current one. The first is the previous page.</summary>
    public Stack<UI_CustomizationPageInfo> PageStack => _pageStack;

    public UI_CustomizationPageInfo? CurrentPage => _currentPage.OrNull();
    public ItemPool NavButtonPool { get; private set; } = null!;

    protected override void OnCreate() => NavButtonPool = new ItemPool(SceneObject, _navButtonTemplate, InitialPoolSize);

    public void NavigateToRootPage(UI_CustomizationPageInfo inPage)
    {
        _pageStack.Clear();
        NavigateToPage(inPage, true);
    }

    public void NavigateToPage(UI_CustomizationPageInfo inPage, bool inForward)
    {
        if (!ReferenceEquals(inPage, _currentPage))
            DoNavigate(inPage, inForward);
    }

    public void NavigateForwardToPage(UI_CustomizationPageInfo inPage)
    {
        if (ReferenceEquals(inPage, _currentPage))
            return;
        if (_currentPage.Exists())
            _pageStack.Push(_currentPage);
        NavigateToPage(inPage, true);
    }

    public void NavigateBack()
    {
        if (_pageStack.TryPop(out var page))
            NavigateToPage(page, false);
    }

    /// <summary>Returns to an earlier page. Does nothing if the page is not in <see cref="PageStack"/>.</summary>
    public void NavigateBackToPage(UI_CustomizationPageInfo inPage)
    {
        if (!_pageStack.Contains(inPage))
            return;
        while (!ReferenceEquals(_pageStack.Pop(), inPage)) { }
        NavigateToPage(inPage, false);
    }

    private void DoNavigate(UI_CustomizationPageInfo page, bool forward)
    {
        LeaveByKeys(forward ? null : _currentPage);
        var next = ReferenceEquals(_currentBody, _bodyA) ? _bodyB : _bodyA;
        next.AttachPage(page, this);
        _currentBody.OrNull()?.Hide(forward, this);
        next.Show(forward);
        (_currentPage, _currentBody) = (page, next);
        OnNavigation?.Invoke(page);
    }

    /// <summary>
    /// Deselects the control that leaves with the old page. If the player uses the keys, a control of the new page is selected.
    /// </summary>
    /// <param name="left">The page from which the player goes back: the link to it is selected.</param>
    private void LeaveByKeys(UI_CustomizationPageInfo? left)
    {
        if (Focus.IsChanging || Focus.Selected.OrNull() is not { } selected)
            return;
        // The player may have pressed the button that goes back. It is hidden on the first page, so it can't stay selected.
        if (selected.IsBelowOrSame(SceneObject))
            Focus.Select(null);
        if (!Focus.IsMarked)
            return;
        _follow?.Cancel();
        _follow = WaitController.DoAfterWait(UI_CustomizationPageBody.SlideSeconds * 2, () =>
        {
            if (!IsOn || Focus.Selected.Exists())
                return;
            var control = _currentBody.OrNull()?.FindLink(left).OrNull() ?? UI_Panel.FindFirstControl(_currentBody!.SceneObject);
            if (control.Exists())
                Focus.SelectByKeys(control);
            else
                CoreWindowManager.SelectNearestControl();
        }).SetID(this);
    }

    /// <summary>Reuses the buttons that link to pages.</summary>
    public class ItemPool(SceneObject inItemParent, UI_GoToCustomizationPage inItemTemplate, int inInitialSize)
    {
        private readonly Stack<UI_GoToCustomizationPage> _availableItems = new(inInitialSize);
        private readonly List<UI_GoToCustomizationPage> _itemsInUse = new(inInitialSize);

        public UI_GoToCustomizationPage GetItemFromPool()
        {
            if (!_availableItems.TryPop(out var item))
                item = inItemTemplate.SceneObject.Copy(inItemParent, active: false).Get<UI_GoToCustomizationPage>()!;
            _itemsInUse.Add(item);
            return item;
        }

        public void ReturnItemToPool(UI_GoToCustomizationPage inItem)
        {
            inItem.SceneObject.SetActive(false);
            inItem.SceneObject.SetParent(inItemParent);
            _itemsInUse.Remove(inItem);
            _availableItems.Push(inItem);
        }
    }
}
