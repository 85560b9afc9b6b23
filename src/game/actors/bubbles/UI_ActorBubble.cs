using OverheadBubble = WorldObjectBroadcastSubCmd.OverheadBubble;

/// <summary>Floats over a creature. Shows its name, chat messages and an invitation to join its group.</summary>
public partial class UI_ActorBubble : UI_ScreenSpaceTransform, IDrag
{
    public enum NamebarState { Off = 0, Standard = 1 }
    public enum GroupTeamJoinState { Off = 0, GroupTeamJoinButton = 1 }

    /// <summary>What a click on the creature does: nothing, what <see cref="BtnClicked_Namebar"/> says, or only a jump of its name.</summary>
    private enum ClickEffect { None, Use, Jump }

    private const float GrowSeconds = 0.25f, JumpSeconds = 0.6f;

    /// <summary>A hidden name comes back only at this distance from what hid it. Otherwise it would flicker, since creatures move a little.</summary>
    private const float GapBeforeReturn = 14;

    /// <summary>Names that are fainter than this can hardly be seen, and take no clicks.</summary>
    private const float FaintAlpha = 0.2f;
    private const float TargetSize = 100, SmallestTarget = 40, LargestTarget = 600;

    /// <summary>How high above its feet the middle of a creature is, in metres.</summary>
    private const float BodyMiddle = 0.5f;

    [Authored] private Button _groupTeamJoinButton;
    [Authored] private TamselButton _namebar;
    [Authored] private KxTextLabel _namebarText;

    /// <summary>The level of another player.</summary>
    [Authored] private UI_XPIndicator _xpIndicator;

    /// <summary>Covers the creature, so that a click on it counts like one on its name. 100 units wide and high.</summary>
    [Authored] private Rect _bodyTarget;

    /// <summary>Names closer to the lower edge of the screen are hidden, because the buttons of the HUD are there.</summary>
    [Authored] private float _hiddenBelow;
    [Authored] private Color _localColor = Color.White;
    [Authored] private Color _networkColor = Color.White;
    [Authored] private Color _npcColor = Color.White;

    private ActorBase? _targetActor;
    private string? _targetId;
    private NamebarState _currentNamebarState;
    private ClickEffect _clickEffect;
    private GroupTeamJoinState _currentGroupTeamJoinState;
    private string _partyQuestDefId = "";

    /// <summary>Whether the name was hidden in the last frame, because it lay on something else.</summary>
    private bool _givesWay;

    /// <summary>Whether the creature was switched off in the last frame, for example for a film.</summary>
    private bool _wasAway;

    /// <summary>Hides all bubbles if false, for example while a player furnishes a home.</summary>
    public static bool actorBubblesEnabled { get; set; } = true;

    /// <summary>Says where the HUD covers names, in the space of an element. Null where it covers none.</summary>
    internal static Func<Rect, Area?>? CoveredArea { get; set; }

    public ActorBase? TargetActor
    {
        get
        {
            if (_targetActor.Exists() || !TargetTransform.Exists())
                return _targetActor.OrNull();
            _targetActor = TargetTransform!.SceneObject.Get<ActorBase>();
            if (_targetActor.Exists())
                return _targetActor;
            Dbg.LogError($"{TargetTransform.SceneObject.Name} has no ActorBase, destroying bubble");
            TargetTransform = null;
            return null;
        }
    }

    /// <summary>The id of the creature's player. Empty for creatures without one.</summary>
    public string TargetId => _targetId ??= TargetActor.OrNull()?.User?.UUID ?? "";

    internal bool IsLocal => TargetActor is Avatar_Local;

    /// <summary>What a click on a character of the game does. Null for players, and while the character is out of reach.</summary>
    private Action? UseOfCharacter => (_targetActor.OrNull() as NPCBase)?.Spawner.OrNull()?.OnClick;

    protected override void MStart()
    {
        base.MStart();
        var actor = TargetActor;
        if (!actor.Exists())
            return;
        SceneObject.Name = actor.Name + "_Bubble";
        HideAll();
        if (actor.GetSkeletonJointTransform("Head") is var head && head.Exists())
            TargetTransform = head;
        if (TargetId.Length > 0)
        {
            this.Listen<RoomConversationMessage>(OnRoomChat, TargetId);
            this.Listen<OverheadBubbleMessage>(OnOverheadBubble, TargetId);
            // Players can also join by an invitation, or leave. Then the button must disappear or come back.
            this.Listen<RequestGroupTeamJoinSuccessMessage>(_ => RefreshGroupTeamJoinButton());
            this.Listen<GroupTeamUserJoinedMessage>(_ => RefreshGroupTeamJoinButton());
            this.Listen<GroupTeamUserLeftMessage>(_ => RefreshGroupTeamJoinButton());
            this.Listen<GroupTeamLeaveMessage>(_ => RefreshGroupTeamJoinButton());
        }
        // Dragging turns the camera, and often begins on the player's own creature.
        _bodyTarget.SceneObject.SetActive(!IsLocal);
        CurrentNamebarState = NamebarState.Standard;
        _groupTeamJoinButton.onClick.Add(JoinGroupTeam);
        RefreshGroupTeamJoinButton();
    }

    private void JoinGroupTeam()
    {
        // The second click of a double click comes while the button is still shrinking.
        if (CurrentGroupTeamJoinState == GroupTeamJoinState.Off)
            return;
        HideGroupTeamJoinButton();
        GroupTeamManager.GroupTeamJoin(TargetId);
    }

    private void HideAll()
    {
        _chatBubbleTransform.SceneObject.SetActive(false);
        _namebar.SceneObject.SetActive(false);
        _groupTeamJoinButton.SceneObject.SetActive(false);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        Tweens.Kill(_namebar);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        bool isThere = _targetActor.Exists() && _targetActor.SceneObject.Active && _targetActor.Enabled;
        if (!isThere)
            CurrentNamebarState = NamebarState.Off;
        else if (_wasAway)
            CurrentNamebarState = NamebarState.Standard;
        _wasAway = !isThere;
        UpdateChat(isThere);
        if (_clickEffect == ClickEffect.Jump && Mouse.WasPressed(MouseButton.Left) && IsPointedAt())
        {
            Tweens.Kill(_namebar.Transform, complete: true);
            _namebar.Transform.PunchScale(new Vector3(0.5f), JumpSeconds, 3, 0.4f);
        }
    }

    private bool IsPointedAt() => !Pointers.WasInterfacePressed
        && _bodyTarget.PointAt(Mouse.Position, UI_CanvasRoot.instance.OrNull()?.UICamera, out var place) && _bodyTarget.Area.Contains(place);

    public override void UpdateVisibilityAndAlpha()
    {
        base.UpdateVisibilityAndAlpha();
        if (!actorBubblesEnabled && CurrentVisibilityState == VisibilityState.Visible || _targetActor.OrNull()?.MeshesAreVisible == false)
            CurrentVisibilityState = VisibilityState.Off;
        _clickEffect = FindClickEffect();
        CanvasGroup.BlocksPointer = _clickEffect == ClickEffect.Use;
    }

    private ClickEffect FindClickEffect()
    {
        if (_currentNamebarState == NamebarState.Off)
            return ClickEffect.None;
        // Characters in reach often stand behind a post or a counter, which hides their name.
        if (UseOfCharacter is not null)
            return CurrentVisibilityState is VisibilityState.Visible or VisibilityState.HiddenFromGeometry ? ClickEffect.Use : ClickEffect.None;
        if (DestAlpha <= FaintAlpha)
            return ClickEffect.None;
        // Characters out of reach must not cover a friend. Their names only jump, so that players see that they have to come nearer.
        return TargetId.Length > 0 ? ClickEffect.Use : ClickEffect.Jump;
    }

    public override void OnDistanceFromCameraChanged(float inDistance)
    {
        base.OnDistanceFromCameraChanged(inDistance);
        ShortenChat(inDistance);
        if (IsLocal && CurrentVisibilityState == VisibilityState.Visible)
            CanvasGroup.Alpha = DestAlpha = AlphaAt(0);
        if (!IsLocal)
            CoverBody(Transform.LocalScale.X);
        bool isSeeThrough = _targetActor is Avatar_Network other && other.Exists() && TamselCamera.IsSeeThrough(other.Transform.Position);
        if (!IsInChatBubbleState && (isSeeThrough || PlaceOnCanvas.Y < _hiddenBelow))
            CanvasGroup.Alpha = DestAlpha = 0;
    }

    /// <summary>The name hangs over the head. Seen from the side, most of a creature is beside that.</summary>
    private void CoverBody(float scale)
    {
        _bodyTarget.LocalScale = new Vector3(Math.Clamp(SizeOfMetre, SmallestTarget, LargestTarget) / TargetSize / scale);
        if (_targetActor.Exists())
            _bodyTarget.AnchoredPosition = (OnCanvas(_targetActor.Transform.Position + BodyMiddle * Vector3.UnitY) - PlaceOnCanvas) / scale;
    }

    /// <summary>
    /// Hides the name while it lies on what somebody else says, on the quest for which they look for a group, or below the prompt that says which
    /// key to press. The player's own name also gives way to other names: the player knows it anyway.
    /// </summary>
    internal void GiveWayTo(List<UI_ScreenSpaceTransform> others)
    {
        // A name that hides now may not have any opacity yet.
        if (IsInChatBubbleState || DestAlpha == 0 || Rect.ParentRect.OrNull() is not { } space)
            return;
        bool isLocal = IsLocal, invites = CurrentGroupTeamJoinState == GroupTeamJoinState.GroupTeamJoinButton;
        var own = space.AreaOf(_namebar.Rect).Grow(_givesWay ? GapBeforeReturn : 0);
        _givesWay = CoveredArea?.Invoke(space)?.Overlaps(own) == true;
        if (_givesWay)
        {
            CanvasGroup.Alpha = DestAlpha = 0;
            return;
        }
        foreach (var other in others)
        {
            if (ReferenceEquals(other, this) || other is not UI_ActorBubble { DestAlpha: > 0 } bubble)
                continue;
            // Players who both look for a group stay visible, even if one name lies on the other's quest.
            bool comesFirst = bubble.IsInChatBubbleState || bubble.ShowsWords && !invites;
            bool isHidden = isLocal && LiesOn(bubble._namebar.Rect) || comesFirst && LiesOn(bubble._chatBubbleTransform);
            if (!isHidden)
                continue;
            CanvasGroup.Alpha = DestAlpha = 0;
            _givesWay = true;
            return;
        }

        bool LiesOn(Rect element) => space.AreaOf(element).Overlaps(own);
    }

    [NotYetUsed("Set CurrentNamebarState.")]
    public void ShowNamebar() => CurrentNamebarState = NamebarState.Standard;

    [NotYetUsed("Set CurrentNamebarState.")]
    public void HideNamebar() => CurrentNamebarState = NamebarState.Off;

    public NamebarState CurrentNamebarState
    {
        get => _currentNamebarState;
        set
        {
            if (_currentNamebarState == value)
                return;
            _currentNamebarState = value;
            if (value == NamebarState.Off)
            {
                Shrink(_namebar);
                return;
            }
            _namebarText.Text = Markup.Literal(_targetActor!.ActorName);
            _namebarText.Color = _targetActor switch { Avatar_Local => _localColor, Avatar_Network => _networkColor, _ => _npcColor };
            bool hasLevel = TargetId.Length > 0 && TargetId != UserManager.Me?.UUID;
            _xpIndicator.SceneObject.SetActive(hasLevel);
            if (hasLevel)
                _xpIndicator.Setup(TargetId).FireAndForget();
            Grow(_namebar);
        }
    }

    private static void Grow(Widget element)
    {
        Tweens.Kill(element.Transform);
        element.SceneObject.SetActive(true);
        element.Transform.LocalScale = Vector3.Zero;
        element.Transform.TweenScale(1, GrowSeconds).Eased(Ease.OutBounce);
    }

    private static void Shrink(Widget element)
    {
        Tweens.Kill(element.Transform);
        element.Transform.TweenScale(0, GrowSeconds).OnComplete(() => element.SceneObject.SetActive(false));
    }

    /// <summary>Creatures are often in the middle of the picture, where players begin to turn the camera.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            TamselCamera.TurnWhileHeld();
    }

    /// <summary>
    /// A click on the player's own name opens the wheel of gestures. Those on other players open their card, and those on characters of the game
    /// do what the prompt over them does.
    /// </summary>
    [Callable]
    public void BtnClicked_Namebar()
    {
        if (TargetId.Length > 0 && TargetId == UserManager.Me?.UUID)
            UI_Window_AvatarActionWheel.OpenWindow();
        else if (UseOfCharacter is { } use)
            use();
        else
            UI_ScreenSpaceTransformCanvas.ShowQuickMenu(this);
    }

    private void OnOverheadBubble(OverheadBubbleMessage message)
    {
        if (message.SubCmd == OverheadBubble.GroupTeamJoin)
            ShowGroupTeamJoinButton(message.QuestDefId ?? "");
        else if (message.SubCmd == OverheadBubble.GroupTeamJoinCancel)
            HideGroupTeamJoinButton();
    }

    private void RefreshGroupTeamJoinButton()
    {
        if (GroupTeamManager.currentGroupMembers is { Count: > 1 })
            HideGroupTeamJoinButton();
        else if (TargetActor is Avatar_Network { HostedQuestDefId: { } quest })
            ShowGroupTeamJoinButton(quest);
    }

    /// <summary>
    /// Offers to join the creature's party. Does nothing while the player is in a party with others. Players whose invitation was declined are
    /// alone in one.
    /// </summary>
    public void ShowGroupTeamJoinButton(string inQuestDefId)
    {
        if (GroupTeamManager.currentGroupMembers is { Count: > 1 })
            return;
        _partyQuestDefId = inQuestDefId;
        CurrentGroupTeamJoinState = GroupTeamJoinState.GroupTeamJoinButton;
        ShowQuestTitle();
    }

    public void HideGroupTeamJoinButton() => CurrentGroupTeamJoinState = GroupTeamJoinState.Off;

    public GroupTeamJoinState CurrentGroupTeamJoinState
    {
        get => _currentGroupTeamJoinState;
        set
        {
            if (_currentGroupTeamJoinState == value || IsLocal)
                return;
            _currentGroupTeamJoinState = value;
            if (value == GroupTeamJoinState.GroupTeamJoinButton)
                Grow(_groupTeamJoinButton);
            else
            {
                Shrink(_groupTeamJoinButton);
                CurrentChatBubbleState = CurrentChatBubbleState;
            }
        }
    }
}
