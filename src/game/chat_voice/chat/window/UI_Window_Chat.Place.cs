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

    private const string PositionKey = "ChatWindowPosition", SizeKey = "ChatWindowSize", AreaKey = "ChatWindowArea";

    /// <summary>The size until the player changes it. The window first stands at the lower left of <see cref="_chatArea"/>.</summary>
    private static readonly Vector2 _firstSize = new(720, 270);

    /// <summary>The part of the screen that the HUD leaves free.</summary>
    [Authored] private Rect _chatArea;

    /// <summary>Used while the photo mode is open.</summary>
    [Authored] private FixedPositionInfo _selfieModeFixedPositionInfo = new();

    /// <summary>Null if players may move and resize the window freely.</summary>
    private FixedPositionInfo? _currentFixedPositionInfo;
    private bool _hasPlayedCloseAnimation;

    /// <summary>The size of <see cref="_chatArea"/> for which the body has its place.</summary>
    private Vector2 _placedIn;

    private string Suffix => _currentFixedPositionInfo is { } info ? "_" + info.saveKey : "";

    protected override void PlayOpenAnimation()
    {
        SetFixedPositionInfo(CoreWindowManager.GetWindow<UI_Window_SelfieMode>().Exists() ? _selfieModeFixedPositionInfo : null);
        Grow();
    }

    private void Grow()
    {
        LoadWindowSize(false, out var size, out var position);
        _body.Size = new Vector2(size.X, size.Y);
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

    public void SaveWindowSize()
    {
        if (_body.SavePlace(PositionKey + Suffix, SizeKey + Suffix))
            LocalSaveManager.instance.SetVector3(AreaKey + Suffix, new Vector3(_placedIn, 0), true);
    }

    public void LoadWindowSize(bool apply, out Vector3 size, out Vector3 position)
    {
        var info = _currentFixedPositionInfo;
        var usualSize = info is null ? new Vector3(_firstSize, 0) : new Vector3(info.defaultWidth, info.defaultHeight, 0);
        size = LocalSaveManager.instance.GetVector3(SizeKey + Suffix, usualSize, true);
        var usualPosition = info is null ? FirstPosition : _body.LocalPosition;
        position = LocalSaveManager.instance.GetVector3(PositionKey + Suffix, usualPosition, true) with { Z = 0 };
        var area = LocalSaveManager.instance.GetVector3(AreaKey + Suffix, new Vector3(_chatArea.Size, 0), true);
        _placedIn = new Vector2(area.X, area.Y);
        position = FollowScreen(position, new Vector2(size.X, size.Y));
        if (!apply)
            return;
        _body.Size = new Vector2(size.X, size.Y);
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
        _body.LocalPosition = FollowScreen(_body.LocalPosition, _body.Size);
        ClampWindowPosition();
    }

    /// <summary>Finds the same place in the present size of the game's window: a corner stays that corner, and the middle stays the middle.</summary>
    private Vector3 FollowScreen(Vector3 position, Vector2 size)
    {
        var middle = _chatArea.LocalPosition + new Vector3(_chatArea.Area.Center, 0);
        for (int axis = 0; axis < 2; axis++)
        {
            float before = _placedIn[axis] - size[axis], now = _chatArea.Size[axis] - size[axis];
            // A body that filled the area was at both edges. It goes back to the side where the chat first stands.
            float lean = before > 1 ? (position[axis] - middle[axis]) / before : -0.5f;
            if (now > 0)
                position[axis] = middle[axis] + lean * now;
        }
        _placedIn = _chatArea.Size;
        return position;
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
