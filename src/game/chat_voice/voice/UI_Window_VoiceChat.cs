/// <summary>Shows who is in the player's call. The window floats over the world and remembers its place.</summary>
public class UI_Window_VoiceChat : UI_Window, IResizeHandler
{
    /// <summary>The names under which the window's place is stored end with this.</summary>
    private const string PlaceSuffix = "2";

    private static readonly Vector2 _firstSize = new(442, 282);

    /// <summary>The visible part of the window, which players can move and resize.</summary>
    [Authored] private Rect _body;

    /// <summary>The part of the screen that the HUD leaves free.</summary>
    [Authored] private Rect _area;

    /// <summary>The window grows out of this element when it opens, and shrinks into it when it closes.</summary>
    [Authored] private Rect _closeTarget;
    [Authored] private SceneObject _voiceChatMemberTemplate;
    [Authored] private Rect _voiceChatMemberParent;
    [Authored] private TamselButton _btnCreateVoiceChatGroup;
    [Authored] private TamselButton _btnLeaveVoiceChatGroup;
    [Authored] private TamselButton _btnAddToChatGroup;

    /// <summary>Shown while the player is alone in the call.</summary>
    [Authored] private SceneObject _groupLonely;

    /// <summary>Shown instead while the player is calling somebody.</summary>
    [Authored] private SceneObject _groupRinging;
    [Authored] private KxTextLabel _labelPlayersInGroup;

    /// <summary>The handles of the window. The first one also keeps the body on the screen.</summary>
    [Authored] private List<UI_ChatPositionDragger> _positionDraggers = [];

    private readonly List<UI_VoiceChatMember> _voiceChatMembers = [];
    private bool _updateList;
    private KeySelection? _selection;

    private WindowPlace? _place;
    private WindowPlace Place => _place ??= new WindowPlace(_body, _area, "VoiceChatWindow");

    public static void OpenWindow()
    {
        if (TamselVoiceManager.instance.Exists())
            CoreWindowManager.OpenWindow<UI_Window_VoiceChat>();
    }

    /// <summary>Opens the window if necessary, and lets keys and gamepads use its buttons until the player goes back.</summary>
    public static void OpenAndSelect() =>
        CoreWindowManager.OpenWindow<UI_Window_VoiceChat>(static window => (window._selection ??= new KeySelection(window)).Begin());

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_VoiceChat>();

    protected override void MStart()
    {
        base.MStart();
        var voice = TamselVoiceManager.instance.OrFail();
        voice.OnParticipantAddedEvent += UpdateList;
        voice.OnParticipantRemovedEvent += UpdateList;
        this.Listen<HideHUDCommand>(_ =>
        {
            if (HideHUDCommand.Hidden && SceneObject.Active)
                Close(true);
        });
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (TamselVoiceManager.instance.OrNull() is not { } voice)
            return;
        voice.OnParticipantAddedEvent -= UpdateList;
        voice.OnParticipantRemovedEvent -= UpdateList;
    }

    private void UpdateList(string username, VoiceChannelId channel, VoiceParticipant participant) => _updateList = true;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _updateList = true;
    }

    public override void OnOpen()
    {
        base.OnOpen();
        UI_Window_Chat.CloseWindow();
    }

    public override void OnClose(bool inAnimate)
    {
        _selection?.End();
        // The animation saves the place, but a game that starts over closes its windows without it.
        if (!inAnimate && _body.Exists())
            SaveWindowSize();
        base.OnClose(inAnimate);
    }

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        _selection?.End();
    }

    protected override void PlayOpenAnimation()
    {
        (var position, _body.Size) = Place.Load(PlaceSuffix, Vector3.Zero, _firstSize);
        _body.LocalPosition = _closeTarget.LocalPosition;
        _body.LocalScale = Vector3.Zero;
        this.Glide(_body, 1, position, Ease.OutQuad, OnOpenComplete);
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        _positionDraggers[0].ClampPosition(instant: true);
    }

    /// <summary>The game's window has a new size, and the call may now lie outside of it, or far from its corner.</summary>
    void IResizeHandler.OnResized()
    {
        if (!IsOpen)
            return;
        Place.FollowScreen();
        _positionDraggers[0].ClampPosition(instant: true);
    }

    protected override void PlayCloseAnimation()
    {
        SaveWindowSize();
        this.Glide(_body, 0, _closeTarget.LocalPosition, Ease.InQuad, OnCloseComplete);
    }

    protected override void OnQuit() => SaveWindowSize();

    private void SaveWindowSize() => Place.Save(PlaceSuffix);

    protected override void MUpdate()
    {
        base.MUpdate();
        _selection?.Update();
        var voice = TamselVoiceManager.instance.OrFail();
        if (_updateList)
        {
            _updateList = false;
            UpdateMembers(voice.onCall ? voice.GetParticipants() : null);
            ShowCount(voice);
        }
        _btnCreateVoiceChatGroup.SceneObject.SetActive(!voice.onCall);
        _btnLeaveVoiceChatGroup.SceneObject.SetActive(voice.onCall);
        _btnAddToChatGroup.SceneObject.SetActive(voice.UnderMaxLimit());
        bool isAlone = _voiceChatMembers.Count == 1;
        _groupLonely.SetActive(isAlone && !voice.isRinging);
        _groupRinging.SetActive(isAlone && voice.isRinging);
        // The first frame after the call.
        _updateList |= !voice.onCall && _voiceChatMembers.Count > 0;
    }

    private void UpdateMembers(OrderedDictionary<string, VoiceParticipant>? participants)
    {
        foreach (var gone in _voiceChatMembers.FindAll(member => participants?.ContainsValue(member.Participant) != true))
        {
            _voiceChatMembers.Remove(gone);
            gone.SceneObject.Destroy();
        }
        foreach (var participant in participants?.Values.AsEnumerable() ?? [])
        {
            if (_voiceChatMembers.Exists(member => member.Participant == participant))
                continue;
            var row = _voiceChatMemberTemplate.Copy(_voiceChatMemberParent.SceneObject, active: false).Get<UI_VoiceChatMember>()!;
            row.Setup(participant);
            row.SceneObject.SetActive(true);
            _voiceChatMembers.Add(row);
        }
    }

    private void ShowCount(TamselVoiceManager voice) =>
        _labelPlayersInGroup.Text = $"{(voice.onCall ? voice.GetParticipants()?.Count : 0)}/{voice.maxVoiceChatParticipants}";

    [Callable]
    public void BtnClicked_CreateVoiceChatGroup() => TamselVoiceManager.instance.OrFail().CreateVoiceChatGroup();

    [Callable]
    public void BtnClicked_LeaveVoiceChatGroup()
    {
        TamselVoiceManager.instance.OrFail().LeaveVoiceChatGroup();
        _updateList = true;
    }

    [Callable]
    public void BtnClicked_AddToChatGroup() => TamselVoiceManager.instance.OrFail().AddPlayerToGroupChat();
}
