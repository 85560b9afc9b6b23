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

    /// <summary>The pause between two cards that go back to the deck.</summary>
    private const float ReturnDelay = 0.05f;

    /// <summary>How long the tree takes to grow.</summary>
    private const float TreeSeconds = 0.7f;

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
    public float cardCompareTime = 2;
    public float validSpotDistance = 0.75f;
    public float heldHeight = 0.1f;

    /// <summary>How long the branch crackles before it snaps, in seconds.</summary>
    public float snapAfterCrackleAudioDelay = 0.25f;

    private readonly List<FourCrowsCard> _player = [], _dealer = [], _all = [];
    private int[] _composition = [];
    private int[]? _dealt;
    private int _dealerPlay, _turn, _gameScore;
    private int? _shownCard, _multiplier;
    private FourCrowsCard? _selectedCard, _playedCard;
    private Vector2 _pressed;
    private bool _awaitsCard, _hasMoved, _isBroken;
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
        yield return base.Load(inAdditionalParameters);
        FourCrowsAudio.PlayTreeMaterialize();
        yield return Wait.Seconds(TreeSeconds);
        FourCrowsAudio.PlayMusic_TreeMaterialize(true);
    }

    public override IEnumerator StartGame()
    {
        yield return base.StartGame();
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
        foreach (var crow in theCrows)
            crow.ResetCrow();
        if (_isBroken)
            StartRoutine(MendBranch());
        yield return CollectDeck();
        yield return PlayRound();
    }

    private IEnumerator MendBranch()
    {
        FourCrowsAudio.PlayBranchReattach();
        var broken = branch.LocalRotation;
        for (float time = 0; time < MendSeconds; time += Clock.DeltaTime)
        {
            branch.LocalRotation = Rotations.Slerp(broken, _branchHome, Maths.SmoothStep(0, 1, time / MendSeconds));
            yield return null;
        }
        (branch.LocalRotation, _isBroken) = (_branchHome, false);
    }

    /// <summary>Brings all cards back to the deck, the last one first.</summary>
    private IEnumerator CollectDeck()
    {
        foreach (var card in Enumerable.Reverse(_all))
        {
            ReturnCard(card);
            yield return Wait.Seconds(ReturnDelay);
        }
        yield return Wait.Seconds(dealMoveTime);
        RemoveCards();
    }

    private void ReturnCard(FourCrowsCard card)
    {
        FourCrowsAudio.PlayCardRetract();
        StartRoutine(card.Return(dealPosition, dealMoveTime));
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
            case ParlorCommands.DealCardsResponse: (_dealt, _dealerPlay) = (parlorGameCommand.DealIndexes, parlorGameCommand.DealerPlay); break;
            case ParlorCommands.CompareResults when int.TryParse(parlorGameCommand.GameResults, out int card): _shownCard = card; break;
            case ParlorCommands.DealerResponse: _dealerPlay = parlorGameCommand.DealerPlay; break;
        }
    }

    public override void MultiplierResponse(int inMultiplerResults) => _multiplier = inMultiplerResults;

    private IEnumerator PlayRound()
    {
        GameState = EgameState.Deal;
        (_gameScore, _dealt, _multiplier, _shownCard) = (0, null, null, null);
        ShowScore();
        uiManager.gameHUD.SetActive(true);
        uiManager.hint.SetActive(false);
        parlorManager.SendMove(ParlorCommands.RequestDeal);
        while (_dealt is null)
            yield return null;
        yield return Deal(_dealt);
        for (_turn = 0; _turn < FourCrowsRules.Turns; _turn++)
            yield return PlayTurn();
        while (_multiplier is null)
            yield return null;
        yield return Reveal(_multiplier.Value);
    }

    private IEnumerator Deal(int[] cards)
    {
        parlorManager.PlaySnap();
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
        StartRoutine(card.Deal(place, hand == _player, dealMoveTime));
    }

    private FourCrowsCard.ECardType TypeOf(int index) => (FourCrowsCard.ECardType)FourCrowsRules.TypeOf(index, _composition);

    private IEnumerator PlayTurn()
    {
        GameState = EgameState.Turn1_dealer + 2 * _turn;
        parlorManager.PlaySnap();
        var dealers = _dealer[Math.Clamp(_dealerPlay, 0, _dealer.Count - 1)];
        _dealer.Remove(dealers);
        yield return dealers.Play(dealerPlayPositions[_turn], faceUp: false, dealMoveTime);
        FourCrowsAudio.PlayCardPlaced();

        GameState++;
        _awaitsCard = true;
        playerPlayIndictors[_turn].SetActive(true);
        uiManager.hint.SetActive(true);
        while (!_playedCard.Exists() || _shownCard is null)
            yield return null;
        yield return Wait.Seconds(dealMoveTime);
        yield return dealers.DealerFlip(TypeOf(_shownCard.Value), dealerFlipTime);
        FourCrowsAudio.PlayCardPlaced();
        yield return ScoreCards(_playedCard.OrNull()?.cardValue ?? 0, dealers.cardValue);
        (_playedCard, _shownCard) = (null, null);
        yield return WaitUnlessTapped(cardCompareTime);
    }

    public void PickupCard(FourCrowsCard card)
    {
        if (!CanPlay)
            return;
        (_selectedCard, _pressed, _hasMoved) = (card, Mouse.Position, false);
        FourCrowsAudio.PlayCardSelect();
    }

    protected override void OnUpdate()
    {
        if (_selectedCard.OrNull() is { } held)
            Follow(held);
    }

    private void Follow(FourCrowsCard held)
    {
        if (!_hasMoved && Vector2.Distance(_pressed, Mouse.Position) < DragThreshold)
            return;
        _hasMoved = true;
        if (parlorManager.TablePoint(Mouse.Position) is { } point)
            held.Drag(point with { Y = heldHeight });
    }

    /// <summary>A card that is dropped at its place is played, and so is a card that was only clicked.</summary>
    public void DropCard(FourCrowsCard card)
    {
        if (_selectedCard != card)
            return;
        // After a quick move on slow frames, the card hasn't followed the pointer to the end yet.
        Follow(card);
        _selectedCard = null;
        if (_hasMoved && Vector3.Distance(card.Transform.Position, playerPlayPositions[_turn].Position) > validSpotDistance)
        {
            card.GoBack(dealMoveTime);
            return;
        }
        int index = _player.IndexOf(card);
        _player.RemoveAt(index);
        (_playedCard, _awaitsCard) = (card, false);
        playerPlayIndictors[_turn].SetActive(false);
        uiManager.hint.SetActive(false);
        StartRoutine(card.Play(playerPlayPositions[_turn], faceUp: true, dealMoveTime));
        FourCrowsAudio.PlayCardPlaced();
        parlorManager.SendMove(ParlorCommands.PlayerPlay, $"{index}");
    }

    /// <summary>Lets crows come or go, one after another.</summary>
    private IEnumerator ScoreCards(int playerValue, int dealerValue)
    {
        int target = FourCrowsRules.Count(_gameScore, playerValue, dealerValue);
        while (_gameScore != target)
        {
            bool comes = _gameScore < target;
            int crow = comes ? _gameScore++ : --_gameScore;
            if (crow < theCrows.Length)
                theCrows[crow].ShowCrow(comes);
            FourCrowsAudio.PlayBranchMove();
            if (comes)
            {
                FourCrowsAudio.PlayCrowCaw();
                FourCrowsAudio.PlayCrowSpawn();
            }
            else
            {
                FourCrowsAudio.PlayCrowBanished();
                FourCrowsAudio.PlayCrowCawDeath();
            }
            Tweens.Kill(branch, complete: true);
            branch.PunchRotation(new Vector3(0, 0, comes ? -DipAngle : DipAngle), 0.4f, vibrato: 4);
            ShowScore();
            yield return Wait.Seconds(0.2f);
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
            yield return BranchBreak();
        yield return Finish(wins ? EWinState.Player : EWinState.Opponent);
    }

    private IEnumerator BranchBreak()
    {
        Tweens.Kill(branch, complete: true);
        _isBroken = true;
        FourCrowsAudio.PlayBranchCrackle();
        parlorManager.PlayEffects(treeBreakEffect);
        yield return Wait.Seconds(snapAfterCrackleAudioDelay);
        FourCrowsAudio.PlayBranchSnap();
        foreach (var crow in theCrows)
            crow.LoseGame();
        for (float time = 0; time < FallSeconds; time += Clock.DeltaTime)
        {
            float share = time / FallSeconds;
            branch.LocalRotation = _branchHome * Rotations.FromAngles(0, 0, BrokenAngle * share * share);
            yield return null;
        }
    }
}
