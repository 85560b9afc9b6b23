// The tabs at the side, the number of decals, and the mode for designers.
public partial class UI_Window_CreatureCustomization
{
    private const int Body = 0, Clothes = 1, Looks = 2, Creatures = 3, Decals = 4;

    /// <summary>True if a page was opened in another way, and only the tab's button has to follow.</summary>
    private bool _ignoreNextTabClick;

    private void OnSectionSelected(int inTabIndex)
    {
        if (inTabIndex is Body or Clothes or Looks or Decals)
        {
            _avatarPositioner.FreezeAvatar(inTabIndex == Decals);
            _avatarPositioner.SetPanEnabled(inTabIndex == Decals);
            _avatarPositioner.SetZoomEnabled(true);
            _avatarPositioner.SetSpinEnabled(true);
        }
        if (inTabIndex is >= Body and <= Decals)
            _saveLookButton.OrNull()?.SceneObject.SetActive(inTabIndex is Body or Clothes or Decals && IsForPlayer);
        if (_ignoreNextTabClick)
        {
            _ignoreNextTabClick = false;
            return;
        }
        if (!IsDesignerMode)
            SaveChanges(false);
        _avatarPositioner.TurnToDefault();
        if (inTabIndex >= 0 && inTabIndex < _rootPageInfos.Count && _rootPageInfos[inTabIndex].OrNull() is { } page)
            _navigationController.NavigateToRootPage(page);
        _clothingColorControl.OrNull()?.SetActive(IsDesignerMode && inTabIndex == Clothes);
    }

    private void OnPageNavigation(UI_CustomizationPageInfo page)
    {
        _avatarPositioner.ViewGeneral();
        // Pages that fill the panel decide themselves whether the creature can be turned. The last one may have switched it off.
        if (!page.FullPageControl.Exists())
        {
            _avatarPositioner.SetZoomEnabled(true);
            _avatarPositioner.SetSpinEnabled(true);
        }
        page.onShown.Invoke();
        int section = _rootPageInfos.IndexOf(page);
        foreach (var passed in _navigationController.PageStack)
        {
            if (section >= 0)
                break;
            section = _rootPageInfos.IndexOf(passed);
        }
        if (section < 0 || section == _sidebarTabGroup.CurrentSelected)
            return;
        _ignoreNextTabClick = true;
        _sidebarTabGroup.ClickTab(section);
    }

    private int _currentDecalCount;
    private int _maxDecals = -1;

    public event Action<int>? OnDecalCountChanged;

    public int CurrentDecalCount
    {
        get => _currentDecalCount;
        set
        {
            if (_currentDecalCount == value)
                return;
            _currentDecalCount = value;
            OnDecalCountChanged?.Invoke(value);
        }
    }

    public int MaxDecals => _maxDecals >= 0 ? _maxDecals
        : _maxDecals = IsDesignerMode ? int.MaxValue : GlobalChartData.GetIntWithDefID(GlobalDefDefines.MAXDECALS);

    public bool MaxDecalsExceeded => CurrentDecalCount > MaxDecals;
    public bool MaxDecalsMet => CurrentDecalCount == MaxDecals;

    public void RefreshDecalCount()
    {
        CurrentDecalCount = InfoToDisplay?.DecalCount ?? 0;
        _saveLookButton.OrNull()?.Interactable = !MaxDecalsExceeded;
        _switchAvatarTabButton.OrNull()?.SceneObject.SetActive(!MaxDecalsExceeded && !IsDesignerMode);
        bool isTutorial = RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.TUTORIAL;
        if (_clothingShopButton.OrNull() is { } shop)
        {
            shop.Interactable = HasShapedCreature && !isTutorial && !MaxDecalsExceeded;
            shop.SceneObject.SetActive(shop.Interactable);
        }
    }

    [CoreResetTarget] private static ActorInfo? _designedLook;
    private ActorInfoClothingItem? _designerEditClothingTarget;

    /// <summary>The look on the stage. If the window is closed, the one that a designer has edited last.</summary>
    public static ActorInfo? DesignedLook => UI_Stage_Avatar.EditedLook ?? _designedLook;

    /// <summary>The look to show. Null for the player's own at first; once the stage is ready, the edited copy.</summary>
    public ActorInfo? InfoToDisplay { get; private set; }

    public bool IsDesignerMode { get; private set; }
    public string? DesignerDefID { get; private set; }

    public event Action<ActorInfoClothingItem?>? OnDesignerEditClothingTargetChanged;

    public ActorInfoClothingItem? DesignerEditClothingTarget
    {
        get => _designerEditClothingTarget;
        set
        {
            if (_designerEditClothingTarget == value)
                return;
            _designerEditClothingTarget = value;
            OnDesignerEditClothingTargetChanged?.Invoke(value);
        }
    }

    /// <summary>Whether the player changes a creature that they have had before. Characters and first creatures can't be saved as looks.</summary>
    private bool IsForPlayer => HasShapedCreature && !IsDesignerMode;

    /// <summary>Edits the creature of a definition. Call this after opening the window, before its stage has loaded.</summary>
    public void SetupForDesigner(BaseDef inDef)
    {
        (IsDesignerMode, DesignerDefID, _maxDecals) = (true, inDef.defID, -1);
        InfoToDisplay = inDef.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo;
        ShowForDesigner();
    }

    private void ShowForDesigner()
    {
        foreach (var one in _designerOnlyObjects)
            one.OrNull()?.SetActive(IsDesignerMode);
        foreach (var one in _userOnlyObjects)
            one.OrNull()?.SetActive(!IsDesignerMode);
        // New players must finish their first creature.
        _cancelButton.OrNull()?.SetActive(IsForPlayer);
        _saveLookButton.OrNull()?.SceneObject.SetActive(IsForPlayer);
        _looksTabBtn.OrNull()?.SceneObject.SetActive(IsForPlayer);
    }
}
