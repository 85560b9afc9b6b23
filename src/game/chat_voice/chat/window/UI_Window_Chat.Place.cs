// The position and size of the window. Both are stored.
public partial class UI_Window_Chat : IResizeHandler
{
    /// <summary>Fixes the window to a corner, and limits how players can resize it.</summary>
    [Authored]
    public class FixedPositionInfo
    {
        public string saveKey = "Name";

        /// <summary>The corner of the screen where the window stays: 0 lower left, 1 upper left, 2 upper right, 3 lower right.</summary>
        public int anchorCornerIndex;
        public float defaultWidth = 200;
        public bool allowWidthResize;
        public float defaultHeight = 200;
        public bool allowHeightResize = true;
    }

    /// <summary>The size until the player changes it. The window first stands at the lower left of <see cref="_chatArea"/>.</summary>
    private static readonly Vector2 _firstSize = new(720, 270);

    /// <summary>The part of the screen that the HUD leaves free.</summary>
    [Authored] private Rect _chatArea;

    /// <summary>Used while the photo mode is open.</summary>
    [Authored] private FixedPositionInfo _selfieModeFixedPositionInfo = new();

    /// <summary>Null if players may move and resize the window freely.</summary>
    private FixedPositionInfo? _currentFixedPositionInfo;
    private bool _hasPlayedCloseAnimation;

    private WindowPlace? _place;
    private WindowPlace Place => _place ??= new WindowPlace(_body, _chatArea, "ChatWindow");

    private string Suffix => _currentFixedPositionInfo is { } info ? "_" + info.saveKey : "";

    protected override void PlayOpenAnimation()
    {
        SetFixedPositionInfo(CoreWindowManager.GetWindow<UI_Window_SelfieMode>().Exists() ? _selfieModeFixedPositionInfo : null);
        Grow();
    }

    private void Grow()
    {
        LoadWindowSize(false, out var size, out var position);
        _body.Size = size;
        _body.LocalPosition = _closeTarget.LocalPosition;
        _body.LocalScale = Vector3.Zero;
        this.Glide(_body, 1, position, Ease.OutQuad, OnOpenComplete);
        _hasPlayedCloseAnimation = false;
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        ClampWindowPosition();
        // A gamepad reaches the tabs and conversations from the text field.
        if (ControlHint.ShowsGamepad)
            SelectInputField();
    }

    protected override void PlayCloseAnimation()
    {
        SaveWindowSize();
        this.Glide(_body, 0, _closeTarget.LocalPosition, Ease.InQuad, OnCloseComplete);
        _hasPlayedCloseAnimation = true;
    }

    protected override void OnQuit()
    {
        if (!_hasPlayedCloseAnimation && SceneObject.Active)
            SaveWindowSize();
    }

    public void SaveWindowSize() => Place.Save(Suffix);

    public void LoadWindowSize(bool apply, out Vector2 size, out Vector3 position)
    {
        (position, size) = _currentFixedPositionInfo is { } info
            ? Place.Load(Suffix, _body.LocalPosition, new Vector2(info.defaultWidth, info.defaultHeight))
            : Place.Load(Suffix, FirstPosition, _firstSize);
        if (!apply)
            return;
        _body.Size = size;
        _body.LocalPosition = position;
        ClampWindowPosition();
    }

    /// <summary>On touch screens, the stick for walking is at the lower left. The window then begins at the upper left.</summary>
    private Vector3 FirstPosition
    {
        get
        {
            var (area, half) = (_chatArea.Area, _firstSize / 2);
            float y = CorePlatformManager.IsMobilePlatform() ? area.Top - half.Y : area.Bottom + half.Y;
            return _chatArea.LocalPosition + new Vector3(area.Left + half.X, y, 0);
        }
    }

    public void ClampWindowPosition()
    {
        if (_positionDraggers.Count > 0)
            _positionDraggers[0].OrNull()?.ClampPosition(instant: true);
    }

    /// <summary>The game's window has a new size, and the chat may now lie outside of it, or far from its corner.</summary>
    void IResizeHandler.OnResized()
    {
        if (!IsOpen)
            return;
        Place.FollowScreen();
        ClampWindowPosition();
    }

    public void SetSelfieMode() => SetFixedPositionInfo(_selfieModeFixedPositionInfo);
    public void SetNormalMode() => SetFixedPositionInfo(null);

    private void OnSelfieModeOpened(WindowOpenedMessage message)
    {
        if (!IsOpenOrOpening)
            return;
        SetSelfieMode();
        // The photo mode shows the touch controls. In front of the chat, they would take all touches from it.
        if (CorePlatformManager.IsMobilePlatform())
            UI_CanvasRoot.instance.OrFail().MoveWindowToFront(this);
    }

    private void OnSelfieModeClosed(WindowClosedMessage message)
    {
        if (!IsOpenOrOpening)
            return;
        SetNormalMode();
        // Otherwise the chat would go on growing towards its place for photos.
        if (IsOpening)
            Grow();
    }

    public void SetFixedPositionInfo(FixedPositionInfo? info)
    {
        if (!IsOpening)
            SaveWindowSize();
        _currentFixedPositionInfo = info;
        foreach (var dragger in _positionDraggers)
        {
            // On touch screens, the stick for walking is at the lower left. The chat goes to the upper left then.
            int corner = info?.anchorCornerIndex ?? -1;
            dragger.anchorCornerIndex = corner == 0 && CorePlatformManager.IsMobilePlatform() ? 1 : corner;
            // The bar can't move the chat out of its corner, and shouldn't look as if it could.
            if (dragger.CurrentDragFunction == UI_ChatPositionDragger.DragFunction.Position)
                dragger.GetInChildren<UI_ChangeCursorOnHover>(inactive: true).OrNull()?.Enabled = info is null;
            if (info is null || !IsAllowed(dragger.CurrentDragFunction, info))
                dragger.SceneObject.SetActive(info is null);
        }
        if (info is null)
        {
            LoadWindowSize(!IsOpening, out _, out _);
            return;
        }
        if (IsOpening)
            return;
        LoadWindowSize(false, out var size, out _);
        _body.Size = new Vector2(info.allowWidthResize ? size.X : info.defaultWidth, info.allowHeightResize ? size.Y : info.defaultHeight);
        ClampWindowPosition();
    }

    private static bool IsAllowed(UI_ChatPositionDragger.DragFunction function, FixedPositionInfo info) => function switch
    {
        // The upper bar also holds the tabs and buttons, which must stay. It can't move the body out of its corner.
        UI_ChatPositionDragger.DragFunction.Position => true,
        UI_ChatPositionDragger.DragFunction.ResizeUp or UI_ChatPositionDragger.DragFunction.ResizeDown => info.allowHeightResize,
        UI_ChatPositionDragger.DragFunction.ResizeLeft or UI_ChatPositionDragger.DragFunction.ResizeRight => info.allowWidthResize,
        _ => info is { allowHeightResize: true, allowWidthResize: true },
    };
}
