/// <summary>
/// A panel that shows one page at a time. Going forward, it enters from the right and leaves to the left. Going back, it moves the
/// other way.
/// </summary>
public class UI_CustomizationPageBody : BehaviourBase
{
    internal const float SlideSeconds = 0.25f;
    private const float Shown = 220, Left = -210, Right = 650;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel? _titleText;
    [Authored] private Rect _fullPageControlParent;

    /// <summary>The parent of links and controls, for pages that have no control of full size.</summary>
    [Authored] private SceneObject _assembledContentGroup;
    [Authored] private SceneObject _navControlParent;
    [Authored] private SceneObject _standardControlParent;

    private readonly List<UI_GoToCustomizationPage> navButtons = [];
    private UI_CustomizationPageInfo? _currentPageInfo;

    public AlphaGroup CanvasGroup => _canvasGroup;

    /// <summary>The button that leads to a page, if this page has one.</summary>
    internal SceneObject? FindLink(UI_CustomizationPageInfo? page) =>
        page.Exists() ? navButtons.Find(link => ReferenceEquals(link.pageInfo, page)).OrNull()?.button.SceneObject : null;

    public void Show(bool inForward)
    {
        StopMoving();
        _canvasGroup.Alpha = 0;
        Rect.AnchoredPosition = new Vector2(inForward ? Right : Left, 0);
        SceneObject.SetActive(true);
        _canvasGroup.TweenAlpha(1, SlideSeconds).Eased(Ease.InQuad);
        Rect.TweenAnchoredX(Shown, SlideSeconds);
    }

    public void Hide(bool inForward, UI_CustomizationPageNavigationController inController)
    {
        StopMoving();
        Rect.TweenAnchoredX(inForward ? Left : Right, SlideSeconds);
        _canvasGroup.TweenAlpha(0, SlideSeconds).Eased(Ease.OutQuad).OnComplete(() =>
        {
            SceneObject.SetActive(false);
            DetachPage(_currentPageInfo, inController);
        });
    }

    private void StopMoving()
    {
        Tweens.Kill(_canvasGroup);
        Tweens.Kill(Rect);
    }

    public void AttachPage(UI_CustomizationPageInfo? inPage, UI_CustomizationPageNavigationController inController)
    {
        if (!inPage.Exists())
        {
            Dbg.LogError("inPage is null");
            return;
        }
        // The player may have changed pages so fast that the last one has not left yet.
        DetachPage(_currentPageInfo, inController);
        if (_titleText.Exists())
            _titleText.Text = inPage.PageTitle;
        var whole = inPage.FullPageControl;
        _fullPageControlParent.SceneObject.SetActive(whole.Exists());
        _assembledContentGroup.SetActive(!whole.Exists());
        if (whole.Exists())
        {
            whole.SceneObject.SetParent(_fullPageControlParent.SceneObject, keepWorld: false);
            whole.Fill();
            whole.SceneObject.SetActive(true);
        }
        else
        {
            AttachLinks(inPage, inController);
            AttachControls(inPage);
        }
        _currentPageInfo = inPage;
    }

    private void AttachLinks(UI_CustomizationPageInfo page, UI_CustomizationPageNavigationController controller)
    {
        bool mayHaveWings = UI_CustomizationControl.DesignMode || InventoryHelperManager.instance.OrFail().HasUnlockedWings
            || UI_Stage_Avatar.EditedLook?.actorClassDefID == CraftableItemDefDefines.CLASS_WINGED;
        foreach (var link in page.NavLinks)
        {
            if (link.DesignerModeOnly && !UI_CustomizationControl.DesignMode || link.RequiresWingUnlock && !mayHaveWings)
                continue;
            var button = controller.NavButtonPool.GetItemFromPool();
            button.SceneObject.SetParent(_navControlParent, keepWorld: false);
            button.SceneObject.MoveLast();
            button.Setup(controller, link);
            button.SceneObject.SetActive(true);
            navButtons.Add(button);
        }
        _navControlParent.SetActive(navButtons.Count > 0);
    }

    /// <summary>Adds the controls of a page. They are activated last, because they read the current look then.</summary>
    private void AttachControls(UI_CustomizationPageInfo page)
    {
        foreach (var control in page.Controls)
        {
            control.SceneObject.SetActive(false);
            control.SceneObject.SetParent(_standardControlParent, keepWorld: false);
            control.SceneObject.MoveLast();
        }
        _standardControlParent.SetActive(page.Controls.Count > 0);
        foreach (var control in page.Controls)
            control.SceneObject.SetActive(true);
    }

    public void DetachPage(UI_CustomizationPageInfo? inPage, UI_CustomizationPageNavigationController inController)
    {
        foreach (var button in navButtons)
            inController.NavButtonPool.ReturnItemToPool(button);
        navButtons.Clear();
        _currentPageInfo = null;
        if (!inPage.Exists())
            return;
        // The other panel may have taken the controls over.
        foreach (var control in inPage.Controls)
        {
            if (ReferenceEquals(control.SceneObject.Parent, _standardControlParent))
                control.SceneObject.SetActive(false);
        }
        if (inPage.FullPageControl.OrNull() is { } whole && ReferenceEquals(whole.SceneObject.Parent, _fullPageControlParent.SceneObject))
            whole.SceneObject.SetActive(false);
    }
}
