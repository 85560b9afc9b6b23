/// <summary>One page of the customization: links to further pages and controls, or one control that fills it.</summary>
public class UI_CustomizationPageInfo : BehaviourBase
{
    [Authored, ChartDef("Localization")] private string _pageTitleDefId = "-1";
    [Authored] private List<UI_CustomizationPageInfo> _navLinks = [];
    [Authored] private List<UI_CustomizationControl> _controls = [];
    [Authored] private Rect? _fullPageControl;
    [Authored] private bool _designerModeOnly;

    /// <summary>Offered once the player may have wings.</summary>
    [Authored] private bool _requiresWingUnlock;

    /// <summary>The news that the player may have wings counts as something new here.</summary>
    [Authored] private bool _useWingUnlockUnread;

    /// <summary>New items of any of these kinds are counted at the links to this page.</summary>
    [Authored] private List<UI_UnreadCount.UnreadItemType> _unreadItemTypes = [];

    /// <summary>Stands at the links to this page.</summary>
    [Authored] private Sprite? _icon;

    /// <summary>Brings the creature into the right view for it.</summary>
    public WiredEvent onShown = new();

    private string? _title;

    public string PageTitle => _title ??= BaseDef.isValidDefID(_pageTitleDefId) ? LocalizationChartData.GetDefWithDefID(_pageTitleDefId, true)?.localizedString ?? "" : "";

    public void SetTitle(string inLocalizationDefId) => (_pageTitleDefId, _title) = (inLocalizationDefId, null);

    public IReadOnlyList<UI_CustomizationPageInfo> NavLinks => _navLinks;
    public IReadOnlyList<UI_CustomizationControl> Controls => _controls;
    public Rect? FullPageControl => _fullPageControl.OrNull();
    public Sprite? Icon => _icon.OrNull();
    public bool DesignerModeOnly => _designerModeOnly;
    public bool RequiresWingUnlock => _requiresWingUnlock;
    public bool UseWingUnlockUnread => _useWingUnlockUnread;

    /// <summary>This page or any that it leads to.</summary>
    public bool UseWingUnlockUnreadRecursive => _useWingUnlockUnread || _navLinks.Exists(static link => link.UseWingUnlockUnreadRecursive);

    /// <summary>There is something to do on it.</summary>
    public bool CheckIsValid() => (!_designerModeOnly || UI_CustomizationControl.DesignMode)
        && (_navLinks.Count > 0 || _controls.Exists(static control => control.CheckIsValid()) || _fullPageControl.Exists());

    /// <summary>Its own or, with links, those of all pages that it leads to as well.</summary>
    public List<UI_UnreadCount.UnreadItemType> GetUnreadItemTypes() =>
        _navLinks.Count == 0 ? [.. _unreadItemTypes] : [.. _unreadItemTypes.Union(_navLinks.SelectMany(static link => link.GetUnreadItemTypes()))];

    /// <summary>Links to the pages directly below this one.</summary>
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
