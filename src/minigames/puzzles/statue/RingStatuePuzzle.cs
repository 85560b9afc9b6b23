namespace World_Challenge.World_Puzzle;

/// <summary>
/// A statue of rings that players turn until all of them stand alike. The server keeps how far each ring is turned, so everybody sees the same
/// statue. Only one player at a time can turn it.
/// </summary>
public partial class RingStatuePuzzle : WorldPuzzle
{
    /// <summary>The tint of a ring.</summary>
    public enum ERingState { WRONG = 0, RIGHT = 1, STARTING = 2 }

    private const int Turns = 12, FirstRing = 2;
    private const float ClickDistance = 20;

    /// <summary>The state that all rings must have. -1 lets the first turn choose it.</summary>
    public int winState;

    /// <summary>Shows the surroundings after the puzzle is solved, until the player presses something.</summary>
    public VirtualCamera? virtualEndCam;
    public float endFxTime = 2;
    public float endCamPanTime;
    public float endCamReturnTime;

    /// <summary>The player who turns the rings has this object, as long as its state is 1.</summary>
    public NetworkedObjectInfo? seat;
    public NetworkedObjectInfo ringsNetworkedQuit;
    public NetworkedObjectInfo ringsNetworkedSolve;

    /// <summary>For turning to the left and to the right.</summary>
    public List<NetworkedObjectInfo> networkedRotateDirectionSelect = [];

    // One entry for each ring.
    public List<NetworkedObjectInfo> networkedRingSelect = [];
    public List<NetworkedObjectInfo> networkedRings = [];
    public List<Transform> rings = [];

    /// <summary>Each has two arrows as children. The left one is at a negative x.</summary>
    public List<SceneObject> rotateControls = [];

    private int _defaultLayerMask;
    private int _activeRingIndex = -1;
    private bool _dirLeft, _hadSeat;
    private bool _endPan;
    private Camera? _camera;

    public int ActiveRing => _activeRingIndex;

    protected override void MStart()
    {
        base.MStart();
        if (rings.Count > 0)
        {
            _defaultLayerMask = Layers.Mask("Default");
            PrepareLook();
            foreach (var control in rotateControls)
                control.SetActive(false);
        }
        if (seat.OrNull() is { } taken)
            this.Listen<WorldObjectActionCancelMessage>(_ => LoseTurn(), taken.uuid);
        Enabled = false;
    }

    public override void StartPuzzle(bool inEndPan)
    {
        _endPan = inEndPan;
        base.StartPuzzle(inEndPan);
    }

    public override void InitializePuzzle()
    {
        _camera = PlayersCamera;
        base.InitializePuzzle();
        _hadSeat = false;
        _activeRingIndex = FirstRing;
        for (int i = rings.Count - 1; i >= 0; i--)
        {
            SetRing(i, i == FirstRing);
            UpdateColor(i, i == FirstRing ? ERingState.STARTING : ERingState.WRONG);
        }
        Enabled = true;
    }

    protected override void MUpdate()
    {
        if (!_camera.Exists())
        {
            Enabled = false;
            return;
        }
        base.MUpdate();
        if (HasLostTurn())
            LoseTurn();
        else if (GameKeys.WasMousePressed)
            ChooseByClick(_camera);
        else
            UseKeys();
    }

    private void ChooseByClick(Camera camera)
    {
        if (!Physics.Cast(camera.ScreenToRay(Mouse.Position), out var hit, ClickDistance, _defaultLayerMask, TriggerRule.Ignore))
            return;
        var clicked = hit.SceneObject;
        if (ReferenceEquals(clicked.Parent, rotateControls.ElementAtOrDefault(_activeRingIndex)))
        {
            _dirLeft = clicked.Transform.LocalPosition.X < 0;
            return;
        }
        int ring = rings.FindLastIndex(ring => clicked.IsBelowOrSame(ring.SceneObject));
        if (ring >= 0 && ring != _activeRingIndex)
            ChangeRingIndex(ring);
    }

    private void UseKeys()
    {
        if (GameKeys.Left.WasPressed)
            LeftControlClicked();
        else if (GameKeys.Right.WasPressed)
            RightControlClicked();
        else if (GameKeys.Up.WasPressed)
            ChangeRingIndex(Math.Min(_activeRingIndex + 1, rings.Count - 1));
        else if (GameKeys.Down.WasPressed)
            ChangeRingIndex(Math.Max(_activeRingIndex - 1, 0));
    }

    public void ChangeRingIndex(int inOnIndex)
    {
        if (inOnIndex == _activeRingIndex)
            return;
        SetRing(_activeRingIndex, false);
        UpdateColor(_activeRingIndex, ERingState.WRONG);
        SetRing(inOnIndex, true);
        UpdateColor(inOnIndex, ERingState.STARTING);
        PlayAudio("AudioSelected");
        _activeRingIndex = inOnIndex;
    }

    /// <summary>Shows or hides the arrows of a ring.</summary>
    public void SetRing(int inIndex, bool inOff)
    {
        if ((uint)inIndex < (uint)rotateControls.Count)
            rotateControls[inIndex].SetActive(inOff);
    }

    [Callable]
    public void LeftControlClicked() => Turn(toLeft: true);

    [Callable]
    public void RightControlClicked() => Turn(toLeft: false);

    private void Turn(bool toLeft)
    {
        if (!Enabled || !NetworkManager.IsLoggedIn)
            return;
        _dirLeft = toLeft;
        RotateRing();
    }

    /// <summary>Asks the server for a turn of the chosen ring. The ring turns when the server's answer is there.</summary>
    public void RotateRing()
    {
        WinChq();
        NetworkInteract(networkedRotateDirectionSelect[_dirLeft ? 0 : 1].uuid);
        NetworkInteract(networkedRingSelect[_activeRingIndex].uuid);
    }

    /// <summary>The state of the chosen ring after the turn that is being sent.</summary>
    public int getActiveRingWinState() => (networkedRings[_activeRingIndex].State + (_dirLeft ? 1 : Turns - 1)) % Turns;

    /// <summary>Ends the puzzle if this turn solves it.</summary>
    public void WinChq()
    {
        int turned = getActiveRingWinState();
        if (winState == -1)
            winState = turned;
        for (int i = networkedRingSelect.Count - 1; i >= 0; i--)
        {
            if ((i == _activeRingIndex ? turned : networkedRings[i].State) != winState)
                return;
        }
        StartRoutine(ShowResults(true));
    }

    public IEnumerator ShowResults(bool inWin)
    {
        Enabled = false;
        puzzleState = inWin ? EPuzzleState.WIN : EPuzzleState.LOSE;
        if (inWin)
        {
            yield return Wait.Seconds(endFxTime);
            // Of two fast turns, the server may have seen another result. Then the statue must not stay taken.
            if (seat.OrNull() is { State: not 0 })
                NetworkInteract(ringsNetworkedQuit.uuid);
            if (virtualEndCam.Exists() && _endPan)
            {
                // Both borrow the player's view, and the last one gets it.
                virtualCam.OrNull()?.SceneObject.SetActive(false);
                virtualEndCam.SceneObject.SetActive(true);
                yield return GameKeys.Pause(endCamPanTime);
                virtualEndCam.SceneObject.SetActive(false);
                yield return Wait.Seconds(endCamReturnTime);
            }
        }
        Report();
    }

    [Callable]
    public void ExitClicked()
    {
        if (!Enabled || !NetworkManager.IsLoggedIn)
            return;
        StartRoutine(ShowResults(false));
        NetworkInteract(ringsNetworkedQuit.uuid);
    }

    /// <summary>Lets the server solve the statue. For developers.</summary>
    [Callable]
    public void SolveIt()
    {
        NetworkInteract(ringsNetworkedSolve.uuid);
        StartRoutine(ShowResults(true));
    }

    [Callable]
    public void NetworkInteract(string inUUID) => WorldXtHandler.RequestWorldObjectInteractionFinish(inUUID);

    /// <summary>True once the server has given the statue to nobody or somebody else, for example if another program runs the server now.</summary>
    private bool HasLostTurn()
    {
        if (!seat.Exists())
            return false;
        bool isTaken = seat.State != 0;
        _hadSeat |= isTaken;
        return _hadSeat && !isTaken;
    }

    private void LoseTurn()
    {
        if (Enabled)
            StartRoutine(ShowResults(false));
    }

    public override void ClosePuzzle()
    {
        Enabled = false;
        for (int i = rings.Count - 1; i >= 0; i--)
        {
            SetRing(i, false);
            UpdateColor(i, ERingState.STARTING);
        }
        virtualEndCam.OrNull()?.SceneObject.SetActive(false);
        base.ClosePuzzle();
    }
}
