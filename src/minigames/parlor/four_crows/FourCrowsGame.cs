using static ParlorManager;

/// <summary>
/// Ziro Vodor: in four turns, both sides play a card that brings crows to a branch or drives them away. Up to four crows pay as many times
/// the bet. With a fifth one, the branch breaks.
/// </summary>
public class FourCrowsGame : ParlorGameBase
{
    public enum EgameState
    {
        Deal = 0, Collect = 1, Turn1_dealer = 2, Turn1_player = 3, Turn2_dealer = 4, Turn2_player = 5, Turn3_dealer = 6, Turn3_player = 7,
        Turn4_dealer = 8, Turn4_player = 9, Reveal = 10,
    }

    private const float FallSeconds = 0.45f, MendSeconds = 0.5f, BrokenAngle = -48, DragThreshold = 6;

    /// <summary>How long the tree takes to grow.</summary>
    private const float TreeSeconds = 0.5f;

    /// <summary>How far the branch gives way to a crow that lands or leaves.</summary>
    private const float DipAngle = 4;

    public FourCrowsUIManager uiManager;
    public FourCrowsCard cardPrefab;
    public Transform dealPosition;
    public Transform[] playerHandPositions = [];
    public Transform[] dealerHandPositions = [];
    public Transform[] playerPlayPositions = [];
    public Transform[] dealerPlayPositions = [];

    /// <summary>A light at the place for the player's card, one for each turn.</summary>
    public SceneObject[] playerPlayIndictors = [];
    public FourCrowsCrow[] theCrows = [];
    public Transform branch;
    public ParticleEffect treeBreakEffect;
    public float dealMoveTime = 0.25f;
    public float dealDelay = 0.1f;
    public float dealerFlipTime = 0.25f;

    /// <summary>Half of it is how high a card rises when it is turned over.</summary>
    public float dealerFlipRiseHeight = 10;

    /// <summary>How long the dealer waits before the next card, unless the player takes one.</summary>
    public float cardCompareTime = 2;
    public float validSpotDistance = 0.75f;
    public float heldHeight = 0.1f;

    /// <summary>How long a card takes to get under the pointer or to its place, and how long to lie flat in the player's hand.</summary>
    public float cardDropTime = 0.25f, rotateTime = 0.2f;

    /// <summary>After the last card, the player looks at the branch. A press ends this.</summary>
    public float revealWait = 5;

    /// <summary>When too many crows have come: from their start until the branch falls, and until the mended branch sounds.</summary>
    public float crowsFlyBranchBreaksDelay = 0.25f, branchReattachAudioDeleay = 0.25f;

    private readonly List<FourCrowsCard> _player = [], _dealer = [], _all = [];
    private int[] _composition = [];
    private int[]? _dealt;

    /// <summary>Which cards the dealer plays next. The server may name one while the last one still lies there with its face down.</summary>
    private readonly Queue<int> _dealerPlays = [];
    private int _turn, _gameScore;
    private int? _shownCard, _multiplier;
    private FourCrowsCard? _selectedCard, _playedCard;
    private Vector2 _pressed;
    private bool _awaitsCard, _hasMoved, _isBroken;
    private Routine? _breaking;
    private Quaternion _branchHome;

    public EgameState GameState { get; private set; }

    /// <summary>The player's cards that can be played now.</summary>
    public IReadOnlyList<FourCrowsCard> Hand => CanPlay ? _player : [];

    private bool CanPlay => _awaitsCard && !ParlorUIManager.isTutorialWindowUp && !ParlorManager.InputBlocked;

    protected override void OnCreate()
    {
        base.OnCreate();
        _branchHome = branch.LocalRotation;
    }

    public override IEnumerator Load(int[] inAdditionalParameters)
    {
        _composition = inAdditionalParameters;
        ResetTreeAndCrowsAndCardIndicators();
        return base.Load(inAdditionalParameters);
    }

    /// <summary>The tree begins to grow.</summary>
    [Callable]
    public void PlayTree() => StartRoutine(GrowTree());

    private static IEnumerator GrowTree()
    {
        FourCrowsAudio.PlayTreeMaterialize();
        yield return Wait.Seconds(TreeSeconds);
        FourCrowsAudio.PlayMusic_TreeMaterialize(true);
    }

    public override IEnumerator StartGame()
    {
        yield return base.StartGame();
        parlorManager.host.ClearTable();
        StartRoutine(PlayRound());
    }

    public override void Replay(bool inDoubleUp)
    {
        parlorManager.uiManager.ShowResults(false);
        StartRoutine(PlayAgain());
    }

    private IEnumerator PlayAgain()
    {
        GameState = EgameState.Collect;
        uiManager.ShowWin(null);
        foreach (var crow in theCrows)
            crow.ResetCrow();
        if (_isBroken)
            StartRoutine(MendBranch());
        yield return CollectDeck();
        yield return PlayRound();
    }

    private IEnumerator MendBranch()
    {
        StopRoutine(_breaking);
        this.DoAfterWait(branchReattachAudioDeleay, FourCrowsAudio.PlayBranchReattach);
        var broken = branch.LocalRotation;
        for (float time = 0; time < MendSeconds; time += Clock.DeltaTime)
        {
            branch.LocalRotation = Rotations.Slerp(broken, _branchHome, Maths.SmoothStep(0, 1, time / MendSeconds));
            yield return null;
        }
        (branch.LocalRotation, _isBroken) = (_branchHome, false);
    }

    private IEnumerator CollectDeck()
    {
        parlorManager.host.Shuffle();
        ReturnCards(_all.Where(static card => card.SceneObject.ActiveSelf));
        yield return Wait.Seconds(dealMoveTime);
        RemoveCards();
    }

    private void ReturnCards(IEnumerable<FourCrowsCard> cards)
    {
        foreach (var card in cards)
        {
            FourCrowsAudio.PlayCardRetract();
            card.Return(dealPosition, dealMoveTime);
        }
    }

    public override void Unload()
    {
        StopAllRoutines();
        uiManager.gameHUD.SetActive(false);
        FourCrowsAudio.PlayMusic_TreeMaterialize(false);
        FourCrowsAudio.PlayTreeVanish();
        ResetTreeAndCrowsAndCardIndicators();
        RemoveCards();
        base.Unload();
    }

    private void ResetTreeAndCrowsAndCardIndicators()
    {
        Tweens.Kill(branch);
        (branch.LocalRotation, _isBroken) = (_branchHome, false);
        foreach (var crow in theCrows)
            crow.Init();
        foreach (var light in playerPlayIndictors)
            light.SetActive(false);
    }

    private void RemoveCards()
    {
        foreach (var card in _all)
            card.SceneObject.Destroy();
        _all.Clear();
        _player.Clear();
        _dealer.Clear();
        _dealerPlays.Clear();
        (_selectedCard, _playedCard, _awaitsCard) = (null, null, false);
    }

    public override bool CanShow(ParlorGameCommand answer) => answer.GameResponseType switch
    {
        ParlorCommands.DealCardsResponse =>
            answer.IsPossibleDeal(2 * FourCrowsRules.HandSize, _composition.Sum(), FourCrowsRules.HandSize),
        ParlorCommands.CompareResults => int.TryParse(answer.GameResults, out int card) && (uint)card < _composition.Sum(),
        _ => true,
    };

    public override void GameResponse(ParlorGameCommand parlorGameCommand)
    {
        switch (parlorGameCommand.GameResponseType)
        {
            case ParlorCommands.DealCardsResponse:
                _dealt = parlorGameCommand.DealIndexes;
                _dealerPlays.Enqueue(parlorGameCommand.DealerPlay);
                break;
            case ParlorCommands.CompareResults when int.TryParse(parlorGameCommand.GameResults, out int card): _shownCard = card; break;
            case ParlorCommands.DealerResponse: _dealerPlays.Enqueue(parlorGameCommand.DealerPlay); break;
        }
    }

    public override void MultiplierResponse(int inMultiplerResults) => _multiplier = inMultiplerResults;

    private IEnumerator PlayRound()
    {
        GameState = EgameState.Deal;
        (_gameScore, _dealt, _multiplier, _shownCard) = (0, null, null, null);
        ShowScore();
        uiManager.ShowWin(null);
        uiManager.gameHUD.SetActive(true);
        uiManager.hint.SetActive(false);
        parlorManager.SendMove(ParlorCommands.RequestDeal);
        while (_dealt is null)
            yield return null;
        yield return Deal(_dealt);
        for (_turn = 0; _turn < FourCrowsRules.Turns; _turn++)
        {
            AwaitCard();
            if (_turn > 0)
                yield return WaitForPickup();
            yield return PlayTurn();
        }
        while (_multiplier is null)
            yield return null;
        yield return Reveal(_multiplier.Value);
    }

    private IEnumerator Deal(int[] cards)
    {
        for (int i = 0; i < FourCrowsRules.HandSize; i++)
        {
            DealCard(_player, playerHandPositions[i], cards[i]);
            yield return Wait.Seconds(dealDelay);
            DealCard(_dealer, dealerHandPositions[i], cards[i + FourCrowsRules.HandSize]);
            yield return Wait.Seconds(dealDelay);
        }
        yield return Wait.Seconds(dealMoveTime);
    }

    /// <param name="hand">Where the card goes.</param>
    /// <param name="place">Its place there.</param>
    /// <param name="index">The card's place in the deck, or -1 for a card that the player can't know.</param>
    private void DealCard(List<FourCrowsCard> hand, Transform place, int index)
    {
        var card = cardPrefab.SceneObject.Copy(dealPosition.SceneObject, active: true).Get<FourCrowsCard>()!;
        card.Transform.LocalPosition = Vector3.Zero;
        card.SceneObject.Name = $"Card{hand.Count}";
        card.InitCard(this, index < 0 ? null : TypeOf(index));
        hand.Add(card);
        _all.Add(card);
        FourCrowsAudio.PlayDealCard();
        card.Deal(place, hand == _player, dealMoveTime);
    }

    private FourCrowsCard.ECardType TypeOf(int index) => (FourCrowsCard.ECardType)FourCrowsRules.TypeOf(index, _composition);

    /// <summary>From now on, the player can play a card, also while that of the dealer still moves.</summary>
    private void AwaitCard()
    {
        _awaitsCard = true;
        playerPlayIndictors[_turn].SetActive(true);
        uiManager.hint.SetActive(true);
    }

    /// <summary>Lets the player compare the last two cards. Whoever takes the next one has seen enough.</summary>
    private IEnumerator WaitForPickup()
    {
        for (float left = cardCompareTime; left > 0 && _awaitsCard && !_selectedCard.Exists(); left -= Clock.DeltaTime)
            yield return null;
    }

    private IEnumerator PlayTurn()
    {
        GameState = EgameState.Turn1_dealer + 2 * _turn;
        while (_dealerPlays.Count == 0)
            yield return null;
        parlorManager.PlaySnap();
        FourCrowsAudio.PlayCardSelect();
        var dealers = _dealer[Math.Clamp(_dealerPlays.Dequeue(), 0, _dealer.Count - 1)];
        _dealer.Remove(dealers);
        GameState++;
        yield return dealers.Play(dealerPlayPositions[_turn], faceUp: false, dealMoveTime);
        FourCrowsAudio.PlayCardPlaced();
        while (!_playedCard.Exists() || _shownCard is null)
            yield return null;
        yield return dealers.DealerFlip(TypeOf(_shownCard.Value), dealerFlipRiseHeight, dealerFlipTime);
        FourCrowsAudio.PlayCardPlaced();
        ScoreCards(_playedCard.OrNull()?.cardValue ?? 0, dealers.cardValue);
        (_playedCard, _shownCard) = (null, null);
    }

    public void PickupCard(FourCrowsCard card)
    {
        if (!CanPlay)
            return;
        (_selectedCard, _pressed, _hasMoved) = (card, Mouse.Position, false);
        card.Take();
        FourCrowsAudio.PlayCardSelect();
    }

    protected override void OnUpdate()
    {
        if (_selectedCard.OrNull() is { } held)
            Follow(held);
    }

    /// <returns>Whether the pointer holds the card over its place, even if the card hasn't got there yet.</returns>
    private bool Follow(FourCrowsCard held)
    {
        _hasMoved |= Vector2.Distance(_pressed, Mouse.Position) >= DragThreshold;
        if (parlorManager.TablePoint(Mouse.Position) is not { } point)
            return false;
        held.Follow(point with { Y = heldHeight }, cardDropTime, rotateTime);
        bool isOver = Vector3.Distance(point with { Y = heldHeight }, playerPlayPositions[_turn].Position) <= validSpotDistance;
        playerPlayIndictors[_turn].SetActive(!isOver);
        return isOver;
    }

    /// <summary>A card that is dropped at its place is played, and so is a card that was only clicked.</summary>
    public void DropCard(FourCrowsCard card)
    {
        if (_selectedCard != card)
            return;
        // The pointer may have moved since the last frame.
        bool isOver = Follow(card);
        _selectedCard = null;
        if (_hasMoved && !isOver)
        {
            card.GoBack(cardDropTime);
            return;
        }
        int index = _player.IndexOf(card);
        _player.RemoveAt(index);
        (_playedCard, _awaitsCard) = (card, false);
        playerPlayIndictors[_turn].SetActive(false);
        uiManager.hint.SetActive(false);
        card.Play(playerPlayPositions[_turn], faceUp: true, cardDropTime);
        FourCrowsAudio.PlayCardPlaced();
        parlorManager.SendMove(ParlorCommands.PlayerPlay, $"{index}");
    }

    /// <summary>Lets crows come or go.</summary>
    private void ScoreCards(int playerValue, int dealerValue)
    {
        int target = FourCrowsRules.Count(_gameScore, playerValue, dealerValue);
        if (target == _gameScore)
            return;
        bool come = target > _gameScore;
        while (_gameScore != target)
        {
            int crow = come ? _gameScore++ : --_gameScore;
            if (crow < theCrows.Length)
                theCrows[crow].ShowCrow(come);
        }
        ShowScore();
        Tweens.Kill(branch, complete: true);
        branch.PunchRotation(new Vector3(0, 0, come ? -DipAngle : DipAngle), 0.4f, vibrato: 4);
        FourCrowsAudio.PlayBranchMove();
        if (come)
        {
            FourCrowsAudio.PlayCrowCaw();
            FourCrowsAudio.PlayCrowSpawn();
        }
        else
        {
            FourCrowsAudio.PlayCrowBanished();
            FourCrowsAudio.PlayCrowCawDeath();
        }
    }

    private void ShowScore()
    {
        uiManager.ShowScore(_gameScore);
        parlorManager.ShowWin(_gameScore <= FourCrowsRules.MostCrows ? _gameScore : 0);
    }

    private IEnumerator Reveal(int crows)
    {
        GameState = EgameState.Reveal;
        bool wins = crows is > 0 and <= FourCrowsRules.MostCrows;
        scoreMultiplier = wins ? crows : 0;
        if (crows > FourCrowsRules.MostCrows)
        {
            _breaking = StartRoutine(BranchBreak());
            ShowWinner(false);
        }
        yield return WaitUnlessTapped(revealWait);
        ShowWinner(wins);
        yield return Finish();
        // Those that were played stay on the table until the next round.
        ReturnCards(_player.Concat(_dealer));
    }

    private void ShowWinner(bool isPlayer)
    {
        uiManager.ShowWin(isPlayer);
        ShowResult(isPlayer ? EWinState.Player : EWinState.Opponent);
    }

    private IEnumerator BranchBreak()
    {
        Tweens.Kill(branch, complete: true);
        _isBroken = true;
        foreach (var crow in theCrows)
            crow.LoseGame();
        yield return Wait.Seconds(crowsFlyBranchBreaksDelay);
        FourCrowsAudio.PlayBranchCrackle();
        parlorManager.PlayEffects(treeBreakEffect);
        FourCrowsAudio.PlayBranchSnap();
        for (float time = 0; time < FallSeconds; time += Clock.DeltaTime)
        {
            float share = time / FallSeconds;
            branch.LocalRotation = _branchHome * Rotations.FromAngles(0, 0, BrokenAngle * share * share);
            yield return null;
        }
    }
}
