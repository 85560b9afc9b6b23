/// <summary>A page of the customization window. It has links to other pages and controls, or one control of full size.</summary>
public class UI_CustomizationPageInfo : BehaviourBase
{
    [Authored, ChartDef("Localization")] private string _pageTitleDefId = "-1";
    [Authored] private List<UI_CustomizationPageInfo> _navLinks = [];
    [Authored] private List<UI_CustomizationControl> _controls = [];
    [Authored] private Rect? _fullPageControl;
    [Authored] private bool _designerModeOnly;

    /// <summary>The page is offered only if the player may have wings.</summary>
    [Authored] private bool _requiresWingUnlock;

    /// <summary>Links to this page also count the news that the player may have wings.</summary>
    [Authored] private bool _useWingUnlockUnread;

    /// <summary>Links to this page count the player's new items of these kinds.</summary>
    [Authored] private List<UI_UnreadCount.UnreadItemType> _unreadItemTypes = [];

    /// <summary>The icon of links to this page.</summary>
    [Authored] private Sprite? _icon;

    /// <summary>Called when the page opens. Authored pages turn the creature here.</summary>
    public WiredEvent onShown = new();

    private string? _title;

    public string PageTitle => _title ??= BaseDef.isValidDefID(_pageTitleDefId)
        ? LocalizationChartData.GetDefWithDefID(_pageTitleDefId, true)?.localizedString ?? ""
        : "";

    public void SetTitle(string inLocalizationDefId) => (_pageTitleDefId, _title) = (inLocalizationDefId, null);

    public IReadOnlyList<UI_CustomizationPageInfo> NavLinks => _navLinks;
    public IReadOnlyList<UI_CustomizationControl> Controls => _controls;
    public Rect? FullPageControl => _fullPageControl.OrNull();
    public Sprite? Icon => _icon.OrNull();
    public bool DesignerModeOnly => _designerModeOnly;
    public bool RequiresWingUnlock => _requiresWingUnlock;
    public bool UseWingUnlockUnread => _useWingUnlockUnread;

    /// <summary>Whether <see cref="UseWingUnlockUnread"/> is set for this page or any page behind its links.</summary>
    public bool UseWingUnlockUnreadRecursive => _useWingUnlockUnread || _navLinks.Exists(static link => link.UseWingUnlockUnreadRecursive);

    /// <summary>Whether the page offers anything for the current creature.</summary>
    public bool CheckIsValid() => (!_designerModeOnly || UI_CustomizationControl.DesignMode)
        && (_navLinks.Count > 0 || _controls.Exists(static control => control.CheckIsValid()) || _fullPageControl.Exists());

    /// <summary>The kinds of this page and of all pages behind its links.</summary>
    public List<UI_UnreadCount.UnreadItemType> GetUnreadItemTypes() =>
        _navLinks.Count == 0 ? [.. _unreadItemTypes] : [.. _unreadItemTypes.Union(_navLinks.SelectMany(static link => link.GetUnreadItemTypes()))];

    /// <summary>Makes links to all pages directly below this object.</summary>
    [NotYetUsed("For tools that make such pages.")]
    public void AssignNavLinksFromChildren()
    {
        _navLinks.Clear();
        foreach (var child in SceneObject.Children)
        {
            if (child.TryGet<UI_CustomizationPageInfo>(out var page))
                _navLinks.Add(page);
        }
    }
}
