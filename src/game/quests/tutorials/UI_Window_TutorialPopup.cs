/// <summary>Shows short help in one or more pages, each with a text and a picture.</summary>
public class UI_Window_TutorialPopup : UI_Window
{
    private const float FadeSeconds = 0.15f;

    /// <summary>The distance to the right edge, in points. In the world, the map has its place there.</summary>
    private const float EdgeMargin = 28, MapMargin = 324;

    /// <summary>The usual distance to the upper edge.</summary>
    private const float Top = 124;

    /// <summary>The distance in the inventory, where help belongs below the creature's face, and beside a creature that is shaped.</summary>
    private const float BelowFace = 730, BelowTail = 672;

    /// <summary>On narrower screens, help beside the creature would cover its legs. There it belongs below the feet, left of the buttons.</summary>
    private const float LeastWidthBesideCreature = 1800;

    private static readonly Vector2 _belowFeet = new(-290, -752);

    /// <summary>Beside a window, places at this distance from each other are compared.</summary>
    private const float PlaceStep = 48;

    /// <summary>Covering a button is worse than covering a text of the same size.</summary>
    private const float ButtonWeight = 4;

    private const float SecondsBetweenLooks = 0.3f;

    /// <summary>Darkens the world, so that players see why their creature doesn't walk. Not used beside another window.</summary>
    [Authored] private SceneObject _shade;
    [Authored] private Rect _card;
    [Authored] private KxTextLabel _headerText;

    /// <summary>Only shown if there are several pages.</summary>
    [Authored] private SceneObject _footer;
    [Authored] private UI_TabGroup _tabGroup;
    [Authored] private KxTextLabel _nextBtnText;

    /// <summary>Shows which key goes on. Hidden while the key belongs to a text field beside the help.</summary>
    [Authored] private AlphaGroup _nextKey;
    [Authored] private AlphaGroup _pageGroup;
    [Authored] private KxImage _pageImage;
    [Authored] private KxTextLabel _pageText;

    private List<TutorialPageData> _pageDatas = [];
    private TutorialPageData? _currentPageData;
    private Routine? _setupRoutine;
    private Sequence? _pageTransitionSequence;
    private string? _about;

    private double _nextLook;

    /// <summary>How many buttons and texts of the window lie below the card.</summary>
    private int _covered;

    /// <summary>The size of the screen for which the card has its place.</summary>
    private Vector2 _placedIn;

    protected override bool HoldsInput => true;

    /// <summary>Help is only an addition to the window that it is about. It hides behind others.</summary>
    public override bool CoversLaterWindows => false;

    /// <summary>A page with its loaded picture.</summary>
    public class TutorialPageData(string imageDefId, string localizationDefId)
    {
        public TutorialPageData(TutorialPageInfo page) : this(page.imageDefID, page.localizationDefId) { }

        public Sprite? Sprite { get; private set; }
        public string? LocalizedText { get; private set; }

        internal IEnumerator Load(SceneObject holder)
        {
            if (BaseDef.isValidDefID(imageDefId))
            {
                var picture = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId, true);
                yield return CoreSharedUtils.DownloadSpriteUsingImageDefComponent(picture, holder, sprite => Sprite = sprite);
            }
            if (BaseDef.isValidDefID(localizationDefId))
                LocalizedText = LocalizationChartData.GetString(localizationDefId);
        }
    }

    public static void OpenWindow(BaseDef? inTutorialDef) =>
        CoreWindowManager.OpenWindow<UI_Window_TutorialPopup>(window => window.Setup(inTutorialDef));

    /// <param name="inTutorialDef">The help.</param>
    /// <param name="inAbout">The window that it is about, if any. The help closes together with it.</param>
    /// <param name="inOpened">Called when the player sees it. False if the window that it is about has closed before.</param>
    /// <param name="inIsPlace">Whether the player is where the help belongs. Null if it belongs everywhere.</param>
    public static void QueueWindow(BaseDef? inTutorialDef, string? inAbout = null, Action<bool>? inOpened = null, Func<bool>? inIsPlace = null)
    {
        if (inAbout is null)
            CalmMoment.Open<UI_Window_TutorialPopup>(Fill, inIsPlace);
        else
            CoreWindowManager.QueueWindow<UI_Window_TutorialPopup>(CoreWindowManager.QueuePriority.Lowest, Fill);

        void Fill(UI_Window_TutorialPopup window)
        {
            window.Setup(inTutorialDef);
            window.OnOpenCompleteEvent.Add(_ => inOpened?.Invoke(true));
            if (inAbout is not null)
                window.OnCloseEvent.Add(_ => inOpened?.Invoke(false));
            window.BelongTo(inAbout);
        }
    }

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TutorialPopup>();

    public void Setup(BaseDef? inTutorialDef)
    {
        if (inTutorialDef?.GetComponent<TutorialPopUpDefComponent>() is not { } tutorial)
        {
            Dbg.LogError("Invalid Tutorial Def!!! " + inTutorialDef?.defID, this);
            this.DoNextFrame(Close);
            return;
        }
        bool isMobile = CorePlatformManager.IsMobilePlatform() && tutorial.mobileOverridePages.Count > 0;
        _pageDatas = [.. (isMobile ? tutorial.mobileOverridePages : tutorial.pages).Select(static page => new TutorialPageData(page))];
        _headerText.Text = inTutorialDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Name Missing";
        _footer.SetActive(_pageDatas.Count > 1);
        for (int i = 0; i < _tabGroup.Tabs.Count; i++)
            _tabGroup.Tabs[i].button.SceneObject.SetActive(i < _pageDatas.Count);
        _setupRoutine = GCR.instance.OrFail().StartRoutine(LoadPages());
    }

    private void BelongTo(string? about)
    {
        _about = about;
        _shade.SetActive(about is null);
        if (about is null)
            return;
        if (CoreWindowManager.GetWindow(about).OrNull() is { IsOpenOrOpening: true })
            this.Listen<WindowClosedMessage>(_ => Close(), about);
        else
            this.DoNextFrame(Close);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _nextKey.Alpha = IsFocused && !IsSomebodyWriting ? 1 : 0;
        bool isShown = !IsOtherWindowInFront();
        // The player may change the size of the game's window.
        if (isShown == _card.SceneObject.Active && (!isShown || !IsOpen || _card.ParentRect!.Size == _placedIn && !CoversMore()))
            return;
        _card.SceneObject.SetActive(isShown);
        if (isShown)
            Place();
    }

    /// <summary>
    /// Whether a message or another window lies over the one that this help is about. The help would cover its buttons, and has nothing to do with
    /// it.
    /// </summary>
    private bool IsOtherWindowInFront() => _about is not null && CoreWindowManager.GetFocusedWindow().OrNull()?.GetInParents<UI_Window>() is { } front
        && !ReferenceEquals(front, this) && !ReferenceEquals(front, CoreWindowManager.GetWindow(_about));

    /// <summary>
    /// Whether the window has got more buttons or texts below the card, such as the description of a thing that the player has just chosen.
    /// </summary>
    private bool CoversMore()
    {
        if (Clock.UnscaledTime < _nextLook || _about is null || CoreWindowManager.GetWindow(_about).OrNull() is not { } window)
            return false;
        _nextLook = Clock.UnscaledTime + SecondsBetweenLooks;
        using var buttonLease = ListPool<Widget>.Take(out var buttons);
        using var textLease = ListPool<Label>.Take(out var texts);
        window.SceneObject.GetAllInChildren(buttons);
        window.SceneObject.GetAllInChildren(texts);
        var screen = _card.ParentRect!;
        var card = screen.AreaOf(_card);
        int before = _covered;
        _covered = buttons.Count(button => button.CanBeUsed && IsBelow(button.Rect))
            + texts.Count(text => text.Text.Length > 0 && IsBelow(text.Rect));
        return _covered > before;

        bool IsBelow(Rect part) => !AlphaGroup.Hides(part.SceneObject) && screen.AreaOf(part).Overlaps(card);
    }

    private void Place()
    {
        _placedIn = _card.ParentRect!.Size;
        if (_about is not null && CoreWindowManager.GetWindow(_about).OrNull() is { } window)
        {
            if (window is UI_Window_CreatureCustomization && _card.ParentRect!.Size.X < LeastWidthBesideCreature)
            {
                _card.AnchoredPosition = _belowFeet;
                return;
            }
            float top = window switch { UI_Window_Inventory => BelowFace, UI_Window_CreatureCustomization => BelowTail, _ => Top };
            _card.AnchoredPosition = FindPlaceBeside(window, new Vector2(-EdgeMargin, -top));
            return;
        }
        bool isMapInTheWay = RoomManager.instance.OrFail().CurrentLevelDef is not { levelType: ELevelType.DEN };
        _card.AnchoredPosition = new Vector2(isMapInTheWay ? -MapMargin : -EdgeMargin, -Top);
    }

    /// <summary>Finds the place where the help covers the fewest buttons and texts of a window.</summary>
    /// <param name="window">The window.</param>
    /// <param name="usual">The best place if it covers nothing. Otherwise, places near it are preferred.</param>
    private Vector2 FindPlaceBeside(UI_Window window, Vector2 usual)
    {
        var screen = _card.ParentRect!;
        var parts = new List<(Area Area, float Weight)>();
        foreach (var button in window.GetAllInChildren<Widget>())
            parts.Add((screen.AreaOf(button.Rect), AlphaGroup.Hides(button.SceneObject) ? 0 : ButtonWeight));
        foreach (var text in window.GetAllInChildren<Label>())
            parts.Add((screen.AreaOf(text.Rect), AlphaGroup.Hides(text.SceneObject) || text.Text.Length == 0 ? 0 : 1));
        var (best, least) = (usual, float.PositiveInfinity);
        for (float x = -EdgeMargin; x >= _card.Size.X + EdgeMargin - screen.Size.X; x -= PlaceStep)
        {
            for (float y = -EdgeMargin; y >= _card.Size.Y + EdgeMargin - screen.Size.Y; y -= PlaceStep)
                Compare(new Vector2(x, y));
        }
        Compare(usual);
        return best;

        void Compare(Vector2 place)
        {
            var corner = screen.Area.Max + place;
            var area = new Area(corner - _card.Size, corner);
            float cost = Vector2.Distance(place, usual);
            foreach (var (part, weight) in parts)
            {
                var covered = area.Intersect(part);
                if (!covered.IsEmpty)
                    cost += covered.Width * covered.Height * weight;
            }
            if (cost < least)
                (best, least) = (place, cost);
        }
    }

    private IEnumerator LoadPages()
    {
        foreach (var page in _pageDatas)
            yield return page.Load(SceneObject);
        if (this.Exists())
            _tabGroup.Setup(0, OnPageSelected);
    }

    public override void OnOpen()
    {
        // Somebody who is typing goes on typing.
        _focusOnOpen = !IsSomebodyWriting;
        base.OnOpen();
    }

    private static bool IsSomebodyWriting => Focus.Selected.OrNull()?.Get<InputField>().Exists() == true;

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOncePagesAreThere());

    private IEnumerator OpenOncePagesAreThere()
    {
        while (_setupRoutine is not { IsRunning: false })
            yield return null;
        Place();
        PlayOpenAnimation();
    }

    public void OnPageSelected(int inPageIndex)
    {
        if ((uint)inPageIndex >= (uint)_pageDatas.Count)
            return;
        bool isLast = inPageIndex == _pageDatas.Count - 1;
        string next = isLast ? LocalizationDefDefines.MINIGAME_LASTPAGE : LocalizationDefDefines.MINIGAME_NEXTPAGE;
        _nextBtnText.Text = LocalizationChartData.GetString(next);
        ShowPage(_pageDatas[inPageIndex]);
    }

    private void ShowPage(TutorialPageData page)
    {
        _pageTransitionSequence?.Kill();
        _pageTransitionSequence = Tweens.Sequence(this);
        if (_currentPageData is not null)
            _pageTransitionSequence.Append(_pageGroup.TweenAlpha(0, FadeSeconds));
        _currentPageData = page;
        _pageTransitionSequence.Call(() =>
        {
            _pageImage.SceneObject.SetActive(page.Sprite.Exists());
            _pageImage.Sprite = page.Sprite;
            _pageText.Text = page.LocalizedText ?? "";
        }).Append(_pageGroup.TweenAlpha(1, FadeSeconds));
    }

    [Callable]
    public void BtnClicked_NextPage()
    {
        if (!IsOpen)
            return;
        if (_tabGroup.CurrentSelected < _pageDatas.Count - 1)
            _tabGroup.ClickTab(_tabGroup.CurrentSelected + 1);
        else
            Close();
    }
}
